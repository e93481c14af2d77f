#include "engine/Object.h"

#include "engine/Log.h"
#include "engine/MainThread.h"

#include <vector>

namespace {

// The count of an object in its destructor: those it calls may still hold it for a moment, without deleting
// it a second time.
constexpr int DYING = 1 << 29;

// The pools of the main thread, innermost last. They live to the end of the process, for statics that go use them.
std::vector<std::vector<const Object*>>& pools() {
    static auto& stack = *new std::vector<std::vector<const Object*>>(1);
    return stack;
}

void drainLast() {
    // Letting go may hand further objects to the pool, even open and close other pools.
    while (!pools().back().empty()) {
        std::vector<const Object*> objects;
        objects.swap(pools().back());
        for (const Object* object : objects) object->release();
    }
}

}

Object::~Object() = default;

void Object::retain() const {
    if (references_.fetch_add(1, std::memory_order_relaxed) < 1)
        Log::check(false, "retain of an object whose last reference is gone");
}

void Object::release() const {
    const int before = references_.fetch_sub(1, std::memory_order_acq_rel);
    if (before == 1) {
        references_.store(DYING, std::memory_order_relaxed);
        delete this;
    } else {
        Log::check(before > 1, "release of an object whose last reference is gone");
    }
}

void Object::autorelease() const {
    // Rather lost than let go of by two threads at once.
    if (Log::check(MainThread::isCurrent(), "autorelease outside the main thread")) pools().back().push_back(this);
}

AutoreleasePool::AutoreleasePool() { pools().emplace_back(); }

AutoreleasePool::~AutoreleasePool() {
    drainLast();
    pools().pop_back();
}

void AutoreleasePool::drain() { drainLast(); }
