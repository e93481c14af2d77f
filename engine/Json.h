// Reads JSON that comes from files and from outside: bounded nesting, nothing after the value.
#pragma once

#include <cjson/cJSON.h>

#include <memory>
#include <string_view>

namespace Json {

struct Deleter {
    void operator()(cJSON* value) const { cJSON_Delete(value); }
};
using Value = std::unique_ptr<cJSON, Deleter>;

// Whether something may follow the value.
enum class After { Refused, Ignored };

// Null when the text is no JSON or nests deeper than Limits::NESTING.
Value parse(std::string_view text, After after = After::Refused);

}
