/*
 * Implements checked access to a vector of object references. Reads go through getValueAtIndex,
 * which gives null for a bad index, and WTConversion turns that null into the caller's fallback,
 * so a bad index and an unsuitable value end alike. The changing methods test the index with
 * holds() first and leave the array as it was when it fails.
 */
#include "WTArray.h"

#include "WTConversion.h"
#include "WTLog.h"

#include <algorithm>

// The index is logged as signed, so that a caller's -1, which arrives as a huge unsigned number,
// shows as -1.
bool WTArray::holds(std::size_t index) const {
    if (index < values_.size()) return true;
    WTLog::log("\n LOG: index %td in an array of %zu", static_cast<std::ptrdiff_t>(index), values_.size());
    return false;
}

std::string WTArray::getStringValueAtIndex(std::size_t index, std::string_view fallback) const {
    return WTConversion::text(getValueAtIndex(index), fallback);
}

// Any whole number but 0 is true. Reals are cut first, so a stored 0.5 becomes 0 and reads as
// false.
bool WTArray::getBoolValueAtIndex(std::size_t index, bool fallback) const { return getLongLongValueAtIndex(index, fallback ? 1 : 0) != 0; }
int WTArray::getIntValueAtIndex(std::size_t index, int fallback) const {
    return static_cast<int>(getLongLongValueAtIndex(index, fallback));
}
// The fallback fits in 64 bits and comes back unchanged; a stored -1 reads as 4294967295.
unsigned WTArray::getUIntValueAtIndex(std::size_t index, unsigned fallback) const {
    return static_cast<unsigned>(getLongLongValueAtIndex(index, fallback));
}
std::int64_t WTArray::getLongValueAtIndex(std::size_t index, std::int64_t fallback) const {
    return getLongLongValueAtIndex(index, fallback);
}
std::int64_t WTArray::getLongLongValueAtIndex(std::size_t index, std::int64_t fallback) const {
    return WTConversion::discrete(getValueAtIndex(index), fallback);
}
float WTArray::getFloatValueAtIndex(std::size_t index, float fallback) const {
    return static_cast<float>(getDoubleValueAtIndex(index, static_cast<double>(fallback)));
}
double WTArray::getDoubleValueAtIndex(std::size_t index, double fallback) const {
    return WTConversion::real(getValueAtIndex(index), fallback);
}

void WTArray::addValue(WTObject* object) {
    if (object) values_.emplace_back(object);
}

// An index equal to the count appends. It is tested before holds(), which would log it as outside.
void WTArray::insertValueAtIndex(std::size_t index, WTObject* object) {
    if (object && (index == values_.size() || holds(index))) values_.emplace(values_.begin() + static_cast<std::ptrdiff_t>(index), object);
}

// Null is refused before the index is looked at, so it leaves no line in the log.
void WTArray::replaceValueAtIndex(std::size_t index, WTObject* object) {
    if (object && holds(index)) values_[index] = object;
}

void WTArray::swapValues(std::size_t first, std::size_t second) {
    if (holds(first) && holds(second)) std::swap(values_[first], values_[second]);
}

void WTArray::deleteValueAtIndex(std::size_t index) {
    if (!holds(index)) return;
    const Ref<WTObject> leaving = values_[index];         // whatever it does when it goes finds the array in order
    values_.erase(values_.begin() + static_cast<std::ptrdiff_t>(index));
}

// Goes from the back, so nothing has to shift, and asks for the size anew each time: an object
// added while another one goes is removed as well.
void WTArray::emptyVector() {
    while (!values_.empty()) deleteValueAtIndex(values_.size() - 1);
}

void WTArray::sort(bool caseSensitive, bool descending) {
    // Stable, for it stays within the array even when objects of several classes have no order among them.
    std::ranges::stable_sort(values_,
        [order = WTArrayCompare{caseSensitive, descending}](const Ref<WTObject>& a, const Ref<WTObject>& b) { return order(a, b); });
}
