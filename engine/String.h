// A text as an object, for collections and for user objects of nodes.
#pragma once

#include "engine/Object.h"

#include <string>
#include <string_view>

class String : public Object {
public:
    explicit String(std::string_view text = "") : text_(text) {}
    static String* create(std::string_view text) { return createObject<String>(text); }
    const std::string& text() const { return text_; }

private:
    std::string text_;
};
