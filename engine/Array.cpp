/*
 * A vector of counted references that bears bad indexes: reading or removing beyond the end gives
 * null or does nothing, and null objects are turned away on the way in.
 */
#include "engine/Array.h"

#include "engine/Log.h"

#include <algorithm>

Array* Array::create() { return createObject<Array>(); }

Object* Array::at(std::size_t index) const { return index < items_.size() ? items_[index].get() : nullptr; }

void Array::add(Object* object) {
    if (Log::check(object, "null added to an array")) items_.emplace_back(object);
}

// An index beyond the end appends: 9 in a list of 3 becomes 3.
void Array::insert(Object* object, std::size_t index) {
    if (!Log::check(object, "null inserted into an array")) return;
    items_.emplace(items_.begin() + static_cast<std::ptrdiff_t>(std::min(index, items_.size())), object);
}

// Of an object that stands here twice only the first entry goes.
void Array::remove(Object* object) {
    const auto found = std::find_if(items_.begin(), items_.end(), [&](const Ref<Object>& item) { return item.get() == object; });
    if (found != items_.end()) removeAt(static_cast<std::size_t>(found - items_.begin()));
}

void Array::removeAt(std::size_t index) {
    if (index >= items_.size()) return;
    // Let go last: a destructor may look at this array.
    const Ref<Object> gone = std::move(items_[index]);
    items_.erase(items_.begin() + static_cast<std::ptrdiff_t>(index));
}

bool Array::contains(const Object* object) const {
    return std::any_of(items_.begin(), items_.end(), [&](const Ref<Object>& item) { return item.get() == object; });
}
