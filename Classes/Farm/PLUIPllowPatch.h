// A field on the map: its growth stages, sowing and harvest. The timers only change the picture; what is ripe
// follows from the model. Relies on the storage, the level and the seed count of the farm.
#pragma once

#include "PLAnimationLayer.h"
#include "PLPllowPatch.h"
#include "PLSavePause.h"
#include "PLUIObject.h"

class PLCropUI;
class PLOperation;

class PLUIPllowPatch : public PLUIObject, public PLAnimationLayerDelegate {
public:
    PLUIPllowPatch(PLObject* model, Point position);
    ~PLUIPllowPatch() override;

    // Shows what the model holds; again after every return to the game.
    void populteCropState(const std::string& unused = "");
    void pllowThePatch(const std::string& seedKey, bool logPlant);
    // A pl_kOperationResult: short of seeds, refused when the silo is full.
    int handleCollisionOnObject(int operationType, PLOperation* operation, const std::string& key);
    bool harvestCrop();                               // false only when there is no room
    // Completes a harvest that was begun; does nothing without one.
    void finishHarvest(bool animate);
    // For all fields, before the game is saved for good or another farm comes: what was cut counts, and only once.
    static void finishHarvests(bool animate);
    void playSiloAnimation() { finishHarvest(true); }
    void unscheduleSelectors();

    pl_kPatchState getCurrentstate() const;
    std::string getCropKey() const;
    void setCropKey(const std::string& key);
    std::int64_t getHarvestTime() const;
    void setHarvestTime(std::int64_t time);

    void resourceNeededCallback(bool done, int value) override;
    void replaceImagewithCCbi(bool newlyPlaced) override;
    void speedUpCurrentProcess() override;
    std::string populateLogInfoAngReturnBuyingEventKey(WTMap* info) override;
    void completedAnimation(const std::string& name) override;
    void onExit() override;

    // Ripe wheat leans over the plot behind it, which is meant there.
    bool isMyTouch(Point point) override { return isOutlineAt(point); }

protected:
    std::string getTouchPicture() const override;

private:
    void leaveUnsown();
    PLPllowPatch* patch() const { return static_cast<PLPllowPatch*>(model_.get()); }
    int currentStage() const;
    void plowCrop(int stage);                         // from here on it grows by itself
    void showStage(int stage);
    void setStaticImage(int stage);
    void setAnimation(int stage);
    void scheduleNextStage();
    void cropTimer();
    void sow(const std::string& key, bool logPlant);
    void countSeed(bool planted);
    void updateEventPointsOnHarvestForEvent();
    Ref<PLCropUI> crop_;
    std::string pendingSeed_, counted_;               // the crop for which the farm's seed count holds this field
    PLSavePause harvestPause_, seedPause_;
    bool harvesting_ = false;
};
