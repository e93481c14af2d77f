/*
 * Shows the wheat being cut in time with a moving sickle. The layout's sequence moves the sickle,
 * a timer compares its position with the box of the next patch and changes that patch to cut, and
 * the end of the sequence makes all patches ripe again.
 */
#include "PLTutorialHarvestCropPopUp.h"

#include "PLCustomClassLoader.h"
#include "PLTutorialHarvestPatch.h"

LAYOUT_CLASS(PLTutorialHarvestCropPopUp);

namespace { constexpr const char* HARVESTING = "CropHarvesting 1"; }

PLTutorialHarvestCropPopUp* PLTutorialHarvestCropPopUp::create() { return createObject<PLTutorialHarvestCropPopUp>(); }
// The timer reads boxes_, patches_ and sickle_, which are still null here; the layout has to bind
// them before the first tick.
PLTutorialHarvestCropPopUp::PLTutorialHarvestCropPopUp() { schedule(BIND(this, cutReachedPatch), 0.1f); }
PLTutorialHarvestCropPopUp::~PLTutorialHarvestCropPopUp() = default;

PLTutorialHarvestCropPopUp* PLTutorialHarvestCropPopUp::getInstance(const std::string& title) {
    auto* popUp = LayoutReader().read<PLTutorialHarvestCropPopUp>("PLTutorialHarvestCropPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->setUp(title);
    popUp->takeAnimationManager();
    popUp->playAnimation(HARVESTING);
    popUp->showRipe();
    return popUp;
}

void PLTutorialHarvestCropPopUp::showRipe() {
    for (PLTutorialHarvestPatch* patch : patches_) patch->changeState("3");
    next_ = 0;
}

void PLTutorialHarvestCropPopUp::cutReachedPatch() {
    // Only the next box is tested, so the patches fall in order, at most one in each tick of 0.1
    // seconds.
    if (!boxes_[next_]->getBoundingBox().contains(sickle_->getPosition())) return;
    patches_[next_]->changeState("4");
    // After the sixth patch, 5 + 1 wraps to 0, which keeps the index inside the arrays.
    next_ = (next_ + 1) % PATCHES;
}

void PLTutorialHarvestCropPopUp::completedAnimationSequenceNamed(const char*) { showRipe(); }

bool PLTutorialHarvestCropPopUp::assignMember(Object* target, const char* name, Node* node) {
    for (std::size_t i = 0; i < PATCHES; ++i) {
        // The strings need names of their own, since the binding list holds only pointers into
        // them. For i = 0 they are box_1 and PLCropUI_1.
        const std::string number = std::to_string(i + 1), box = "box_" + number, patch = "PLCropUI_" + number;
        if (bindMembers(this, target, name, node, {{box.c_str(), boxes_[i]}, {patch.c_str(), patches_[i]}})) return true;
    }
    return bindMembers(this, target, name, node,
        {{"movingSprite", sickle_}, {"confirmMenu", confirmMenu_}, {"titleLabel", title_}, {"backgroundSprite_", background_}});
}
