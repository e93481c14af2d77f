/*
 * Keeps the handlers in the order they were added, newest last, and gives each back press to a
 * single taker.
 */
#include "engine/KeyDispatcher.h"

#include "engine/Box.h"
#include "engine/Director.h"
#include "engine/Hold.h"
#include "engine/Java.h"
#include "engine/Object.h"
#include "engine/TextInput.h"

void KeyDispatcher::add(KeyDelegate* handler) {
    // A handler added again moves to the end and is never listed twice.
    remove(handler);
    handlers_.push_back(handler);
}

void KeyDispatcher::remove(KeyDelegate* handler) { std::erase(handlers_, handler); }

void KeyDispatcher::back() {
    if (Box* box = Director::shared()->getBox()) return box->keyBackClicked();
    if (TextInput::current()) return TextInput::close();
    // An open web view takes the key.
    if (Java::call<bool>("com/orv/wintrel/core/HostBridge", "onBackKey")) return;
    if (handlers_.empty()) return;
    KeyDelegate* handler = handlers_.back();
    // Held during the call, since the handler may remove itself in it; one that is no Object gives
    // null here.
    const Hold hold(dynamic_cast<Object*>(handler));
    handler->keyBackClicked();
}
