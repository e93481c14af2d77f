/*
 * Shows train ranks among friends, in the world and for the event, one tab at a time, with the
 * player's own values in a strip. Each tab goes through openTab, which resets the view and then
 * either requests ranks with this pop-up as the receiver or, for the event, lets
 * manageEventSettings decide by the event's status. updateDataSourcesAndView redraws the list,
 * then the own strip, then the event's parts. The selected tab is kept in ranks(), not here, so a
 * new pop-up can start from it.
 */
#include "PLLeaderBoardPopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLEventConfigBase.h"
#include "PLGameState.h"
#include "PLLeaderBoardCell.h"
#include "PLPlayerRankModel.h"
#include "PLText.h"
#include "PLTrainOrdersManager.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"

#include <algorithm>

LAYOUT_CLASS(PLLeaderBoardPopUp);

PLLeaderBoardPopUp* PLLeaderBoardPopUp::create() { return createObject<PLLeaderBoardPopUp>(); }
PLLeaderBoardPopUp::PLLeaderBoardPopUp() = default;
PLLeaderBoardPopUp::~PLLeaderBoardPopUp() = default;

PLLeaderBoardPopUp* PLLeaderBoardPopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLLeaderBoardPopUp>("PLLeaderBoardPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->title_->setString(text("LEADERBOARD_TITLE_TEXT"));
    // Both this and initView use fields bound from the layout, so they can run only after the read
    // has succeeded.
    popUp->setUpRanks({popUp->friendsMenu_, popUp->worldMenu_, popUp->eventMenu_, popUp->eventRanksMenu_, popUp->buttons_});
    popUp->initView();
    PLAnalyticsManager::sharedPLAnalyticsManager()->logTrainLeaderBoard("TRAINLEADERBOARD");
    return popUp;
}

PLRanksCell* PLLeaderBoardPopUp::makeCell() { return PLLeaderBoardCell::getInstance(this); }

// Tabs

// It opens where the player left the boards. The last event's winners are not among its lists: the event's own is.
void PLLeaderBoardPopUp::initView() {
    switch (ranks()->getSelectedTab()) {
        case kLeaderBoardFriends: return openTab(kLeaderBoardFriends, friendsMenu_);
        case kLeaderBoardWorld: return openTab(kLeaderBoardWorld, worldMenu_);
        default: return openTab(kLeaderBoardEvent, eventMenu_);
    }
}

// Starts from the plain look, without time and info, which the event tab may bring back later. The
// chosen menu comes to the front and the current tab's button is disabled, so it cannot be pressed
// again. The event's menus and its tab may be null.
void PLLeaderBoardPopUp::openTab(kGLeaderBoardTabType tab, Menu* menu) {
    for (Node* part : {static_cast<Node*>(time_), static_cast<Node*>(info_)}) part->setVisible(false);
    for (Node* part : {tableNode_.get(), ownStrip_.get()}) part->setVisible(true);
    for (Menu* each : {friendsMenu_.get(), worldMenu_.get(), eventMenu_.get(), eventRanksMenu_.get()})
        if (each) each->setZOrder(each == menu ? 5 : -5);
    friendsTab_->setEnabled(tab != kLeaderBoardFriends);
    worldTab_->setEnabled(tab != kLeaderBoardWorld);
    if (eventTab_) eventTab_->setEnabled(tab != kLeaderBoardEvent);
    heading_->setString(text(tab == kLeaderBoardFriends ? "FRIEND_RANK_TEXT" : "WORLD_RANK_TEXT"));
    noRanks_->setString(text("LOADING"));
    deselectRow();
    if (tab == kLeaderBoardEvent) manageEventSettings();
    else ranks()->handleRankingRequest(this, tab, true);
}

void PLLeaderBoardPopUp::friendsTabPressed() {
    tapSound();
    openTab(kLeaderBoardFriends, friendsMenu_);
}

void PLLeaderBoardPopUp::worldTabPressed() {
    tapSound();
    openTab(kLeaderBoardWorld, worldMenu_);
}

void PLLeaderBoardPopUp::eventTabPressed() {
    tapSound();
    openTab(kLeaderBoardEvent, eventMenu_);
}

// Opens the same tab as eventTabPressed with the same data; only the menu brought to the front
// differs.
void PLLeaderBoardPopUp::eventLeaderboardTabPressed() {
    tapSound();
    openTab(kLeaderBoardEvent, eventRanksMenu_);
}

// Selects the tab first, because the redraw reads it back from ranks(). Ranks are requested only
// while the event runs or its final ranks are shown, and the last argument tells the two apart. In
// other states the view is redrawn at once without a request.
void PLLeaderBoardPopUp::manageEventSettings() {
    ranks()->setSelectedTab(kLeaderBoardEvent);
    const kPLEventStatus status = getEventStatus();
    if (status == kEventRunning || status == kEventRanksShown)
        ranks()->handleRankingRequest(this, kLeaderBoardEvent, status == kEventRunning);
    else updateDataSourcesAndView(0);
}

// What is shown

void PLLeaderBoardPopUp::resetDataBeforeServerCall() {
    updateDataSourcesAndView(0);
    // Set after the redraw, so that the loading text stands whatever the redraw has left there.
    noRanks_->setString(text("LOADING"));
}

void PLLeaderBoardPopUp::updateDataSourcesAndView(float) {
    showRanks();
    updateOwnRankNode();
    // Comes last, as it decides whether the strip filled just before is visible on the event tab.
    if (isEventTab()) updateEventUISettings();
}

void PLLeaderBoardPopUp::updateOwnRankNode() {
    const PLUser* player = game()->getUser();
    const PLPlayerRankModel* own = ranks()->getOwnRankMode();
    // Without a rank model the strip still shows the player, with rank 0 and values from the local
    // game.
    if (!own) {
        name_->setString(player->getUserName());
        rank_->setString("0");
        level_->setString(std::to_string(player->getLevel()));
        points_->setString(PLUtil::getAmountText(game()->getUserStats()->getTrainPoints()));
        return showOwnValues(nullptr);
    }
    const kGLeaderBoardTabType tab = ranks()->getSelectedTab();
    const int place = getOwnPlace(tab), inWorld = getOwnPlace(isEventTab() ? tab : kLeaderBoardWorld);
    // A place found in a list goes before the rank stored in the model. Among friends with place
    // 3, no world place and a stored rank of 120, rank becomes 120, yet the strip shows 3; without
    // the place among friends it would show 120.
    const int rank = inWorld > 0 ? inWorld : isEventTab() ? own->getEventRank() : own->getPlayerRank();
    points_->setString(PLUtil::getAmountText(isEventTab() ? own->getEventPoints() : own->getPlayerTrainPoints()));
    const bool hasTrain = player->getLevel() >= game()->getTrainOrdersManager()->getTrainUnlockLevel();
    // A player without rank or place gets a tip instead, which depends on whether his level has
    // unlocked the train. On the event tab one who has the train sees rank 0 rather than a tip.
    if (rank < 1 && place < 1 && !(hasTrain && isEventTab()))
        return showOwnValues(hasTrain ? "LEADER_BOARD_TRAIN_SHIPMENT_TIP" : "LEADER_BOARD_TRAIN_HELP_TIP");
    name_->setString(own->getPlayerFarmName().empty() ? player->getUserName() : own->getPlayerFarmName());
    rank_->setString(std::to_string(place > 0 ? place : std::max(0, rank)));
    // A negative level in the model counts as unknown: with -1 and a player at level 12 the strip
    // shows 12. A level of 0 is shown as it is.
    level_->setString(std::to_string(own->getPlayerLevel() < 0 ? player->getLevel() : own->getPlayerLevel()));
    showOwnValues(nullptr);
}

// Tip and values exclude each other. The points are not among the parts hidden here, so they stay
// beside the tip.
void PLLeaderBoardPopUp::showOwnValues(const char* tip) {
    for (Node* part : {star_.get(), static_cast<Node*>(name_), static_cast<Node*>(rank_), static_cast<Node*>(level_)})
        part->setVisible(!tip);
    tip_->setVisible(tip != nullptr);
    if (tip) tip_->setString(text(tip));
}

void PLLeaderBoardPopUp::updateEventUISettings() {
    for (Node* part : {static_cast<Node*>(time_), static_cast<Node*>(info_), ownStrip_.get()}) part->setVisible(false);
    tableNode_->setVisible(true);
    ranks()->setSelectedTab(kLeaderBoardEvent);
    const kPLEventStatus status = getEventStatus();
    switch (status) {
        case kEventRunning:
        case kEventRanksShown:
            for (Node* part : {static_cast<Node*>(time_), static_cast<Node*>(info_), ownStrip_.get()}) part->setVisible(true);
            heading_->setString(text(status == kEventRunning ? "EVENT_INPROGRESS_HEADING_TEXT" : "EVENT_FINAL_RANK_HEADING_TEXT"));
            return status == kEventRunning ? startEventTimer() : showEventEnd();
        case kEventRanksCalculated:
            heading_->setString(text("EVENT_ENDED_HEADING_TEXT"));
            info_->setVisible(true);
            return showNoRanks("EVENT_FINAL_RANK_WAIT_TEXT");
        // These two write no heading or text of their own, and time, info and own strip stay
        // hidden as set above.
        case kEventStatusNone:
        case kEventJoined: return;
        default:
            heading_->setString(text("NO_EVENT_TEXT"));
            return showNoRanks("NO_EVENT_WAIT_TEXT");
    }
}

// The shared pop-up is asked first, and the names below are tried only if it does not take the
// member.
bool PLLeaderBoardPopUp::assignMember(Object* target, const char* name, Node* node) {
    return PLRanksPopUp::assignMember(target, name, node) || bindMembers(this, target, name, node, {
        {"friendMenu", friendsMenu_}, {"worldMenu", worldMenu_}, {"eventMenu", eventMenu_}, {"eventLeaderboardMenu", eventRanksMenu_},
        {"friendsTab", friendsTab_}, {"worldTab", worldTab_}, {"eventTab", eventTab_}, {"eventLeaderboardTab", eventRanksTab_},
        {"trainPointsLabel", points_}, {"userTipLabel", tip_}, {"xpIcon", star_}, {"trainIcon", trainIcon_}});
}

MenuHandler PLLeaderBoardPopUp::resolveMenu(Object* target, const char* name) {
    const MenuHandler shared = PLRanksPopUp::resolveMenu(target, name);
    return shared ? shared : bindHandlers(this, target, name, {
        {"friendsTabPressed:", BIND(this, friendsTabPressed)}, {"worldTabPressed:", BIND(this, worldTabPressed)},
        {"eventTabPressed:", BIND(this, eventTabPressed)},
        {"eventLeaderboardTabPressed:", BIND(this, eventLeaderboardTabPressed)}});
}
