/*
 * Gives a border stone its picture, hides or shows it as the land around it changes, and takes it
 * away when its plot opens. addExplodAnimation settles how the stone leaves: dust_ counts the
 * puffs still in the air, and if there are any, the last one to settle calls vanish, otherwise a
 * timer does. The side kept in type_ decides which cell lies behind the stone and where its dust
 * rises, so setRandomBorderImage has to come before those calls.
 */
#include "PLUIExpansionBorder.h"

#include "PLExtendedGridController.h"
#include "PLGameLoader.h"
#include "PLMainController.h"
#include "SoundManager.h"
#include "engine/Action.h"
#include "engine/Random.h"
#include "engine/Sprite.h"

static constexpr float BEFORE = 0.5f;                 // until the stone fades
static constexpr float APPEARS = 0.9f;                // seconds
static constexpr int PUFFS = 10;

void PLUIExpansionBorder::setRandomBorderImage(pl_kExpansionBorder type) {
    type_ = type;
    auto* stone = dynamic_cast<Sprite*>(getImageNode());
    if (!stone) return;
    stone->setAnchorPoint({0.125f, 0.125f});
    stone->setPicture("stone_" + std::to_string(Random::below(8)) + ".png");
}

Size PLUIExpansionBorder::getObjContentSize() const {
    const Size stone = getImageNode() ? getImageNode()->getContentSize() : Size{};
    return {stone.width + 0.667f * stone.width, stone.height};
}

bool PLUIExpansionBorder::isBesideLockedLand() const {
    const auto [x, y] = getObjectLocation();
    // For two sides the land behind is one cell further, for the other two it is the stone's own
    // cell: on {12, 20} a far Y stone asks about {12, 19}, a near Y stone about {12, 20} itself.
    const GridPoint behind = type_ == kBorderFarY ? GridPoint{x, y - 1} : type_ == kBorderNearX ? GridPoint{x + 1, y} : GridPoint{x, y};
    return PLExtendedGridController::sharedPLExtendedGridController()->isExpansionAreaOnGridPoint(behind);
}

// One that appears does so as the wood before it goes.
void PLUIExpansionBorder::setInner(bool inner) {
    Node* stone = getImageNode();
    // Shown is the opposite of inner, so here the stone is already as wanted; a repeated call must
    // not start the fade again.
    if (!stone || stone->isVisible() != inner) return;
    stone->setVisible(!inner);
    if (inner) return;
    stone->setOpacity(0);
    stone->runAction(Act::sequence({Act::delay(BEFORE), Act::fadeIn(APPEARS)}));
}

void PLUIExpansionBorder::addExplodAnimation(bool withDust, GridPoint plot, GridSize size) {
    if (plot == GridPoint{0, 0} || size == GridSize{0, 0} || !isRunning()) return vanish();
    const GridPoint cell = getObjectLocation();
    if (withDust) {
        const bool farY = type_ == kBorderFarY;
        if (isBesideLockedLand()) getImageNode()->setVisible(false);
        else addDustParticlesOnGridPoint(farY || type_ == kBorderNearY ? Point{96, 32} : type_ == kBorderFarX ? Point{64, 0} : Point{});
    }
    if (GridPoint{cell.x, cell.y - (type_ == kBorderFarY ? 1 : 0)} == plot) scheduleOnce(BIND(this, playUnlockSound), BEFORE);
    getImageNode()->runAction(Act::sequence({Act::delay(BEFORE), Act::fadeOut(0.1f)}));
    // With no puff to call vanish a timer does it after 0.7 seconds, when the fade has ended at
    // 0.6. The test has to follow the making of the dust, which sets the count.
    if (dust_ == 0) runAction(Act::sequence({Act::delay(BEFORE + 0.2f), Act::call(BIND(this, vanish))}));
}

void PLUIExpansionBorder::addDustParticlesOnGridPoint(Point origin) {
    for (int i = 0; i < PUFFS; ++i) {
        Sprite* puff = Sprite::create("expansionDust.png");
        if (!puff) return;
        // From 0.389 to 0.745 seconds. A puff that waits 0.6 then fades for 2.0 seconds and
        // shrinks to a fifth of its size.
        const float wait = static_cast<float>(389 + Random::below(357)) / 1000;
        const Point aside{static_cast<float>(1 + Random::below(40)), -static_cast<float>(1 + Random::below(40))};
        puff->setPosition(i == 0 ? origin : i % 2 == 0 ? origin - aside : origin + aside);
        puff->setVisible(false);
        puff->runAction(
            Act::sequence({Act::delay(wait), Act::show(), Act::spawn({Act::fadeOut(wait + 1.4f), Act::scaleTo(wait + 1.4f, wait / 3)}),
                Act::call(NodeCallback{this, "dustSettled", [this](Node* dust, void*) { dustSettled(dust); }}, nullptr)}));
        addChild(puff);
        ++dust_;
    }
}

void PLUIExpansionBorder::dustSettled(Node* dust) {
    dust->removeFromParent();
    if (--dust_ == 0) vanish();
}

void PLUIExpansionBorder::playUnlockSound() { SoundManager::sharedSoundManager()->playExpansionUnlockEffect(); }

void PLUIExpansionBorder::vanish() { removeFromParent(); }
