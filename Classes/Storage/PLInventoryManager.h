// Placeable objects that wait off the map: rewards, gifts, purchases, and what was put away. One count for each
// catalogue key; placing one of them costs nothing.
#pragma once

#include "WTObject.h"
#include "engine/Geometry.h"

#include <cstdint>
#include <string>

class PLInventoryItemModel;
class WTArray;
class WTMap;

class PLInventoryManager : public WTObject {
public:
    PLInventoryManager();
    ~PLInventoryManager() override;
    bool loadFromServer(const WTArray* items);        // false at the first entry that cannot be read
    void addObject(PLInventoryItemModel* item);

    bool isItemExistInInventory(const std::string& key) const { return getInventoryCountForItem(key) > 0; }
    int getInventoryCountForItem(const std::string& key) const;
    std::int64_t getTotalInventoryCount() const;
    bool consumeItemForKey(const std::string& key, int count);
    // What is forced goes in beyond the limit, for it was won or paid for. A refusal is shown at the point of the map.
    bool addItemForKey(const std::string& key, int count, Point point, bool force);

private:
    PLInventoryItemModel* entryOf(const std::string& key) const;
    static void persistModelItem(PLInventoryItemModel* item);
    Ref<WTMap> items_;
};
