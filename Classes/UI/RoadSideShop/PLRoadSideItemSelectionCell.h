// Two stored goods that can be put up for sale, with the number that the player has.
#pragma once

#include "PLGoodsPairCell.h"

class PLRoadSideItemSelectionPanel;

class PLRoadSideItemSelectionCell : public PLGoodsPairCell {
public:
    static PLRoadSideItemSelectionCell* create();
    static PLRoadSideItemSelectionCell* getInstance();
    void setParentRef(PLRoadSideItemSelectionPanel* panel) { panel_ = panel; }
    void leftPressed();
    void rightPressed();
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    PLRoadSideItemSelectionPanel* panel_ = nullptr;   // borrowed: the list, and with it this row, is its child
};
