/*
 * Plays the animations of a gift box and, when the one for its removal has ended, takes the
 * PLUIGiftBox it stands on off the grid.
 */
#include "PLGiftBox.h"

#include "PLCustomClassLoader.h"
#include "PLUIGiftBox.h"

#include <strings.h>
#include <utility>

LAYOUT_CLASS(PLGiftBox);

static constexpr const char* OPENED = "6.unlocked_disappear";

PLGiftBox* PLGiftBox::create() { return createObject<PLGiftBox>(); }
PLGiftBox::PLGiftBox() = default;
PLGiftBox::~PLGiftBox() = default;

PLGiftBox* PLGiftBox::getInstance(PLUIGiftBox* view) {
    auto* box = LayoutReader().read<PLGiftBox>("PLGiftBox.ccbi");
    if (!box) return nullptr;
    box->view_ = view;
    box->takeAnimationManager();
    box->playAnimation("3.locked_appear");
    return box;
}

void PLGiftBox::playRemovalEffect() { playAnimation(OPENED); }

void PLGiftBox::completedAnimationSequenceNamed(const char* name) {
    // Removing the view can release this box, so it is held until the method returns.
    const Ref<PLGiftBox> alive(this);
    // view_ is emptied before the call, so the removal runs once even if the sequence ends again.
    // Other sequences leave it untouched.
    if (const Ref<PLUIGiftBox> view = strcasecmp(name, OPENED) == 0 ? std::exchange(view_, nullptr) : nullptr)
        view->removeGiftBoxFromGrid();
}

// Taken off the map for good: both hold each other.
void PLGiftBox::cleanup() {
    Layer::cleanup();
    view_ = nullptr;
}
