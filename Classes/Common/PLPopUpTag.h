// The tags by which popups and panels are found among the children of the HUD. One name for each.
#pragma once

enum PLPopUpTag : int {
    kPopUpNoTag = -1,
    kPopUpAlert = 10000,
    kPopUpBusy = 10001,
    kPopUpLevelUp = 10003,
    kPopUpStoreAfterShortage = 10004,
    kPopUpAchievementBanner = 10005,
    kPopUpNotEnoughCurrency = 10006,
    kPopUpResourceNeeded = 10007,
    kPopUpUseLastCrop = 10008,
    kPopUpStoreForShopSlot = 10009,
    kPopUpUpgradeDone = 10010,
    kPopUpUpgradeStorage = 10011,
    kPopUpOrders = 10012,
    kPopUpRoadsideShop = 10013,
    kPopUpStorage = 10014,
    kPopUpStorageFull = 10015,
    kPopUpStore = 10016,
    kPopUpStaysOnHud = 10017,    // stays when the farm is left
    kPopUpDeleteObject = 10018,
    kPopUpQuests = 10019,
    kPopUpNewspaper = 10020,
    kPopUpBuildShop = 10021,
    kPopUpSocialPanel = 10022,
    kPopUpHelp = 10028,
    kPopUpAbout = 10029,
    kPopUpGiftCatalogue = 10030,
    kPopUpLanguage = 10031,
    kPopUpSettings = 10032,
};

// Whether a child of the HUD goes when the farm is left, even if no manager knows it. The settings' own pages are not
// part of a farm.
constexpr bool leavesWithTheFarm(int tag) { return tag >= kPopUpAlert && tag <= kPopUpGiftCatalogue && tag != kPopUpStaysOnHud; }
