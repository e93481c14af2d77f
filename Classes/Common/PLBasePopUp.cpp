#include "PLBasePopUp.h"

#include "Game.h"
#include "PLPopUpManager.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Menu.h"
#include "engine/Touch.h"
#include "engine/TouchDispatcher.h"

#include <utility>

void PLBasePopUp::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, priority_, true); }

// Some are asked before others: beneath another popup they leave the touch to that one.
bool PLBasePopUp::ccTouchBegan(Touch* touch, Event*) { return isTouchable(touch->getLocation()); }

void PLBasePopUp::closeBy(void (*sound)()) {
    if (!canBeRemoved()) return;
    sound();
    popUps()->closePopUp(this);
}

void PLBasePopUp::closeByCross() { closeBy([] { sounds()->playCancelEffect(); }); }
void PLBasePopUp::closeByButton() { closeBy(tapSound); }

void PLBasePopUp::waitForOutside(bool waits) {
    const Ref<PLBasePopUp> alive(this);
    if (waits) outside_.begin([this] { waitForOutside(false); });
    else outside_.end();
    canBeRemoved_ = !waits;
    showWaiting(waits);
}

bool PLBasePopUp::isTapOn(const Node* panel, const Touch* touch) {
    return touch->isTap() && Rect({}, panel->getContentSize()).contains(panel->convertTouchToNodeSpace(touch));
}

bool PLBasePopUp::takeAnswer() { return !std::exchange(answered_, true); }

// Moves what has its middle beyond `from`, along x or y.
static void shift(const Node* parent, float Point::*axis, float from, float by) {
    for (const Ref<Node>& child : parent->getChildren()) {
        if (dynamic_cast<Menu*>(child.get())) {                                        // lies over the whole body
            shift(child, axis, from, by);
            continue;
        }
        const Rect box = child->getBoundingBox();
        const Point middle = box.origin + Point{box.size.width, box.size.height} * 0.5f;
        Point place = child->getPosition();
        place.*axis -= middle.*axis >= from ? by : 0;
        child->setPosition(place);
    }
}

void PLBasePopUp::closeGap(Node* body, float from, float height) {
    shift(body, &Point::y, from, height);
    body->setContentSize({body->getContentSize().width, body->getContentSize().height - height});
}

void PLBasePopUp::narrow(Node* body, float width) {
    constexpr float EDGE = 60;
    const Size size = body->getContentSize();
    shift(body, &Point::x, size.width - EDGE, width / 2);
    shift(body, &Point::x, 0, width / 2);
    body->setContentSize({size.width - width, size.height});
}

void PLBasePopUp::setUp(Node* body, std::initializer_list<Menu*> menus, int priority) {
    priority_ = priority;
    setTouchEnabled(true);
    for (Menu* menu : menus) if (menu) menu->setTouchPriority(priority - 1);
    if (!body) return;
    PLUtil::exactFitResolution(body);
    const float scale = body->getScale();
    body->setScale(scale * 0.85f);
    body->runAction(Act::sequence({Act::easeOut(Act::scaleTo(0.13f, scale * 1.03f), 2), Act::scaleTo(0.08f, scale)}));
}
