// A maker on the map.
#pragma once

#include "PLUIObject.h"

#include <cstdint>

class PLMaker;
class PLMakerCCB;
class PLOperation;
class WTArray;

class PLUIMaker : public PLUIObject {
public:
    PLUIMaker(PLObject* model, Point position);
    void populateSlotsFromServer();
    void checkPreConstruction();
    void unscheduleSelectors();
    bool handelClickOnObject() override;

    PLMaker* getMakerModel() const;
    int getState() const;                             // PLMaker::State
    std::int64_t getStartTime() const;
    WTArray* getMakerOperations() const;              // queued; null when there never was one
    WTArray* getMakerOutPuts() const;                 // finished; likewise
    bool isConstructionComplete() const;
    bool isProcessing() const;                        // something is queued
    bool isMakerBoosting() const;
    int getBoostUpFactor() const;
    // What the action window and its operations do with the maker
    void handleInputOperation(PLOperation* recipe);
    bool collectOutput();
    void constructionComplete(bool withEffects);
    void preConstruction(float dt);
    void scheduleMakerOperation(float dt);
    void playTap();

private:
    Ref<PLMakerCCB> maker_;
};
