/*
 * Shows two rankings in one pop-up and switches its labels between them. openTab first puts the
 * parts into a neutral state with a loading text, then either asks for ranks or, when the event
 * has none to fetch, refreshes at once. updateDataSourcesAndView redraws the table, lets
 * updateEventUISettings reveal what the event's status allows, and fills in the winner and the
 * player's own strip last.
 */
#include "PLEventLeaderBoardPopUp.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLEventConfigBase.h"
#include "PLEventLeaderBoardCell.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameState.h"
#include "PLPlayerRankModel.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"

LAYOUT_CLASS(PLEventLeaderBoardPopUp);

namespace {

std::string placeText(int place) { return place > 0 ? std::to_string(place) : "-"; }

// Only an event that ranks its players has a winner of its own; until then the last one's stands here.
const char* headingOf(const PLEventConfigBase* event) {
    return event && event->getEventType() != kEventFacebook && event->getEventStatus() == kEventRanksShown
               ? "EVENT_CURRENT_TOPPER_HEADING_TEXT"
               : "EVENT_PREVIOUS_TOPPER_HEADING_TEXT";
}

}

PLEventLeaderBoardPopUp* PLEventLeaderBoardPopUp::create() { return createObject<PLEventLeaderBoardPopUp>(); }
PLEventLeaderBoardPopUp::PLEventLeaderBoardPopUp() = default;
PLEventLeaderBoardPopUp::~PLEventLeaderBoardPopUp() = default;

PLEventLeaderBoardPopUp* PLEventLeaderBoardPopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLEventLeaderBoardPopUp>("PLEventLeaderBoardPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->event_->setString(text("CURRENT_EVENT_LEADERBOARD"));
    // Both holders of tab and button items are handed over before openTab, which already starts to
    // load the event's ranks.
    popUp->setUpRanks({popUp->eventMenu_, popUp->buttons_});
    popUp->openTab(true);
    return popUp;
}

PLRanksCell* PLEventLeaderBoardPopUp::makeCell() { return PLEventLeaderBoardCell::getInstance(this); }

// Tabs

void PLEventLeaderBoardPopUp::openTab(bool ofEvent) {
    // Hidden on either tab at first; for the event, updateEventUISettings brings back those that
    // fit its status.
    for (Node* part : {static_cast<Node*>(time_), static_cast<Node*>(info_), static_cast<Node*>(event_)}) part->setVisible(false);
    for (Node* part : {tableNode_.get(), ownStrip_.get()}) part->setVisible(true);
    // While loading, the winner is shown only if one is already known, so "nobody" doesn't appear
    // too early.
    showWinner(ofEvent && ranks()->getToppperRankModel());
    // The button of the open tab is disabled, so it can't be pressed again and repeat the request.
    eventTab_->setEnabled(!ofEvent);
    worldTab_->setEnabled(ofEvent);
    eventMenu_->setZOrder(ofEvent ? 5 : -5);
    title_->setString(text(ofEvent ? "EVENT_LEADERBOARD_TITLE_TEXT" : "LEADERBOARD_TITLE_TEXT"));
    heading_->setString(text(ofEvent ? headingOf(getEvent()) : "WORLD_RANK_TEXT"));
    noRanks_->setString(text("LOADING"));
    deselectRow();
    if (ofEvent) manageGlobalEventSettings();
    else ranks()->handleRankingRequest(this, kLeaderBoardWorld);
    // Fills the labels at once with what ranks() holds now, without waiting for an answer.
    updateEventLeaderBoardData();
}

void PLEventLeaderBoardPopUp::eventTabPressed() {
    tapSound();
    openTab(true);
}

void PLEventLeaderBoardPopUp::globalEventTabPressed() {
    tapSound();
    openTab(false);
}

void PLEventLeaderBoardPopUp::manageGlobalEventSettings() {
    ranks()->setSelectedTab(kLeaderBoardGlobalEvent);
    const kPLEventStatus status = getEventStatus();
    // Ranks are asked for only while the event runs or its ranks are shown. In any other state no
    // answer would come to redraw the pop-up, so that is done directly.
    if (status == kEventRunning || status == kEventRanksShown) ranks()->handleRankingRequest(this, kLeaderBoardGlobalEvent);
    else updateDataSourcesAndView(0);
}

void PLEventLeaderBoardPopUp::visitFarmPressed() {
    const PLPlayerRankModel* winner = ranks()->getToppperRankModel();
    // The same condition that hides the button in updateEventLeaderBoardData: there must be a
    // winner, and he must not be the player himself.
    if (winner && !ranks()->isCurrentUserTopper()) visitFarm(winner->getPlayerId(), "VISITTOPPERFARM", 5);
}

// What is shown

void PLEventLeaderBoardPopUp::resetDataBeforeServerCall() { noRanks_->setString(text("LOADING")); }

void PLEventLeaderBoardPopUp::updateDataSourcesAndView(float) {
    showRanks();
    // An answer for the world tab skips this, so the event's time, info and label stay hidden
    // there.
    if (isEventTab()) updateEventUISettings();
    updateEventLeaderBoardData();
}

void PLEventLeaderBoardPopUp::showWinner(bool visible) {
    winner_->setVisible(visible);                     // "nobody" is a word too, but has no level
    for (Node* part : {static_cast<Node*>(level_), star_.get()}) part->setVisible(visible && ranks()->getToppperRankModel());
}

// Sets texts and the visit button, while showWinner decides whether the winner's name, level and
// star are seen. It works without any ranks: a missing winner or own row has a substitute.
void PLEventLeaderBoardPopUp::updateEventLeaderBoardData() {
    const PLPlayerRankModel* winner = ranks()->getToppperRankModel();
    winner_->setString(winner ? winner->getPlayerFarmName() : text("NO_WINNER_TEXT"));
    level_->setString(winner ? std::to_string(winner->getPlayerLevel()) : "-");
    visitWinner_->setVisible(isEventTab() && winner && !ranks()->isCurrentUserTopper());

    const PLPlayerRankModel* own = ranks()->getOwnRankMode();
    // Without a row of his own the player still sees his name, a dash for the place and the points
    // counted by the event manager, or 0 if there is no event.
    if (!own) {
        const PLEventManagerBase* event = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager();
        name_->setString(game()->getUser()->getUserName());
        rank_->setString("-");
        points_->setString(PLUtil::getAmountText(event ? event->getUserEventPoints() : 0));
        return;
    }
    const int place = getOwnPlace(ranks()->getSelectedTab()), known = own->getEventRank();
    // On the event tab a place worse than the known rank is not shown. With known 12, place 15
    // becomes 0 and so "-", while place 9 stays "9". A known rank of 0 sets no limit, and the
    // world tab ignores it.
    rank_->setString(placeText(isEventTab() && known != 0 && place > known ? 0 : place));
    points_->setString(PLUtil::getAmountText(isEventTab() ? own->getEventPoints() : own->getPlayerTrainPoints()));
    name_->setString(own->getPlayerFarmName());
}

void PLEventLeaderBoardPopUp::updateEventUISettings() {
    // Starts from hidden again, because the status may have changed since the last redraw; the
    // cases below show only what they need.
    for (Node* part : {static_cast<Node*>(time_), static_cast<Node*>(info_), ownStrip_.get()}) part->setVisible(false);
    for (Node* part : {tableNode_.get(), static_cast<Node*>(event_)}) part->setVisible(true);
    // By now there is nothing more to wait for, so the text for no winner may show as well;
    // showWinner still keeps level and star back.
    showWinner(true);
    ranks()->setSelectedTab(kLeaderBoardGlobalEvent);
    const kPLEventStatus status = getEventStatus();
    // These two states keep the heading that openTab set and show neither time nor a message in
    // place of the ranks.
    if (status == kEventStatusNone || status == kEventJoined) return;
    heading_->setString(text(headingOf(getEvent())));
    switch (status) {
        case kEventRunning:
        case kEventRanksShown:
            for (Node* part : {static_cast<Node*>(time_), static_cast<Node*>(info_), ownStrip_.get()}) part->setVisible(true);
            return status == kEventRunning ? startEventTimer() : showEventEnd();
        case kEventRanksCalculated:
            // ownStrip_ stays hidden here: the event is over, but the message below stands in for
            // ranks that are not shown yet.
            for (Node* part : {static_cast<Node*>(time_), static_cast<Node*>(info_)}) part->setVisible(true);
            showEventEnd();
            return showNoRanks(getEvent()->getEventType() == kEventFacebook ? "NO_RANK_TEXT" : "EVENT_FINAL_RANK_WAIT_TEXT");
        default:
            // The table gives way to a message that there is no event, so the label naming the
            // current one has to go too.
            event_->setVisible(false);
            return showNoRanks("NO_EVENT_WAIT_TEXT");
    }
}

bool PLEventLeaderBoardPopUp::assignMember(Object* target, const char* name, Node* node) {
    // The base class is asked first; the names below are tried only if it didn't take the member.
    return PLRanksPopUp::assignMember(target, name, node) || bindMembers(this, target, name, node, {
        {"eventMenu", eventMenu_}, {"eventTab", eventTab_}, {"worldTab", worldTab_}, {"visitTopperFarmButton", visitWinner_},
        {"eventLabel", event_}, {"winnerLabel", winner_}, {"eventPointsLabel", points_}, {"xpIcon", star_}});
}

MenuHandler PLEventLeaderBoardPopUp::resolveMenu(Object* target, const char* name) {
    const MenuHandler shared = PLRanksPopUp::resolveMenu(target, name);
    return shared ? shared : bindHandlers(this, target, name, {
        {"eventTabPressed:", BIND(this, eventTabPressed)}, {"globalEventTabPressed:", BIND(this, globalEventTabPressed)},
        {"visitFarmPressed:", deliberate(BIND(this, visitFarmPressed))}});
}
