/*
 * Plays the box's appearance, locked or unlocked, and later its disappearance. The end of a
 * disappearance is the signal to take the object off the map, so the view must stay there until
 * then.
 */
#include "PLMysteryBox.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLMainController.h"
#include "PLUIMysteryBox.h"

#include <string_view>

LAYOUT_CLASS(PLMysteryBox);

namespace {

// Both names must match the layout's sequences, since completedAnimationSequenceNamed compares
// them too.
constexpr const char* LOST = "5.locked_disappear";
constexpr const char* OPENED = "6.unlocked_disappear";

}

PLMysteryBox* PLMysteryBox::create() { return createObject<PLMysteryBox>(); }

PLMysteryBox* PLMysteryBox::getInstance(PLUIMysteryBox* view, kMysteryBoxType type) {
    auto* picture = LayoutReader().read<PLMysteryBox>("PLMysteryBox.ccbi");
    if (!picture) return nullptr;
    picture->view_ = view;
    picture->takeAnimationManager();
    picture->playAnimation(type == kMysteryBoxLocked ? "3.locked_appear" : "4.unlocked_appear");
    return picture;
}

void PLMysteryBox::playAnimation(kMysteryBoxActionPerformed action) { playAnimation(action == kMysteryBoxOpened ? OPENED : LOST); }
void PLMysteryBox::completedAnimationSequenceNamed(const char* name) {
    if (std::string_view(name) != LOST && std::string_view(name) != OPENED) return;
    // The view holds this picture, so removing it could destroy the picture in the middle of the
    // call. Emptying view_ first keeps a second signal from removing the object twice.
    const Ref<PLMysteryBox> alive(this);
    if (view_) farm()->removeObject(std::exchange(view_, nullptr), kRemoveForGood);
}
