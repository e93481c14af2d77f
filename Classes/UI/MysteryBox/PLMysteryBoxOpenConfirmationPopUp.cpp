/*
 * Opens a box after a watched film and settles whether the film is still owed. getInstance fills
 * the popup and hides the buttons of the one below; openNowPressed pays the box, saves and closes
 * both. Leaving without opening ends in removePopUp, which makes the popup below lose the box.
 * notOpened_ and saved_ carry the outcome from the button to removePopUp.
 */
#include "PLMysteryBoxOpenConfirmationPopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLMysteryBoxModel.h"
#include "PLMysteryBoxUnlockAnimation.h"
#include "PLMysteryBoxUnlockPopUP.h"
#include "PLPopUpManager.h"
#include "PLResourceChecker.h"
#include "PLSponsorPayOffersManager.h"
#include "PLText.h"
#include "SoundManager.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

#include <utility>

LAYOUT_CLASS(PLMysteryBoxOpenConfirmationPopUp);

namespace {

constexpr int OVER_OTHERS = -150;

}

PLMysteryBoxOpenConfirmationPopUp* PLMysteryBoxOpenConfirmationPopUp::create() { return createObject<PLMysteryBoxOpenConfirmationPopUp>(); }
PLMysteryBoxOpenConfirmationPopUp::PLMysteryBoxOpenConfirmationPopUp() = default;
PLMysteryBoxOpenConfirmationPopUp::~PLMysteryBoxOpenConfirmationPopUp() = default;

// A reward "abc" with a count of 5 gives "MYSTRYBOXUNLOCK:abc:5". Paying with gems uses the same
// form.
std::string PLMysteryBoxOpenConfirmationPopUp::reasonFor(const PLMysteryBoxModel* box) {
    return "MYSTRYBOXUNLOCK:" + box->getRewardKey() + ":" + std::to_string(box->getItemCount());
}

PLMysteryBoxOpenConfirmationPopUp* PLMysteryBoxOpenConfirmationPopUp::getInstance(
    PLMysteryBoxModel* box, PLMysteryBoxUnlockPopUP* unlockPopUp) {
    auto* popUp = LayoutReader().read<PLMysteryBoxOpenConfirmationPopUp>("PLMysteryBoxOpenConfirmationPopUp.ccbi");
    // The popup below is touched only after this check, so when null is returned its buttons stay
    // as they were.
    if (!popUp || !box) return nullptr;
    popUp->box_ = box;
    popUp->unlockPopUp_ = unlockPopUp;
    popUp->title_->setString(text("MYSTERY_BOX_UNLOCK_POP_TITLE"));
    popUp->description_->setString(text("WATCH_VIDEO_THANX"));
    popUp->openText_->setString(text("OPEN_NOW_TXT"));
    popUp->canBeRemoved_ = false;
    if (unlockPopUp) unlockPopUp->setButtonsVisible(false);
    popUp->setUp(popUp->background_, {popUp->menu_}, OVER_OTHERS);
    return popUp;
}

void PLMysteryBoxOpenConfirmationPopUp::openNowPressed() {
    // A second press finds false here and does nothing, so the box is paid once.
    if (!std::exchange(notOpened_, false)) return;
    const Ref<PLMysteryBoxOpenConfirmationPopUp> alive(this);
    SoundManager::sharedSoundManager()->playSpeedUpEffect();
    PLResourceChecker(nullptr).performPurchaseActionWithPrice(0, kPremiumGems, reasonFor(box_), false);
    PLMysteryBoxUnlockAnimation::show(box_);
    // Must come before closePopUp, because removePopUp reads saved_ to decide whether the owed
    // film can be forgotten.
    saved_ = game()->getGameStateHandler()->saveNow();
    popUps()->closePopUp(this);
    if (unlockPopUp_) popUps()->closePopUp(unlockPopUp_);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logCommonInfoForEventId("SPVIDEOBOXUNLOCK");
}

void PLMysteryBoxOpenConfirmationPopUp::closeButtonPressed() {
    SoundManager::sharedSoundManager()->playCancelEffect();
    popUps()->closePopUp(this);
}

void PLMysteryBoxOpenConfirmationPopUp::removePopUp() {
    const Ref<PLMysteryBoxOpenConfirmationPopUp> alive(this);
    if (notOpened_ || saved_) game()->getSponsorPayManager()->SetshouldOpenLocked(false);      // else the film is still owed
    removeFromParent();
    if (!unlockPopUp_) return;
    unlockPopUp_->setButtonsVisible(true);
    // When the box was opened, openNowPressed closes the popup below itself. Otherwise that popup
    // is told to lose the box before it is closed, because the answer to the film had cleared its
    // losesBox_.
    if (!notOpened_) return;
    unlockPopUp_->setLosesBox(true);
    popUps()->closePopUp(unlockPopUp_);
}

bool PLMysteryBoxOpenConfirmationPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"buttonMenu_", menu_}, {"titleLable_", title_}, {"descplbl_", description_}, {"openNowLbl_", openText_}, {"openNowBtn_", open_},
            {"backgroundSprite_", background_}});
}

MenuHandler PLMysteryBoxOpenConfirmationPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"openNowPressed:", deliberate(BIND(this, openNowPressed))}, {"closeButtonPressed:", deliberate(BIND(this, closeButtonPressed))}});
}
