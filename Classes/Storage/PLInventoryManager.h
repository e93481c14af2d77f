// Special items that were put away.
#pragma once

#include "WTObject.h"
#include "engine/Geometry.h"

#include <string>

class WTArray;

class PLInventoryManager : public WTObject {
public:
    bool loadFromServer(WTArray* items);
    int getInventoryCountForItem(const std::string& key);
    bool isItemExistInInventory(const std::string& key);
    bool consumeItemForKey(const std::string& key, int count);
    bool addItemForKey(const std::string& key, int count, Point point, bool animate);
};
