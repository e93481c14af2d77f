// The farm with a player whose purse and goods the tests set, and somebody who asks for prices and goods.
#pragma once

#include "farm/FarmWorld.h"

#include "PLCentralStorageWrapper.h"
#include "PLPopUpManager.h"
#include "PLResourceChecker.h"

#include <utility>
#include <vector>

class StorageWorld : public FarmWorld {
protected:
    static constexpr const char* WHEAT = "3_2_1";
    static constexpr const char* CORN = "3_2_2";
    static constexpr const char* BREAD = "3_1_1";           // kept in the barn

    explicit StorageWorld(const GameStart& start = {}) : FarmWorld(start) {}

    // Hears how a purchase on its behalf ended.
    struct Buyer : PLLayer {
        pl_kObjectType kind = kObjectCrop;
        std::vector<std::pair<bool, int>> answers;
        pl_kObjectType getObjectType() const override { return kind; }
        void resourceNeededCallback(bool done, int gems) override { answers.emplace_back(done, gems); }
    };

    static PLCentralStorageWrapper* goods() { return PLCentralStorageWrapper::sharedStorageWrapper(true); }
    static PLPopUpManager* popUps() { return state()->getPopUpManager(); }
    template <class T> static T* popUp(int tag) { return PLControlLayer::sharedControlLayer(true)->getChildByTag<T>(tag); }
    static void purse(int coins, int gems) {
        player()->setCoins(coins);
        player()->setBucks(gems);
    }
    static Ref<WTMap> need(std::initializer_list<std::pair<const char*, int>> entries) {
        Ref<WTMap> map = makeRef<WTMap>();
        for (const auto& [key, count] : entries) map->setInt(key, count);
        return map;
    }
};
