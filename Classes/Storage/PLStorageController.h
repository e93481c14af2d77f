// Upgrades of barn and silo, and what the popups show about them.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

#include <string>

class PLStoragePopUpInfo;
class PLUIObject;

class PLStorageController : public WTObject {
public:
    static PLStorageController* sharedPLStorageController(bool create);
    static void releaseShared();

    // At once, for the goods that the next level asks for; false, and nothing changes, when one is missing.
    bool upgradeStorage(PLUIObject* view);
    std::string getImageForCurrentLevel(PLUIObject* view) const;
    std::string getNextUpgradeStorageImage(PLUIObject* view) const;
    int getConsumedStorageCapacity(PLUIObject* view) const;
    // Of the player's own building, on a visit too.
    Ref<PLUIObject> getStorageUIObject(int storageType) const;
    int getCurrentStorageCapacityByType(int storageType, bool unused = false) const;
    void populateStorageInfo(PLStoragePopUpInfo* info, PLUIObject* view, bool unused = false) const;
};
