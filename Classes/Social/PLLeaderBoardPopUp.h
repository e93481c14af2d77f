// The best with trains, among friends and in the world, and the running event's ranks. The board at the station opens it.
#pragma once

#include "PLRanksPopUp.h"

class PLLeaderBoardPopUp : public PLRanksPopUp {
public:
    static PLLeaderBoardPopUp* create();
    static PLLeaderBoardPopUp* getInstance();
    PLLeaderBoardPopUp();
    ~PLLeaderBoardPopUp() override;

    void resetDataBeforeServerCall() override;
    void updateDataSourcesAndView(float dt) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void initView();
    void openTab(kGLeaderBoardTabType tab, Menu* menu);
    void friendsTabPressed();
    void worldTabPressed();
    void eventTabPressed();
    void eventLeaderboardTabPressed();
    void manageEventSettings();
    void updateEventUISettings() override;
    void updateOwnRankNode();
    void showOwnValues(const char* tip);              // null: the player has a rank
    PLRanksCell* makeCell() override;

    // Bound from the layout
    Ref<Menu> friendsMenu_, worldMenu_, eventMenu_, eventRanksMenu_;
    Ref<MenuItem> friendsTab_, worldTab_, eventTab_, eventRanksTab_;
    Ref<Label> points_, tip_;
    Ref<Node> star_, trainIcon_;
};
