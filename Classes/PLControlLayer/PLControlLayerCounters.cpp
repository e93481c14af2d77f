// The HUD's numbers, and the places to which rewards fly.
#include "Game.h"
#include "PLControlLayer.h"

#include "BubbleAnimatedMenu.h"
#include "PLAnalyticsManager.h"
#include "PLGameState.h"
#include "PLLevelManager.h"
#include "PLLevelUpPopUp.h"
#include "PLMainController.h"
#include "PLOperation.h"
#include "PLPopUpManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "WTUtil.h"
#include "engine/Action.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

#include <algorithm>

namespace {

constexpr float BAR_LENGTH = 105;                     // x scale of the middle piece of a full XP bar
// "3,600", which would be a fraction in French.
std::string amountText(std::int64_t amount) {
    const std::string text = WTUtil::getCurrencyString(amount);
    return PLUtil::isFrench() ? PLUtil::replaceCharacters(text, ",", "\u00a0") : text;
}

}

// Numbers

void PLControlLayer::updatePlayerHud(float) {
    const PLUser* user = player();
    if (!user) return;
    showXp(user->getExperience(), PLLevelManager::sharedPLLevelManager(true)->getRequiredXpsForLevel(user->getLevel()), user->getLevel());
    updateCoins(amountText(user->getCoins()));
    updateGems(amountText(user->getBucks()));
    checkAndshowMultiplierStar();
}

// At the last level there is nothing to reach: the XP alone, and a full bar.
void PLControlLayer::showXp(int xp, int required, int level) {
    required = std::max(required, 1);
    const bool last = !PLLevelManager::sharedPLLevelManager(true)->isLevelExist(level + 1);
    levelLabel_->setString(std::to_string(level));
    experienceLabel_->setString(last ? std::to_string(xp) : std::to_string(xp) + " / " + std::to_string(required));
    updateXpProgressBar(xp, last ? xp : required);
}

void PLControlLayer::updateXpProgressBar(int xp, int required) {
    required = std::max(required, 1);
    if (xp > required) return;
    xpStartFiller_->setVisible(xp > 0);
    xpEndFiller_->setVisible(xp == required);
    xpMiddleFiller_->setScaleX(xp > 0 ? static_cast<float>(xp) * BAR_LENGTH / static_cast<float>(required) : 0);
}

void PLControlLayer::setCount(Label* label, const std::string& total) {
    label->setString(total);
    PLUtil::adjustLabelFontSize(label, 16, 26);
}

void PLControlLayer::updateCoins(const std::string& total) { setCount(coinsCountLabel_, total); }
void PLControlLayer::updateGems(const std::string& total) { setCount(gemsCountLabel_, total); }

// Grows, and returns to the size at which it stands in the layout.
void PLControlLayer::bubble(Node* icon, const Callback& landed) {
    const float rest = icon->getParent() == this || icon->getParent() == controlButtonsMenu_ ? PLUtil::getScaleFactor() : 1;
    icon->stopAllActions();
    icon->setScale(rest);
    Action* back = Act::scaleTo(0, rest);
    icon->runAction(landed ? Act::sequence({Act::scaleTo(0.3f, rest * 1.3f), back, Act::call(landed)}) : Act::sequence({Act::scaleTo(0.3f, rest * 1.3f), back}));
}

void PLControlLayer::updateCoinsBarWithEffect(int total) {
    SoundManager* sounds = SoundManager::sharedSoundManager();
    bubble(coinImage_, BIND(sounds, playCoinsCollectEffect));
    updateCoins(amountText(total));
}

void PLControlLayer::updateBucksBarWithEffect(int total) {
    bubble(gemImage_, {});
    updateGems(amountText(total));
}

void PLControlLayer::updateXpProgressBarWithEffect(int xp, int required, int level, bool levelUp, int previousLevel) {
    SoundManager* sounds = SoundManager::sharedSoundManager();
    bubble(starImage_, BIND(sounds, playXPCollectEffect));
    showXp(xp, required, level);
    if (!levelUp) return;
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Level up Screen");
    PLGameState::sharedGameState(true)->getPopUpManager()->open(PLLevelUpPopUp::getInstance(level, previousLevel), kPopUpLevelUp);
    const PLMainController* controller = PLMainController::getMainController();
    if (PLOperation* dragged = controller ? controller->getActiveOperation() : nullptr) dragged->hideOperationSprite();
    levelUpShown_ = true;
}

void PLControlLayer::postDeltaSuccess() {
    if (std::exchange(levelUpShown_, false)) PLAnalyticsManager::sharedPLAnalyticsManager()->completenGageAction("levelUp");
}

void PLControlLayer::checkAndshowMultiplierStar() { starXtwo_->setVisible(player()->getMulitplicatinFactor() > 1); }

// Targets

Point PLControlLayer::getCoinSpritePosition() const { return coinStatSprite_->getPosition(); }
Point PLControlLayer::getGemSpritePosition() const { return gemStatSprite_->getPosition(); }
Point PLControlLayer::getStarSpritePosition() const { return healthBackground_->getPosition(); }
Point PLControlLayer::getBarnSpritePosition() const { return barnSprite_->getPosition(); }
Point PLControlLayer::getSiloSpritePosition() const { return siloSprite_->getPosition(); }
Point PLControlLayer::getTrainTrophiePosition() const { return trainTrophieSprite_->getPosition(); }

Point PLControlLayer::getShopButtonPosition() const {
    return shopButton_->getPosition() + Point{0, shopButton_->getContentSize().height * PLUtil::getScaleFactor() / 2};
}

Point PLControlLayer::getTicketSpritePosition() const {
    return ticketsButtonSp_->getPosition() - Point{ticketsButtonSp_->getContentSize().width * PLUtil::getScaleFactor() / 2, 0};
}

void PLControlLayer::showBarn() {
    ++barnFlights_;
    barnSprite_->setVisible(true);
}

void PLControlLayer::showSilo() {
    ++siloFlights_;
    siloSprite_->setVisible(true);
}

void PLControlLayer::showTrainTrophie() { trainTrophieSprite_->setVisible(true); }

// A visit sets the counts back while stars still fly: they never fall below none.
void PLControlLayer::hideBarn() {
    barnFlights_ = std::max(barnFlights_ - 1, 0);
    PLUtil::exactFitResolution(barnSprite_);
    if (barnFlights_ == 0) barnSprite_->setVisible(false);
}

void PLControlLayer::hideSilo() {
    siloFlights_ = std::max(siloFlights_ - 1, 0);
    PLUtil::exactFitResolution(siloSprite_);
    if (siloFlights_ == 0) siloSprite_->setVisible(false);
}

void PLControlLayer::hideTrainTrophie() {
    PLUtil::exactFitResolution(trainTrophieSprite_);
    trainTrophieSprite_->setVisible(false);
}

// Several may land while the target still grows from the one before: each lowers the count, whatever its picture does.
void PLControlLayer::land(Node* target, const Callback& landed) {
    SoundManager::sharedSoundManager()->playCropHarvestEffect();
    bubble(target, {});
    runAction(Act::sequence({Act::delay(0.3f), Act::call(landed)}));
}

void PLControlLayer::barnCallback() { land(barnSprite_, BIND(this, hideBarn)); }
void PLControlLayer::siloCallback() { land(siloSprite_, BIND(this, hideSilo)); }
void PLControlLayer::trainPointsCallback() { land(trainTrophieSprite_, BIND(this, hideTrainTrophie)); }
