// Every good the player owns, wherever it is stored: adds, takes and counts by catalogue key, and picks the barn or
// the silo by the good's storage type. Plain adds store beyond the capacity, for rewards are never lost; whoever
// harvests or collects uses checkAndAddItem.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"
#include "engine/Geometry.h"

#include <string>

class VGObject;
class WTArray;

class PLCentralStorageWrapper : public WTObject {
public:
    static constexpr int UNKNOWN = -99;
    static constexpr const char* BARN_ID = "3";       // client ids of the two buildings, under which their goods are filed
    static constexpr const char* SILO_ID = "2";

    static PLCentralStorageWrapper* sharedStorageWrapper(bool create);
    static void releaseShared();

    // True for every known good, also for one that no storage takes: test that before charging for it.
    bool addItem(const std::string& key, int count);
    bool addItem(const std::string& key, int count, Point point, bool animate, float duration);
    // False, and the player is told, when there is no room for all of it.
    bool checkAndAddItem(const std::string& key, int count, Point point, bool animate);
    bool checkCapacityForItem(const std::string& key, int count, Point point);
    // False, and nothing is taken, when there are fewer. The good drops at the point of the map, unless that is (0, 0).
    bool consumeItemForKey(const std::string& key, int count, Point point);
    int getCountForKey(const std::string& key) const; // UNKNOWN when the catalogue has no such key
    static kGStorageType getStorageType(const std::string& key);
    // The catalogue may have moved goods from one storage to the other since the game was saved.
    static void sortGoods();
    void showAddItemErrorDialogue(kGStorageType type, Point point, const std::string& key);

    // Flights from a point of the map to the HUD; the goods are stored already, unless `add` stores them now.
    void playAnimation(VGObject* product, int count, Point point, int effect, float duration);
    void playAnimation(const std::string& key, int count, Point point, bool unused, float duration, bool add);

    // One record for each good of a storage that the level unlocks, held or not: for lists, never saved.
    WTArray* getUnlockedStorageItemModelsTillLevelR(int level, const std::string& storageId, bool categoryFive) const;
};
