// The reference-counted root of everything that is shared: nodes, textures, actions, and through the
// support library every record and manager of the game. Counting is atomic, so Java threads may hold one.
#pragma once

#include <atomic>
#include <concepts>
#include <cstddef>
#include <utility>

class Object {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    void retain() const;
    // Deletes the object when the last reference goes.
    void release() const;
    // Hands this reference to the pool, which lets go of it at the end of the frame. Main thread only.
    void autorelease() const;
    int retainCount() const { return references_.load(std::memory_order_relaxed); }

private:
    mutable std::atomic<int> references_{1};
};

// Owns one reference. Converts to the raw pointer, which only borrows.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(object) { if (object_) object_->retain(); }
    Ref(const Ref& other) : Ref(other.object_) {}
    Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <class U> requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.get())) {}
    ~Ref() { if (object_) object_->release(); }

    Ref& operator=(Ref other) noexcept { std::swap(object_, other.object_); return *this; }

    // Takes over a reference that the caller already owns, as handed out by constructors and by
    // functions whose names end in N or R.
    static Ref adopt(T* object) { Ref ref; ref.object_ = object; return ref; }
    // Gives the reference away to the caller.
    T* detach() { return std::exchange(object_, nullptr); }

    T* get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    operator T*() const { return object_; }

private:
    T* object_ = nullptr;
};

template <class T, class... A>
Ref<T> makeRef(A&&... arguments) { return Ref<T>::adopt(new T(std::forward<A>(arguments)...)); }

// Makes an object that the pool owns: what every static create() returns. Null when its init() fails.
template <class T, class... A>
T* createObject(A&&... arguments) {
    T* object = new T(std::forward<A>(arguments)...);
    if constexpr (requires { { object->init() } -> std::convertible_to<bool>; }) {
        if (!object->init()) { object->release(); return nullptr; }
    }
    object->autorelease();
    return object;
}

// Collects autoreleased objects. The director drains one each frame; tests open one for their scope.
class AutoreleasePool {
public:
    AutoreleasePool();
    ~AutoreleasePool();
    AutoreleasePool(const AutoreleasePool&) = delete;
    AutoreleasePool& operator=(const AutoreleasePool&) = delete;
    // Lets go of everything collected in the innermost pool.
    static void drain();
};
