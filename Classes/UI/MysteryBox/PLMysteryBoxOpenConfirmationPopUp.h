// The film was watched: opens the locked mystery box for nothing. Comes from the popup that offered the film, or alone
// when the game was started anew while the film ran.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

#include <string>

class Label;
class MenuItem;
class PLMysteryBoxModel;
class PLMysteryBoxUnlockPopUP;
class Sprite;

class PLMysteryBoxOpenConfirmationPopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLMysteryBoxOpenConfirmationPopUp* create();
    static PLMysteryBoxOpenConfirmationPopUp* getInstance(PLMysteryBoxModel* box, PLMysteryBoxUnlockPopUP* unlockPopUp);
    // What the log of currencies says of an unlocked box.
    static std::string reasonFor(const PLMysteryBoxModel* box);
    PLMysteryBoxOpenConfirmationPopUp();
    ~PLMysteryBoxOpenConfirmationPopUp() override;
    void removePopUp() override;

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void openNowPressed();
    void closeButtonPressed();
    Ref<PLMysteryBoxModel> box_;
    Ref<PLMysteryBoxUnlockPopUP> unlockPopUp_;
    Ref<Menu> menu_;
    Ref<Label> title_, description_, openText_;
    Ref<MenuItem> open_;
    Ref<Sprite> background_;
    bool notOpened_ = true, saved_ = false;
};
