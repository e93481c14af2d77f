// The raccoon on the farm: he offers the wheel of the daily bonus, and guides to the station while it is in ruins.
#include "PLMainController.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLControlLayer.h"
#include "PLDailyLoginManager.h"
#include "PLDailyLoginSpin.h"
#include "PLEarnCurrencyBoard.h"
#include "PLGameState.h"
#include "PLRacoon.h"
#include "PLText.h"
#include "PLTrainModel.h"
#include "PLTrainOrdersManager.h"
#include "PLTutorialManager.h"
#include "PLTutorialRacoon.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "Settings.h"
#include "WTUserDefaults.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

#include <cmath>

namespace {

constexpr GridPoint BEFORE_GUIDE{20, 7};              // he stands behind the farm, but what is farther than this does not hide him
constexpr const char* REMINDER = "isReminderShown";

// Who has paid for a spin already is not asked to buy one.
const char* bonusMessage() {
    const PLDailyLoginManager* spins = game()->getDailyLoginManager();
    return !spins->GetIsFreeBonusAvailed() ? "DAILY_BONUS_MESSAGE_FREE"
         : spins->needsPurchase() ? "DAILY_BONUS_MESSAGE_BUY" : "DAILY_LOGIN_BONUS_SPIN";
}

}

bool PLMainController::isDelayedLoginShown(double hours) const {
    return WTUserDefaults::sharedInstance()->getIntForKey(REMINDER, 0) != 0 && hours >= 8;
}

void PLMainController::setShowDelayedLoginSpin(bool show) {
    WTUserDefaults::sharedInstance()->setKeyValue(REMINDER, show ? 1 : 0);
    WTUserDefaults::sharedInstance()->persist();
}

void PLMainController::checkandshowDailyLoginBonusOnForeground() {
    if (!tutorial()->isDone(kStepDailyLogin) || isVisiting()) return;
    checkToAddDailyLoginRaccon();
    addAndShowEarnFreeCurrencyBoard();
    hud_->checkAndShowAdGameButton();
}

// A train or its orders ask for him too, also those of a neighbour: his place is on the player's own farm.
void PLMainController::checkToAddDailyLoginRaccon() {
    if (isVisiting()) return;
    if (trainOrders()->isRuinIntroduced()) return;

    PLDailyLoginManager* spins = game()->getDailyLoginManager();
    spins->noticeNewDay();
    const bool free = spins->isNewDate();
    const bool offered = free || isDelayedLoginShown(spins->getDaysSinceSpin() * 24);
    if (offered) setShowDelayedLoginSpin(free);
    // Who paid for a spin and left before he had it finds him there too.
    if (offered || game()->getUserStats()->getPaidSpins() > 0) {
        mapLayer_->removeChildByTag(kTagMapTutorialRacoon);     // he is one person: the guide comes when the wheel has been closed
        addBonusRaccoon();
    } else if (isReskin() && playerLevel() >= trainOrders()->getTrainUnlockLevel() && !mapLayer_->getChildByTag(kTagMapDailyBonus)) {
        addStationGuide();
    }
}

void PLMainController::addBonusRaccoon() {
    mapLayer_->removeChildByTag(kTagMapDailyBubble);
    mapLayer_->removeChildByTag(kTagMapDailyBonus);
    PLRacoon* character = PLRacoon::getInstance();
    Sprite* bubble = character ? Sprite::create("tutorialDialogueBG.png") : nullptr;
    if (!bubble) return;
    character->setPositionByGridPoint(BONUS_PLACE);
    mapLayer_->addChild(character, Settings::getDrawOrder(BONUS_PLACE), kTagMapDailyBonus);
    const auto [width, height] = bubble->getContentSize();
    Label* label = Label::create(text(bonusMessage()), "Arial Rounded MT Bold.ttf", std::trunc(width * 0.09f),
                                 {width * 0.68f, height * 0.2f}, Align::Center, Align::Center);
    label->setAnchorPoint({0.5f, 0.5f});
    label->enableStroke(WHITE, 1);
    label->setColor({102, 53, 0});
    label->setPosition({width * 0.54f, height * 0.5f});
    bubble->addChild(label, 0, kTagMapDailyBubbleLabel);
    bubble->setAnchorPoint({0, 0});
    bubble->setPosition(character->getPosition() + Point{width * 0.07f, height * 0.12f});
    bubble->setScale(0.6f);
    // Who comes back to the game may have the wheel before him.
    bubble->setVisible(!PLDailyLoginSpin::isOpen());
    mapLayer_->addChild(bubble, Settings::getDrawOrder(BONUS_PLACE), kTagMapDailyBubble);
}

void PLMainController::showBonusRaccoon() {
    constexpr float SECONDS = 0.8f;
    if (mapLayer_ && mapLayer_->getChildByTag(kTagMapDailyBonus)) moveLayerToModelPoint(nullptr, BONUS_PLACE, SECONDS);
}

void PLMainController::addStationGuide() {
    mapLayer_->removeChildByTag(kTagMapTutorialRacoon);
    const Node* station = mapLayer_->getChildByTag(kTagMapTrainStation);
    const int repair = trainOrders()->getTrainRepairStatus();
    const char* message = repair == kTrainRepairBroken ? "TUTORIAL_TRAIN_ORDERS_INTRO_RACOON_REPAIR"
                        : repair == kTrainRepairRunning ? "TUTORIAL_TRAIN_ORDERS_INTRO_RACOON_REPAIRING"
                        : repair == kTrainRepairDone ? "TUTORIAL_TRAIN_ORDERS_INTRO_RACOON_TRAIN_CALLED" : nullptr;
    if (!station || !message || tutorial()->isDone(kStepStationSeen)) return;
    PLTutorialRacoon* guide = PLTutorialRacoon::getInstance(text(message));
    if (!guide) return;
    guide->setPosition(station->getPosition() + Point{100, 100});
    guide->setRotationY(180);
    mapLayer_->addChild(guide, Settings::getDrawOrder(BEFORE_GUIDE), kTagMapTutorialRacoon);
}

void PLMainController::updateGridLabelLanguage() {
    const Node* bubble = mapLayer_->getChildByTag(kTagMapDailyBubble);
    if (auto* label = bubble ? bubble->getChildByTag<Label>(kTagMapDailyBubbleLabel) : nullptr) label->setString(text(bonusMessage()));
    if (auto* board = mapLayer_->getChildByTag<PLEarnCurrencyBoard>(kTagMapEarnBoard)) board->updateLabelText();
    if (mapLayer_->getChildByTag(kTagMapTutorialRacoon)) addStationGuide();
}
