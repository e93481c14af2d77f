// The HUD's numbers, and the places to which rewards fly.
#include "Game.h"
#include "PLControlLayer.h"

#include "PLAnalyticsManager.h"
#include "PLGameState.h"
#include "PLHudElements.h"
#include "PLLevelController.h"
#include "PLLevelManager.h"
#include "PLPromptManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "engine/Action.h"

#include <algorithm>

namespace {

constexpr float BAR_LENGTH = 105;                     // x scale of the middle piece of a full XP bar

}

// Numbers

void PLControlLayer::updatePlayerHud(float) {
    const PLUser* user = player();
    if (!user) return;
    showXp(user->getExperience(), PLLevelManager::sharedPLLevelManager(true)->getRequiredXpsForLevel(user->getLevel()), user->getLevel());
    updateCoins(PLUtil::getAmountText(user->getCoins()));
    updateGems(PLUtil::getAmountText(user->getBucks()));
    checkAndshowMultiplierStar();
}

// At the last level there is nothing to reach: the XP alone, and a full bar. It is full also for who has more than his level
// needs since the table changed.
void PLControlLayer::showXp(int xp, int required, int level) {
    required = std::max(required, 1);
    const bool last = !PLLevelManager::sharedPLLevelManager(true)->isLevelExist(level + 1);
    hud_->levelLabel->setString(std::to_string(level));
    hud_->experienceLabel->setString(PLUtil::getAmountText(xp) + (last ? "" : " / " + PLUtil::getAmountText(required)));
    // updateXpProgressBar ignores XP above the requirement, so it is capped here: 250 of 200 gives
    // a full bar, while the label still shows the 250.
    updateXpProgressBar(last ? required : std::min(xp, required), required);
}

void PLControlLayer::updateXpProgressBar(int xp, int required) {
    // Kept at 1 or more, as it is the divisor below.
    required = std::max(required, 1);
    if (xp > required) return;
    hud_->xpStartFiller.show(xp > 0);
    hud_->xpEndFiller.show(xp == required);
    // 50 of 200 XP give 50 * 105 / 200 = 26.25, and no XP gives 0. The start piece shows from the
    // first XP, the end piece at the full amount.
    hud_->xpMiddleFiller->setScaleX(xp > 0 ? static_cast<float>(xp) * BAR_LENGTH / static_cast<float>(required) : 0);
}

void PLControlLayer::setCount(Label* label, const std::string& total) {
    label->setString(total);
    PLUtil::adjustLabelFontSize(label, 16, 26);
}

void PLControlLayer::updateCoins(const std::string& total) { setCount(hud_->coinsCountLabel, total); }
void PLControlLayer::updateGems(const std::string& total) { setCount(hud_->gemsCountLabel, total); }

// Grows, and returns to the size at which it stands in the layout.
void PLControlLayer::bubble(Node* icon, const Callback& landed) {
    // fitToScreen scales what stands directly on the HUD or in its button menu, so these rest at
    // the scale factor; anything deeper takes its scale from its parents and rests at 1.
    const float rest = icon->getParent() == this || icon->getParent() == hud_->controlButtonsMenu ? PLUtil::getScaleFactor() : 1;
    // A reward may land while the icon still grows from the last one; stopping and resetting first
    // keeps the growth from adding up. It also drops a callback of the earlier run that is still
    // pending.
    icon->stopAllActions();
    icon->setScale(rest);
    // Takes no time: the icon grows for 0.3 s, say from 0.8 to 1.04, and then jumps back.
    Action* back = Act::scaleTo(0, rest);
    icon->runAction(landed ? Act::sequence({Act::scaleTo(0.3f, rest * 1.3f), back, Act::call(landed)})
                           : Act::sequence({Act::scaleTo(0.3f, rest * 1.3f), back}));
}

void PLControlLayer::updateCoinsBarWithEffect(int total) {
    SoundManager* sounds = SoundManager::sharedSoundManager();
    // The sound comes at the end of the growth, while the number changes at once.
    bubble(hud_->coinImage, BIND(sounds, playCoinsCollectEffect));
    updateCoins(PLUtil::getAmountText(total));
}

void PLControlLayer::updateBucksBarWithEffect(int total) {
    bubble(hud_->gemImage, {});
    updateGems(PLUtil::getAmountText(total));
}

void PLControlLayer::updateXpProgressBarWithEffect(int xp, int required, int level, bool levelUp, int) {
    SoundManager* sounds = SoundManager::sharedSoundManager();
    bubble(hud_->starImage, BIND(sounds, playXPCollectEffect));
    // These values come from the star that landed, not from the player record, which may already
    // hold the gain of others still in flight.
    showXp(xp, required, level);
    if (!levelUp) return;
    PLLevelController::sharedPLLevelController(true)->levelShown(level);
    game()->getPromptManager()->ask();
    levelUpShown_ = true;
}

void PLControlLayer::postDeltaSuccess() {
    // Reads and clears the flag in one step, so the level-ups shown since the last call are
    // reported once.
    if (std::exchange(levelUpShown_, false)) PLAnalyticsManager::sharedPLAnalyticsManager()->completenGageAction("levelUp");
}

void PLControlLayer::checkAndshowMultiplierStar() { hud_->starXtwo.show(player()->getMulitplicatinFactor() > 1); }

// Targets

Point PLControlLayer::getCoinSpritePosition() const { return hud_->coinStatSprite->getPosition(); }
Point PLControlLayer::getGemSpritePosition() const { return hud_->gemStatSprite->getPosition(); }
// XP flies to healthBackground, while starImage is what grows on landing.
Point PLControlLayer::getStarSpritePosition() const { return hud_->healthBackground->getPosition(); }
Point PLControlLayer::getBarnSpritePosition() const { return hud_->barnSprite->getPosition(); }
Point PLControlLayer::getSiloSpritePosition() const { return hud_->siloSprite->getPosition(); }
Point PLControlLayer::getTrainTrophiePosition() const { return hud_->trainTrophieSprite->getPosition(); }

Point PLControlLayer::getShopButtonPosition() const {
    // Half the drawn height above the button's position: with y 60, height 100 and scale 0.8 the
    // target is at 100.
    return hud_->shopButton->getPosition() + Point{0, hud_->shopButton->getContentSize().height * PLUtil::getScaleFactor() / 2};
}

Point PLControlLayer::getTicketSpritePosition() const {
    return hud_->ticketsButtonSp->getPosition() - Point{hud_->ticketsButtonSp->getContentSize().width * PLUtil::getScaleFactor() / 2, 0};
}

void PLControlLayer::showBarn() {
    // Two rewards on their way make 2: the first landing lowers it to 1 and the sprite stays, the
    // second to 0 and the sprite is hidden.
    ++barnFlights_;
    hud_->barnSprite.show(true);
}

void PLControlLayer::showSilo() {
    ++siloFlights_;
    hud_->siloSprite.show(true);
}

void PLControlLayer::showTrainTrophie() { hud_->trainTrophieSprite.show(true); }

// A visit sets the counts back while stars still fly: they never fall below none.
void PLControlLayer::hideBarn() {
    barnFlights_ = std::max(barnFlights_ - 1, 0);
    PLUtil::exactFitResolution(hud_->barnSprite);
    if (barnFlights_ == 0) hud_->barnSprite.show(false);
}

void PLControlLayer::hideSilo() {
    siloFlights_ = std::max(siloFlights_ - 1, 0);
    PLUtil::exactFitResolution(hud_->siloSprite);
    if (siloFlights_ == 0) hud_->siloSprite.show(false);
}

void PLControlLayer::hideTrainTrophie() {
    PLUtil::exactFitResolution(hud_->trainTrophieSprite);
    hud_->trainTrophieSprite.show(false);
}

// Several may land while the target still grows from the one before: each lowers the count, whatever its picture does.
void PLControlLayer::land(Node* target, const Callback& landed) {
    SoundManager::sharedSoundManager()->playCropHarvestEffect();
    bubble(target, {});
    // Runs on the HUD and not on the target, whose actions the next bubble would stop: the hide
    // would be lost and the count would stay too high. The 0.3 s match the time of the growth.
    runAction(Act::sequence({Act::delay(0.3f), Act::call(landed)}));
}

void PLControlLayer::barnCallback() { land(hud_->barnSprite, BIND(this, hideBarn)); }
void PLControlLayer::siloCallback() { land(hud_->siloSprite, BIND(this, hideSilo)); }
void PLControlLayer::trainPointsCallback() { land(hud_->trainTrophieSprite, BIND(this, hideTrainTrophie)); }
