// The common form of the boxes that hold one number. The value never changes.
#pragma once

#include "WTObject.h"

#include <concepts>
#include <locale>
#include <sstream>

// Boxes one number of type T under the class id ID. The id doubles as the type check: compare()
// casts on it alone, so two boxes with different T must not share an ID.
template <class T, int ID>
class WTNumber : public WTObject {
public:
    using Value = T;
    explicit WTNumber(T value) : value_(value) {}
    T getValue() const { return value_; }

    int getCID() const override { return ID; }
    const void* getDynValue() const override { return &value_; }
    std::string toStr() const override {
        if constexpr (std::same_as<T, bool>) return value_ ? "1" : "0";
        else if constexpr (std::integral<T>) return std::to_string(value_);
        else {
            std::ostringstream text;
            // Keeps "." as the decimal point whatever the global locale. The stream's default of
            // six digits turns 1234567.0 into 1.23457e+06.
            text.imbue(std::locale::classic());
            text << value_;
            return text.str();
        }
    }
    bool compare(const WTObject* other, bool, bool descending) const override {
        if (!other || other->getCID() != ID) return false;
        const T value = static_cast<const WTNumber*>(other)->value_;
        // Strict both ways, so equal values give false; 2 against 5 is true ascending and false
        // descending.
        return descending ? value_ > value : value_ < value;
    }

private:
    const T value_;
};
