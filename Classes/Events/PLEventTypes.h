// The kinds of timed events, how far one has come, and what is asked of the server about it. The numbers stand in the
// server's configuration and in saved games.
#pragma once

enum kPLEventType : int { kEventNone = 0, kEventTrain = 1, kEventFacebook = 2, kEventDoubleCoins = 3 };
enum kPLDoubleCoinsEventSubtype : int {
    kDoubleCoinsNone = 0,
    kDoubleCoinsTruckOrders = 1,
    kDoubleCoinsCrops = 2,
    kDoubleCoinsVisitors = 3
};
enum kPLEventStatus : int {
    kEventNotAnnounced = -1,
    kEventStatusNone = 0,
    kEventJoined = 1,             // the player has not seen its introduction; only in his record
    kEventRunning = 2,
    kEventRanksCalculated = 3,    // it has ended
    kEventRanksShown = 4,
    kEventOver = 5,
    kEventAnnounced = 6,
};
enum kPLEventRewardStatus : int { kShareNotRewarded = 0, kShareRewarded = 1 };
enum kEventUrlType : int { kEventUrlPostPoints = 1, kEventUrlGlobalRanks = 2, kEventUrlTopper = 3 };
enum kPLEventLogType : int { kEventLogNone = 0, kEventLogOpened = 1, kEventLogShared = 4 };
