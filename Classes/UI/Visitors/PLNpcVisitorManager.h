// Visitors who walk onto the farm and buy. Says who comes when, what each asks for and pays, and carries out the trade;
// after it another one takes the visitor's place. The records are saved, PLNpcVisitorUI are the visitors on the map.
#pragma once

#include "PLNpcVisitorModel.h"
#include "WTArray.h"
#include "WTMap.h"
#include "engine/Geometry.h"

#include <cstdint>
#include <string>
#include <vector>

class PLNpcVisitorUI;

enum pl_kNPCVisitorsOrderTradeType : int { kVisitorSold = 1, kVisitorRefused = 2 };

class PLNpcVisitorManager : public WTObject {
public:
    PLNpcVisitorManager();
    ~PLNpcVisitorManager() override;
    bool loadArrayFromServer(WTArray* visitors);
    WTArray* getNPCVisitors() const { return visitors_; }              // of PLNpcVisitorModel
    int getCurrentNPCCount() const { return static_cast<int>(visitors_->count()); }
    WTArray* getComingPath() const { return comingPath_; }
    WTArray* getGoingPath() const { return goingPath_; }

    // On the map
    void loadNPCs();
    void renewAfterPause();                           // the game is back on the screen; its timers stood still
    void displayNPCCharactor(PLNpcVisitorModel* visitor);
    void forgetView(PLNpcVisitorUI* view);            // he has left
    void resetNPCVisitor();
    void unscheduleNPCGeneration() {}

    // Who comes when
    void schedualNewNPC();
    void generateNpc(const std::string& cid, std::int64_t arrivalOffset, const std::string& fallbackKind);
    GridPoint getAvailaleNPCPosition();               // (-1, -1): none is free
    std::string getNPCCID() { return std::to_string(getCurrentNPCCount() + 1); }
    std::string getVisitorKey();
    pl_kNPCVisitorsOrderType getOrderResult(const std::string& kind);
    int getNPCUnlockLevel();
    std::int64_t getLongestWait() const;              // seconds until the last of those who are missing comes
    int getNPCTimeReducingFactor();

    // What he asks for. Without a price or a good that fits he asks for nothing yet.
    void updateVisitorWithRequestedItem(PLNpcVisitorModel* visitor);
    std::string getDemandedItemKey(PLNpcVisitorModel* visitor);
    double getPricePerItem(const std::string& kind, const std::string& item);
    int getCountForDemandedItem(const std::string& item, double unitPrice, pl_kNPCVisitorsOrderType order);
    WTMap* getCoinsMapForOneNPCForLevel(int level);

    static int getShownCoins(const PLNpcVisitorModel* visitor);        // what he pays, as he says it
    // `walkAwayTime`: how long he needs until another can come. False: his goods are gone, and nothing happened.
    bool doTradeWithNPCVisitor(PLNpcVisitorModel* visitor, pl_kNPCVisitorsOrderTradeType trade, float walkAwayTime);

private:
    void createPaths();
    void addObject(PLNpcVisitorModel* visitor);
    void readWishesForLevel(int level);
    Ref<WTMap> filterProbabilityMap(const PLNpcVisitorModel* visitor) const;
    void removeAlreadyDemandedItem(WTMap* wishes, bool storedOnly) const;
    void lowerOrder(PLNpcVisitorModel* visitor);
    bool sell(const PLNpcVisitorModel* visitor);
    int getCoinsMultiplierAndUpdateEventPointsForEvent(Point from);
    int timeUntilNextVisit();
    Ref<WTArray> visitors_, comingPath_, goingPath_;
    std::vector<Ref<PLNpcVisitorUI>> views_;
    Ref<WTMap> band_;                                 // least and most coins at the player's level
    Ref<WTMap> wishes_;                               // goods by weight at the player's level
    bool lowered_ = false;                            // a wish that was to be fillable cannot be
};
