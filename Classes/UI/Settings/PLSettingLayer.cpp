/*
 * Runs the settings page with its three tabs, its switches and the buttons that open other popups,
 * the store page or an email. getInstance reads the layout and sets switches, texts and flag; the
 * news and community lists follow on the first onEnter, and setSelectedTab needs both. The
 * switches keep no state here: a press changes SoundManager or the HUD, and the look is then read
 * back from there. blocked_ is shared by the buttons that must not follow each other too quickly.
 * After a change of language the popup for it calls performLanuageChanges and updateLanguageFlag.
 */
#include "PLSettingLayer.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCommnunityView.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLHelpLayer.h"
#include "PLMainController.h"
#include "PLNewsPanelManager.h"
#include "PLNewsView.h"
#include "PLPopUpManager.h"
#include "PLRateUsManager.h"
#include "PLRecoverGamePopUp.h"
#include "PLRewardCodePopUp.h"
#include "PLSelectLanguagePopUp.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "VGGameConfig.h"
#include "WTArray.h"
#include "WTLog.h"
#include "WTUtil.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

#include <utility>

LAYOUT_CLASS(PLSettingLayer);

namespace {

// Sets only the look of the item. Unlike setEnabled it leaves the item open to touches, so a
// switch that shows "off" can still be pressed.
void setSelected(MenuItem* item, bool selected) {
    if (selected) item->selected();
    else item->unselected();
}

}

PLSettingLayer* PLSettingLayer::create() { return createObject<PLSettingLayer>(); }
PLSettingLayer::PLSettingLayer() = default;
PLSettingLayer::~PLSettingLayer() = default;

PLSettingLayer* PLSettingLayer::getInstance() {
    auto* page = LayoutReader().read<PLSettingLayer>("PLSettingLayer.ccbi");
    if (!page) return nullptr;
    page->setUp(page->background_, {page->crossMenu_, page->tabMenu_, page->settingsMenu_});
    // The menu reports its touches to the page, which then restores the looks of the switches
    // through the menuTouch methods.
    page->settingsMenu_->setTouchDelegate(page);
    page->setStatesForButtons();
    // Sets all the texts of the page as well, even when the path is empty.
    page->updateLanguageFlag(PLUtil::getLanguageFlagPath());
    page->languageButton_->setVisible(VGGameConfig::sharedInstance()->isMultiLingualBuild());
    return page;
}

void PLSettingLayer::onEnter() {
    PLBasePopUp::onEnter();
    initializeUI();
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Settings Screen");
}

void PLSettingLayer::initializeUI() {
    showNewsNotification();
    // onEnter can run more than once for the same page. The lists are made the first time and
    // kept, while the badge, the label for no news and the open tab are set anew each time.
    if (!newsList_) {
        addChild(newsList_ = PLNewsView::getNewViewData(newsNode_));
        addChild(communityList_ = PLCommnunityView::getCommnuityData(tableNode_));
    }
    noNews_->setVisible(!newsList_->isNewsDataLoaded());
    // Has to come after the lists are made, because setSelectedTab uses both without asking
    // whether they exist.
    setSelectedTab(kSettingTabSettings);
}

void PLSettingLayer::removePopUp() {
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Main Gameplay");
    hud()->hideInformationBox(true);
    removeFromParent();
}

void PLSettingLayer::open(PLBasePopUp* popup, int tag) { game()->getPopUpManager()->open(popup, static_cast<PLPopUpTag>(tag)); }

// Tabs: the open one is disabled

void PLSettingLayer::setSelectedTab(kGSettingTabType tab) {
    // Three steps follow from the one value: the button of the open tab is disabled, its node
    // alone is visible, and a list takes touches only while its own tab is open.
    newsTab_->setEnabled(tab != kSettingTabNews);
    settingTab_->setEnabled(tab != kSettingTabSettings);
    communityTab_->setEnabled(tab != kSettingTabCommunity);
    newsNode_->setVisible(tab == kSettingTabNews);
    settingNode_->setVisible(tab == kSettingTabSettings);
    tableNode_->setVisible(tab == kSettingTabCommunity);
    newsList_->setTouchRegistration(tab == kSettingTabNews);
    communityList_->setTouchRegistration(tab == kSettingTabCommunity);
    // Only opening the news goes further: it takes the badge away and has the news manager update
    // its notification status, which showNewsNotification asks about on the next entry.
    if (tab != kSettingTabNews) return;
    newsBadge_->setVisible(false);
    game()->getNewsPanelmanager()->updateNotificationStatus();
}

void PLSettingLayer::showNewsNotification() { newsBadge_->setVisible(game()->getNewsPanelmanager()->shouldShowNewsNotification()); }

void PLSettingLayer::newsClicked() {
    WTLog::log("\n LOG: NewsClicked");
    setSelectedTab(kSettingTabNews);
}

void PLSettingLayer::settingClicked() {
    WTLog::log("\n LOG: settingClicked");
    setSelectedTab(kSettingTabSettings);
}

void PLSettingLayer::commuintyClicked() {
    WTLog::log("\n LOG: CommuintyClicked");
    setSelectedTab(kSettingTabCommunity);
}

// Texts and language

void PLSettingLayer::setStatesForLables() {
    // Pairs each label with the key of its text. A label missing here would keep its old language
    // after a change, since updateLanguageFlag renews the texts through this table.
    const std::pair<Label*, const char*> texts[] = {
        {news_, "USER_MESSAGE_NEWS_BUTTON"}, {community_, "TEXT_BUTTON_COMMUNITY"}, {setting_, "SETTINGS_TITLE"},
        {title_, "SETTINGS_TITLE"}, {rateUs_, "RATE_US"}, {report_, "SEND_EMAIL"}, {recover_, "TEXT_RECOVER GAME"},
        {credits_, "TEXT_CREDITS"}, {feedback_, "SETTING_FEEDBACK_LABEL"}, {track_, "SETTING_CHANGE_BG_LABEL"},
        {enterCode_, "TEXT_REDEEM_CODE"}, {help_, "SETTING_HELP_LABEL"}, {noNews_, "TEXT_NO_NEWS"}};
    for (const auto& [label, key] : texts) label->setString(text(key));
    // Not in the table, because its key depends on whether the snow is on.
    setSnowLabel();
    buildNumber_->setVisible(false);
    versionNumber_->setVisible(false);
}

void PLSettingLayer::updateLanguageFlag(const std::string& flagPath) {
    // Comes before the test of the path, so that the texts change even where there is no flag to
    // show.
    setStatesForLables();
    if (flagPath.empty()) return;
    // Each of the three looks gets a sprite of its own, since a node can have only one parent. If
    // a sprite can't be made, that look keeps its old picture.
    for (const auto set : {&MenuItem::setNormalImage, &MenuItem::setSelectedImage, &MenuItem::setDisabledImage})
        if (Sprite* flag = Sprite::create(flagPath)) (languageButton_->*set)(flag);
}

void PLSettingLayer::performLanuageChanges() {
    // There may be no main controller, and before the first onEnter there are no lists, so each of
    // the three is asked for first. initView makes the lists fill their rows again in the new
    // language.
    if (PLMainController* controller = PLMainController::getMainController()) controller->updateGridLabelLanguage();
    if (newsList_) newsList_->initView();
    if (communityList_) communityList_->initView();
}

void PLSettingLayer::languageButtonPressed() {
    tapSound();
    PLSelectLanguagePopUp* languages = PLSelectLanguagePopUp::getInstance();
    // The list must be filled before open shows the popup.
    if (languages) languages->creatView();
    open(languages, kPopUpLanguage);
}

// Switches

void PLSettingLayer::setStatesForButtons() {
    const SoundManager* sound = SoundManager::sharedSoundManager();
    // The pressed look stands for "off" with music and effects, hence the negation and the test
    // for 0. For the track it means that the other music was chosen, and that switch works only
    // while music is on.
    setSelected(musicSwitch_, !sound->isBackgroundMusicOn());
    setSelected(soundSwitch_, sound->getEffectsVolume() == 0);
    setSelected(trackSwitch_, sound->isBGMusicChanged());
    trackSwitch_->setEnabled(sound->isBackgroundMusicOn());
}

void PLSettingLayer::bgMusicBtnPressed() {
    SoundManager::sharedSoundManager()->toggleBackGroundMusic();
    setStatesForButtons();
}

void PLSettingLayer::gameSoundsBtnPressed() {
    // Called before the volume changes, so the tap still falls under the old setting.
    tapSound();
    SoundManager* sound = SoundManager::sharedSoundManager();
    // Knows only silence and full volume: 0 becomes 1, and any other value, 0.5 as well as 1,
    // becomes 0. persist follows so that it stores the new value.
    sound->setEffectsVolume(sound->getEffectsVolume() == 0 ? 1 : 0);
    sound->persist();
    setStatesForButtons();
}

void PLSettingLayer::changeBackgroundMusicPressed() {
    SoundManager::sharedSoundManager()->changeBackgroundMusic();
    setStatesForButtons();
}

void PLSettingLayer::setSnowLabel() { snow_->setString(text(hud()->getIsSnowEffectOn() ? "TEXT_SNOW_ON" : "TEXT_SNOW_OFF")); }

void PLSettingLayer::snowBtnPressed() {
    hud()->showSnowEffect(!hud()->getIsSnowEffectOn());
    setSnowLabel();
}

// What leads further

bool PLSettingLayer::blockButtons() {
    // exchange sets the flag and gives its old value. The first call finds false, starts the
    // second's wait and returns true; a call within that second finds true and returns false
    // without starting another wait.
    if (std::exchange(blocked_, true)) return false;
    scheduleOnce(BIND(this, enableButtons), 1);
    return true;
}

void PLSettingLayer::helpBtnPressed() {
    if (!blockButtons()) return;
    tapSound();
    open(PLHelpLayer::getInstance(), kPopUpHelp);
}

void PLSettingLayer::enterCodePressed() {
    tapSound();
    open(PLRewardCodePopUp::getInstance(), kPopUpNoTag);
}

void PLSettingLayer::rateUsBtnPressed() {
    // Only reads the flag: it waits out a pause begun by help or feedback but begins none itself.
    if (blocked_) return;
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(false);
    WTUtil::openMarketAppUrl();
}

// The line is taken apart at its commas again.
void PLSettingLayer::feedbackBtnPressed() {
    if (!blockButtons()) return;
    tapSound();
    const PLUser* user = game()->getUser();
    // The order is level, name, user id, bucks, coins, experience. Commas in the name become
    // spaces, or the later fields would shift: level 7, name "Max,2", id "u1" and the counts 5,
    // 300 and 900 give "7,Max 2,u1,5,300,900".
    std::string player =
        std::to_string(user->getLevel()) + "," + PLUtil::replaceCharacters(user->getUserName(), ",", " ") + "," + user->getUserId();
    for (const int count : {user->getBucks(), user->getCoins(), user->getExperience()}) player += "," + std::to_string(count);
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    const std::string subject = "Feedback-" + config->getGameName() + (config->isAmazonBuild() ? " Amazon" : "");
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(false);
    // Subject and address travel in one argument with a semicolon between them; the player's line
    // goes last.
    WTEmailWrapper::openEmailDialog(subject + ";" + PLGameConstants::sharedGameConstants(true)->getFeedBackEmailAddress(), "", player);
}

void PLSettingLayer::fixIssueBtnPressed() {
    WTLog::log("\n LOG: In Fix Issues");
    tapSound();
    open(PLRecoverGamePopUp::getInstance(false), kPopUpNoTag);
}

void PLSettingLayer::creditsBtnPressed() {
    WTLog::log("\n LOG: In Credits");
    tapSound();
    open(PLRecoverGamePopUp::getCreditsInstance(false), kPopUpNoTag);
}

void PLSettingLayer::reportIssueBtnPressed() {
    tapSound();
    // The page passes itself on to hear how the email went. The two methods below only hand that
    // answer back to the same manager.
    game()->getRateUsManager()->sendReportIssueEmail(this);
}

void PLSettingLayer::emailSendSuccessfully() { game()->getRateUsManager()->reportAnswered(true, true); }
void PLSettingLayer::emailSendFailed(bool showMessage) { game()->getRateUsManager()->reportAnswered(false, showMessage); }

// Layout

bool PLSettingLayer::assignMember(Object* target, const char* name, Node* node) {
    // The layout's names stand on the left and don't always match the member: "loadingFailLbl"
    // fills report_ and "mailSendLabel" fills recover_. Renaming a member must leave the string
    // alone.
    return bindMembers(this, target, name, node, {
        {"dataNode", dataNode_}, {"newsNode", newsNode_}, {"tableNode", tableNode_}, {"settingNode", settingNode_},
        {"newsTab", newsTab_}, {"commTab", communityTab_}, {"settingTab", settingTab_}, {"backgroundSp_", background_},
        {"newsNotifcationSp", newsBadge_}, {"crossMenu", crossMenu_}, {"tabButtons", tabMenu_}, {"sButtonsMenu", settingsMenu_},
        {"newsLbl", news_}, {"commLbl", community_}, {"settingLbl", setting_}, {"titleTextLabel", title_}, {"snowLbl", snow_},
        {"rateUsLbl", rateUs_}, {"loadingFailLbl", report_}, {"mailSendLabel", recover_}, {"creditsButtonLabel", credits_},
        {"feedbackLbl", feedback_}, {"changeBgLbl", track_}, {"noNewsLabel", noNews_}, {"enterCodeLbl", enterCode_},
        {"helpButtonLabel", help_}, {"buildNumberLabel_", buildNumber_}, {"versionNumberLabel_", versionNumber_},
        {"musicTBtn", musicSwitch_}, {"soundEffectsTBtn", soundSwitch_}, {"changeBMBtnBg", trackSwitch_},
        {"languageSelectButton", languageButton_}});
}

MenuHandler PLSettingLayer::resolveMenu(Object* target, const char* name) {
    // The strings are the names the layout uses for its handlers, and the colon in
    // "closePopUpClicked:" belongs to the name.
    return bindHandlers(this, target, name, {
        {"newsClicked", BIND(this, newsClicked)}, {"settingClicked", BIND(this, settingClicked)},
        {"commuintyClicked", BIND(this, commuintyClicked)}, {"closePopUpClicked:", BIND(this, closeByCross)},
        {"snowBtnPressed", BIND(this, snowBtnPressed)}, {"helpBtnPressed", BIND(this, helpBtnPressed)},
        {"enterCodePressed", BIND(this, enterCodePressed)}, {"rateUsBtnPressed", BIND(this, rateUsBtnPressed)},
        {"reportIssueBtnPressed", BIND(this, reportIssueBtnPressed)}, {"fixIssueBtnPressed", BIND(this, fixIssueBtnPressed)},
        {"bgMusicBtnPressed", BIND(this, bgMusicBtnPressed)}, {"feedbackBtnPressed", BIND(this, feedbackBtnPressed)},
        {"gameSoundsBtnPressed", BIND(this, gameSoundsBtnPressed)}, {"languageButtonPressed", BIND(this, languageButtonPressed)},
        {"changeBackgroundMusicPressed", BIND(this, changeBackgroundMusicPressed)}, {"creditsBtnPressed", BIND(this, creditsBtnPressed)}});
}
