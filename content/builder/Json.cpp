/*
 * Builds JSON text from a tree of values. A plain value holds its finished text from the start, so
 * dump only copies it, while objects and arrays keep their members in one list and are written
 * recursively into a single shared string.
 */
#include "Json.h"

#include <charconv>

namespace {

std::string quoted(std::string_view text)
{
    static constexpr char digits[] = "0123456789abcdef";
    std::string out = "\"";
    for (const char c : text) {
        if (c == '"' || c == '\\')
            (out += '\\') += c;
        else if (c == '\n')
            out += "\\n";
        else if (static_cast<unsigned char>(c) < 0x20)
            ((out += "\\u00") += digits[c >> 4]) += digits[c & 15];
        else
            out += c;
    }
    return out += '"';
}

} // namespace

Json::Json(double value)
{
    char digits[32];
    text_.assign(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
    // The shortest form of 1.0 is "1", which would read as an integer. 100000.0 gives "1e+05" and
    // stays so.
    if (text_.find_first_of(".e") == text_.npos)
        text_ += ".0";
}

Json::Json(std::string_view value) : text_(quoted(value)) {}

Json Json::raw(std::string json)
{
    Json value(Kind::plain);
    value.text_ = std::move(json);
    return value;
}

Json& Json::set(std::string_view key, Json value)
{
    for (auto& [name, old] : members_)
        if (name == key) {
            // The member keeps its old place in the order.
            old = std::move(value);
            return *this;
        }
    members_.emplace_back(key, std::move(value));
    return *this;
}

Json& Json::add(Json value)
{
    members_.emplace_back(std::string(), std::move(value));
    return *this;
}

std::string Json::dump() const
{
    std::string out;
    dump(out);
    return out;
}

void Json::dump(std::string& out) const
{
    if (kind_ == Kind::plain) {
        out += text_;
        return;
    }
    out += kind_ == Kind::object ? '{' : '[';
    bool first = true;
    for (const auto& [name, value] : members_) {
        if (!first)
            out += ',';
        first = false;
        if (kind_ == Kind::object)
            (out += quoted(name)) += ':';
        value.dump(out);
    }
    out += kind_ == Kind::object ? '}' : ']';
}
