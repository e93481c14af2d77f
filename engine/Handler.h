// A call-back with the object it belongs to and a key to find it again. It owns nothing: whoever stores
// one says whether it retains the target.
#pragma once

#include <functional>
#include <string>

class Node;
class Object;

template <class... A>
struct Handler {
    Object* target = nullptr;
    std::string key;
    std::function<void(A...)> call;
    bool deliberate = false;                     // of a button: see deliberate()
    explicit operator bool() const { return static_cast<bool>(call); }
};

using Selector = Handler<float>;                 // elapsed seconds
using MenuHandler = Handler<Object*, unsigned>;  // sender, event
using Callback = Handler<>;
using NodeCallback = Handler<Node*, void*>;

// For a button that sells a place, takes real money or takes back what it did: a second tap right after the first does not press
// it again.
inline MenuHandler deliberate(MenuHandler handler) {
    handler.deliberate = true;
    return handler;
}

// BIND(this, refresh) fills any Handler from a method that takes the handler's arguments or none.
// The object expression is evaluated twice: pass a variable.
#define BIND(o, method) { o, #method, [bound = o]([[maybe_unused]] auto... passed) { \
    if constexpr (requires { bound->method(passed...); }) bound->method(passed...); \
    else [](auto* self) { self->method(); }(bound); } }
