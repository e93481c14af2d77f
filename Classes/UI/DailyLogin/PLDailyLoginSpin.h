// The daily prize wheel: one free spin a day, more of them from the store. The prize is credited when the wheel stops, and
// flies when the player touches it. PLDailyLoginManager knows which spins are open.
#pragma once

#include "PLAfterGift.h"
#include "PLBasePopUp.h"
#include "PLCustomOfferDelegate.h"
#include "PLInAppOverlayDelegate.h"
#include "engine/LayoutBinding.h"

#include <string>
#include <vector>

class Label;
class Menu;
class MenuItem;
class PLCustomItemPopUp;
class PLRacoon;
class Sprite;
class WTMap;

class PLDailyLoginSpin : public PLBasePopUp,
                         public MemberAssigner,
                         public SelectorResolver,
                         public PLCustomOfferDelegate,
                         public PLInAppOverlayDelegate {
public:
    static PLDailyLoginSpin* create();
    static PLDailyLoginSpin* getInstance(PLRacoon* raccoon);
    static bool isOpen();
    PLDailyLoginSpin();
    ~PLDailyLoginSpin() override;

    void removePopUp() override;
    void onEnter() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;

    // The store. One purchase is reported by up to three calls; it is credited by the one before the save.
    void inAppFailedForIdentifier() override;
    void inAppSuccessForIdentifier() override;
    void inAppPurchaseSuccessForIdentifier() override;
    void inAppSuccessForIdentifierBeforeForcePost() override;
    void btnBuyOfferPressed() override;

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    enum class Purchase { None, Spin, DoubleBonus };
    // Filling the wheel
    void fillWheel();
    static void draw(std::vector<std::string>& entries, WTMap* weights, int count);
    void fillSlots(const std::vector<std::string>& entries);
    // Spinning
    void startAction();
    void wheelStopped();
    void showEmptyStop();
    void creditEntry(const std::string& entry);
    void showReward();
    void collect(Point touch);
    void sellNextSpin();
    // Buttons
    void enableStart();
    void noticeWhatCame();
    void disableStart();
    void showDoubleBonus(bool show);
    void doubleBonusClicked();
    void closePopUpClicked();
    bool buy(Purchase purchase, const std::string& product);
    void purchaseDone();
    void showWaiting(bool waits) override;

    Ref<PLRacoon> raccoon_;
    Ref<PLCustomItemPopUp> offer_;
    Purchase purchase_ = Purchase::None;              // the one that runs
    bool credited_ = false, buyMode_ = true, buyModeBefore_ = true, spinning_ = false, rewardWaits_ = false;
    PLAfterGift taken_;                               // the prize
    int stopAngle_ = 0, rewardCount_ = 0;
    std::string rewardKey_;

    Ref<Node> disc_, pointer_, slots_, startNode_, background_, wheel_;
    Ref<Node> kept_;                                  // what the raccoon says after an empty stop, until the next spin
    Ref<Sprite> icon_;
    Ref<Menu> startMenu_, closeMenu_, doubleMenu_;
    Ref<MenuItem> start_, close_, double_;
    Ref<Label> startText_, priceText_, doubleText_, takeText_, keptText_;
};
