/*
 * Gives the keyboard to one receiver at a time. open closes the former one, then sets the new one,
 * listens for touches and starts the window's text input. take undoes this silently, and close
 * also tells the former receiver.
 */
#include "engine/TextInput.h"

#include "engine/Director.h"
#include "engine/Hold.h"
#include "engine/Node.h"
#include "engine/TouchDispatcher.h"
#include "engine/Window.h"

#include <limits>
#include <utility>

namespace {

TextInput* receiver = nullptr;

// Closes the input when a finger comes down beside it. It hears every touch and claims none.
class TapElsewhere : public TouchDelegate {
public:
    bool ccTouchBegan(Touch* touch, Event*) override {
        const auto* node = dynamic_cast<const Node*>(receiver);
        // Measured in the receiver's own space, where its box starts at 0,0. A receiver that is no
        // Node stays open whatever is touched.
        if (node && !Rect({}, node->getContentSize()).contains(node->convertTouchToNodeSpace(touch))) TextInput::close();
        return false;
    }
} tapElsewhere;

// Before all others, for whoever swallows a touch hides it from those behind.
constexpr int FIRST = std::numeric_limits<int>::min();

// Empties receiver first, so that inputClosed, called after this, finds current() already changed.
TextInput* take() {
    TextInput* former = std::exchange(receiver, nullptr);
    if (!former) return nullptr;
    if (Window* window = Window::shared()) window->stopTextInput();
    if (Director::exists()) Director::shared()->touches()->remove(&tapElsewhere);
    return former;
}

}

// Not close, for the derived part that implements inputClosed is already destroyed here.
TextInput::~TextInput() { if (receiver == this) take(); }

TextInput* TextInput::current() { return receiver; }

void TextInput::open(TextInput* next) {
    if (next == receiver) return;
    close();
    if (!next) return;
    receiver = next;
    Director::shared()->touches()->add(&tapElsewhere, FIRST, false);
    const auto* node = dynamic_cast<const Node*>(next);
    if (Window* window = Window::shared())
        window->startTextInput(node ? node->nodeToWorld().apply(Rect({}, node->getContentSize())) : Rect());
}

void TextInput::close() {
    TextInput* former = take();
    if (!former) return;
    const Hold hold(dynamic_cast<Object*>(former));
    former->inputClosed();
}
