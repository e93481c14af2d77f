// JSON that the builder reads back from what it was given. Json.h writes.
#pragma once

#include <cjson/cJSON.h>

#include <memory>
#include <string>

using Parsed = std::unique_ptr<cJSON, void (*)(cJSON*)>;

// Null when the text is no JSON.
inline Parsed parse(const std::string& text) { return {cJSON_Parse(text.c_str()), cJSON_Delete}; }
