/*
 * Fills and runs the popup that appears when the barn or the silo has no room left. The storage
 * type kept at creation steers the texts, the analytics names and the building that is looked up.
 * Drawing and pressing each ask the storage controller anew for the building's figures, so the
 * main button acts on the level of that moment. That button closes the popup and leads either to
 * the upgrade popup or, at the last level, to the storage panel. The offer wall has its own path:
 * a request goes out, and the answer closes the popup and hands out the pending gems.
 */
#include "PLStorageFullPopUpLayer.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLPopUpManager.h"
#include "PLSponsorPayOffersManager.h"
#include "PLStorageController.h"
#include "PLStoragePopUpInfo.h"
#include "PLStorageUpgradePopUp.h"
#include "PLText.h"
#include "PLUIObject.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "VGGameConfig.h"
#include "WTLog.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"
#include "marketingSdksX.h"

LAYOUT_CLASS(PLStorageFullPopUpLayer);

namespace {

constexpr Size STORAGE_PICTURE{290, 162};

}

PLStorageFullPopUpLayer* PLStorageFullPopUpLayer::create() { return createObject<PLStorageFullPopUpLayer>(); }
PLStorageFullPopUpLayer::PLStorageFullPopUpLayer() = default;
PLStorageFullPopUpLayer::~PLStorageFullPopUpLayer() = default;

// Gives null when the layout can't be read. initViewFor writes to the bound labels straight away,
// so it has to come after the reading.
PLStorageFullPopUpLayer* PLStorageFullPopUpLayer::getInstance(int storageType) {
    auto* popUp = LayoutReader().read<PLStorageFullPopUpLayer>("PLStorageFullPopUpLayer.ccbi");
    if (!popUp) return nullptr;
    popUp->initViewFor(storageType);
    popUp->setUp(popUp->background_, {popUp->menu_});
    SoundManager::sharedSoundManager()->playOrderItemsMissingEffect();
    return popUp;
}

// The texts are set before the building is looked up. Without a building the popup still has its
// title and description, while picture, bar and numbers stay as the layout made them.
void PLStorageFullPopUpLayer::initViewFor(int storageType) {
    storageType_ = storageType;
    // Each type other than the barn gets the silo's texts.
    const bool barn = storageType == kStorageBarn;
    title_->setString(text(barn ? "BARN_FULL_LABEL" : "SILO_FULL_LABEL"));
    description_->setString(text(barn ? "BARN_FULL_DESC" : "SILO_FULL_DESC"));
    earnLabel_->setString(text("EARN_FREE_GEMS"));
    hideOfferWallFeature();
    const PLStorageController* storages = PLStorageController::sharedPLStorageController(true);
    const Ref<PLUIObject> view = storages->getStorageUIObject(storageType);
    if (!view) return;
    // Shows the building as it will look after the next upgrade, fitted into the fixed box.
    PLUtil::setPictureWithin(picture_, storages->getNextUpgradeStorageImage(view), STORAGE_PICTURE);
    const Ref<PLStoragePopUpInfo> info = makeRef<PLStoragePopUpInfo>();
    storages->populateStorageInfo(info, view);
    PLUtil::fillBar(bar_, info->getUsedCap(), info->getStorageCap());
    // With 48 used of 50 this reads "48 / 50".
    filled_->setString(std::to_string(info->getUsedCap()) + " / " + std::to_string(info->getStorageCap()));
    // What the button opens
    const bool grows = info->isNextLevelExist();
    // The label has to agree with the branch in tickButtonPressed: an upgrade while there is a
    // next level, else the title of the storage panel that opens instead.
    tickLabel_->setString(text(grows ? "UPGRADE_LABEL" : barn ? "BARN_UI_TITLE" : "SILO_UI_TITLE"));
    growSign_->setVisible(grows);
    // Without the sign beside it the label moves to the middle of the button, to x 60 if the
    // button is 120 wide.
    if (!grows) tickLabel_->setPositionX(tick_->getContentSize().width / 2);
}

void PLStorageFullPopUpLayer::hideOfferWallFeature() {
    earnButton_->setVisible(false);
    earnLabel_->setVisible(false);
}

void PLStorageFullPopUpLayer::tickButtonPressed() {
    // Closing can drop the last other reference to the popup, and storageType_ is still read after
    // that.
    const Ref<PLStorageFullPopUpLayer> alive(this);
    const PLStorageController* storages = PLStorageController::sharedPLStorageController(true);
    // Held by a Ref, so the building outlasts the closing and can be passed to the upgrade popup.
    const Ref<PLUIObject> view = storages->getStorageUIObject(storageType_);
    if (!view) return;
    const Ref<PLStoragePopUpInfo> info = makeRef<PLStoragePopUpInfo>();
    storages->populateStorageInfo(info, view);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logStorageUpgrade(storageType_ == kStorageBarn ? "BARNFULLUPGRADE" : "SILOFULLUPGRADE");
    popUps()->closePopUp(this);
    // At the last level there is nothing to upgrade, so the full storage's panel opens.
    if (!info->isNextLevelExist()) return hud()->openStoragePanel(storageType_, true);
    PLStorageUpgradePopUp::openForStorage(view);
}

void PLStorageFullPopUpLayer::earnFreeGemPressed() {
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    // Both switches must be on; otherwise the press does nothing and nothing is logged.
    if (!config->isSponsorPayIntegrated() || !config->isSponsorPayOfferwallEnabled()) return;
    // Comes before the request, so that it already holds when the offer wall opens over the game.
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();
    marketingSdksX::sharedInstance()->requestSponsorPayForActivity(this, kPLSponsorPayOfferWall);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logCommonInfoForEventId(
        storageType_ == kStorageBarn ? "SPOFFERWALLOPENBARN" : "SPOFFERWALLOPENSILO");
}

// The result is only logged: the popup closes and pending gems are awarded whatever its value. No
// member is used after the closing, so no extra reference is held here.
void PLStorageFullPopUpLayer::onSponsorPayActivityResponse(kPLSponsorPayRequest, int result) {
    WTLog::log("\n LOG: PLStorageFullPopUpLayer: the offer wall closed with %d", result);
    popUps()->closePopUp(this);
    game()->getSponsorPayManager()->awardPendingGems();
}

// The strings are the names used in the layout and must match it to the letter; several differ
// from the member they fill, such as "crossMenu_" for menu_.
bool PLStorageFullPopUpLayer::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"crossMenu_", menu_}, {"descLabel", description_}, {"tickButton_", tick_}, {"tickLabel", tickLabel_}, {"growSign", growSign_},
            {"upgradeImgBackground", picture_}, {"storageTitleLbl_", title_}, {"backgroundSprite_", background_},
            {"earnFreeGemLbl_", earnLabel_}, {"earnFreeGemBtn_", earnButton_}, {"filledBar", bar_}, {"filledLabel", filled_}});
}

// The trailing colon belongs to the handler names in the layout.
MenuHandler PLStorageFullPopUpLayer::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"tickButtonPressed:", BIND(this, tickButtonPressed)}, {"crossButtonPressed:", BIND(this, closeByButton)},
            {"earnFreeGemPressed:", BIND(this, earnFreeGemPressed)}});
}
