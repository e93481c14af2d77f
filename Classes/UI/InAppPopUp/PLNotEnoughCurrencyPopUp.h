// Says that gems or coins do not suffice, leads to the currency store, and sells one pack right here when the server
// names one. On a neighbour's farm it only says where currency is bought.
#pragma once

#include "MunerisWrapperDelegate.h"
#include "PLBasePopUp.h"
#include "PLInAppCard.h"
#include "PLInAppOverlayDelegate.h"
#include "PLTypes.h"

#include <string>

class MenuItem;
class PLLabelStyle;
class PLResourceNeededInfo;

class PLNotEnoughCurrencyPopUp : public PLBasePopUp,
                                 public MemberAssigner,
                                 public SelectorResolver,
                                 public PLInAppOverlayDelegate,
                                 public MunerisWrapperDelegate {
public:
    static PLNotEnoughCurrencyPopUp* create();
    static PLNotEnoughCurrencyPopUp* getInstance(const PLResourceNeededInfo* info);
    PLNotEnoughCurrencyPopUp();
    ~PLNotEnoughCurrencyPopUp() override;

    std::string getBundleKey() const;                 // of the pack that the server offers, or ""
    void initView();
    void buyMoreButtonPressed();
    void removePopUp() override;
    void abandonPopUp() override { removePopUp(); }      // the store must not answer a popup that is gone

    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override;
    void inAppFailedForIdentifier() override;
    void inAppSuccessForIdentifier() override;
    void inAppSuccessForIdentifierBeforeForcePost() override { waitForOutside(false); }   // the save may wait for a popup beneath
    void munerisProcessStarted() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void showMissing(bool shown);
    void showWaiting(bool waits) override;
    void renewOffer();
    void buy();
    PLInAppCard offer_;
    kGPremiumItemType currency_ = kPremiumGems;
    int missing_ = 0;
    int finger_ = -1;                                 // holds the card down

    // Bound from the layout
    Ref<Node> background_, tableNode_;
    Ref<Menu> menu_;
    Ref<MenuItem> okButton_, buyMoreButton_;
    Ref<PLLabelStyle> title_;
    Ref<Label> description_, buttonText_, message_, missingText_;
    Ref<Sprite> arrow_, missingIcon_;
    Ref<Node> missingCard_;
};
