#include "PLCustomClassLoader.h"

#include "WTLog.h"

const std::vector<std::string>& PLCustomClassLoader::getClassNames() {
    static const std::vector<std::string> names = {
        "BubbleAnimatedMenu", "KVDiscountPopUp", "MessageScene", "PLAboutusLayer", "PLAchievementCompletePopUp", "PLAdGamePopUp", "PLAlertLayer", "PLAnimalAnimationUI",
        "PLAttributeWindow", "PLAwardsPopup", "PLBubbleAnimationLayer", "PLBubbleAnimationSprite", "PLCannedMessageReplyPopUp",
        "PLCannedSocialMessageCell", "PLChangeFarmNameUI", "PLCommunityCell", "PLControlLayer", "PLCropUI", "PLCustomItemPopUp", "PLCustomOfferCell",
        "PLCustomOfferLayer", "PLCustomOfferPopUp", "PLCustomerAnimationUI", "PLDailyLoginSpin", "PLDecorationUI", "PLDeleteObjectConfirm",
        "PLEarnCurrencyBoard", "PLEarnCurrencyPopUp", "PLEnvironmentNode", "PLEnvironmentSubNode", "PLEventBoard", "PLEventDetailPopUp",
        "PLEventIntroPopUp", "PLEventLayer", "PLEventLeaderBoardCell", "PLEventLeaderBoardPopUp", "PLEventLeaderboard", "PLEventRewardsPopUp",
        "PLFarmStatsPopup", "PLGiftBox", "PLGiftBoxAnimation", "PLGiftConfirmationPopUp", "PLGiftPaperLayer", "PLGiftPurchasedThanksPopUp",
        "PLGiftReceivedPopUp", "PLGuestLoginUI", "PLHelpLayer", "PLInAppCell", "PLInAppCustomCell", "PLInAppPopUp", "PLInformationBox",
        "PLInvitationAcceptPopUp", "PLInviteFriendsPopUp", "PLInviteLayer", "PLItemSaleConfirmPopUp", "PLItemSaleLayer", "PLLabelStyle",
        "PLLanguageCell", "PLLeaderBoardCell", "PLLeaderBoardPopUp", "PLLevelOfferPopUp", "PLLevelUpCell", "PLLevelUpPopUp", "PLMakerCCB",
        "PLMessageCell", "PLMessageDetailUI", "PLMoleMine", "PLMoleMineIntroPopUp", "PLMoleMinePopUp", "PLMutliplierOfferPopUp", "PLMysteryBox",
        "PLMysteryBoxOpenConfirmationPopUp", "PLMysteryBoxUnlockAnimation", "PLMysteryBoxUnlockPopUP", "PLNativeAdCell", "PLNewsCell",
        "PLNewsPanelCell", "PLNewsPaperLayer", "PLNotEnoughCurrencyPopUp", "PLObstacleUI", "PLOfferPopUp", "PLOrderItem", "PLOrderItemMenuCell",
        "PLOrderTruck", "PLOrdersBoard", "PLOrdersPopup", "PLOutputSprite", "PLPeddlerPopUp", "PLPeddlerSpecialOrderCell",
        "PLPeddlerSpecialOrderPopUp", "PLPetHouseAnimUI", "PLPostMan", "PLPreConstruction", "PLQuestsCell", "PLQuestsPopUp", "PLRacoon",
        "PLRateUsPopUp", "PLReadSocialMessagePopUp", "PLRecoverGamePopUp", "PLResourceNeedPopUpLayer", "PLResourceNeededCell", "PLRewardCodePopUp",
        "PLRoadSideItemSelectionCell", "PLRoadSideItemSelectionPanel", "PLRoadSideShopLayer", "PLRoadSideShopTVCell", "PLRssItemDeleteLayer",
        "PLSelectLanguagePopUp", "PLSettingLayer", "PLShopCell", "PLSocialItemCell", "PLSocialScene", "PLSpecialOfferPopUp", "PLStarterPackPopUp",
        "PLStorageCell", "PLStorageFullPopUpLayer", "PLStoragePopUp", "PLStorageUpgradePopUp", "PLStoryLayer", "PLTicketsPopUp", "PLTimerWindow",
        "PLTrainCar", "PLTrainCastConfirmPopUp", "PLTrainEngine", "PLTrainNextOrdersCell", "PLTrainNextOrdersPopUp", "PLTrainOrderItemMenuCell",
        "PLTrainOrdersPopUp", "PLTrainRepairPopUp", "PLTrainStation", "PLTrainStationLeaderboard", "PLTreeRevivalNotifier", "PLTreeUI",
        "PLTutorialArrow", "PLTutorialBreadMaker", "PLTutorialBuyChicken", "PLTutorialCommonPopUp", "PLTutorialHarvestCropPopUp",
        "PLTutorialHarvestPatch", "PLTutorialMessageLayer", "PLTutorialRacoon", "PLUnfriendConfirm", "PLUpgradeStorageConfirm", "PLUseLastCrop",
        "PLUserMessagePopUp", "PLVideoOfferingCharacterLayer", "PLVisitorLayer", "PLWalkAnimationUI", "PLWriteCannedSocialMessagePopUp",
        "PLWriteCustomMessagePopUp", "ShopScene", "WTDialogView", "WTIndicatorView", "WTLoadingView",
    };
    return names;
}

std::vector<std::string> PLCustomClassLoader::getMissingClasses() {
    std::vector<std::string> missing;
    for (const std::string& name : getClassNames()) if (!LayoutClasses::shared()->contains(name)) missing.push_back(name);
    return missing;
}

void PLCustomClassLoader::loadAllCCBCustomClasses() {
    const std::vector<std::string> missing = getMissingClasses();
    if (missing.empty()) return;
    std::string names;
    for (const std::string& name : missing) names += " " + name;
    WTLog::log("\n DEBUG: layout classes not built yet:%s", names.c_str());
}
