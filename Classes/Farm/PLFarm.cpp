/*
 * Holds the models of what stands on the farm. Some kinds lie in maps from store key to an array
 * of models, the others in plain arrays, and addObject() picks the container from the kind. The
 * getters ending in R build a new array that the caller owns, while the plain ones hand out the
 * stored array itself. The list of growing crops is rebuilt from the patches when the nearest one
 * is asked for. After resetForm() most containers are null, so readers test for that and
 * addObject() makes them again.
 */
#include "PLFarm.h"

#include "Game.h"
#include "PLObject.h"
#include "PLObstacle.h"
#include "PLPllowPatch.h"
#include "PLTrees.h"
#include "PLUtil.h"
#include "PLVGObstacleItem.h"
#include "WTArray.h"
#include "WTMap.h"

#include <algorithm>

namespace {

// Looks through the client ids, as a loaded record and its view may hold two models of one object.
bool removeByClientId(WTArray* array, const PLObject* model) {
    for (std::size_t i = 0; array && i < array->count(); ++i) {
        if (static_cast<PLObject*>(array->at(i))->getClientId() != model->getClientId()) continue;
        // The loop ends with this deletion, so the shifted indexes are never read.
        array->deleteValueAtIndex(i);
        return true;
    }
    return false;
}

WTArray* flattened(const WTMap* map) {
    // A missing map gives null, an empty one an empty array; callers have to expect both.
    if (!map) return nullptr;
    Ref<WTArray> all = makeRef<WTArray>();
    for (const auto& [key, models] : *map) PLUtil::mergeWTArrays(all, static_cast<WTArray*>(models.get()));
    return all.detach();
}

// {"maker_id": key, "maker_num": count} for each key.
WTArray* summary(const WTMap* map) {
    // Unlike flattened(), this gives an empty array for a missing map.
    Ref<WTArray> all = makeRef<WTArray>();
    if (map) {
        for (const auto& [key, value] : *map) {
            const auto* models = static_cast<const WTArray*>(value.get());
            if (models->count() == 0) continue;
            // The label comes from the first model's type, so all models under a key are taken to
            // be of one kind. Three makers under a key give a maker_num of 3.
            const std::string label = PLUtil::makeLower(PLUtil::getPLUIObjectType(static_cast<PLObject*>(models->at(0))->getObjectType()));
            const Ref<WTMap> entry = makeRef<WTMap>();
            entry->setString(label + "_id", key);
            entry->setInt(label + "_num", static_cast<int>(models->count()));
            all->add(entry);
        }
    }
    return all.detach();
}

WTArray* logMaps(const WTArray* models) {
    // Each log map comes with a reference of its own, which is adopted so that it is let go once
    // the array holds the map.
    Ref<WTArray> all = makeRef<WTArray>();
    for (std::size_t i = 0; models && i < models->count(); ++i)
        all->add(Ref<WTMap>::adopt(static_cast<PLObject*>(models->at(i))->getLogMapR()));
    return all.detach();
}

}

// The neighbour's barns and silos and the seed counts are not made here; they appear on first use.
PLFarm::PLFarm() {
    for (Ref<WTMap>* map : {&habitats_, &petHouses_, &trees_, &makers_, &expansions_}) *map = makeRef<WTMap>();
    for (Ref<WTArray>* array : {&decorations_, &featuredItems_, &roadsideShops_, &barns_, &silos_, &patches_, &obstacles_})
        *array = makeRef<WTArray>();
}

PLFarm::~PLFarm() = default;

// Takes the map by reference, so that a null one left by resetForm() can be replaced in the member
// itself.
void PLFarm::addObjectInMap(Ref<WTMap>& map, PLObject* model) {
    if (!map) map = makeRef<WTMap>();
    auto* models = static_cast<WTArray*>(map->getValueForKey(model->getStoreKey()));
    if (!models) {
        const Ref<WTArray> fresh = makeRef<WTArray>();
        map->set(model->getStoreKey(), fresh);
        // The map keeps the new array alive after fresh goes out of scope.
        models = fresh;
    }
    models->add(model);
}

bool PLFarm::removeObjectFromMap(WTMap* map, PLObject* model) {
    // The array is found by store key and the model in it by client id, so the key must be the one
    // it was added under.
    auto* models = map ? static_cast<WTArray*>(map->getValueForKey(model->getStoreKey())) : nullptr;
    if (!removeByClientId(models, model)) return false;
    // The key goes with its last model, so no empty array stays behind.
    if (models->count() == 0) map->deleteValueForKey(model->getStoreKey());
    return true;
}

void PLFarm::addObject(PLObject* model, pl_kObjectType kind) {
    if (!model) return;
    const bool visiting = isVisiting();
    const auto file = [model](Ref<WTArray>& array, bool onlyOne = false) {
        if (!array) array = makeRef<WTArray>();
        // Barn and silo are single: the new model takes the place of the old one.
        if (onlyOne) array->emptyVector();
        array->add(model);
    };
    switch (kind) {
    case kObjectCrop: return file(patches_);
    case kObjectMaker: return addObjectInMap(makers_, model);
    case kObjectDecoration: case kObjectSpecialDecoration: return file(decorations_);
    case kObjectHabitat: return addObjectInMap(habitats_, model);
    // On a visit the model goes to the neighbour's array, or it would push out the player's own
    // barn. The silo follows the same rule.
    case kObjectBarn: return file(visiting ? neighborBarns_ : barns_, true);
    case kObjectSilo: return file(visiting ? neighborSilos_ : silos_, true);
    case kObjectTree: return addObjectInMap(trees_, model);
    case kObjectObstacle: return file(obstacles_);
    case kObjectRoadsideShop: return file(roadsideShops_);
    case kObjectFeaturedItem: return file(featuredItems_);
    case kObjectExpansion: return addObjectInMap(expansions_, model);
    case kObjectPetHouse: return addObjectInMap(petHouses_, model);
    default: return;
    }
}

// Takes out decorations, trees, obstacles and expansions; a model of another kind stays where it
// is.
void PLFarm::removeObject(PLObject* model, pl_kObjectType kind) {
    if (!model) return;
    switch (kind) {
    case kObjectDecoration: case kObjectSpecialDecoration: removeByClientId(decorations_, model); break;
    case kObjectTree: removeObjectFromMap(trees_, model); break;
    case kObjectObstacle: removeByClientId(obstacles_, model); break;
    case kObjectExpansion: removeObjectFromMap(expansions_, model); break;
    default: break;
    }
}

void PLFarm::resetForm() {
    // The player's own barns_ and silos_ are in neither list and so outlive the reset.
    for (Ref<WTMap>* map : {&seedCounts_, &habitats_, &petHouses_, &trees_, &makers_, &expansions_}) *map = nullptr;
    for (Ref<WTArray>* array : {&decorations_, &featuredItems_, &roadsideShops_, &neighborBarns_, &neighborSilos_, &patches_, &obstacles_})
        *array = nullptr;
    growingCrops_.clear();
}

WTArray* PLFarm::getDecorations() const { return decorations_; }
WTArray* PLFarm::getFeaturedItems() const { return featuredItems_; }
WTArray* PLFarm::getroadsideShops() const { return roadsideShops_; }
WTArray* PLFarm::getBarns() const { return barns_; }
WTArray* PLFarm::getSilos() const { return silos_; }
WTArray* PLFarm::getPatches() const { return patches_; }
WTArray* PLFarm::getObstacles() const { return obstacles_; }
WTArray* PLFarm::getNeighborBarns() const { return neighborBarns_; }
WTArray* PLFarm::getNeighborSilos() const { return neighborSilos_; }
WTArray* PLFarm::getHabitatsR() const { return flattened(habitats_); }
WTArray* PLFarm::getPetHousesR() const { return flattened(petHouses_); }
WTArray* PLFarm::getTreesR() const { return flattened(trees_); }
WTArray* PLFarm::getExpanionR() const { return flattened(expansions_); }
WTArray* PLFarm::getMakersR() const { return flattened(makers_); }
WTArray* PLFarm::getMakersJsonR() const { return summary(makers_); }
WTArray* PLFarm::getTreesJsonR() const { return summary(trees_); }
WTArray* PLFarm::getHabitatsJsonR() const { return summary(habitats_); }
WTArray* PLFarm::getPetHousesJsonR() const { return summary(petHouses_); }
WTArray* PLFarm::getBarnsJsonR() const { return logMaps(barns_); }
WTArray* PLFarm::getSilosJsonR() const { return logMaps(silos_); }

// Counts

int PLFarm::getStoreItemCount(const std::string& key, pl_kObjectType kind) const {
    const WTMap* map = nullptr;
    switch (kind) {
    case kObjectMaker: map = makers_; break;
    case kObjectHabitat: map = habitats_; break;
    case kObjectTree: map = trees_; break;
    case kObjectPetHouse: map = petHouses_; break;
    // A fixed answer for kinds that are not counted here, whatever the farm holds.
    default: return 100;
    }
    const auto* models = map ? static_cast<const WTArray*>(map->getValueForKey(key)) : nullptr;
    return models ? static_cast<int>(models->count()) : 0;
}

static int countObstacles(const WTArray* obstacles, int type) {
    int count = 0;
    for (std::size_t i = 0; obstacles && i < obstacles->count(); ++i) {
        // An obstacle without a store item of this type is left out of the count.
        const auto* item = dynamic_cast<const PLVGObstacleItem*>(static_cast<PLObject*>(obstacles->at(i))->getVGObject());
        if (item && item->getObstacleType() == type) ++count;
    }
    return count;
}

int PLFarm::getCactiCount() const { return countObstacles(obstacles_, 2); }
int PLFarm::getRocksCount() const { return countObstacles(obstacles_, 1); }
int PLFarm::getPatchesCount() const { return patches_ ? static_cast<int>(patches_->count()) : 0; }

int PLFarm::getDeadTreesCount() const {
    int count = 0;
    // The flattened array is new, so it is adopted here and released on return.
    const Ref<WTArray> trees = Ref<WTArray>::adopt(getTreesR());
    for (std::size_t i = 0; trees && i < trees->count(); ++i)
        if (const auto* tree = dynamic_cast<const PLTrees*>(trees->at(i)); tree && tree->getState() == 0) ++count;
    return count;
}

// Crops

bool PLFarm::isCropInSeeding(const std::string& cropKey) const {
    return seedCounts_ && seedCounts_->getValueForKey(cropKey) && WTMap::getIntValueForKey(seedCounts_, cropKey, 0) > 0;
}

void PLFarm::updateseedCountForCrop(const std::string& cropKey, int delta) {
    if (!seedCounts_) seedCounts_ = makeRef<WTMap>();
    // An unknown crop starts at 0. The sum is not held at zero: 2 and a delta of -3 store -1,
    // which isCropInSeeding() reads as not seeding.
    const int count = seedCounts_->getValueForKey(cropKey) ? WTMap::getIntValueForKey(seedCounts_, cropKey, 0) : 0;
    seedCounts_->setInt(cropKey, count + delta);
}

void PLFarm::resetGrowingCropsArray() { growingCrops_.clear(); }

void PLFarm::updateAndSortCropsArray(GridPoint cell) {
    growingCrops_.clear();
    for (std::size_t i = 0; patches_ && i < patches_->count(); ++i) {
        auto* patch = dynamic_cast<PLPllowPatch*>(patches_->at(i));
        // Leaves out the patch on the asked cell itself, and those that are not in state 1 or have
        // finished growing.
        if (!patch || patch->getLocation() == cell || patch->getCurrentstate() != 1 || patch->isFullyGrown()) continue;
        // The sort compares these stored distances, so they have to be set for this cell first.
        patch->updateDistance(cell);
        growingCrops_.push_back(patch);
    }
    sortGrowingCropArray();
}

void PLFarm::sortGrowingCropArray() {
    // Patches at equal distance keep their order from patches_.
    std::stable_sort(
        growingCrops_.begin(), growingCrops_.end(), [](const auto& a, const auto& b) { return a->getDistance() < b->getDistance(); });
}

GridPoint PLFarm::getNearestGrowingCropModelPoint(GridPoint cell) {
    // The list is built anew at each call, so asking again for the same cell gives the same patch
    // while nothing has changed.
    updateAndSortCropsArray(cell);
    // No other patch is growing; {-1, -1} lies outside the grid and tells the caller so.
    if (growingCrops_.empty()) return {-1, -1};
    const GridPoint nearest = growingCrops_.front()->getLocation();
    // What stays in the list are the other growing patches, nearest first.
    growingCrops_.erase(growingCrops_.begin());
    return nearest;
}
