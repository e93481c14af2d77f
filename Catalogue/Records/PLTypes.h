// The numbers that models, views, saved games and the server share. Their values are stored: never change one.
#pragma once

#include "WTOwedRewards.h"                            // GEMS_KEY, COINS_KEY

#include <cstdint>

// The farm's occupancy grid, in cells.
inline constexpr int kFarmWidth = 38;
inline constexpr int kFarmHeight = 68;
// Added to the drawing order of nearly everything on the map: one for each cell.
inline constexpr int kFarmZBase = kFarmWidth * kFarmHeight;
// To that of presents, which a building would hide: they are seen, and tapped, before it.
inline constexpr int kPresentZBase = 2 * kFarmZBase;

struct GridPoint {
    std::int32_t x = 0, y = 0;
    bool operator==(const GridPoint&) const = default;
};

struct GridSize {
    std::int32_t width = 1, height = 1;
    bool operator==(const GridSize&) const = default;
};

enum pl_kObjectType : int {
    kObjectNone = 0,
    kObjectCrop = 1,
    kObjectMaker = 2,
    kObjectDecoration = 3,
    kObjectHabitat = 4,
    kObjectAnimal = 5,
    kObjectBarn = 6,
    kObjectSilo = 7,
    kObjectTree = 8,
    kObjectAwardBoard = 9,
    kObjectObstacle = 10,
    kObjectOrderBoard = 11,      // as a change: a truck order
    kObjectMakerOutput = 12,
    kObjectSiloItem = 13,
    kObjectBarnItem = 14,
    kObjectMakerOperation = 15,
    kObjectRoadsideShop = 16,
    kObjectMailBox = 17,
    kObjectShopSlot = 18,
    kObjectQuest = 19,
    kObjectTruck = 20,
    kObjectFeaturedItem = 21,
    kObjectExpansion = 22,
    kObjectExpansionBorder = 23,
    kObjectInventoryItem = 24,
    kObjectOrder = 25,
    kObjectShop = 26,
    kObjectSpecialDecoration = 27,   // stored as a decoration
    kObjectNpcVisitor = 28,
    kObjectReminder = 29,
    kObjectMysteryBox = 30,
    kObjectGiftShop = 31,
    kObjectSpecialOffer = 32,
    kObjectGiftBox = 33,
    kObjectTreeRevival = 34,
    kObjectTrainOrder = 35,
    kObjectTrain = 36,
    kObjectMoleMine = 38,
    kObjectMoleMinePopUp = 39,
    kObjectItemSale = 40,
    kObjectPeddler = 41,
    kObjectEvent = 42,
    kObjectStarterPack = 43,
    kObjectEventBoard = 44,
    kObjectPetHouse = 45,
    kObjectPet = 46,
    kObjectPetBowl = 47,
    kObjectDiscount = 48,
    kObjectOfferPack = 49,
    kObjectMultiplierPack = 50,
    kObjectMegaSale = 52,
};

enum pl_kObjectTouchState : int {
    kTouchIdle = 0,
    kTouchHeld = 1,              // placed validly
    kTouchLongPressed = 2,
    kTouchOverlapping = 3,       // at an invalid place while moving
    kTouchDragged = 4,
    kTouchTapped = 5,
};

enum pl_kObjectOrientation : int { kOrientation0 = 0, kOrientation1 = 1, kOrientation2 = 2, kOrientation3 = 3 };
enum pl_kFenceTexture : int { kFenceAlone = 0, kFenceNextY = 1, kFenceNextX = 2, kFenceCorner = 3 };
enum pl_kRemoveOperationType : int { kRemoveForGood = 0, kRemoveToInventory = 1 };
enum pl_kGameMode : int { kModeOwnFarm = 0, kModeReturningHome = 1, kModeVisiting = 2 };

enum kGPremiumItemType : int {
    kPremiumNone = 0,
    kPremiumGems = 1,
    kPremiumCoins = 2,
    kPremiumVouchers = 3,
    kPremiumTrainPoints = 4,
    kPremiumStarterPack = 5,
    kPremiumTickets = 6,
    kPremiumEventPoints = 7,
};
// Where a good is kept, as the catalogue numbers it.
enum kGStorageType : int { kStorageNone = 0, kStorageBarn = 1, kStorageSilo = 2 };
enum kGArithmaticOperationType : int { kOperationAdd = 1, kOperationSubtract = 2 };

enum kNeighborVisitFrom : int { kVisitFromNowhere = 0, kVisitFromRoadsideShop = 1, kVisitFromNewspaper = 2, kVisitFromLeaderboard = 3 };
enum kGRoadSShopFriend : int { kShopFriendNone = 0 };
enum kProbablityFeature : int { kProbabilityNone = 0, kProbabilityMysteryBox = 1, kProbabilityMoleMine = 2, kProbabilityTrainTickets = 3 };

// Shop tabs.
enum kGShopsCategoryType : int {
    kShopCurrent = 0,
    kShopDecorations = 1,
    kShopContainers = 2,
    kShopFeatured = 3,
    kShopAnimals = 4,
    kShopTrees = 5,
    kShopMakers = 6,
};

// Children of the main scene, the map layer and the HUD that others look up by tag.
enum PLMapTag : int {
    kTagMapTruckNode = 1,
    kTagMapDailyBonus = 3,
    kTagMapTutorialRacoon = 4,
    kTagMapDailyBubble = 6,
    kTagMapDailyBubbleLabel = 7,
    kTagMapEarnBoard = 8,
    kTagMapClearedWood = 9,      // what still shows a plot that has opened
    kTagFloatingLabel = 102,     // in the container of the HUD
    kTagTileMap = 1000,
    kTagMapLayer = 1001,
    kTagHud = 1002,
    kTagMapTrainStation = 1003,
    kTagMapMoleMine = 1004,
    kTagOpenPresent = 1005,      // over the HUD, until it is tapped
    kTagMapSounds = 10026,
    kTagMapScenery = 10027,
};
