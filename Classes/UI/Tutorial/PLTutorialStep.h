// The steps of the tutorial and the introductions that a player sees once. Their numbers are bits of the saved player
// record: never change one.
#pragma once

enum kTutorialStep : int {
    kStepNone = -1,
    // The first farm, in the order of play from here to kStepTruckReward; the story comes before all
    kStepWelcome = 0,
    kStepHarvestShown = 1,
    kStepHarvest = 2,
    kStepSowShown = 3,
    kStepSow = 4,
    kStepCropsTakeTime = 5,
    kStepCropsMultiply = 6,
    kStepExploreFarm = 7,
    kStepBuyChickenShown = 8,
    kStepBuyChicken = 9,
    kStepFeedChickenShown = 10,
    kStepFeedChicken = 11,
    kStepSpeedUpChicken = 12,
    kStepCollectEggsShown = 13,
    kStepCollectEggs = 14,
    kStepBreadIntro = 15,                // from the second level on
    kStepBuyBreadMaker = 16,
    kStepBuildBreadMaker = 17,
    kStepBreadMakerShown = 18,           // after the next
    kStepOpenBreadMaker = 19,
    kStepBakeBread = 20,
    kStepSpeedUpBread = 21,
    kStepTruckArrives = 22,
    kStepTruckIntro = 23,
    kStepOrderBoardIntro = 24,
    kStepShipOrder = 25,
    kStepOrderShipped = 26,              // the tutorial counts as over
    kStepTruckReturns = 27,
    kStepTruckReward = 28,
    kStepThanks = 29,
    kStepDailyLogin = 30,                // after it the farm shows all it has
    kStepStory = 31,
    kStepGuestNote = 32,                 // has no bit: never done
    // Seen once, at any time
    kStepGiftCatalogue = 33,
    kStepRegistration = 34,
    kStepRegistrationReminder = 35,
    kStepShop = 36,
    kStepShopPrice = 37,
    kStepShopAd = 38,
    kStepNewspaper = 39,
    kStepFriends = 40,
    kStepFollowers = 41,
    kStepLikeNeighbour = 42,
    kStepAchievements = 43,
    kStepTrainOrders = 44,
    kStepInformationBox = 45,
    kStepDeadTree = 46,
    kStepTrainIntro = 47,
    kStepInvitation = 48,
    kStepPeddler = 49,
    kStepStationGuide = 50,
    kStepStationRepair = 51,
    kStepStationSeen = 52,
    kStepMoleMine = 53,
    kStepStorageSale = 54,
};
