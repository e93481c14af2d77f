/*
 * Gives popups their shared behaviour: setUp() orders the touches and lets the body grow in,
 * closeBy() leads the closing buttons to the manager, and waitForOutside() bars that way through
 * canBeRemoved_ until the answer or the time limit comes. The fitting helpers move the body's
 * children with shift() and then change the body's size, so positions and size must stay in step.
 */
#include "PLBasePopUp.h"

#include "Game.h"
#include "PLPopUpManager.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Particles.h"
#include "engine/Random.h"
#include "engine/Touch.h"
#include "engine/TouchDispatcher.h"

#include <algorithm>
#include <cmath>
#include <utility>

void PLBasePopUp::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, priority_, true); }

// Some are asked before others: beneath another popup they leave the touch to that one.
bool PLBasePopUp::ccTouchBegan(Touch* touch, Event*) { return isTouchable(touch->getLocation()); }

void PLBasePopUp::closeBy(void (*sound)()) {
    // A popup that has to stay makes no sound either.
    if (!canBeRemoved()) return;
    sound();
    popUps()->closePopUp(this);
}

void PLBasePopUp::closeByCross() { closeBy([] { sounds()->playCancelEffect(); }); }
void PLBasePopUp::closeByButton() { closeBy(tapSound); }

void PLBasePopUp::waitForOutside(bool waits) {
    // Keeps the popup alive to the last line, whatever ending the wait lets go of.
    const Ref<PLBasePopUp> alive(this);
    // When the time runs out, the wait ends by the same steps as with an answer, so the buttons
    // come back either way.
    if (waits) outside_.begin([this] { waitForOutside(false); });
    else outside_.end();
    canBeRemoved_ = !waits;
    if (!waits) setNew();                             // a quick finger's second tap would pay once more
    showWaiting(waits);
}

bool PLBasePopUp::isTapOn(const Node* panel, const Touch* touch) {
    // The touch is converted into the panel's own space, so the panel's scale and place do not
    // matter.
    return touch->isTap() && Rect({}, panel->getContentSize()).contains(panel->convertTouchToNodeSpace(touch));
}

bool PLBasePopUp::takeAnswer() { return !std::exchange(answered_, true); }

// Moves what has its middle beyond `from`, along x or y.
static void shift(const Node* parent, float Point::*axis, float from, float by) {
    for (const Ref<Node>& child : parent->getChildren()) {
        if (dynamic_cast<Menu*>(child.get())) {                                        // lies over the whole body
            // The menu's own middle says nothing about its items, so these are judged one by one.
            // They are measured against the same `from`, which takes a menu whose space coincides
            // with the body's.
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
    // With 100 out of a height of 600 from 300 up, a child at 400 comes down to 300, one at 200
    // stays, and the body is 500 high. A negative height makes the body grow.
    shift(body, &Point::y, from, height);
    body->setContentSize({body->getContentSize().width, body->getContentSize().height - height});
}

void PLBasePopUp::narrow(Node* body, float width) {
    constexpr float EDGE = 60;
    const Size size = body->getContentSize();
    // What lies in the last 60 points moves twice and so keeps its distance to the edge. With 100
    // out of 800, a cross at 780 goes to 730 and then to 680, 20 from the new edge, while the
    // middle goes from 400 to 350. The edge must come first: after the general move the cross
    // would no longer lie beyond 740.
    shift(body, &Point::x, size.width - EDGE, width / 2);
    shift(body, &Point::x, 0, width / 2);
    body->setContentSize({size.width - width, size.height});
}

void PLBasePopUp::fitAround(Node* body, const Rect& page, float side, float below, float above) {
    const Size window = Director::shared()->getWindowSize();
    // Screen points for each pixel of the page: 0.5 for a window 1000 wide on a frame of 2000. At
    // a body scale of 1.5, a page of 1200 pixels takes 400 of the body's points, and 440 with 20
    // at each side.
    const float point = window.width / Director::shared()->getFrameSize().width;
    PLUtil::exactFitResolution(body);
    const float scale = body->getScale();
    const Size size{page.size.width * point / scale + 2 * side, page.size.height * point / scale + below + above};
    narrow(body, body->getContentSize().width - size.width);
    closeGap(body, body->getContentSize().height / 2, body->getContentSize().height - size.height);
    // The page counts y from the top and the window from the bottom. The body's middle lies off
    // the page's by half the difference of the margins: with 80 above and 40 below it stands 20
    // higher at scale 1.
    body->setPosition({(page.origin.x + page.size.width / 2) * point,
                       window.height - (page.origin.y + page.size.height / 2) * point + (above - below) / 2 * scale});
}

void PLBasePopUp::showStorePrice(Label* caption, float dollars) {
    caption->removeAllChildren();                     // a list's row may have shown another product
    caption->setScale(1);
    caption->setAnchorPoint({0.5f, 0.5f});
    if (!(dollars > 0)) return;
    Label* price = Label::create(PLUtil::getDollarText(dollars), caption->getFontName(), caption->getFontSize());
    const Size room = caption->getContentSize();
    const float gap = 0.3f * caption->getFontSize(), first = caption->getTextBounds().size.width, second = price->getContentSize().width;
    PLUtil::colorLetters(price);
    price->setAnchorPoint({0.5f, 0.5f});
    // In a room of 200 with a centred text of 80, a gap of 6 and a price of 40, the text ends at
    // 140 and the price has its middle at 166.
    price->setPosition({(room.width + first + second) / 2 + gap, room.height / 2});
    price->setMemberName("storePrice");
    caption->addChild(price);
    // The price is a child and shrinks along with the caption: a pair 250 wide in a room of 200
    // gets 0.8.
    caption->setScale(std::min(1.0f, room.width / (first + gap + second)));
    caption->setAnchorPoint({0.5f + (gap + second) / 2 / room.width, 0.5f});          // the middle of both
}

void PLBasePopUp::playConfettiEffect() {
    const Ref<Particles> ring = Ref<Particles>::adopt(PLUtil::getConfettiEffectR("ExplodingRing.plist", {}, true));
    if (!ring) return;
    constexpr int GROUPED = 2;                        // its pieces grow and fly as far as its scale says
    const float scale = PLUtil::getScaleFactor();
    const Size window = Director::shared()->getWindowSize();
    // One number from 0 to 299 sets both directions: x from -200 to 99 and y from 0 to 149 off the
    // middle, before scaling.
    const auto shift = static_cast<float>(Random::below(300));
    ring->setPositionType(GROUPED);
    ring->setScale(scale);
    ring->setPosition(Point{window.width, window.height} * 0.5f + Point{shift - 200, std::floor(shift / 2)} * scale);
    addChild(ring);
}

void PLBasePopUp::setUp(Node* body, std::initializer_list<Menu*> menus, int priority) {
    // registerWithTouchDispatcher() reads priority_, so it is stored before touches are switched
    // on.
    priority_ = priority;
    setTouchEnabled(true);
    for (Menu* menu : menus) if (menu) menu->setTouchPriority(priority - 1);
    if (!body) return;
    PLUtil::exactFitResolution(body);
    // The fitted scale is read before the body is made smaller, because the growth is measured by
    // it: from 0.85 of it past 1.03 and back to exactly that scale, in 0.21 seconds.
    const float scale = body->getScale();
    body->setScale(scale * 0.85f);
    body->runAction(Act::sequence({Act::easeOut(Act::scaleTo(0.13f, scale * 1.03f), 2), Act::scaleTo(0.08f, scale)}));
}
