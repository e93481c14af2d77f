// What a player does that achievements count. The catalogue names a goal's action by its number: never change one.
#pragma once

enum pl_kQuestAction : int {
    kQuestCropSown = 1,
    kQuestCropHarvested = 2,
    kQuestFruitCollected = 4,
    kQuestAnimalProductCollected = 9,
    kQuestMakerBought = 10,
    kQuestDecorationBought = 12,     // counts the coins
    kQuestTruckOrderShipped = 14,
    kQuestShopCoinsCollected = 15,   // counts the coins
    kQuestSaleAdvertised = 16,
    kQuestVisitorServed = 17,
    kQuestLandOpened = 18,
    kQuestWheelSpun = 19,
    kQuestTrainPointsEarned = 21,    // counts the points
    kQuestTrainOrderFilled = 22,     // counts the coins
    kQuestTrainCompleted = 23,
    kQuestFriendsCounted = 25,       // checkQuestAction: the number of friends
    kQuestMineItemCollected = 26,
    kQuestPetAdded = 27,
    kQuestPetsFed = 28,
};

// The item of an action that concerns none in particular.
inline constexpr const char* kQuestAnyItem = "0_0_0";
