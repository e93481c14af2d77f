// What the popups that sell gems at a discount for a while have in common: prices, the time that runs, and how they
// close. Each kind of offer has a layout and a record of its own.
#pragma once

#include "PLBasePopUp.h"
#include "PLInAppOverlayDelegate.h"
#include "engine/LayoutBinding.h"

#include <cstdint>
#include <string>

class Label;
class MenuItem;

class PLTimedOfferPopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver, public PLInAppOverlayDelegate {
public:
    PLTimedOfferPopUp();
    ~PLTimedOfferPopUp() override;
    virtual std::string getProductId() const = 0;     // for the log
    virtual void purchaseButtonPressed() = 0;
    virtual void closeButtonPressed();
    void updateOfferTime();
    void removePopUp() override;
    void abandonPopUp() override;

    void inAppFailedForIdentifier() override;
    void inAppSuccessForIdentifier() override;
    void inAppSuccessForIdentifierBeforeForcePost() override {}
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

protected:
    virtual std::int64_t getTimeLeft() const = 0;     // seconds
    void initView(float price, float reduced, int percent, int gems, bool showInterstitial);
    void showWaiting(bool waits) override;
    void close();

private:
    bool showInterstitial_ = false;                   // after it has closed

    // Bound from the layout
    Ref<Node> background_;
    Ref<Menu> menu_;
    Ref<MenuItem> cross_, purchase_;
    Ref<Label> time_, title_, gems_, body_, timeText_, price_, reducedPrice_, purchaseText_, percent_;
};
