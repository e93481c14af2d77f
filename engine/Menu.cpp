/*
 * Follows one finger at a time and turns it into a press. The dispatcher's calls run through the
 * ccTouch methods: began claims the finger and notes the item's size, moved chooses again what is
 * pressed, and ended activates what is still pressed. tracked_ and selected_ carry the state
 * between these calls. Changes of selected_ go through select(), which keeps the look of the items
 * in step with it.
 */
#include "engine/Menu.h"

#include "engine/Director.h"
#include "engine/TapMemory.h"
#include "engine/TouchDispatcher.h"

#include <algorithm>
#include <cmath>

Menu::Menu() { setTouchEnabled(true); }

Menu* Menu::create() { return createObject<Menu>(); }

Menu* Menu::create(const std::vector<MenuItem*>& items) {
    Menu* menu = create();
    for (MenuItem* item : items) menu->addChild(item);
    return menu;
}

void Menu::setTouchPriority(int priority) {
    priority_ = priority;
    Director::shared()->touches()->setPriority(this, priority);
}

void Menu::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, priority_, sharedFrom_ <= 0); }

// With tracked_ cleared, later moved and ended calls for that finger fail their first check and
// press nothing.
void Menu::letGo() {
    tracked_ = nullptr;
    select(nullptr);
    setNew();
}

void Menu::onExit() {
    letGo();
    Director::shared()->taps()->forgetButtonsOf(this);
    Layer::onExit();
}

// Measures in the node's own space, whose units shrink with its present scale, so the size is
// multiplied by then / now. An item 100 wide at scale 1 that now stands at 0.9 counts as about 111
// units, which is 100 again outside. A present scale of 0 takes the factor 1, as nothing can be
// divided by it.
float Menu::getDistance(const Node* node, Size size, Point scale, Point world) {
    const auto part = [](float then, float now) { return now == 0 ? 1 : std::abs(then / now); };
    const float width = size.width * part(scale.x, node->getScaleX()), height = size.height * part(scale.y, node->getScaleY());
    const Point anchor = node->getAnchorPoint(), point = node->convertToNodeSpaceAR(world);
    const Point edge{std::clamp(point.x, -anchor.x * width, (1 - anchor.x) * width),
        std::clamp(point.y, -anchor.y * height, (1 - anchor.y) * height)};
    return edge == point ? 0 : Touch::getWay(node->convertToWorldSpaceAR(edge), world).length();
}

// The pressed item counts with the size it had at "began".
float Menu::distanceTo(const MenuItem* item, Point world) const {
    return item == pressed_ ? getDistance(item, pressedSize_, pressedScale_, world)
                            : getDistance(item, item->getContentSize(), {item->getScaleX(), item->getScaleY()}, world);
}

// Goes from the last child to the first, so the topmost item hit wins. Only when none is hit does
// the selected item keep a finger beyond its edge: 8 points out still counts, 13 does not.
MenuItem* Menu::itemForTouch(const Touch* touch) const {
    const auto isThere = [](const MenuItem* item) { return item && item->isEnabled() && item->isVisible(); };
    const std::vector<Ref<Node>> children = getChildren();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        auto* item = dynamic_cast<MenuItem*>(child->get());
        if (isThere(item) && distanceTo(item, touch->getLocation()) == 0) return item;
    }
    return isThere(selected_) && distanceTo(selected_, touch->getLocation()) <= KEEPS ? selected_.get() : nullptr;
}

// Null lets go of the pressed item but not of the finger, so a later move can press again. With
// shareFrom(10), a way of exactly 10 already gives null.
MenuItem* Menu::pressableItem(const Touch* touch) const {
    if (sharedFrom_ > 0 && touch->getWay().length() >= sharedFrom_) return nullptr;
    MenuItem* item = itemForTouch(touch);
    if (!item || !Director::shared()->taps()->mayPress(touch, item->getCare() == Care::Single ? nullptr : item)) return nullptr;
    return item->getCare() != Care::Deliberate || touch->hasSeen(item) ? item : nullptr;
}

void Menu::select(MenuItem* item) {
    if (item == selected_) return;
    // Keeps the former item alive for press(false), even if selected_ held the last reference to
    // it.
    const Ref<MenuItem> former = selected_;
    selected_ = item;
    if (former) former->press(false);
    if (item) item->press(true);
}

bool Menu::ccTouchBegan(Touch* touch, Event*) {
    if (tracked_ || !enabled_ || !isTouchable(touch->getLocation())) return false;
    // Cleared before the search, or distanceTo() would measure this item with the size from an
    // earlier press.
    pressed_ = nullptr;
    const Ref<MenuItem> hit = itemForTouch(touch);
    if (!hit) return false;
    tracked_ = touch;
    const Ref<MenuItem> item = pressableItem(touch);
    if (!item) {
        // Too soon after it was pressed: what costs waits until the hand pauses.
        if (hit->getCare() == Care::Deliberate && touch->isHasty() && Director::shared()->taps()->wasPressedLast(hit))
            hit->setNewSince(touch->getTapFrame());
        // The finger is claimed although nothing is pressed: ccTouchMoved() asks again and may
        // still press an item.
        return true;
    }
    pressed_ = item;
    // Size and scale are taken before select(), whose press can change the scale at once.
    pressedSize_ = item->getContentSize();
    pressedScale_ = {item->getScaleX(), item->getScaleY()};
    select(item);
    return true;
}

void Menu::ccTouchMoved(Touch* touch, Event*) { if (touch == tracked_) select(pressableItem(touch)); }

void Menu::ccTouchEnded(Touch* touch, Event* event) {
    if (touch != tracked_) return;
    // Another finger opened something over it, or hid it.
    if (!enabled_ || isTouchMuted() || !isShown()) return ccTouchCancelled(touch, event);
    if (!(touch->getDelta() == Point{})) select(pressableItem(touch));     // it lifts further on than it was last seen
    const Ref<MenuItem> item = selected_;
    // Cleared before activate(), so that a handler finds the menu already free of this finger.
    tracked_ = nullptr;
    select(nullptr);
    if (!item || !item->isVisible() || (item->getCare() == Care::Deliberate && !touch->hasSeen(item))) return;     // it changed
    const bool costs = item->getCare() == Care::Deliberate;
    Director::shared()->taps()->pressed(touch, item, costs);
    if (costs) item->setNewSince(touch->getTapFrame());                 // the next one costs again
    item->activate();
}

void Menu::ccTouchCancelled(Touch* touch, Event*) {
    if (touch != tracked_) return;
    tracked_ = nullptr;
    select(nullptr);
}
