// A maker on the map: its construction, the building at rest and at work, and what waits on it to be collected. One
// timer ends the work at hand; what has been made follows from the stored times whenever the game comes back. On a
// neighbour's farm it only shows.
#pragma once

#include "PLTutorialStep.h"
#include "PLUIObject.h"

#include <cstdint>
#include <vector>

class PLMaker;
class PLMakerCCB;
class PLMakerOperationManager;
class PLMakerOperationModel;
class PLMakerOutputManager;
class PLOperation;
class PLVGSlotsInfo;
class WTArray;

class PLUIMaker : public PLUIObject {
public:
    PLUIMaker(PLObject* model, Point position);
    ~PLUIMaker() override;
    // Takes up the construction and the queue where the clock says they are; unscheduleSelectors comes before.
    void populateSlotsFromServer();
    void checkPreConstruction();
    void unscheduleSelectors();
    // The tap plays when the action window opens.
    bool handelClickOnObject() override { return true; }
    void applyBubbleEffect() override {}
    void confirmMoveModelAndUIObjectToLoction(GridPoint cell, Point position, bool fromInventory) override;
    std::string populateLogInfoAngReturnBuyingEventKey(WTMap* info) override;

    PLMaker* getMakerModel() const;
    int getState() const;                             // PLMaker::State
    std::int64_t getStartTime() const;
    WTArray* getMakerOperations() const;              // queued; null when there never was one
    WTArray* getMakerOutPuts() const;                 // finished; likewise
    bool isConstructionComplete() const;
    bool isProcessing() const;                        // something is queued
    bool isMakerBoosting() const;
    int getBoostUpFactor() const;
    void setBoostUpStartUpTime(std::int64_t time);    // for whoever took the price

    // Places of the queue; what is finished takes none
    int getAvailableSlots() const;
    int getEmptySlots() const;
    bool canAddSlot() const;
    bool addSlot();                                   // for whoever took the price
    PLVGSlotsInfo* getSlotInfoForIndex(int slots) const;

    // What the action window and its operations do with the maker
    void handleInputOperation(PLOperation* recipe);
    void resourceNeededCallback(bool done, int value) override;
    bool collectOutput();                             // the oldest; false when there is no room for it
    void speedUpCurrentProcess() override;
    void preConstruction(float dt);                   // built: it stands under its cloth
    void constructionComplete(bool withEffects);      // the cloth comes off
    void scheduleMakerOperation(float dt);            // ends the work at hand and begins the next
    void playTap();

private:
    void setState(int state);
    void setStartTime(std::int64_t time);
    void record();
    void finishBakeryLesson(kTutorialStep step) const;            // when it is the player's present one
    // Construction
    void underConstruction();
    void underConstructionScheduler();
    void showBuilding(bool visible);
    void scaleEffectScheduler();
    // Queue
    PLMakerOperationModel* getRunningOperation() const;
    bool addMakerOperation(const std::string& recipeKey);
    void runScheduler(std::int64_t startTime, std::int64_t duration);
    void operationTimer();
    void operationOutputReady(bool removeReminder);
    void rest();
    // Outputs
    void addMakerOutput(const PLMakerOperationModel* operation);
    std::vector<Ref<PLMakerOperationModel>> getCollectable() const;
    void renderOutputs();

    Ref<PLMakerCCB> maker_;                           // null while it is being built
    Ref<Node> outputs_;
    Ref<PLMakerOperationManager> queues_;
    Ref<PLMakerOutputManager> finished_;
    std::string pendingRecipe_;                       // whose ingredients a popup offers
    bool running_ = false;
    const bool visiting_;
};
