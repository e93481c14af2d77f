// The player's stall and those of his neighbours, who buy and sell as a TruthfulServer knows it.
#pragma once

#include "TruthfulServer.h"
#include "VisitWorld.h"

#include "Game.h"
#include "PLCentralStorageWrapper.h"
#include "PLDeltaManager.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLRssItemDeleteLayer.h"
#include "PLShopSlotModel.h"
#include "PLUIRoadsideShop.h"
#include "VXNSocialWrapper.h"

// Lets tests trade at stalls against a server that keeps its own account of sales. Helpers such as
// putUp() and clear() change a slot directly, while throwAway() and buy() go through the stall's
// own layers as a player would. Requests land in truth_, where a test decides with prompt and fate
// when and whether they are answered, and last() tells what was sent most recently.
class StallWorld : public VisitWorld {
protected:
    explicit StallWorld(const std::string& farm) : VisitWorld(farm) {
        // Called with an id to get that neighbour's farm. A test may put its own function here to
        // change what a visit finds.
        truth_.neighbour = neighbour;
        logIn();
    }
    static void logIn() { VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})"); }
    static PLCentralStorageWrapper* storage() { return PLCentralStorageWrapper::sharedStorageWrapper(true); }
    static int held(const char* good) { return storage()->getCountForKey(good); }
    static void empty(const char* good) { storage()->consumeItemForKey(good, held(good), {}); }
    static PLShopSlotModel* slot(int place) { return stall()->getSlotAtIndex(place); }

    static PLRoadSideShopLayer* openStall() {
        auto* board = PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0);
        popUps()->open(board, kPopUpRoadsideShop);
        return board;
    }
    // The slot must also be entered in the delta manager; clear() undoes both steps. Ids count
    // from 1, so place 0 holds sale "1".
    static void putUp(int place, int price) {
        slot(place)->populate(makeRef<PLShopSlotModel>(std::to_string(place + 1), "3_1_1", place, 1, price, kShopSlotOnSale, now(), ""));
        PLDeltaManager::sharedDeltaManager(true)->addObject(slot(place), kObjectShopSlot);
    }
    static void throwAway(int place) {
        PLRoadSideShopLayer* board = openStall();
        auto* editor = PLRssItemDeleteLayer::getInstance(slot(place), board);
        popUps()->open(editor, kPopUpNoTag);
        editor->trashButtonPressed();
        popUps()->closePopUp(board);
    }
    static void clear(int place) {
        PLDeltaManager::sharedDeltaManager(true)->removeObject(slot(place), kObjectShopSlot);
        slot(place)->setStatus(kShopSlotEmpty);
    }
    // At a neighbour's
    static void buy(int place) {
        PLRoadSideShopLayer* board = openStall();
        board->cellPressed(place, {300, 300});
        popUps()->closePopUp(board);
    }

    std::string last() const { return truth_.paths.empty() ? "" : truth_.paths.back(); }
    void answerAll() {
        truth_.prompt = true;
        // An answer can bring the next request, so one pass over those waiting is not enough:
        // twenty rounds of half a second give ten seconds for it.
        for (int i = 0; i < 20; ++i) {
            while (truth_.waiting() > 0) truth_.answerNext();
            pass(0.5f);
        }
    }

    TruthfulServer truth_;
};
