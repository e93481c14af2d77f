// A list that retains what it holds.
#pragma once

#include "engine/Object.h"

#include <vector>

class Array : public Object {
public:
    static Array* create();
    std::size_t count() const { return items_.size(); }
    Object* at(std::size_t index) const;   // null beyond the end
    // Null also when the object there is not a T, so the caller cannot tell a wrong type from an
    // index beyond the end by this alone.
    template <class T> T* at(std::size_t index) const { return dynamic_cast<T*>(at(index)); }
    void add(Object* object);
    void insert(Object* object, std::size_t index);
    void remove(Object* object);
    void removeAt(std::size_t index);
    bool contains(const Object* object) const;

private:
    std::vector<Ref<Object>> items_;
};
