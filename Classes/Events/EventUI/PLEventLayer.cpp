/*
 * Shows an event with its countdown, description and rewards, a web page for a Facebook event, or
 * a short message when there is none. getInstance picks among these by the event's status; the
 * caller starts the countdown afterwards. Later steps look the event up again with current,
 * because it can end while the popup is open. A share runs through a chain of callbacks: connect,
 * post, then pay. With a web page open, closing takes two rounds: the page goes first, and
 * webViewRemoved closes the popup after it.
 */
#include "PLEventLayer.h"

#include "Game.h"
#include "MunerisX.h"
#include "PLAlertLayer.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLEventConfigBase.h"
#include "PLEventLeaderBoardPopUp.h"
#include "PLEventManagerContainer.h"
#include "PLEventManagerFacebookEvent.h"
#include "PLEventModel.h"
#include "PLFacebookManager.h"
#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLUtil.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "VXNSocialWrapper.h"
#include "WTUtil.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Scheduler.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLEventLayer);

namespace {

constexpr int SMALLEST = 10, NAME_SIZE = 34;
constexpr Size PICTURE{300, 180};
constexpr float WIDER_BY = 120;

// The event can end its days while the popup is open.
PLEventManagerBase* current() { return PLEventManagerContainer::getConfiguredEvent(); }
std::string filled(const char* key, std::initializer_list<WTLocaleManager::Argument> values) {
    return WTLocaleManager::sharedInstance()->getValueForKey(key, values);
}
void hide(std::initializer_list<Node*> nodes) {
    for (Node* node : nodes) node->setVisible(false);
}

}

PLEventLayer* PLEventLayer::create() { return createObject<PLEventLayer>(); }
PLEventLayer::PLEventLayer() = default;

PLEventLayer::~PLEventLayer() {
    // While a connect is under way the manager holds this popup as its delegate; without the
    // withdrawal it could answer to a destroyed object.
    if (asksNetwork_) PLFacebookManager::getSharedInstance(true)->nullifySocialManagerDelegate();
}

PLEventLayer* PLEventLayer::getInstance(PLEventManagerBase* event) {
    auto* layer = LayoutReader().read<PLEventLayer>("PLEventLayer.ccbi");
    if (!layer) return nullptr;
    const PLEventConfigBase* config = event ? event->getConfigBase() : nullptr;
    // No event or no configuration counts as over, so the popup still opens, with a message.
    const kPLEventStatus status = config ? config->getEventStatus() : kEventOver;
    if (status == kEventOver || status == kEventNotAnnounced) {
        layer->setEventComingSoon(text("EVENT_FINISHED"));
    } else {
        const PLEventModel* record = event->getEventModel();
        // A share is paid once for an event, so a rewarded record turns the button off, as does an
        // event that is not active for the player.
        if ((record && record->getEventRewardStatus() == kShareRewarded) || !event->isCurrentEventActiveForUser())
            layer->share_->setEnabled(false);
        if (checkEventStatusAndAnnoucement(event)) {
            layer->setCommonEventDetails(event);
            layer->setEventDetails(event, config->getEventType());
        }
    }
    layer->setUp(layer->background_, {layer->menu_, layer->pageMenu_});
    return layer;
}

// What is shown

bool PLEventLayer::checkEventStatusAndAnnoucement(const PLEventManagerBase* event) {
    const kPLEventStatus status = event->getConfigBase()->getEventStatus();
    // An event that is merely announced passes through canShowAnnouncement alone; its status is
    // not in the list.
    return status == kEventRunning || status == kEventRanksCalculated || status == kEventRanksShown || event->canShowAnnouncement();
}

void PLEventLayer::setCommonEventDetails(const PLEventManagerBase* event) {
    const PLEventConfigBase* config = event->getConfigBase();
    descriptionTitle_->setString(text("EVENT_DESCRIPTION_LABEL"));
    rewardTitle_->setString(text("EVENT_REWARD_LABEL"));
    rewardCount_->setString(filled("EVENT_REWARD_COUNT_LABEL", {config->getWinnersGemReward()}));
    timerTitle_->setString(text("EVENT_TIMER_LABEL"));
    shareText_->setString(filled("EVENT_SHARE_AND_EARN", {config->getFbShareReward()}));
    PLUtil::adjustLabelFontSize(shareText_, SMALLEST, 22);
    // Sets the first text at once, so the countdown reads right before startEventTimer's first
    // call, or without one.
    updateEventTime();
    comingSoon_->setVisible(false);
}

void PLEventLayer::setEventDetails(PLEventManagerBase* event, kPLEventType type) {
    const PLEventConfigBase* config = event->getConfigBase();
    name_->setString(config->getEventName());
    PLUtil::adjustLabelFontSize(name_, SMALLEST, NAME_SIZE);
    if (type == kEventFacebook) {
        hideAllButtonsForFacebookEvent();
        return addWebView(event);
    }
    setEventBanner(config->getEventImagePath());
    rewardText_->setString(config->getEventRewardDescription());
    setEventDescription(event);
}

// Without a picture of its own the event shows the layout's.
void PLEventLayer::setEventBanner(const std::string& picture) {
    if (!picture.empty()) PLUtil::setPictureWithin(picture_, picture, PICTURE);
    picture_->setVisible(true);
}

void PLEventLayer::setEventDescription(const PLEventManagerBase* event) {
    const PLEventConfigBase* config = event->getConfigBase();
    if (config->getEventType() == kEventFacebook || !event->isEventValidForUser()) return;
    const kPLEventStatus status = config->getEventStatus();
    const bool open = status == kEventAnnounced || status == kEventJoined || status == kEventRunning;
    descriptionTitle_->setVisible(open);
    if (open) return summary_->setString(config->getEventDescription());
    // updateEventTime comes here again each second after the end. Without saysOver_ the text would
    // move up by another 15 each time.
    if (std::exchange(saysOver_, true)) return;
    summaryBack_->setPicture("eventEnd.png");
    summary_->setFontSize(30);
    summary_->setPositionY(summary_->getPosition().y + 15);
    summary_->setString(filled("EVENT_END_DESCRIPTION_LABEL", {config->getEventName()}));
}

void PLEventLayer::setEventComingSoon(const std::string& message) {
    hideAllButtons();
    showComingSoonLabels(message);
    // A small popup for a short message: first what is below it goes, then what is above
    closeGap(background_, 250, 170);
    closeGap(background_, 200, 110);
    narrow(background_, 100);
}

void PLEventLayer::showComingSoonLabels(const std::string& message) {
    name_->setString(text("EVENT_TITLE_NAME_FOR_NO_EVENT"));
    PLUtil::adjustLabelFontSize(name_, SMALLEST, NAME_SIZE);
    comingSoon_->setString(message);
    for (Node* label : {name_.get(), comingSoon_.get()}) label->setVisible(true);
}

void PLEventLayer::hideAllButtons() {
    // The name, the message, the background and the close button are left out, since the short
    // message needs them.
    hide({picture_, share_, summaryBack_, rewardBack_, timerBack_, descriptionTitle_, summary_, rewardTitle_, shareText_, ranks_, timer_,
        rewardText_, rewardCount_, timerTitle_, visit_, visitText_, trophy_});
}

void PLEventLayer::hideAllButtonsForFacebookEvent() {
    hide({picture_, summaryBack_, rewardBack_, descriptionTitle_, summary_, ranks_, rewardTitle_, rewardText_, rewardCount_, trophy_});
    // The button of the page is wider than that of the ranks in its place.
    for (Node* part : std::initializer_list<Node*>{share_, shareText_, visit_, visitText_})
        part->setPositionX(part->getPositionX() - WIDER_BY / 2);
}

void PLEventLayer::addWebView(const PLEventManagerBase* event) {
    constexpr int LONG_PHONE = 568;
    const Size frame = Director::shared()->getFrameSize();
    // Long means a width of 568 or twice that: 1136 * 0.5 is 568 as well.
    const bool isLong = frame.width == LONG_PHONE || static_cast<int>(frame.width * 0.5f) == LONG_PHONE;
    // On a frame of 960 by 640 the page starts at 120 and 134.4 + 15 = 149.4 and is about 737 by
    // 323 large. On one of 568 by 320 it starts at 71 + 63 = 134 and 67.2 and is about 369 by 162.
    const Rect place{{frame.width * 12.5f / 100 + (isLong ? 63 : 0), frame.height * 21 / 100 + (isLong ? 0 : 15)},
                     {frame.width * (isLong ? 65 : 76.771f) / 100, frame.height * 50.5f / 100}};
    const auto* manager = dynamic_cast<const PLEventManagerFacebookEvent*>(event);
    // The page covers the popup's middle: the countdown moves over it, and a hint shows until it is there.
    timerBack_->setVisible(false);
    timerTitle_->setPosition({290, 477});
    timer_->setPosition({470, 477});
    comingSoon_->setString(text("TEXT_PAGE_OPENS"));
    comingSoon_->setVisible(true);
    constexpr float SIDE = 22, BELOW = 128, ABOVE = 110;
    fitAround(background_, place, SIDE, BELOW, ABOVE);
    page_ = makeRef<LayerWebView>();
    // Passing this lets the popup hear of the page's end in webViewRemoved. Another kind of
    // manager gives an empty address.
    page_->initData(place, false, this, false, manager ? manager->getFacebookHtmlUrl() : "");
    visitText_->setString(text("EVENT_FACEBOOK_VISIT"));
    for (Node* part : std::initializer_list<Node*>{visit_, visitText_}) part->setVisible(true);
}

// The countdown

void PLEventLayer::startEventTimer() {
    // Repeats updateEventTime each second until closePopUpClicked takes it off. Without an event
    // nothing is scheduled.
    if (current()) schedule(BIND(this, updateEventTime), 1);
}

void PLEventLayer::updateEventTime() {
    const PLEventManagerBase* event = current();
    if (!event) return;
    // Before the start the time runs to the beginning, afterwards to the end.
    const bool announced = event->canShowAnnouncement();
    const double left = announced ? event->getConfigBase()->getRemainingTimeForEventStart() : event->getEventRemainingTime();
    timerTitle_->setString(text(announced ? "EVENT_STARTS_IN_TEXT" : "EVENT_TIMER_LABEL"));
    // Exactly 0 still counts as running. Below it sharing ends, and the description changes to
    // that of a finished event once the status says so.
    if (left < 0) {
        share_->setEnabled(false);
        setEventDescription(event);
    }
    timer_->setString(left < 0 ? "-- -- --" : PLUtil::getFormattedEventTimeForMainUI(static_cast<std::int64_t>(left)));
}

// Buttons

void PLEventLayer::closePopUpClicked() {
    hud()->hideInformationBox(true);
    // The name stands for the task scheduled in startEventTimer and has to follow that method if
    // it is renamed.
    unschedule("updateEventTime");
    closeByCross();
}

void PLEventLayer::leaderboardClicked() {
    // Closing may release the popup while this method still runs, hence the extra reference.
    const Ref<PLEventLayer> alive(this);
    popUps()->closePopUp(this);
    popUps()->open(PLEventLeaderBoardPopUp::getInstance(), kPopUpNoTag);
    if (current()) current()->logEventAnalyticsForLogType(kEventLogOpened, "EVENTINTROLEADERBOARDBUTTON");
}

void PLEventLayer::visitFacebookClicked() {
    popUps()->closePopUp(this);
    WTUtil::openFanPage(VGGameConfig::sharedInstance()->getFacebookFanpageLinkId());
}

void PLEventLayer::removePopUp() {
    // With a page this just asks the page to go. Its answer, webViewRemoved, clears page_ and
    // closes the popup again, and that second round reaches removeFromParent.
    if (page_) LayerWebView::removeWebView();
    else removeFromParent();
}

void PLEventLayer::abandonPopUp() {
    page_ = nullptr;                                  // takes the page along
    removeFromParent();
}

void PLEventLayer::webViewRemoved() {
    const Ref<PLEventLayer> alive(this);
    // Must be null before closePopUp, or removePopUp would turn to the page again and the popup
    // would stay.
    page_ = nullptr;
    popUps()->closePopUp(this);
}

// Sharing: paid when the post is out, once an event

void PLEventLayer::facebookShareClicked() {
    if (!current()) return;
    // Raised before the call, so that an answer arriving within it finds the flag and clears it.
    asksNetwork_ = true;
    PLFacebookManager::getSharedInstance(true)->facebookConnectWithDelegate(this);
}

void PLEventLayer::onFacebookConnectSuccess() {
    // The post waits for the scheduler, until the connect callback is over. The call after it is
    // no failure but the shared clean-up, which lowers the flag and withdraws the delegate.
    Director::shared()->scheduler()->scheduleOnce(BIND(this, postMessageOnFacebookWall), 0);
    onFacebookConnectFailed();
}

void PLEventLayer::onFacebookConnectFailed() {
    asksNetwork_ = false;
    PLFacebookManager::getSharedInstance(true)->nullifySocialManagerDelegate();
}

void PLEventLayer::postMessageOnFacebookWall() {
    const PLEventManagerBase* event = current();
    if (!event) return;
    const PLEventConfigBase* config = event->getConfigBase();
    // The picture's name is built from type and subtype: 3 and 1 give "3_1.png", added straight to
    // the configured address.
    const std::string picture = PLGameConstants::sharedGameConstants(true)->getFacebookIconsUrl() +
                                std::to_string(event->getCurrentEventType()) + "_" + std::to_string(event->getCurrentEventSubType()) +
                                ".png";
    const std::string message = filled("TREE_REVIVE_FACEBOOK_POST_FOOTER",
        {VGGameConfig::sharedInstance()->getLocalizedGameName(VGGameLoader::sharedInstance()->getCurrentLanguageCode())});
    // Muneris takes the description before the name, the wrapper the other way round. The
    // wrapper's way holds off the restart here; for Muneris munerisProcessStarted does so.
    if (VGGameConfig::sharedInstance()->isMunerisIntegrated())
        return MunerisX::sharedInstance()->postMsgOnFacebookWallWithDelegate(
            this, message, config->getEventDescription(), config->getEventName(), picture);
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();
    VXNSocialWrapper::sharedInstance()->postMessageOnWall(this, message, config->getEventName(), config->getEventDescription(), picture);
}

void PLEventLayer::onSocialPostOnWallSuccess() {
    Director::shared()->scheduler()->scheduleOnce(BIND(this, addRewardForShare), 0);
    if (current()) current()->logEventAnalyticsForLogType(kEventLogShared, "EVENTFBSHARE");
}

void PLEventLayer::addRewardForShare() {
    PLEventManagerBase* event = current();
    if (!event) return;
    // The record's status decides on the payment, so a missing record is refreshed first.
    if (!event->getEventModel()) event->refreshEventModel();
    // A second post for the same event finds kShareRewarded and ends here.
    if (event->getEventModel()->getEventRewardStatus() != kShareNotRewarded) return;
    // A negative reward in the configuration becomes 0, so sharing cannot take gems away.
    const int gems = std::max(0, event->getConfigBase()->getFbShareReward());
    {
        // The gems and the mark that they were paid change under one pause, so that a save does
        // not fall between them and let the event be paid twice. The block ends the pause before
        // the HUD is updated.
        const PLSavePause pause = PLSavePause::begin("sharing the event is being paid");
        farm()->updateAndLogCurrency(gems, kOperationAdd, kPremiumGems, "EVENTSHARECLAIM");
        event->getEventModel()->setEventRewardStatus(kShareRewarded);
        event->recordModel();
    }
    hud()->updatePlayerHud(0);
    share_->setEnabled(false);
    showGemsAwardedPopup(gems);
}

void PLEventLayer::showGemsAwardedPopup(int gems) {
    if (page_) LayerWebView::removeWebView();         // it would lie over the message; this popup goes with it
    popUps()->addAndShowPopUp(PLAlertLayer::getInstance(
        text("CONGRATULATION_TEXT"), std::to_string(gems) + " " + text("GEMS") + " " + text("COINS_GEMS_CREDIT_MSG"), nullptr));
}

void PLEventLayer::munerisProcessStarted() { PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(); }

bool PLEventLayer::assignMember(Object* target, const char* name, Node* node) {
    // The names on the left must match the layout, since the methods above use these fields
    // without a null test.
    return bindMembers(this, target, name, node, {
        {"backgroundSp_", background_}, {"eventImage_", picture_}, {"eventName_", name_}, {"buttonsMenu_", menu_}, {"closeButton_", close_},
        {"facebookShareButton_", share_}, {"leaderboardButton_", ranks_}, {"eventSummaryBg_", summaryBack_},
        {"rewardSummaryBg_", rewardBack_}, {"timerBg_", timerBack_}, {"descriptionLabel_", descriptionTitle_},
        {"eventSummaryLabel_", summary_}, {"rewardLabel_", rewardTitle_}, {"facebookShareLabel_", shareText_}, {"eventTimer_", timer_},
        {"rewardSummaryLabel_", rewardText_}, {"rewardCount_", rewardCount_}, {"eventTimerEndLabel_", timerTitle_}, {"trophy_", trophy_},
        {"comingSoonLabel_", comingSoon_}, {"visitFacebookLabel_", visitText_}, {"visitFacebookMenu_", pageMenu_},
        {"visitFacebookMenuItemImage_", visit_}});
}

MenuHandler PLEventLayer::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"closePopUpClicked:", BIND(this, closePopUpClicked)}, {"facebookShareClicked:", BIND(this, facebookShareClicked)},
            {"leaderboardClicked:", BIND(this, leaderboardClicked)}, {"visitFacebookClicked:", BIND(this, visitFacebookClicked)}});
}
