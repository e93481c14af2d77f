// An ordered sequence of objects, which it owns. Never holds null.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string_view>
#include <vector>

// Class for lists of mixed kinds: elements are told apart by getCID() or a cast. The typed getters
// never fail, they give the fallback instead, so a caller that must tell a missing value from a
// stored one has to look at getValueAtIndex.
class WTArray : public WTCollection {
public:
    using Values = std::vector<Ref<WTObject>>;
    WTArray() = default;
    // Sets room aside and adds no elements: after WTArray(5) count() is still 0 and index 0 is
    // outside.
    explicit WTArray(std::size_t capacity) { values_.reserve(capacity); }

    int getCID() const override { return WTClassId::ARRAY; }
    std::size_t count() const override { return values_.size(); }
    std::size_t countCapacity() const { return values_.capacity(); }
    void reserveSize(std::size_t size) { values_.reserve(size); }

    // An index outside is logged and gives null, or the default, and changes nothing.
    WTObject* getValueAtIndex(std::size_t index) const { return holds(index) ? values_[index].get() : nullptr; }
    // A short name for the checked access; unlike std::vector::at it does not throw.
    WTObject* at(std::size_t index) const { return getValueAtIndex(index); }
    // Null also when it is of another kind.
    template <class T> T* getValueAtIndex(std::size_t index) const { return dynamic_cast<T*>(getValueAtIndex(index)); }
    std::string getStringValueAtIndex(std::size_t index, std::string_view fallback) const;
    bool getBoolValueAtIndex(std::size_t index, bool fallback) const;
    int getIntValueAtIndex(std::size_t index, int fallback) const;
    unsigned getUIntValueAtIndex(std::size_t index, unsigned fallback) const;
    std::int64_t getLongValueAtIndex(std::size_t index, std::int64_t fallback) const;
    std::int64_t getLongLongValueAtIndex(std::size_t index, std::int64_t fallback) const;
    float getFloatValueAtIndex(std::size_t index, float fallback) const;
    double getDoubleValueAtIndex(std::size_t index, double fallback) const;

    // Null is not stored.
    void addValue(WTObject* object);
    void add(WTObject* object) { addValue(object); }
    void insertValueAtIndex(std::size_t index, WTObject* object);
    void replaceValueAtIndex(std::size_t index, WTObject* object);
    void swapValues(std::size_t first, std::size_t second);
    void deleteValueAtIndex(std::size_t index);
    void emptyVector();
    void sort(bool caseSensitive, bool descending);
    // With one argument the flag means descending, not case: sort(true) sorts downwards and
    // ignores case.
    void sort(bool descending) { sort(false, descending); }

    // These are the vector's own iterators: adding, inserting, deleting or sorting during a loop
    // over them can leave them invalid or on another element. Loop by index where the body changes
    // the array.
    Values::const_iterator startLocation() const { return values_.begin(); }
    Values::const_iterator endLocation() const { return values_.end(); }
    Values::const_iterator begin() const { return startLocation(); }
    Values::const_iterator end() const { return endLocation(); }

private:
    // The index is unsigned, so one comparison with the size also catches negative numbers.
    bool holds(std::size_t index) const;
    // Null must stay out: the typed reads could bear it, but WTArrayCompare calls a method on each
    // element without asking.
    Values values_;
};

// The order in which WTArray sorts.
struct WTArrayCompare {
    bool caseSensitive = false, descending = false;
    // The left object decides how it compares with the right one; it must not be null.
    bool operator()(const WTObject* a, const WTObject* b) const { return a->compare(b, caseSensitive, descending); }
};
