// The root of the support library's objects: records, managers, requests, containers and boxed values. Counting
// is the engine's; this adds what the containers and the JSON bridge ask an object.
#pragma once

#include "engine/Object.h"

#include <string>

// What getCID() answers. A class without a value of its own is an OBJECT.
namespace WTClassId {
inline constexpr int OBJECT = -1, NIL = 10, BOOL = 11, SHORT = 12, INT = 13, INT_U = 14, FLOAT = 15, DOUBLE = 16, LONG = 17,
                     LONG_LONG = 18, STRING = 19, UPLOAD = 20, ARRAY = 50, MAP = 51, MAP_I = 52;
}

class WTObject : public Object {
public:
    virtual int getCID() const { return WTClassId::OBJECT; }
    // The value as text, as requests send it; "" without a value.
    virtual std::string toStr() const { return {}; }
    // The address of the value; its type follows from getCID().
    virtual const void* getDynValue() const { return this; }
    // Whether this one stands before the other. Objects of different classes have no order.
    virtual bool compare(const WTObject* other, bool caseSensitive, bool descending) const;
    virtual std::string debugVal() const;
};

// The base of what may be counted up and down by Java threads; the engine's count already allows it.
class WTObjectTS : public WTObject {};

class WTCollection : public WTObject {
public:
    virtual std::size_t count() const = 0;
};
