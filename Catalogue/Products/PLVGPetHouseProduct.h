// A house for pets.
#pragma once

#include "PLVGGridProduct.h"

// Keeps a pet house's limits, areas, feed list and bowl map as populate read them. The list and
// the map are owned here and lent as raw pointers.
class WTArray;
class WTMap;

class PLVGPetHouseProduct : public PLVGGridProduct {
public:
    PLVGPetHouseProduct();
    ~PLVGPetHouseProduct() override;
    int getLimitCount() const { return limitCount_; }
    int getAnimalType() const { return animalType_; }
    bool getIsFenced() const { return fenced_; }
    int getRestingArea() const { return restingArea_; }
    int getPlayingArea() const { return playingArea_; }
    // Borrowed
    WTArray* getFeedInfo() const { return feed_; }
    WTMap* getFeedingBowlInfo() const { return bowls_; }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    // These initial values last until populate, which assigns all four whatever the row holds.
    int limitCount_ = 0, animalType_ = 1, restingArea_ = 2, playingArea_ = 3;
    bool fenced_ = false;
    Ref<WTArray> feed_;
    Ref<WTMap> bowls_;
};
