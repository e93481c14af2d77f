// What both leaderboards have in common: a list of players, of whom one at a time can be chosen and visited, the line with
// the player's own standing, and the event's countdown. PLPlayerRankManager has the lists.
#pragma once

#include "PLBasePopUp.h"
#include "PLEventTypes.h"
#include "PLPlayerRankManager.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

#include <string>

class Label;
class Menu;
class MenuItem;
class PLCustomTableView;
class PLEventConfigBase;
class PLRanksCell;

class PLRanksPopUp : public PLBasePopUp,
                     public TableViewDataSource,
                     public TableViewDelegate,
                     public MemberAssigner,
                     public SelectorResolver {
public:
    PLRanksPopUp();
    ~PLRanksPopUp() override;

    // From PLPlayerRankManager: a board is being fetched; its list is there.
    virtual void resetDataBeforeServerCall() = 0;
    virtual void updateDataSourcesAndView(float dt) = 0;
    // Closes the popup and goes to the player's farm.
    void visitFarm(const std::string& id, const char* event, int kind);

    void removePopUp() override;
    void ccTouchEnded(Touch* touch, Event* event) override;

    int numberOfCellsInTableView(TableView*) override;
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;
    Size cellSizeForTable(TableView*) override { return {725, 68}; }
    std::string getRowKey(TableView*, int index) override;
    void tableCellWillRecycle(TableView*, TableViewCell* cell) override;

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

    static bool isEventTab();

protected:
    static PLPlayerRankManager* ranks();
    static const PLEventConfigBase* getEvent();       // null without one
    static kPLEventStatus getEventStatus();

    virtual PLRanksCell* makeCell() = 0;
    virtual void updateEventUISettings() = 0;
    void setUpRanks(std::initializer_list<Menu*> menus);
    void showRanks();                                 // of the selected board
    void showNoRanks(const char* key);                // a text in place of the list
    // -1: not seen on it.
    int getOwnPlace(kGLeaderBoardTabType tab) const { return ownPlaces_[tab == kLeaderBoardGlobalEvent ? kLeaderBoardEvent : tab]; }
    void deselectRow();
    void startEventTimer();
    void showEventEnd();

    // Bound from the layout
    Ref<Node> background_, tableNode_, ownStrip_;
    Ref<Label> title_, heading_, time_, noRanks_, rank_, name_, level_;
    Ref<Menu> buttons_;
    Ref<MenuItem> info_;

private:
    void tableCellRowTouched(PLRanksCell* cell);
    void updateEventTimer(float dt);
    void infoButtonPressed();

    Ref<WTArray> shown_;                              // a load puts another in its place before the next redraw
    kGLeaderBoardTabType shownTab_ = kLeaderBoardFriends;
    Ref<PLCustomTableView> table_;
    Ref<PLRanksCell> selected_;
    int ownPlaces_[4] = {-1, -1, -1, -1};             // by board, from 1
    Color3 timeColor_;
};
