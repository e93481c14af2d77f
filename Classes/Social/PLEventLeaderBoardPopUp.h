// The last event's best players and its winner, whom the player can visit, and how the event stands; a second tab shows
// the world's best with trains.
#pragma once

#include "PLRanksPopUp.h"

class PLEventLeaderBoardPopUp : public PLRanksPopUp {
public:
    static PLEventLeaderBoardPopUp* create();
    static PLEventLeaderBoardPopUp* getInstance();
    PLEventLeaderBoardPopUp();
    ~PLEventLeaderBoardPopUp() override;

    void resetDataBeforeServerCall() override;
    void updateDataSourcesAndView(float dt) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void openTab(bool ofEvent);
    void eventTabPressed();
    void globalEventTabPressed();
    void visitFarmPressed();
    void manageGlobalEventSettings();
    void updateEventUISettings() override;
    void updateEventLeaderBoardData();
    void showWinner(bool visible);
    PLRanksCell* makeCell() override;

    // Bound from the layout
    Ref<Menu> eventMenu_;
    Ref<MenuItem> eventTab_, worldTab_, visitWinner_;
    Ref<Label> event_, winner_, points_;
    Ref<Node> star_;
};
