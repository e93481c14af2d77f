// A call-back with the object it belongs to and a key to find it again. It owns nothing: whoever stores
// one says whether it retains the target.
#pragma once

#include <functional>
#include <string>

class Node;
class Object;

// How well a tap must be meant to press a button.
enum class Care : unsigned char { Free, Single, Deliberate };

template <class... A>
struct Handler {
    Object* target = nullptr;
    std::string key;
    std::function<void(A...)> call;
    Care care = Care::Free;                      // of a button
    explicit operator bool() const { return static_cast<bool>(call); }
};

using Selector = Handler<float>;                 // elapsed seconds
using MenuHandler = Handler<Object*, unsigned>;  // sender, event
using Callback = Handler<>;
using NodeCallback = Handler<Node*, void*>;

// For a button that spends, throws away, sends away, restarts or leaves the farm: only who has seen what it is about now presses it
// (Touch::hasSeen). Whoever gives it something else to do tells it with Node::setNew, also when that comes of the press itself.
inline MenuHandler deliberate(MenuHandler handler) {
    handler.care = Care::Deliberate;
    return handler;
}

// For a free button that takes back what it did: a second tap right after the first does not press it again.
inline MenuHandler single(MenuHandler handler) {
    handler.care = Care::Single;
    return handler;
}

// BIND(this, refresh) fills any Handler from a method that takes the handler's arguments or none.
// The object expression is evaluated twice: pass a variable.
#define BIND(o, method) { o, #method, [bound = o]([[maybe_unused]] auto... passed) { \
    if constexpr (requires { bound->method(passed...); }) bound->method(passed...); \
    else [](auto* self) { self->method(); }(bound); } }
