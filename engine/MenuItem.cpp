/*
 * Keeps up to three pictures as children and shows the one that fits the state. Marking, pressing
 * and enabling each set their own flag and then call showState(), while a press also changes the
 * scale through showPress(). The item's size follows the normal picture, and visit() checks that
 * before the item is drawn.
 */
#include "engine/MenuItem.h"

#include "engine/Action.h"
#include "engine/Hold.h"

namespace {

// Below whatever is put on the item.
constexpr int IMAGE_Z = -1;

}

MenuItem::MenuItem() { setAnchorPoint({0.5f, 0.5f}); }

MenuItem* MenuItem::create(Size area, const MenuHandler& handler) {
    auto* item = createObject<MenuItem>();
    item->setContentSize(area);
    item->setHandler(handler);
    return item;
}

MenuItem* MenuItem::create(Node* normal, Node* selected, Node* disabled, const MenuHandler& handler) {
    auto* item = createObject<MenuItem>();
    item->setHandler(handler);
    item->setNormalImage(normal);
    item->setSelectedImage(selected);
    item->setDisabledImage(disabled);
    return item;
}

void MenuItem::activate() {
    if (!enabled_ || !handler_) return;
    const Hold sender(this), target(handler_.target);
    const MenuHandler handler = handler_;   // the call may set another
    handler.call(this, 0);
}

void MenuItem::selected() {
    marked_ = true;
    showState();
}

void MenuItem::unselected() {
    marked_ = false;
    showState();
}

void MenuItem::press(bool down) {
    pressed_ = down;
    showState();
    showPress();
}

void MenuItem::setPressedScale(float part, float seconds) {
    pressedScale_ = part;
    pressSeconds_ = seconds;
}

// With setPressedScale(0.9, 0.1) a press runs to 0.9 in a tenth of a second, and letting go runs
// back to 1. All actions on the item are stopped first, including those started elsewhere. A
// pressedScale_ of 0 leaves both scale and actions alone.
void MenuItem::showPress() {
    if (pressedScale_ == 0) return;
    stopAllActions();
    const float scale = pressed_ ? pressedScale_ : 1;
    if (pressSeconds_ > 0 && isRunning()) runAction(Act::scaleTo(pressSeconds_, scale));
    else setScale(scale);
}

// Its actions end here, so nothing would bring its size back.
void MenuItem::onExit() {
    // Goes first, so that press(false) finds the item no longer running and sets scale 1 directly
    // instead of starting an action.
    Node::onExit();
    press(false);
}

void MenuItem::setEnabled(bool enabled) {
    enabled_ = enabled;
    showState();
}

void MenuItem::setNormalImage(Node* image) {
    replace(normal_, image);
    fit();
}

void MenuItem::setSelectedImage(Node* image) { replace(selectedImage_, image); }

void MenuItem::setDisabledImage(Node* image) { replace(disabled_, image); }

void MenuItem::visit() {
    // A label changes its size by itself, when its text is set.
    if (normal_ && normal_->getContentSize() != normalSize_) fit();
    Node::visit();
}

void MenuItem::replace(Ref<Node>& place, Node* image) {
    if (place == image) return;
    // Holds the new picture while the old one is removed, in case the old one was all that kept
    // it.
    const Ref<Node> keep(image);
    if (place) removeChild(place);
    place = image;
    if (image) {
        image->setAnchorPoint({0.5f, 0.5f});
        // Uses the item's present size; for a new normal picture fit() then centres all of them
        // again.
        image->setPosition({getContentSize().width / 2, getContentSize().height / 2});
        addChild(image, IMAGE_Z);
    }
    showState();
}

// Takes the size of the normal picture; the others lie over its middle.
void MenuItem::fit() {
    // Without a normal picture the size given to create() stays.
    if (!normal_) return;
    normalSize_ = normal_->getContentSize();
    setContentSize(normalSize_);
    for (Node* image : {normal_.get(), selectedImage_.get(), disabled_.get()})
        if (image) image->setPosition({normalSize_.width / 2, normalSize_.height / 2});
}

// Disabled goes before selected: a marked item that is disabled shows its disabled picture, or the
// normal one if it has none. A missing selected picture falls back to the normal one too.
void MenuItem::showState() {
    Node* shown = normal_;
    if (!enabled_ && disabled_) shown = disabled_;
    else if (enabled_ && isSelected() && selectedImage_) shown = selectedImage_;
    for (Node* image : {normal_.get(), selectedImage_.get(), disabled_.get()}) if (image) image->setVisible(image == shown);
}
