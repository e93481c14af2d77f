// What a farm is known for: trucks, visits, sales, followers and hearts, of the own farm or of the one that is visited. At
// home it also shows the player's train points and his invite code.
#pragma once

#include "PLBasePopUp.h"
#include "PLFarmStatsHandlerDelegate.h"
#include "PLFarmStatsManager.h"
#include "engine/LayoutBinding.h"

#include <array>

class Label;
class Menu;

class PLFarmStatsPopup : public PLBasePopUp, public PLFarmStatsHandlerDelegate, public MemberAssigner, public SelectorResolver {
public:
    static PLFarmStatsPopup* create();
    static PLFarmStatsPopup* getInstance(bool showNew);       // there are hearts that the player has not seen
    PLFarmStatsPopup();
    ~PLFarmStatsPopup() override;

    void plStatsHandleRequestSucess() override;
    void plStatsHandleRequestFailure() override;
    void removePopUp() override { removeFromParent(); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    struct Line { Ref<Label> caption, value; };
    enum { Trucks, Visits, Sales, Followers, Hearts, TrainPoints, InviteCode, LINES };
    void initEnvironment();
    void setVisibilityState(bool visible);
    void displayFarmStats();

    Ref<PLFarmStatsManager> manager_ = makeRef<PLFarmStatsManager>();
    std::array<Line, LINES> lines_;
    bool newHearts_ = false;
    // Bound from the layout
    Ref<Menu> menu_;
    Ref<Node> background_, newSign_;
    Ref<Label> farmName_, level_, about_, loading_, nothingKnown_, new_;
};
