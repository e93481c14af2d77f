// The book of the goods in one kind of storage, by storage and good. Adding does not ask for room: whoever must,
// asks first. Goods that this version of the game does not know are kept, but neither shown nor counted.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

class PLStorage;
class PLStorageItemModel;
class PLUIObject;
class WTArray;
class WTMap;

class PLStorageBaseManager : public WTObject {
public:
    PLStorageBaseManager();
    ~PLStorageBaseManager() override;
    // The buildings that this book serves; may be null.
    virtual WTArray* getStorageObjects() const { return nullptr; }
    virtual kGStorageType getStorageType() const { return kStorageNone; }

    void addItem(const std::string& metaId, int count, const std::string& storageId);
    bool consumeItemForKey(const std::string& metaId, int count);
    bool deleteObject(const std::string& storageId, const std::string& metaId, int count);
    int getCountForKey(const std::string& metaId) const;
    int getCountForStorageKey(const std::string& storageId, const std::string& metaId) const;

    // Room
    int getConsumedSlotsCount(const std::string& storageId) const;
    int getAvailableStorageCount() const;             // negative when it holds more than it should

    // The saved section; false at the first record that cannot be read.
    bool loadFromServer(const WTArray* items);
    void addObject(PLStorageItemModel* item);
    void emptyStorage();
    void persistData(PLStorageItemModel* item, const std::string& metaId) const;
    // What the catalogue keeps elsewhere by now goes there. Once for each load of the own farm.
    void handOverMovedGoods();

    WTMap* getStorageMap() const { return storages_; }
    WTMap* getMapforStorageId(const std::string& storageId) const;
    // What is there, for lists, in the order of the catalogue; the caller owns it.
    WTArray* getAllStorageItemsForStorageIdR(const std::string& storageId) const;
    WTArray* getAllStorageItemsLogMapForStorageIdR(const std::string& storageId) const;
    // The first building on the map. On a visit, where the neighbour's stands there, a view of the player's own.
    Ref<PLUIObject> getUIObject() const;

private:
    PLStorageItemModel* recordOf(const std::string& storageId, const std::string& metaId) const;
    PLStorage* firstStorage() const;
    Ref<WTMap> storages_;
};
