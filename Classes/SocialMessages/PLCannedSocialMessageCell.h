// Two goods that a friend can be asked for.
#pragma once

#include "PLGoodsPairCell.h"

class PLWriteCannedSocialMessagePopUp;

class PLCannedSocialMessageCell : public PLGoodsPairCell {
public:
    static PLCannedSocialMessageCell* create();
    static PLCannedSocialMessageCell* getInstance();
    void setParentRef(PLWriteCannedSocialMessagePopUp* popUp) { popUp_ = popUp; }
    void leftItemPressed();
    void rightItemPressed();
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    PLWriteCannedSocialMessagePopUp* popUp_ = nullptr;                // borrowed: the list, and with it this row, is its child
};
