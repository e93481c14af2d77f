/*
 * Runs the panel that shows helpers, friends, followers or players in need as a sideways row of
 * cards, one tab at a time. The chosen tab and the lists belong to PLSocialManagerTwo; the panel
 * takes the list of the open tab into shown_, and the table's callbacks read from that until the
 * next reload. A tap on a card leads to a visit, to connecting Facebook or to the fan page, while
 * letters and invitations replace the panel and leave its scroll position with the manager for the
 * next one. Closing has two steps: removeSocialPanel blocks input and starts the slide, and the
 * end of that animation removes the panel.
 */
#include "PLSocialScene.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLCustomTableView.h"
#include "PLFacebookManager.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLInviteFriendsPopUp.h"
#include "PLNeighborVisitManager.h"
#include "PLPopUpManager.h"
#include "PLReadSocialMessagePopUp.h"
#include "PLSocialItemCell.h"
#include "PLSocialMessageManager.h"
#include "PLSocialModelTwo.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "PLUtil.h"
#include "PLWriteCannedSocialMessagePopUp.h"
#include "VGGameConfig.h"
#include "WTUtil.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/NotificationCentre.h"
#include "engine/Scheduler.h"
#include "engine/Timeline.h"
#include "engine/Touch.h"
#include "engine/TouchDispatcher.h"

#include <algorithm>
#include <string_view>
#include <utility>

LAYOUT_CLASS(PLSocialScene);

namespace {

constexpr int TABLE_PRIORITY = -130;
// Indexed by the tab's number, so the order has to follow kGSocialTabType: the first text belongs
// to the helpers, 0, and the last to those in need, 3.
constexpr const char* NOBODY[] = {"SOCAIL_NO_RECORD_MSG_1", "SOCAIL_NO_RECORD_MSG_2", "SOCAIL_NO_RECORD_MSG_3", "SOCAIL_NO_RECORD_MSG_4"};

PLSocialManagerTwo* social() { return PLSocialManagerTwo::getSharedInstance(true); }

// The manager owns what is returned and may drop it at the next change; it can be null.
WTArray* listOf(kGSocialTabType tab) {
    switch (tab) {
    case kSocialTabHelpers: return social()->getHelpers();
    case kSocialTabFollowers: return social()->getFollowers();
    case kSocialTabNeedy: return social()->getNeedy();
    default: return social()->getFriends();
    }
}

void showCount(Node* badge, Label* label, int count) {
    badge->setVisible(count > 0);
    label->setString(std::to_string(count));
}

}

PLSocialScene* PLSocialScene::create() { return createObject<PLSocialScene>(); }
PLSocialScene::PLSocialScene() = default;
PLSocialScene::~PLSocialScene() = default;

PLSocialScene* PLSocialScene::getInstance() {
    auto* panel = LayoutReader().read<PLSocialScene>("PLSocialScene.ccbi");
    if (!panel) return nullptr;
    panel->takeAnimationManager();
    PLUtil::exactFitResolution(panel->background_);
    panel->background_->setPositionY(
        panel->background_->getPositionY() * PLUtil::getScaleFactor()); // above the HUD's buttons, which grow too
    panel->setTouchEnabled(true);
    constexpr const char* LABELS[] = {"HELPERS", "FRIENDS", "FOLLOWERS"};
    for (std::size_t i = 0; i < panel->tabs_.size(); ++i) {
        // One below the panel's own priority, so that the menus are asked before the panel, which
        // claims every finger on its background.
        panel->tabs_[i].menu->setTouchPriority(PRIORITY - 1);
        // The layout binds no label for the fourth tab. The test also keeps i = 3 from reading
        // past the three LABELS.
        if (panel->tabs_[i].label) panel->tabs_[i].label->setString(text(LABELS[i]));
    }
    panel->inviteMenu_->setTouchPriority(PRIORITY - 1);
    panel->table_ = PLCustomTableView::create(panel, panel->tableNode_->getContentSize());
    panel->table_->setDirection(ScrollDirection::Horizontal);
    panel->table_->setTouchPriority(TABLE_PRIORITY);
    panel->tableNode_->addChild(panel->table_);
    social()->requestServerForLastHelpers();
    panel->loadData();
    // Comes after loadData, whose reload may move the cards to the start. Taking the place also
    // clears it, so it serves one panel.
    panel->table_->setContentOffset(social()->takePanelPlace());
    return panel;
}

// Tabs

void PLSocialScene::openTab(kGSocialTabType tab) {
    if (closing_) return;
    tapSound();
    social()->setSelectedTab(tab);
    loadData();
}

// Fills the cards first, then starts the tutorial of the tab, and last sets badges and tab
// buttons. The friends and followers tabs have a lesson, which is started on every load until it
// is done.
void PLSocialScene::loadData() {
    const kGSocialTabType tab = social()->getSelectedTab();
    setTabSelected();
    const kTutorialStep lesson = tab == kSocialTabFriends ? kStepFriends : tab == kSocialTabFollowers ? kStepFollowers : kStepNone;
    if (PLTutorialManager* tutorial = game()->getTutorialManager(); lesson != kStepNone && tutorial && !tutorial->isDone(lesson))
        tutorial->playTutorial(lesson);
    showTabCounts();
    setButtonsStateFor(tab);
}

// Whom the player finds on the other tabs; the open one tells it on its cards.
void PLSocialScene::showTabCounts() {
    const kGSocialTabType open = social()->getSelectedTab();
    const WTArray* needy = open == kSocialTabNeedy ? nullptr : social()->getNeedy();
    // The badge stops at 99: 120 players in need show as 99. A count of 0, as for the open tab,
    // hides it.
    setNeedyNotificationCount(needy ? std::min<int>(99, static_cast<int>(needy->count())) : 0);
    setFollowerNotificationCount(open == kSocialTabFollowers ? 0 : social()->getFollowersWithNewsCount());
    setFriendNotificationCount(open == kSocialTabFriends ? 0 : social()->getFriendsWithLettersCount());
}

// Letters came or were read, or others are friends now. Among the same ones the cards stay as they are: a finger may be on them, and a
// new follower's says so only once.
void PLSocialScene::showNews() {
    if (closing_) return;
    // Comparing addresses is enough. The manager drops its list on a change and builds a new one
    // when asked, and shown_ keeps the old one alive, so the new one cannot have the same address.
    if (shown_.get() != listOf(social()->getSelectedTab())) setTabSelected();
    showTabCounts();
    // The cast gives null where the table has no card for an index, and such a row is passed over.
    for (int i = 0; i < numberOfCellsInTableView(table_); ++i)
        if (auto* card = dynamic_cast<PLSocialItemCell*>(table_->cellAtIndex(i))) card->showLetters();
}

void PLSocialScene::setTabSelected() {
    // Needed here as well as in the callers, since the Facebook callback and the helpers' answer
    // get here too: a closing panel must not become interactive again.
    if (closing_) return;
    const kGSocialTabType tab = social()->getSelectedTab();
    // Held by a Ref, so the cards and the indexes of the table stay valid even when the manager
    // drops the list in the meantime.
    shown_ = listOf(tab);
    interactive_ = true;
    // An empty helpers list after a failed fetch means something else than nobody having helped,
    // so it gets its own text. The text is seen only when there are no cards.
    const bool unknown = tab == kSocialTabHelpers && social()->areHelpersUnknown();
    noRecord_->setString(text(unknown ? "NETWORK_CONNECTION_LOST" : NOBODY[tab]));
    noRecord_->setVisible(!shown_ || shown_->count() == 0);
    // The exchange notes the new tab and compares it with the previous one in one step. A
    // different tab begins with its first card; the same one is just reloaded.
    if (std::exchange(shownTab_, tab) == tab) table_->reloadData();
    else table_->reloadFromStart();
}

// The panel is open before the answer comes.
void PLSocialScene::onEnter() {
    Layer::onEnter();
    NotificationCentre::observe(PLSocialManagerTwo::HELPERS_ANSWERED, BIND(this, helpersAnswered));
}

void PLSocialScene::onExit() {
    NotificationCentre::remove(this, PLSocialManagerTwo::HELPERS_ANSWERED);
    Layer::onExit();
}

// With another tab open there is nothing to redraw; the answer is picked up when the helpers tab
// is chosen.
void PLSocialScene::helpersAnswered() { if (social()->getSelectedTab() == kSocialTabHelpers) setTabSelected(); }

void PLSocialScene::setButtonsStateFor(kGSocialTabType open) {
    for (std::size_t i = 0; i < tabs_.size(); ++i) {
        const bool chosen = i == static_cast<std::size_t>(open);
        // The open tab cannot be pressed again. A disabled item takes no touch, which is why
        // covers has to count the tabs itself.
        tabs_[i].item->setEnabled(!chosen);
        tabs_[i].menu->setZOrder(chosen ? 0 : -10);
        if (tabs_[i].label) PLUtil::colorLetters(tabs_[i].label, chosen ? BLACK : WHITE);
    }
}

void PLSocialScene::setNeedyNotificationCount(int count) { showCount(needyBadge_, needyCount_, count); }
void PLSocialScene::setFollowerNotificationCount(int count) { showCount(followerBadge_, followerCount_, count); }
void PLSocialScene::setFriendNotificationCount(int count) { showCount(friendBadge_, friendCount_, count); }

// Cards

TableViewCell* PLSocialScene::tableCellAtIndex(TableView* table, int index) {
    // A card that comes back from the table showed somebody else before, so updateCell has to run
    // for reused and new cards alike. Null is returned when no card could be made.
    auto* cell = dynamic_cast<PLSocialItemCell*>(table->dequeueCell());
    if (!cell) cell = PLSocialItemCell::getInstance();
    if (!cell) return nullptr;
    cell->setPanel(this);
    cell->updateCell(shown_->getValueAtIndex<PLSocialModelTwo>(static_cast<std::size_t>(index)), social()->getSelectedTab());
    return cell;
}

std::string PLSocialScene::getRowKey(TableView*, int index) {
    const auto* who = shown_->getValueAtIndex<PLSocialModelTwo>(static_cast<std::size_t>(index));
    // The two rows that are no players have fixed keys; the others go by their user id, which does
    // not depend on their position.
    return who->isFBIcon() ? "connect" : who->isFanPage() ? "fan page" : who->getUserId();
}

void PLSocialScene::tableCellClicked(int index) {
    // The Ref keeps the player alive if the calls below cause the list to be replaced. A missing
    // list or a negative index gives null, and the tap is ignored.
    const Ref<PLSocialModelTwo> who =
        shown_ && index >= 0 ? shown_->getValueAtIndex<PLSocialModelTwo>(static_cast<std::size_t>(index)) : nullptr;
    if (!interactive_ || closing_ || !who) return;
    tapSound();
    if (who->isFBIcon()) return PLFacebookManager::getSharedInstance(true)->facebookConnectWithDelegate(this);
    if (who->isFanPage()) {
        PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(false);
        return WTUtil::openFanPage(VGGameConfig::sharedInstance()->getFacebookFanpageLinkId());
    }
    // The game counts among the players, without the first rows: card 5 becomes 3 while Facebook
    // is not connected, and 4 when it is. It is the same index that getFriendIndex gives. The
    // other tabs show other lists, so their positions mean nothing here.
    if (visit(who) && social()->getSelectedTab() == kSocialTabFriends)
        game()->setFriendNeighborIndex(index - social()->getSocialIndexDisplacementCount());
}

bool PLSocialScene::visit(const PLSocialModelTwo* who) {
    game()->setNeighborVisitFrom(kVisitFromLeaderboard);
    game()->getNeighborManager()->setIsFBFriend(false);
    // Once the visit has begun the panel takes no more taps, so a second card cannot start
    // another. When visitNeighbor returns false the panel stays usable, nothing is logged, and the
    // caller sets no index.
    interactive_ = !game()->getNeighborManager()->visitNeighbor(who->getUserId());
    if (!interactive_) logVisit(social()->getSelectedTab(), who->getUserId());
    return !interactive_;
}

void PLSocialScene::logVisit(kGSocialTabType tab, const std::string& userId) {
    PLAnalyticsManager* analytics = PLAnalyticsManager::sharedPLAnalyticsManager();
    switch (tab) {
    case kSocialTabHelpers: return analytics->logVistFriendOrFollowerForm("VISITHELPERFARM", userId, 3);
    case kSocialTabFriends: return analytics->logVistFriendOrFollowerForm("VISITFRIENDFARM", userId, 2);
    case kSocialTabFollowers: return analytics->logVistFriendOrFollowerForm("VISITFOLLOWERFARM", userId, 1);
    case kSocialTabNeedy: return analytics->logVistFriendOrFollowerForm("VISITHELPEREQUESTERFARM", userId, 4);
    }
}

void PLSocialScene::readMessagePressed(PLSocialModelTwo* who) {
    // Closing the panel can release the list that holds this player, and the letter still needs
    // him.
    const Ref<PLSocialModelTwo> sender(who);
    // Asked before anything is closed; otherwise the panel would go away with no letter to take
    // its place.
    if (!interactive_ || !game()->getPopUpManager()->canAdd()) return;
    const Ref<WTArray> messages =
        Ref<WTArray>::adopt(PLSocialMessageManager::getSharedInstance(true)->getSocialMessageModelsR(who->getUserId()));
    tapSound();
    // Stored before the panel is closed, while its table can still tell the offset.
    social()->setPanelPlace(table_->getContentOffset());
    hud()->closeSocialUiIfOpen();
    game()->getPopUpManager()->open(PLReadSocialMessagePopUp::getInstance(messages, sender, social()->getSelectedTab()), kPopUpNoTag);
}

void PLSocialScene::writeMessagePressed(PLSocialModelTwo* who) {
    const Ref<PLSocialModelTwo> receiver(who);
    if (!interactive_ || !game()->getPopUpManager()->canAdd()) return;
    tapSound();
    const Ref<PLBasePopUp> letter(PLWriteCannedSocialMessagePopUp::getInstance(receiver, true));
    // The letter is made before the panel closes, so when there is none the panel stays open and
    // its place is not stored.
    if (!letter) return;
    social()->setPanelPlace(table_->getContentOffset());
    hud()->closeSocialUiIfOpen();
    game()->getPopUpManager()->open(letter, kPopUpNoTag);
}

void PLSocialScene::fbPressed() {
    if (!interactive_) return;
    tapSound();
    social()->setPanelPlace(table_->getContentOffset());
    game()->getPopUpManager()->open(PLInviteFriendsPopUp::getInstance(true), kPopUpNoTag);
    hud()->closeSocialUiIfOpen();
}

void PLSocialScene::onFacebookConnectSuccess() {
    // The reload is left to the scheduler instead of being done within Facebook's callback.
    scheduleOnce(BIND(this, setTabSelected), 0);
    PLFacebookManager::getSharedInstance(true)->nullifySocialManagerDelegate();
}

// After either outcome the manager lets go of the panel, which may be gone before Facebook has
// anything more to report.
void PLSocialScene::onFacebookConnectFailed() { PLFacebookManager::getSharedInstance(true)->nullifySocialManagerDelegate(); }

// Closing

void PLSocialScene::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, PRIORITY, true); }

bool PLSocialScene::covers(Point world) const {
    // The point is turned into the part's own coordinates and compared with its size, so position
    // and scale need no extra care: for a part of 200 by 100, the local point (50, 120) lies
    // outside.
    const auto isOn = [world](const Node* part) { return Rect{{0, 0}, part->getContentSize()}.contains(part->convertToNodeSpace(world)); };
    return isOn(background_) || std::ranges::any_of(tabs_, [&](const Tab& tab) { return isOn(tab.item); });
}

// A finger on the farm puts the panel away, and goes on to the farm.
bool PLSocialScene::ccTouchBegan(Touch* touch, Event*) {
    // While the panel slides out, fingers already belong to what is under it.
    if (closing_) return false;
    if (covers(touch->getLocation())) return true;    // the open tab takes no finger itself
    hud()->closeSocialUiIfOpen();
    return false;
}

void PLSocialScene::removeSocialPanel() {
    // Both flags are set before the slide starts, so that no tab, card or letter reacts during it.
    // Without an animation the end is reported directly, as otherwise the panel would stay.
    closing_ = true;
    interactive_ = false;
    if (getAnimationManager()) getAnimationManager()->run("socialSlideOut");
    else completedAnimationSequenceNamed("socialSlideOut");
}

void PLSocialScene::completedAnimationSequenceNamed(const char* name) {
    // Other animations of the panel may end here too, and must not remove it.
    if (std::string_view(name) != "socialSlideOut") return;
    // Removing the panel from its parent can release the last reference while this method is still
    // running.
    const Ref<PLSocialScene> alive(this);
    hud()->showSocialUnreadMessageCount();
    removeFromParent();
    hud()->showShopOrHomeButton();
}

bool PLSocialScene::assignMember(Object* target, const char* name, Node* node) {
    // The names have to match those in the layout letter for letter. The positions in tabs_ follow
    // kGSocialTabType, since the tab's number serves as index in setButtonsStateFor.
    return bindMembers(this, target, name, node, {
        {"tableNode_", tableNode_}, {"socialBackground", background_}, {"noRecordLabel", noRecord_}, {"fbButtonMenu_", inviteMenu_},
        {"facebookConnectMenuItem_", invite_}, {"latestHelpersMenu_", tabs_[0].menu}, {"friendsMenu_", tabs_[1].menu},
        {"followersMenu_", tabs_[2].menu}, {"needyMenu_", tabs_[3].menu}, {"latestHelpersMenuItem_", tabs_[0].item},
        {"friendsMenuItem_", tabs_[1].item}, {"followersMenuItem_", tabs_[2].item}, {"needyTabMenuItem", tabs_[3].item},
        {"latestHelperMenuLabel_", tabs_[0].label}, {"friendsMenuLabel_", tabs_[1].label}, {"followersMenuLabel_", tabs_[2].label},
        {"notificationSp_", followerBadge_}, {"notificationLabel_", followerCount_}, {"needyNotificationSp_", needyBadge_},
        {"needyNotificationLabel_", needyCount_}, {"friendNotificationSp_", friendBadge_}, {"friendNotificationLabel_", friendCount_}});
}

MenuHandler PLSocialScene::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {
        {"fbPressed:", BIND(this, fbPressed)}, {"friendsTabPressed:", BIND(this, friendsTabPressed)},
        {"followersTabPressed:", BIND(this, followersTabPressed)}, {"latestHelpersTabPressed:", BIND(this, latestHelpersTabPressed)},
        {"needyTabPressed:", BIND(this, needyTabPressed)}});
}
