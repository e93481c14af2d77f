/*
 * Keeps the two tables through which nodes are found, by key and by store number, and reads the
 * columns that all nodes share. populate() here fills number, name and resources; a subclass calls
 * it first, then links its parent and registers itself, because the key is built from the
 * parent's. The static lookups build keys of the same form. Exchanging the tables redirects
 * registration and lookup together.
 */
#include "VGObject.h"

#include "VGLoadUtil.h"
#include "VGResourceInfo.h"
#include "VGUtil.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "WTMapI.h"

#include <algorithm>
#include <array>
#include <charconv>

VGObject::VGObject() = default;
VGObject::~VGObject() = default;

// Made at first use, so it does not depend on the order in which static objects start. It returns
// the Ref itself, so that exchangeTables() can swap it.
static Ref<WTMap>& nodeTable() {
    static Ref<WTMap> table = makeRef<WTMap>();
    return table;
}

static Ref<WTMapI>& storeTable() {
    static Ref<WTMapI> table = makeRef<WTMapI>();
    return table;
}

WTMap* VGObject::accessMap() { return nodeTable(); }
WTMapI* VGObject::storesMap() { return storeTable(); }

void VGObject::exchangeTables(Ref<WTMap>& nodes, Ref<WTMapI>& stores) {
    // The caller is left with the former tables, so a second call with the same arguments puts
    // them back.
    std::swap(nodeTable(), nodes);
    std::swap(storeTable(), stores);
}

// The cast is unchecked, so only nodes may be put into the access map. get<T>() then checks which
// kind of node it is.
VGObject* VGObject::getObjectForKey(std::string_view key) { return static_cast<VGObject*>(accessMap()->getValueForKey(key)); }

VGObject* VGObject::getProduct(unsigned store, unsigned category, unsigned item) {
    return getObjectForKey(std::to_string(store) + "_" + std::to_string(category) + "_" + std::to_string(item));
}

VGObject* VGObject::getCategory(unsigned store, unsigned category) {
    return getObjectForKey(std::to_string(store) + "_" + std::to_string(category));
}

static std::array<int, 3> numbersOf(std::string_view key) {
    std::array<int, 3> numbers{};
    const char *at = key.data(), *end = at + key.size();
    for (int& number : numbers) {
        // from_chars stops at the underscore, which the next line skips. "3_1_10" gives 3, 1, 10;
        // parts that are missing stay 0, so "3_1" comes before "3_1_1".
        at = std::from_chars(at, end, number).ptr;
        if (at != end) ++at;
    }
    return numbers;
}

std::vector<std::string> VGObject::getKeysInOrder(const WTMap& byKey) {
    std::vector<std::string> keys;
    for (const auto& [key, unused] : byKey) keys.push_back(key);
    // Compares numbers, since as text "3_1_10" would come before "3_1_2".
    std::ranges::stable_sort(keys, {}, numbersOf);
    return keys;
}

void VGObject::registerNode() { accessMap()->setKeyValue(getKey(), this); }

std::string VGObject::getPath() const { return std::to_string(id_); }
std::string VGObject::getKey() const { return std::to_string(id_); }
std::string VGObject::getResourceCheckPath(short) const { return {}; }

std::string VGObject::gameResourceCheckPath(short kind) const {
    // Each kind but 2 gets the thumbnail's name, with the version of resource 1: version 4 gives
    // "1_4.png".
    return kind == 2 ? "/2/" : "1_" + std::to_string(getResourceVersion(1)) + ".png";
}

std::string VGObject::toStr() const {
    return "retaincount_ =" + std::to_string(retainCount()) + "id_=" + std::to_string(id_) + " name=" + name_;
}

std::string VGObject::toJson() const {
    const Ref<WTMap> map = makeRef<WTMap>();
    map->setInt("id", id_);
    map->setString("name", name_);
    return WTJsonUtil::getStringFromMap(map);
}

static const VGResourceInfo* resource(const WTMapI* resources, short kind) {
    return resources ? static_cast<const VGResourceInfo*>(resources->getValueForKey(kind)) : nullptr;
}

bool VGObject::isResourceLocal(short kind) const {
    const VGResourceInfo* info = resource(resources_, kind);
    return info && info->isLocal();
}

int VGObject::getResourceVersion(short kind) const {
    const VGResourceInfo* info = resource(resources_, kind);
    return info ? info->getVersion() : -1;
}

int VGObject::getResourceExtension(short kind) const {
    const VGResourceInfo* info = resource(resources_, kind);
    // Without an entry the resource counts as a plain file, 1.
    return info ? info->getExtension() : 1;
}

// The order is fixed: populate() reads these as columns 0 to 2, and subclasses append theirs from
// 3 on.
std::string VGObject::baseColumns() { return "_id," + VGLoadUtil::getLocalName("_name") + ",_resource_info"; }

void VGObject::populate(WTSqliteDbManager*, sqlite3_stmt* row, WTSqliteStatus&, void*, void*) {
    id_ = getIntVal(row, 0, 0);
    name_ = getStringVal(row, 1, "");
    resources_ = makeRef<WTMapI>();
    for (const std::string& entry : VGUtil::getEntries(getStringVal(row, 2, ""))) {
        // "1,4,0,1|2,3,1,2" gives kind 1 in version 4, not local, a file, and kind 2 in version 3,
        // local, an archive.
        const Ref<VGResourceInfo> info = makeRef<VGResourceInfo>(entry);
        resources_->setKeyValue(info->getID(), info);
    }
}
