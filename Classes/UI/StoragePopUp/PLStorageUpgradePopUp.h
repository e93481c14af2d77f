// What the next level of a barn or silo takes.
#pragma once

#include "PLBasePopUp.h"

class PLUIObject;
class WTMap;

class PLStorageUpgradePopUp : public PLBasePopUp {
public:
    static PLStorageUpgradePopUp* getInstance();
    void updateUiForStorageType(PLUIObject* view, WTMap* requirements);
    void removePopUp() override { removeFromParent(); }
};
