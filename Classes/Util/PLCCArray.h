// Hands a list of records through interfaces that take engine objects.
#pragma once

#include "WTArray.h"

class PLCCArray : public Object {
public:
    explicit PLCCArray(WTArray* array) : array_(array) {}
    WTArray* getArray() const { return array_; }

private:
    Ref<WTArray> array_;
};
