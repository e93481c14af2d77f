// Every good the player owns, wherever it is stored.
#pragma once

#include "WTObject.h"
#include "engine/Geometry.h"

#include <string>

class VGObject;

class PLCentralStorageWrapper : public WTObject {
public:
    static PLCentralStorageWrapper* sharedStorageWrapper(bool create);
    int getCountForKey(const std::string& key);
    int addItem(const std::string& key, int count);
    int addItem(const std::string& key, int count, Point point, bool animate, float delay);
    bool checkAndAddItem(const std::string& key, int count, Point point, bool animate);
    bool consumeItemForKey(const std::string& key, int count, Point point);
    void playAnimation(VGObject* product, int count, Point point, int effect, float scale);
};
