// A boxed text, UTF-8.
#pragma once

#include "WTObject.h"

#include <string_view>

// The text is copied in and const from then on, so the reference and the pointer handed out stay
// good as long as the object lives.
class WTString final : public WTObject {
public:
    explicit WTString(std::string_view value) : value_(value) {}
    const std::string& getValue() const { return value_; }

    int getCID() const override { return WTClassId::STRING; }
    std::string toStr() const override { return value_; }
    const void* getDynValue() const override { return &value_; }
    bool compare(const WTObject* other, bool caseSensitive, bool descending) const override;

private:
    const std::string value_;
};
