// The mystery boxes: draws the next one, places it on whatever farm is shown when its time has come, and pays what is in
// it. Lives as long as the game state, so it goes along on visits; the views on the map are PLUIMysteryBox.
#pragma once

#include "PLMysteryBoxModel.h"

class PLMysteryBoxMeta;
class PLUIMysteryBox;
class WTMap;

class PLMysteryBoxManager : public WTObject {
public:
    PLMysteryBoxManager();
    ~PLMysteryBoxManager() override;

    void loadMetaFromServerJson();
    bool loadModelFromServer(WTMap* box);

    // When a farm appears on the screen; when the game is back after a pause in which timers stood still; on leaving.
    void checkAndRunScheduleForMysteryBox();
    void renewAfterPause();
    void limitWait();                                 // after a clock that was ahead
    void unscheduleAllSchedulers();

    // The box was opened, which pays it, or lost: draws the next one.
    void handleInteractionWithMysteryBox(PLMysteryBoxModel* box, kMysteryBoxActionPerformed action);
    void handleInteractionWithMysteryBox(kMysteryBoxInteraction interaction);
    // Its reward was paid before; now it flies to the HUD, and the box disappears.
    void playMysteryItemsAwardAnimation(const PLMysteryBoxModel* box);

    int getUnlockPriceForMysteryBox(const std::string& reward) const;         // in gems
    // A new copy that the caller owns; null when no locked box is there.
    PLMysteryBoxModel* getValidMysteryBoxModelCopy() const;
    PLMysteryBoxModel* getModel() const { return model_; }
    // The box on the farm that is shown. The next one can come while the last one still disappears: then the one that
    // stands where the record says.
    static PLUIMysteryBox* getViewOnMap(const PLMysteryBoxModel* box = nullptr);

private:
    bool updateModelForSpawnSchedule(kMysteryBoxInteraction interaction);
    void runPlacementSchedule();
    void placeBox();
    void awardMysteryBoxItemsToUser(const PLMysteryBoxModel* box);
    Ref<PLMysteryBoxMeta> meta_;
    Ref<PLMysteryBoxModel> model_;
    bool waiting_ = false;
};
