// Offers to open a locked mystery box, for gems or for watching a film. Whoever closes it without loses the box.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"
#include "marketingSdksXDelegate.h"

class Label;
class MenuItem;
class PLMysteryBoxModel;
class Sprite;

class PLMysteryBoxUnlockPopUP : public PLBasePopUp, public MemberAssigner, public SelectorResolver, public marketingSdksXDelegate {
public:
    static PLMysteryBoxUnlockPopUP* create();
    static PLMysteryBoxUnlockPopUP* getInstance(PLMysteryBoxModel* box);
    PLMysteryBoxUnlockPopUP();
    ~PLMysteryBoxUnlockPopUP() override;

    void removePopUp() override;
    void abandonPopUp() override;
    void onSponsorPayActivityResponse(kPLSponsorPayRequest request, int result) override;

    // For the popup that confirms after the film
    void setLosesBox(bool loses) { losesBox_ = loses; }
    void setButtonsVisible(bool visible);

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void confirmButtonPressed();
    void watchVideoPressed();
    void offerFilm(bool film);
    void askToOpen();
    void endFilm();
    void showWaiting(bool waits) override;
    Ref<PLMysteryBoxModel> box_;
    Ref<Menu> menu_;
    Ref<Label> title_, description_, price_, confirmText_, filmText_;
    Ref<Sprite> priceIcon_, filmIcon_, background_;
    Ref<MenuItem> confirm_, film_;
    bool losesBox_ = true, filmRuns_ = false;
};
