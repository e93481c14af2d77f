// Two goods that can be ordered from the peddler, with the number that the player has.
#pragma once

#include "PLGoodsPairCell.h"

class PLPeddlerSpecialOrderPopUp;

class PLPeddlerSpecialOrderCell : public PLGoodsPairCell {
public:
    static PLPeddlerSpecialOrderCell* create();
    static PLPeddlerSpecialOrderCell* getInstance();
    void setParentRef(PLPeddlerSpecialOrderPopUp* popUp) { popUp_ = popUp; }
    void leftItemPressed() { pressed(halves_[0]); }
    void rightItemPressed() { pressed(halves_[1]); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void pressed(const Half& half);
    PLPeddlerSpecialOrderPopUp* popUp_ = nullptr;     // borrowed: the list, and with it this row, is its child
};
