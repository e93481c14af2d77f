// A node of the catalogue: a store, a category, an item or a product. Every node registers itself under a key
// of its numbers ("2_1_1"), by which the rest of the game finds it. A language switch makes new nodes; one that was
// kept from before still shows the old language, so look nodes up each time.
#pragma once

#include "WTSqliteDbObject.h"
#include "engine/Object.h"

#include <string>
#include <string_view>
#include <vector>

class WTMap;
class WTMapI;

class VGObject : public WTSqliteDbObject {
public:
    VGObject();
    ~VGObject() override;

    // From the whole catalogue; null when there is no such key.
    static VGObject* getObjectForKey(std::string_view key);
    template <class T> static T* get(std::string_view key) { return dynamic_cast<T*>(getObjectForKey(key)); }
    static VGObject* getProduct(unsigned store, unsigned category, unsigned item);
    static VGObject* getItem(unsigned store, unsigned category, unsigned item) { return getProduct(store, category, item); }
    static VGObject* getCategory(unsigned store, unsigned category);
    // The keys of a map in the order of the tables, for lists that players read: "3_1_2" before "3_1_10".
    static std::vector<std::string> getKeysInOrder(const WTMap& byKey);
    static WTMap* accessMap();                        // key to node
    static WTMapI* storesMap();                       // number to store
    // Puts other tables in place of those in use; see VGCatalogueReading.
    static void exchangeTables(Ref<WTMap>& nodes, Ref<WTMapI>& stores);

    int getID() const { return id_; }
    virtual std::string getName() const { return name_; }
    virtual std::string getPath() const;              // 2/1/1
    virtual std::string getKey() const;               // 2_1_1
    // The name under which a resource of a kind is looked up.
    virtual std::string getResourceCheckPath(short kind) const;
    std::string toStr() const override;
    virtual std::string toJson() const;

    WTMapI* getResourcesMap() const { return resources_; }
    bool isResourceLocal(short kind) const;
    int getResourceVersion(short kind) const;         // -1 when there is none
    int getResourceExtension(short kind) const;

    // What a select must list for populate: names of columns, read by position.
    static std::string baseColumns();
    virtual std::string getQueryCols() const { return baseColumns(); }
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

protected:
    // The game's own objects: "/2/" for the folder, else the name of the versioned thumbnail.
    std::string gameResourceCheckPath(short kind) const;
    void registerNode();
    int id_ = 0;
    std::string name_;
    Ref<WTMapI> resources_;
};
