/*
 * Sends one reward star from its place on the map to a HUD counter and updates that counter on
 * landing. createBezierStars keeps start, target, count and type in members; createStarScheduler
 * builds the star and launches it at once or after a short wait. On landing, bezierEffectCallback
 * picks the counter by type. These later steps read the members, so one object serves one flight,
 * and for XP the former XP and level must be set before the landing.
 */
#include "PLBezierEffectControlLayer.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLControlLayer.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLLevelManager.h"
#include "PLMainController.h"
#include "PLUIStar.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "WTConversion.h"
#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/Random.h"

#include <algorithm>
#include <vector>

namespace {

constexpr int STAR_Z = 8, STAR_TAG = 101;
constexpr Point ELSEWHERE{300, 560};
constexpr float APART = 0.12f, LONGEST_WAIT = 0.9f;    // between stars that start together

}

PLBezierEffectControlLayer::PLBezierEffectControlLayer() { init(); }

Point PLBezierEffectControlLayer::targetOf(int type) {
    switch (type) {
    case kBezierCoins: return hud()->getCoinSpritePosition();
    case kBezierGems: return hud()->getGemSpritePosition();
    case kBezierXp: return hud()->getStarSpritePosition();
    case kBezierBarn: return hud()->getBarnSpritePosition();
    case kBezierSilo: return hud()->getSiloSpritePosition();
    case kBezierShop: return hud()->getShopButtonPosition();
    case kBezierTrainPoints: case kBezierEventPoints: return hud()->getTrainTrophiePosition();
    case kBezierTickets: return hud()->getTicketSpritePosition();
    default: return ELSEWHERE;
    }
}

void PLBezierEffectControlLayer::createBezierStars(Point point, int count, int type, const std::string& picture, float duration) {
    const PLMainController* controller = PLMainController::getMainController();
    const Node* map = controller ? controller->getMainLayer() : nullptr;
    if (!hud()) return;
    start_ = map ? map->convertToWorldSpace(point) : point;
    count_ = count;
    type_ = type;
    picture_ = picture;
    end_ = targetOf(type);
    // showBarn and showSilo count a flight, and the landing lowers that count again through
    // barnCallback and siloCallback, so the two must stay paired.
    if (type == kBezierBarn) hud()->showBarn();
    else if (type == kBezierSilo) hud()->showSilo();
    else if (type == kBezierTrainPoints || type == kBezierEventPoints) hud()->showTrainTrophie();
    createStarScheduler(duration, count);
}

// Stars of the same place spread a little, so that several can be told apart.
void PLBezierEffectControlLayer::createStarScheduler(float duration, int count) {
    const auto spread = static_cast<int>(Random::next48() % 100);
    const auto star = makeRef<PLUIStar>(picture_, this);
    const Size size = star->getContentSize();
    Label* label = Label::create(PLUtil::getAmountText(count), "Arial Rounded MT Bold.ttf", 30);
    PLUtil::colorLetters(label);
    label->setAnchorPoint({0.5f, 0.5f});
    // The label is placed by its centre: at a width of 80 it lies 40 beyond the picture and just
    // touches it, at a width of 20 the minimum of 15 leaves a gap of 5.
    label->setPosition({size.width + std::max(15.0f, label->getContentSize().width / 2), size.height / 2});   // a long one beside it too
    star->addChild(label);
    // spread runs from 0 to 99, which shifts x by +50 to -49 and y by 0 to 49; 70 gives -20 and
    // +20.
    star->setPosition({start_.x + static_cast<float>(50 - spread), start_.y + static_cast<float>(spread % 50)});
    Node* container = hud()->getContainerNode();
    const auto before = std::ranges::count_if(container->getChildren(), [](const Ref<Node>& child) {
        const auto* other = dynamic_cast<const PLUIStar*>(child.get());
        return other && other->isStarting();
    });
    container->addChild(star, STAR_Z, STAR_TAG);
    // A plain pointer, for the star holds this controller: a counted reference back would keep
    // both alive for ever.
    star_ = star;
    duration_ = duration;
    if (before == 0) return launch();
    star->setOpacity(0);                              // "visible" says whether a popup lies over it
    // With 3 stars before it the wait is 0.36 s; with 8 it would be 0.96 s, and the limit of 0.9 s
    // applies.
    star->runAction(Act::sequence({Act::delay(std::min(LONGEST_WAIT, APART * static_cast<float>(before))), Act::call(BIND(this, launch))}));
}

void PLBezierEffectControlLayer::launch() {
    // The place is sought now and not at creation, because other stars may have come or gone
    // during the wait.
    keepClear();
    star_->setOpacity(255);
    star_->applyBezierEffect(start_, end_, duration_, type_ == kBezierXp ? 0.5f : 0);
}

// Two rewards that lie on one another read as one: 2 stars and 40 coins as "240". The later one starts above the others, or
// below them where the screen ends.
void PLBezierEffectControlLayer::keepClear() {
    std::vector<Rect> taken;
    for (const Ref<Node>& child : hud()->getContainerNode()->getChildren())
        if (const auto* other = dynamic_cast<const PLUIStar*>(child.get()); other && other->isResting())
            taken.push_back(other->getRestingArea());
    const Point start = star_->getPosition();
    const float height = star_->getRestingArea().size.height, top = Director::shared()->getWindowSize().height;
    // The test moves the star to the place it tries, so when the loop below finds a clear one the
    // star already stands there. The original place alone is exempt from the screen limits.
    const auto isClear = [&](int steps) {
        star_->setPosition({start.x, start.y + static_cast<float>(steps) * height});
        const Rect area = star_->getRestingArea();
        return (steps == 0 || (area.minY() >= 0 && area.maxY() <= top)) &&
               std::ranges::none_of(taken, [&area](const Rect& other) { return area.intersects(other); });
    };
    for (const int steps : {0, 1, 2, 3, -1, -2, -3})
        if (isClear(steps)) return;
    // With no clear place among the seven it goes back, or it would stay at the last one tried.
    star_->setPosition(start);
}

void PLBezierEffectControlLayer::bezierEffectCallback() {
    // The HUD may be gone by the time of the landing; false keeps this call from creating a new
    // one.
    PLControlLayer* layer = PLControlLayer::sharedControlLayer(false);
    if (!layer) return;
    const PLUser* user = game()->getUser();
    switch (type_) {
    case kBezierCoins: return layer->updateCoinsBarWithEffect(user->getCoins());
    case kBezierGems: return layer->updateBucksBarWithEffect(user->getBucks());
    case kBezierXp: return xpStarCallBack();
    case kBezierBarn: return layer->barnCallback();
    case kBezierSilo: return layer->siloCallback();
    case kBezierTrainPoints: case kBezierEventPoints: return layer->trainPointsCallback();
    default: return;
    }
}

// The gain and its level-ups are in the player record since the flight began; this shows what this one star brought.
void PLBezierEffectControlLayer::xpStarCallBack() {
    PLLevelManager* levels = PLLevelManager::sharedPLLevelManager(true);
    const int levelBefore = userLevel_;
    // Summed in 64 bits, so that a large gain cannot overflow. With 90 XP at level 4, a gain of 30
    // and 100 required, the 120 become level 5 with 20 XP.
    std::int64_t xp = static_cast<std::int64_t>(userXps_) + count_;
    int required = levels->getRequiredXpsForLevel(levelBefore);
    const bool atHome = game()->getGameMode() == kModeOwnFarm;
    if (!atHome) game()->setUserGainXpsOnNeighbour(game()->getUserGainXpsOnNeighbour() + count_);

    bool levelUp = false, beyondTable = false;
    for (int next = levelBefore + 1; xp >= required && levels->isLevelExist(next); ++next) {
        levelUp = true;
        userLevel_ = next;                            // the player's own may be that of a star that still flies
        xp -= required;
        required = levels->getRequiredXpsForLevel(next);
        // True when the level just reached is the last in the table and the XP left still meets
        // its requirement; the HUD is then told of no level-up.
        beyondTable = xp >= required && !levels->isLevelExist(next + 1);
    }
    if (beyondTable && atHome) PLLevelController::sharedPLLevelController(true)->setCelebratedLevel(userLevel_); // there is nothing to say
    const int shown = WTConversion::saturated(xp);
    hud()->updateXpProgressBarWithEffect(shown, required, userLevel_, levelUp && atHome && !beyondTable, levelBefore);
}
