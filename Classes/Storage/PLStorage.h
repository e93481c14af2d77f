// The barn or the silo: how much it holds and how far it was extended.
#pragma once

#include "PLObject.h"

#include <cstdint>

class PLVGStorageProduct;

class PLStorage : public PLObject {
public:
    PLStorage() = default;
    // Fills the PLObject part; capacity, levels and orientation keep the start values given below.
    PLStorage(std::string cid, GridPoint location, std::string metaId, pl_kObjectType kind)
        : PLObject(std::move(cid), location, std::move(metaId), kind) {}
    bool populate(const WTMap* map) override;
    WTMap* getMapR() const override;
    WTMap* getLogMapR() const override;
    std::string getAsJSON() const override;
    std::string getImagesPath(pl_kObjectOrientation orientation) const override;
    pl_kObjectOrientation getOrientation() const override { return orientation_; }
    void setOrientation(pl_kObjectOrientation orientation) override { orientation_ = orientation; }

    std::string getFolderPath() const;
    PLVGStorageProduct* getMetaModel() const;
    int getCurrentCapacity() const { return capacity_; }
    // Changes the object alone. The caller registers the storage with PLDeltaManager afterwards,
    // as PLStorageController::upgradeStorage does.
    void setCurrentCapacity(int capacity) { capacity_ = capacity; }
    int getCurrentLevel() const { return level_; }
    void setCurrentLevel(int level) { level_ = level; }
    void setUpgradeStartTime(std::int64_t time) { upgradedAt_ = time; }
    // Stays behind getCurrentLevel after an upgrade without a new picture: going from 3 to 4 can
    // leave 3 here.
    int getLastImageReplacedLevel() const { return pictureLevel_; }      // names the picture's folder
    void setLastImageReplacedLevel(int level) { pictureLevel_ = level; }

private:
    // These values hold for a new building; populate replaces them and fails when the saved
    // capacity or stage is missing.
    int capacity_ = 50, level_ = 1, pictureLevel_ = 1;
    std::int64_t upgradedAt_ = 0;
    pl_kObjectOrientation orientation_ = kOrientation0;
};
