/*
 * Shows a building site from a layout and plays its end. It starts in "Idle" with the dust hidden;
 * playDustEffect shows the dust and starts "FX". When that sequence is over, the site leaves its
 * parent and tells the delegate.
 */
#include "PLPreConstruction.h"

#include "PLCustomClassLoader.h"
#include "engine/Sprite.h"

#include <string_view>

LAYOUT_CLASS(PLPreConstruction);

PLPreConstruction* PLPreConstruction::create() { return createObject<PLPreConstruction>(); }
PLPreConstruction* PLPreConstruction::getInstance() { return readIdle("PreConstruction.ccbi"); }
PLPreConstruction* PLPreConstruction::getTrainRepairPreConstructionInstance() { return readIdle("PreConstructionTrainStation.ccbi"); }
PLPreConstruction::PLPreConstruction() = default;
PLPreConstruction::~PLPreConstruction() = default;

PLPreConstruction* PLPreConstruction::readIdle(const char* file) {
    auto* site = readAs<PLPreConstruction>(file, "");
    if (!site) return nullptr;
    site->showDust(false);
    site->changeState("Idle");
    return site;
}

bool PLPreConstruction::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"animIcon_", dust_}, {"animIcon2_", moreDust_}, {"ribbonCloth_", cloth_}});
}

void PLPreConstruction::showDust(bool visible) {
    for (const Ref<Sprite>& dust : {dust_, moreDust_})
        if (dust) dust->setVisible(visible);
}

void PLPreConstruction::playDustEffect() {
    showDust(true);
    changeState("FX");
}

void PLPreConstruction::setRibbonClothVisible(bool visible) {
    if (cloth_) cloth_->setVisible(visible);
}

void PLPreConstruction::completedAnimationSequenceNamed(const char* name) {
    // The end of another sequence, such as "Idle", must not take the site away.
    if (std::string_view(name) != "FX") return;
    // The parent may hold the last reference, and delegate_ is still read after the removal. The
    // delegate is told last, when the site has left the scene.
    const Ref<PLPreConstruction> self(this);
    removeFromParent();
    if (PLPreConstructionDelegate* delegate = delegate_) delegate->completedAnimationCallBack();
}
