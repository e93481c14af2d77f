/*
 * Shows the mine on the map and the finds above it. replaceImagewithCCbi must have loaded the
 * picture first; until then, or if that failed, the other drawing methods do nothing.
 * renderOutputs draws an icon for each reward and tags it with its position in the model's list.
 * removeOutPutIconAndPlayConfettiEffect then takes the icons away in that order, with collected_
 * as the tag of the next one.
 */
#include "PLUIMoleMine.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLMoleMine.h"
#include "PLMoleMineManager.h"
#include "PLRewardEntry.h"
#include "PLUtil.h"
#include "WTMap.h"
#include "engine/LayoutReader.h"
#include "engine/Particles.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <array>
#include <string>
#include <vector>

namespace {

// GLOW is a tag among the icons, whose tags count up from 0, so it must stay above any number of
// finds.
constexpr int OUTPUTS_Z = 30, EFFECTS_Z = 31, GLOW = 1000;
constexpr Point OUTPUTS{100, 50}, CONFETTI{100, 120};
constexpr float FIRST = 0.65f, OTHERS = 0.55f;
// Filled from the end, so the last place is the front one, where the next reward lies.
constexpr std::array<Point, 5> PLACES{{{-60, 110}, {60, 110}, {-40, 80}, {40, 80}, {0, 60}}};


}

PLUIMoleMine::PLUIMoleMine(PLMoleMineModel* mine, Point position) : PLUIObject(mine, position, kFarmZBase), mine_(mine) {}
PLUIMoleMine::~PLUIMoleMine() = default;

void PLUIMoleMine::replaceImagewithCCbi(bool) {
    picture_ = PLMoleMine::getInstance();
    if (!picture_) return;
    picture_->setView(this);
    outputs_ = Node::create();
    outputs_->setPosition(OUTPUTS);
    picture_->addChild(outputs_, OUTPUTS_Z);
    picture_->setTag(kTagMapMoleMine);
    showLayout(picture_);
    // The picture has just been loaded and must be told which state to show.
    playAnimation();
}

void PLUIMoleMine::playAnimation() {
    if (picture_) picture_->playAnimation(mine_->getState());
}

void PLUIMoleMine::scheduleMoleMine(float seconds) {
    if (picture_) picture_->scheduleMoleMine(seconds);
}

void PLUIMoleMine::unscheduleMoleMine() {
    if (picture_) picture_->unscheduleMoleMine();
}

bool PLUIMoleMine::confirmToucheOnMine(GridPoint cell, Point touch) {
    if (!picture_ || !picture_->handleSingleTouchEvent(cell, touch)) return false;
    // The other states leave their animation alone when touched.
    if (mine_->getState() == kMineReady) playAnimation();
    return true;
}

void PLUIMoleMine::speedUpCurrentProcess() { game()->getMoleMineManager()->speedUpCurrentProcess(); }

// What was found: groups of five, the one that is taken next in front.

void PLUIMoleMine::renderOutputs() {
    if (!outputs_ || (mine_->getState() != kMineReady && mine_->getState() != kMineRewardsReady)) return;
    // The tags are about to be given out from 0 again, so collected_ must start over with them.
    outputs_->removeAllChildren();
    collected_ = 0;
    std::vector<std::string> found;
    // Drops the number: "egg-2" is drawn with the picture of "egg".
    for (const auto& [identifier, count] : *mine_->getRewards()) found.push_back(PLRewardEntry::parse(identifier, "-").key);
    // Goes from the last find to the first. With seven, indexes 6 to 2 fill all five places, then
    // 1 and 0 take the last two, so index 0 ends up in front.
    for (std::size_t left = found.size(); left > 0;) {
        const std::size_t group = std::min(left, PLACES.size());
        for (std::size_t place = PLACES.size() - group; place < PLACES.size(); ++place) {
            const std::size_t index = --left;
            if (Node* glow = index == 0 ? LayoutReader().read("PLGlowSprite.ccbi") : nullptr) {
                glow->setPosition(PLACES[place]);
                outputs_->addChild(glow, 0, GLOW);
            }
            Sprite* icon = Sprite::create(PLUtil::getLargePicture(found[index]));
            // A find without a picture leaves a gap in the tags, which the removal has to cope
            // with.
            if (!icon) continue;
            icon->setPosition(PLACES[place]);
            icon->setScale(index == 0 ? FIRST : OTHERS);
            outputs_->addChild(icon, 1, static_cast<int>(index));
        }
    }
}

void PLUIMoleMine::removeOutPutIconAndPlayConfettiEffect(bool last) {
    if (!outputs_) return;
    if (const Ref<Particles> ring = Ref<Particles>::adopt(PLUtil::getConfettiEffectR("ExplodingRing.plist", CONFETTI, true)))
        picture_->addChild(ring, EFFECTS_Z);
    // Clears the glow as well, which is not removed with a single icon.
    if (last) return outputs_->removeAllChildren();
    const Ref<Node> gone(outputs_->getChildByTag(collected_));
    // The next icon moves to the front place and grows to the front size; the glow stays where it
    // is.
    if (Node* next = gone ? outputs_->getChildByTag(collected_ + 1) : nullptr) {
        next->setPosition(gone->getPosition());
        next->setScale(FIRST);
    }
    if (gone) gone->removeFromParent();
    // Counts on even when there was no icon, to keep in step with the rewards.
    ++collected_;
}
