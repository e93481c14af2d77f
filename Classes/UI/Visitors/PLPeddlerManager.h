// The peddler who walks onto the farm and sells some of one good: makes his offers and knows when he comes next. His
// record is saved; who he is on the map, PLPeddlerUI, is made anew with each farm.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>

class PLPeddlerJsonManager;
class PLPeddlerModel;
class PLPeddlerUI;
class WTMap;

class PLPeddlerManager : public WTObject {
public:
    PLPeddlerManager();
    ~PLPeddlerManager() override;
    bool loadPeddlerFromServer(WTMap* peddler);
    PLPeddlerModel* getPeddlerModel() const { return model_; }         // null before the first one
    PLPeddlerUI* getPeddler() const { return view_; }

    // Coming and going
    void loadPeddler();                               // the farm is on the map
    void renewAfterPause();                           // the game is back on the screen; its timers stood still
    void schedulePeddler();
    void generatePeddler(std::int64_t delay, bool addWalkTime);
    void displayPeddler(bool addWalkTime);
    void removePeddler();

    // The offer: what the player ordered, or a good that his level allows
    void updatePeddlerWithItemId(bool updateArrival, const std::string& item, bool special);
    void updatePeddlerArrivalTime(bool special);
    std::string getRegularItemKey(int level, PLPeddlerJsonManager* levels);
    bool canSelectTrainOrderItem();
    WTMap* getTrainOrderItemsProbabilityMapR();
    WTMap* getUnlockedItemsProbabilityMapR(int level, PLPeddlerJsonManager* levels);
    WTMap* getExcludedItemsMapR(PLPeddlerJsonManager* levels, int level);
    int getUnitPriceForItem(const std::string& item, bool special);
    int getQuantityForItem(PLPeddlerJsonManager* levels, int unitPrice, int level);
    int getPriceForItem(int unitPrice, int quantity) { return unitPrice * quantity; }

    // Rules from the catalogue's constants
    static int getConstant(const char* key, int fallback);
    static std::int64_t getLongestWait();             // seconds from one visit to the next
    int getPeddlerUnlockLevel() { return getConstant("unlock_level", -1); }
    int getFreeSpecialOrderAvailable();

private:
    Ref<PLPeddlerModel> model_;
    Ref<PLPeddlerUI> view_;
};
