// The roadside shop on the map. A sign above it pulses while there are coins to take; a tap opens its board, which
// asks it what further places cost.
#pragma once

#include "PLUIPanelBuilding.h"

class PLVGUnlockInfo;
class Sprite;
class WTArray;

class PLUIRoadsideShop : public PLUIPanelBuilding {
public:
    PLUIRoadsideShop(PLObject* model, Point position, int extraZ);
    ~PLUIRoadsideShop() override;
    void itemsSoldedNotification(WTArray* soldItems);
    void updateBlinksoldNotificationIcon(bool on);

    // Further places; null without a step
    PLVGUnlockInfo* getCurrentUnlockPremiumCostInfo() const;
    void increamentPremiumInfoIndex();
    int getCurrentUnlockFriendCount() const;          // friends that the next free place takes; -1 behind the last step
    void increamentSocialInfoIndex();
    void increamentAvaliableSlotCount();

private:
    void openPanel() override;
    WTArray* getPremiumSlotsUnlockInfo() const;
    Ref<Sprite> badge_;
};
