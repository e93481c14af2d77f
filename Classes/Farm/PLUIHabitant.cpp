/*
 * Keeps the animals of a habitat in view and finds them places to stand. Models come from the
 * habitat's list or from a purchase; each gets a view, which show adds to animals_ and to the
 * node's children. getRandomTargetPointForAnimal picks a place by testing it against the
 * destinations, ways and heads of all others in animals_, so whoever is missing from that list is
 * not avoided. It also writes the chosen index into the animal, and a negative index marks one
 * that has no place yet. settle uses this to place a whole group at once.
 */
#include "PLUIHabitant.h"

#include "Game.h"
#include "PLAnalyticsShopManager.h"
#include "PLAnimal.h"
#include "PLAnimalManager.h"
#include "PLGameState.h"
#include "PLGridController.h"
#include "PLHabitant.h"
#include "PLTutorialManager.h"
#include "PLUIAnimal.h"
#include "PLUIObjectFactory.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGContentSize.h"
#include "PLVGHabitantProduct.h"
#include "PLVGPathPoints.h"
#include "WTArray.h"
#include "WTMap.h"
#include "engine/Random.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

// An animal's z is 30000 less its height, so the fence stays in front of all that stand at 0 or
// above.
constexpr int NEAREST_ANIMAL_Z = 30000, FENCE_Z = 30010;
constexpr float REORDER_INTERVAL = 0.5f;
// So far apart animals rest, and so much room one needs that walks by. The ground is seen from the side: what is deep looks flat.
constexpr Size RESTING_ROOM{100, 28}, WALKING_ROOM{70, 18};
constexpr float HEADS_APART = 45;
constexpr float TOO_MUCH = 0.3f;                      // of a body behind another: together they would look like one animal
constexpr int DRAWS = 12;                             // of places for all who come at once

// How often the room fits between a point and a way, which may be a point too.
float distanceToWay(Point point, Point from, Point to, Size room) {
    // Dividing by the room turns its ellipse into a circle of radius 1, so a result below 1 means
    // too close. With a room of 100 by 28, a point 50 aside and 14 up becomes (0.5, 0.5), at
    // distance 0.71; one 28 straight up is at 1 and just fits.
    const auto scaled = [room](Point p) { return Point{p.x / room.width, p.y / room.height}; };
    const Point way = scaled(to - from), here = scaled(point - from);
    const float length = way.x * way.x + way.y * way.y;
    // The clamp keeps the nearest point between the two ends. length is the square of the way's
    // length; it is 0 when both ends are one point, and then nothing may be divided by it.
    const float nearest = length > 0 ? std::clamp((here.x * way.x + here.y * way.y) / length, 0.0f, 1.0f) : 0;
    return (here - way * nearest).length();
}

// How much of a body lies behind, or before, one of its size that stands so far from it.
float overlap(Point apart, Size body) {
    // The shares in width and height are multiplied. Bodies of 80 by 60 that stand 20 and 15 apart
    // share 0.75 of each, which makes 0.56 and is more than TOO_MUCH.
    return std::max(0.0f, 1 - std::abs(apart.x) / body.width) * std::max(0.0f, 1 - std::abs(apart.y) / body.height);
}

// Whether an animal that stands there covers the head of one that stands behind it.
bool covers(Point place, float reach, Point head) {
    // Height grows upwards, so a head behind is one higher up. With a reach of 40 a head 30 higher
    // and 60 aside is covered, one 70 aside is not, since the limit is 64.
    const Point behind = head - place;
    return behind.y > 0 && behind.y < reach && std::abs(behind.x) < 1.6f * reach;
}

}

PLUIHabitant::PLUIHabitant(PLObject* model, Point position) : PLUIObject(model, position, kFarmZBase) {
    const PLVGHabitantProduct* product = habitat()->getMetaModel();
    if (!product) return;
    Sprite* fence = product->getIsFenced() ? Sprite::create(PLUtil::getResourceFolderPath(model->getVGObject(), 2) + "2.png") : nullptr;
    if (!fence) return;
    fence->setAnchorPoint({0.5f, 0});
    addChild(fence, FENCE_Z);
}

PLUIHabitant::~PLUIHabitant() = default;

// The cast is not checked: the model has to be a PLHabitant.
PLHabitant* PLUIHabitant::habitat() const { return static_cast<PLHabitant*>(model_.get()); }

// The catalogue

int PLUIHabitant::getAnimalLimitCount() const { return habitat()->getMetaModel() ? habitat()->getMetaModel()->getLimitCount() : 0; }
// Without a catalogue entry these give null or 0. The limit is 0 too, so such a habitat takes no
// bought animal in.
const WTArray* PLUIHabitant::getFeedInfoArray() const {
    return habitat()->getMetaModel() ? habitat()->getMetaModel()->getFeedInfo() : nullptr;
}
const WTArray* PLUIHabitant::getOutputInfoArray() const {
    return habitat()->getMetaModel() ? habitat()->getMetaModel()->getOutput() : nullptr;
}
std::int64_t PLUIHabitant::getProductionTime() const {
    return habitat()->getMetaModel() ? habitat()->getMetaModel()->getProductionTime() : 0;
}
int PLUIHabitant::getSpeedupCost() const { return habitat()->getMetaModel() ? habitat()->getMetaModel()->getSpeedupCost() : 0; }
int PLUIHabitant::getSpeedUpCurrencyType() const {
    return habitat()->getMetaModel() ? habitat()->getMetaModel()->getSpeedUpCurrencyType() : 0;
}

Size PLUIHabitant::getAnimalContentSize(int state) const {
    const WTArray* sizes = habitat()->getMetaModel() ? habitat()->getMetaModel()->getContentSizeArray() : nullptr;
    // A negative state becomes a huge index here and fails the range test below, which gives an
    // empty size.
    const auto index = static_cast<std::size_t>(state);
    const auto* size = sizes && index < sizes->count() ? sizes->getValueAtIndex<PLVGContentSize>(index) : nullptr;
    return size ? Size{static_cast<float>(size->getWidth()), static_cast<float>(size->getHeight())} : Size{};
}

std::string PLUIHabitant::populateLogInfoAngReturnBuyingEventKey(WTMap* info) {
    PLUtil::addPriceToLog(info, habitat()->getMetaModel(), "pen_id");
    return "SHOPPEN";
}

// Animals

int PLUIHabitant::getCurrentstate() const { return habitat()->getCurrentstate(); }
int PLUIHabitant::getAnimalCount() const { return habitat()->getAnimalCount(); }
// The last match wins, so the result is the front animal only as long as the children are listed
// from back to front.
PLUIAnimal* PLUIHabitant::getAnimalDrawnAt(Point point) const {
    PLUIAnimal* front = nullptr;
    for (const Ref<Node>& child : getChildren())
        if (auto* animal = dynamic_cast<PLUIAnimal*>(child.get()); animal && animal->isDrawnAt(point)) front = animal;
    return front;
}

// Between a hen's comb and her tail one sees what is behind her.
PLUIAnimal* PLUIHabitant::getAnimalMeantAt(Point point) const {
    // The exact point goes first. Only when nothing is drawn there are spots half way to the
    // points beside it tried, and the first that hits an animal decides.
    PLUIAnimal* meant = getAnimalDrawnAt(point);
    for (const Point beside : PLGridController::getPointsBeside(point))
        if (!meant) meant = getAnimalDrawnAt(point + (beside - point) * 0.5f);
    return meant;
}

void PLUIHabitant::setSelectedAnimal(PLUIAnimal* animal) { selectedAnimal_ = animal; }
void PLUIHabitant::speedUpCurrentProcess() { if (selectedAnimal_) selectedAnimal_->speedUpCurrentProcess(); }

bool PLUIHabitant::checkAllAnimalsInState(int state) const {
    // The models are asked, not the views, so animals that have no view yet count as well.
    const WTArray* animals = habitat()->getAnimalsArray();
    return !animals || std::ranges::all_of(*animals, [&](const auto& animal) {
        return static_cast<const PLAnimal*>(animal.get())->getCurrentstate(habitat()->getStoreKey()) == state;
    });
}

void PLUIHabitant::populateAnimalsFromServer(TileLayer* layer) {
    const WTArray* animals = habitat()->getAnimalsArray();
    // Views follow the order of the models, so those from this index on are new. A second call
    // adds only what has come since and leaves the places of the others alone.
    const std::size_t present = animals_.size();
    for (std::size_t i = present; animals && i < animals->count(); ++i) {
        const Ref<PLUIObject> view =
            Ref<PLUIObject>::adopt(PLUIObjectFactory::createUIObjectFromModelR(animals->getValueAtIndex<PLObject>(i), layer));
        auto* animal = dynamic_cast<PLUIAnimal*>(view.get());
        if (!animal) continue;
        show(animal);
    }
    settle(present);
    for (std::size_t i = present; i < animals_.size(); ++i) animals_[i]->updateFromModel();     // they set off when all have a place
    PLTutorialManager* tutorial = game()->getTutorialManager();
    const bool waiting = tutorial->isTutorialActive() && !tutorial->isDone(kStepSpeedUpChicken) &&
                         game()->getUser()->getTutorialStep() == kStepSpeedUpChicken;
    // When every animal is ready there is nothing left to speed up, and the tutorial would wait
    // for a step that nobody can take.
    if (waiting && checkAllAnimalsInState(PLAnimal::READY)) tutorial->setDone(kStepSpeedUpChicken);
}

bool PLUIHabitant::addAnimalToHabitant(PLUIObject* view) {
    const Ref<PLUIAnimal> animal = dynamic_cast<PLUIAnimal*>(view);
    auto* model = animal ? dynamic_cast<PLAnimal*>(animal->getobjectModel()) : nullptr;
    PLAnimalManager* animals = game()->getAnimalManager();
    // All checks come before the first change, so that a refused animal is left as it was.
    if (!model || !animals || getAnimalCount() >= getAnimalLimitCount()) return false;
    model->setFeedTime(0);
    model->setHabitateCid(habitat()->getClientId());
    animals->addAnimal(model);
    // The reference held above keeps the view alive between its old parent and this one.
    animal->removeFromParent(false);
    animal->setPosition(getRandomTargetPointForAnimal(animal));
    show(animal);
    animal->startCCBAnimation();
    PLAnalyticsShopManager::sharedInstance()->logBuyFromStoreEvent(animal);
    return true;
}

void PLUIHabitant::show(PLUIAnimal* animal) {
    addChild(animal);
    animals_.emplace_back(animal);
    reOrderAnimals();
    // Only the first animal starts the timer; it serves all that come later. It is needed because
    // the order in depth changes as they walk.
    if (animals_.size() == 1) schedule(BIND(this, reOrderAnimals), REORDER_INTERVAL);
}

// Who comes first takes places that those after him would need: so all draw again, until nobody stands half in another.
void PLUIHabitant::settle(std::size_t first) {
    // The copy keeps the order and the views while animals_ is cut short and filled again in every
    // draw.
    const std::vector<Ref<PLUIAnimal>> all = animals_;
    std::vector<std::pair<Point, int>> best;
    // No overlap is more than 1, so the first draw always counts as the best so far.
    float least = 2;
    for (int draw = 0; draw < DRAWS && least > TOO_MUCH; ++draw) {
        animals_.resize(first);                       // the others are not there yet
        float most = 0;
        std::vector<std::pair<Point, int>> drawn;
        for (std::size_t i = first; i < all.size(); ++i) {
            // Marks it as new, so that no place from an earlier draw is kept and no way is asked
            // for.
            all[i]->setCurrentPathPointIndex(-1);
            all[i]->setPosition(getRandomTargetPointForAnimal(all[i]));
            drawn.emplace_back(all[i]->getPosition(), all[i]->getCurrentPathPointIndex());
            // Measured against those who were there before and those drawn so far. The draw is
            // judged by its worst pair.
            most = std::max(most, getCrowdingAt(all[i]->getPosition(), all[i]));
            animals_.push_back(all[i]);
        }
        if (most < least) least = most, best = std::move(drawn);
    }
    // The last draw need not be the best one, so place and index are both written back from the
    // best.
    for (std::size_t i = 0; i < best.size(); ++i) {
        all[first + i]->setPosition(best[i].first);
        all[first + i]->setCurrentPathPointIndex(best[i].second);
    }
    reOrderAnimals();
}

float PLUIHabitant::getCrowdingAt(Point place, const PLUIAnimal* animal) const {
    float most = 0;
    // The greatest single overlap counts, not the sum, and others count where they are going, not
    // where they are.
    for (const Ref<PLUIAnimal>& other : animals_)
        if (other != animal) most = std::max(most, overlap(place - other->getDestination(), animal->getBodySize()));
    return most;
}

// Nor will anybody who is on his way there.
bool PLUIHabitant::restsNobodyAt(Point place, const PLUIAnimal* animal) const {
    return std::ranges::none_of(animals_, [&](const Ref<PLUIAnimal>& other) {
        // Start and end are the same, so this is a distance between two points: 90 aside gives 0.9
        // and is refused, 100 aside is free.
        return other != animal && distanceToWay(place, other->getDestination(), other->getDestination(), RESTING_ROOM) < 1;
    });
}

bool PLUIHabitant::isWayClear(Point place, const PLUIAnimal* animal) const {
    constexpr float STEP = 8;
    const Point start = animal->getCurrentPathPointIndex() < 0 ? place : animal->getPosition();       // who is new walks nowhere
    // One more than fits, so there is no division by 0 when both ends are equal. A way of 100 gets
    // 13 steps, each a little under 8 long. Every point on it must keep clear of the whole way
    // that another still has to go.
    const int steps = static_cast<int>((place - start).length() / STEP) + 1;
    return std::ranges::none_of(animals_, [&](const Ref<PLUIAnimal>& other) {
        if (other == animal) return false;
        for (int i = 0; i <= steps; ++i)
            if (distanceToWay(start + (place - start) * (static_cast<float>(i) / static_cast<float>(steps)), other->getPosition(),
                    other->getDestination(), WALKING_ROOM) < 1)
                return true;
        return false;
    });
}

bool PLUIHabitant::isHeadCovered(Point head, const PLUIAnimal* animal) const {
    return std::ranges::any_of(animals_, [&](const Ref<PLUIAnimal>& other) {
        return other != animal && covers(other->getDestination(), other->getReach(), head);
    });
}

// Its own, one way round or the other, and those behind it.
bool PLUIHabitant::leavesHeadsClear(Point place, const PLUIAnimal* animal) const {
    const float reach = animal->getReach();
    // One free side is enough, because shouldTurn can still make the animal look that way when it
    // rests.
    return !(isHeadCovered(place + Point{reach, 0}, animal) && isHeadCovered(place - Point{reach, 0}, animal)) &&
           std::ranges::none_of(animals_, [&](const Ref<PLUIAnimal>& other) {
               return other != animal && covers(place, reach, other->getHead(other->isFacingRight()));
           });
}

Point PLUIHabitant::getRandomTargetPointForAnimal(PLUIAnimal* animal) {
    const WTArray* places = habitat()->getMetaModel() ? habitat()->getMetaModel()->getPathPoints() : nullptr;
    const int count = places ? static_cast<int>(places->count()) : 0, present = animal->getCurrentPathPointIndex();
    if (count == 0) return animal->getPosition();
    const auto pointOf = [places](int place) {
        const auto* point = places->getValueAtIndex<PLVGPathPoints>(static_cast<std::size_t>(place));
        return Point{static_cast<float>(point->getX()), static_cast<float>(point->getY())};
    };
    // The draw only says where the search begins. Of 10 places with 6 drawn, 6 to 9 are tried and
    // then 6 down to 0; -1 means that none suits. So a place with unsuitable ones before it is
    // chosen more often.
    const int drawn = static_cast<int>(Random::below(static_cast<std::uint32_t>(count)));
    const auto nearestDrawn = [&](bool clearWay, bool clearHeads, bool clearBodies) {
        const auto suits = [&](int place) {
            const Point point = pointOf(place);
            // The way is tested last, since it takes many steps and the cheaper tests rule out
            // most places before it.
            return place != present && restsNobodyAt(point, animal) && (!clearHeads || leavesHeadsClear(point, animal)) &&
                   (!clearBodies || getCrowdingAt(point, animal) <= TOO_MUCH) && (!clearWay || isWayClear(point, animal));
        };
        int target = drawn;
        while (target < count && !suits(target)) ++target;
        if (target == count)
            for (target = drawn; target >= 0 && !suits(target);) --target;
        return target;
    };
    int target = nearestDrawn(true, true, true);
    // Who already has a place can wait there, and keeps his index. Only new animals go on to the
    // weaker demands below: first the way is given up, then the heads, then the bodies.
    if (target < 0 && present >= 0) return animal->getPosition();
    // Who is new has to stand somewhere: another may walk past him.
    for (const auto& [clearHeads, clearBodies] : {std::pair{true, true}, {true, false}, {false, false}})
        if (target < 0) target = nearestDrawn(false, clearHeads, clearBodies);
    if (target < 0) target = drawn;                   // more animals than fit: two share a place
    // Only the index changes here. Moving the animal to the returned point is left to the caller.
    animal->setCurrentPathPointIndex(target);
    return pointOf(target);
}

// A sign over the head covers the one behind it: so heads keep twice the distance in height.
bool PLUIHabitant::shouldTurn(const PLUIAnimal* animal) const {
    const auto nearestHead = [&](bool right) {
        if (isHeadCovered(animal->getHead(right), animal)) return 0.0f;
        float nearest = HEADS_APART;
        for (const Ref<PLUIAnimal>& other : animals_) {
            if (other == animal) continue;
            const Point apart = other->getHead(other->isFacingRight()) - animal->getHead(right);
            nearest = std::min(nearest, std::hypot(apart.x, apart.y / 2));
        }
        return nearest;
    };
    // Both sides are measured alike: a covered head counts as 0, and nothing beyond 45 counts as
    // further. With room on both sides the results are equal and the animal stays as it is, so it
    // does not turn back and forth.
    return nearestHead(!animal->isFacingRight()) > nearestHead(animal->isFacingRight());
}

// The nearer one covers the other.
void PLUIHabitant::reOrderAnimals() {
    // An animal at height 80 gets 29920 and stands before one at 120, which gets 29880. Only those
    // whose value changed are sorted again.
    for (const Ref<PLUIAnimal>& animal : animals_)
        if (const int z = NEAREST_ANIMAL_Z - static_cast<int>(animal->getPositionY()); z != animal->getZOrder()) reorderChild(animal, z);
}
