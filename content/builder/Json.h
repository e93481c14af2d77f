// Writes JSON. The game tells integers from reals by the decimal point, so the two stay apart here.
// Members keep the order in which they were added.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

class Json {
public:
    Json(int value) : text_(std::to_string(value)) {}
    Json(double value);
    Json(bool value) : text_(value ? "true" : "false") {}
    Json(const char* value) : Json(std::string_view(value)) {}
    Json(const std::string& value) : Json(std::string_view(value)) {}
    Json(std::string_view value);

    static Json object() { return Json(Kind::object); }
    static Json array() { return Json(Kind::array); }
    static Json raw(std::string json);   // a finished piece of JSON text

    Json& set(std::string_view key, Json value);   // replaces a member of that name
    Json& add(Json value);
    bool empty() const { return members_.empty(); }
    std::string dump() const;

private:
    enum class Kind { plain, object, array };
    explicit Json(Kind kind) : kind_(kind) {}
    void dump(std::string& out) const;
    Kind kind_ = Kind::plain;
    std::string text_;
    std::vector<std::pair<std::string, Json>> members_;
};
