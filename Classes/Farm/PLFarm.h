// The models of one farm, by kind, with two small books beside them: how many patches carry which crop, and
// the growing crops by distance.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

#include <string>
#include <vector>

class PLObject;
class PLPllowPatch;
class WTArray;
class WTMap;

class PLFarm : public WTObject {
public:
    PLFarm();
    ~PLFarm() override;

    void addObject(PLObject* model, pl_kObjectType kind);
    void removeObject(PLObject* model, pl_kObjectType kind);
    void resetForm();                                // keeps the own barn and silo

    // The farm's own lists
    WTArray* getDecorations() const;
    WTArray* getFeaturedItems() const;
    WTArray* getroadsideShops() const;
    WTArray* getBarns() const;
    WTArray* getSilos() const;
    WTArray* getPatches() const;
    WTArray* getObstacles() const;
    WTArray* getNeighborBarns() const;
    WTArray* getNeighborSilos() const;
    // New lists over all keys; the caller owns them
    WTArray* getHabitatsR() const;
    WTArray* getPetHousesR() const;
    WTArray* getTreesR() const;
    WTArray* getExpanionR() const;
    WTArray* getMakersR() const;
    WTArray* getMakersJsonR() const;
    WTArray* getTreesJsonR() const;
    WTArray* getHabitatsJsonR() const;
    WTArray* getPetHousesJsonR() const;
    WTArray* getBarnsJsonR() const;
    WTArray* getSilosJsonR() const;

    int getStoreItemCount(const std::string& key, pl_kObjectType kind) const;
    int getCactiCount() const;
    int getRocksCount() const;
    int getDeadTreesCount() const;
    int getPatchesCount() const;

    bool isCropInSeeding(const std::string& cropKey) const;
    void updateseedCountForCrop(const std::string& cropKey, int delta);
    void resetGrowingCropsArray();
    void updateAndSortCropsArray(GridPoint cell);
    void sortGrowingCropArray();
    // The nearest growing patch, each call the next one; (-1, -1) when there is none.
    GridPoint getNearestGrowingCropModelPoint(GridPoint cell);

private:
    void addObjectInMap(Ref<WTMap>& map, PLObject* model);
    bool removeObjectFromMap(WTMap* map, PLObject* model);
    Ref<WTMap> seedCounts_, habitats_, petHouses_, trees_, makers_, expansions_;
    Ref<WTArray> decorations_, featuredItems_, roadsideShops_, barns_, silos_, neighborBarns_, neighborSilos_, patches_, obstacles_;
    std::vector<Ref<PLPllowPatch>> growingCrops_;
};
