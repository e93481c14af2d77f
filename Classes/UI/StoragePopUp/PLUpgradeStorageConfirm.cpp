/*
 * Tells the player that a barn or silo has grown, shows its capacity and leads on to the storage
 * panel. getInstance is the way in: it reads the layout, which binds the members, then fills in
 * the texts for the given type and plays the sound. The type is kept in type_, since the OK button
 * needs it to open the matching panel.
 */
#include "PLUpgradeStorageConfirm.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLPopUpManager.h"
#include "PLStorageController.h"
#include "PLText.h"
#include "SoundManager.h"
#include "engine/Label.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLUpgradeStorageConfirm);

PLUpgradeStorageConfirm* PLUpgradeStorageConfirm::create() { return createObject<PLUpgradeStorageConfirm>(); }
PLUpgradeStorageConfirm::PLUpgradeStorageConfirm() = default;
PLUpgradeStorageConfirm::~PLUpgradeStorageConfirm() = default;

PLUpgradeStorageConfirm* PLUpgradeStorageConfirm::getInstance(kGStorageType type) {
    auto* popUp = LayoutReader().read<PLUpgradeStorageConfirm>("PLUpgradeStorageConfirm.ccbi");
    if (!popUp) return nullptr;
    popUp->initViewFor(type);
    popUp->setUp(popUp->background_, {popUp->menu_});
    SoundManager::sharedSoundManager()->playStorageUpgradeEffect();
    return popUp;
}

void PLUpgradeStorageConfirm::initViewFor(kGStorageType type) {
    type_ = type;
    const bool barn = type == kStorageBarn;
    okLabel_->setString(text("NETWORK_ACTION_OK"));
    storageLabel_->setString(text("NEW_STORAGE_LABEL"));
    title_->setString(text(barn ? "BARN_UPGRADE_UI_TITLE" : "SILO_UPGRADE_UI_TITLE"));
    description_->setString(text(barn ? "BARN_UPGRADE_DONE_LABEL" : "SILO_UPGRADE_DONE_LABEL"));
    // The capacity is read as it stands now and nothing here raises it, so the upgrade has to be
    // booked before the popup is made.
    upgradeVal_->setString(std::to_string(PLStorageController::sharedPLStorageController(true)->getCurrentStorageCapacityByType(type)));
    constexpr float EVERY = 0.35f, FIRST = 0.15f;
    constexpr unsigned REPEATS = 12;
    // The count is finite, so the confetti ends by itself: 12 repeats at 0.35 seconds take 4.2
    // seconds.
    schedule(BIND(this, playConfettiEffect), EVERY, REPEATS, FIRST);
}

void PLUpgradeStorageConfirm::okButtonPressed() {
    // Closing may drop the last reference to the popup, and type_ is still read after it.
    const Ref<PLUpgradeStorageConfirm> alive(this);
    game()->getPopUpManager()->closePopUp(this);
    if (!isVisiting()) hud()->openStoragePanel(type_, true);
}

bool PLUpgradeStorageConfirm::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"descLabel", description_}, {"titleLabel", title_}, {"storageLabel", storageLabel_}, {"upgradeVal", upgradeVal_},
            {"okButtonLabel", okLabel_}, {"buttonsMenu", menu_}, {"backgroundSprite_", background_}});
}

MenuHandler PLUpgradeStorageConfirm::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"okButtonPressed:", BIND(this, okButtonPressed)}});
}
