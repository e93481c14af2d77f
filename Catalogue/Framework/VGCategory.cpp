/*
 * Turns a row into a category node and then reads the category's own table, as plain items or as
 * products, depending on the simple-item flag. Each child enters itself into items_ while its row
 * is read, so that map must exist before the query runs. The level searches filter the same map
 * into new ones.
 */
#include "VGCategory.h"

#include "VGProduct.h"
#include "VGStore.h"
#include "WTMapI.h"
#include "WTSqliteDbManager.h"

VGCategory::VGCategory() = default;
VGCategory::~VGCategory() = default;

std::string VGCategory::getPath() const { return (store_ ? std::to_string(store_->getID()) : "0") + "/" + std::to_string(id_); }
std::string VGCategory::getKey() const { return (store_ ? store_->getKey() : "0") + "_" + std::to_string(id_); }

template <class Test>
WTMapI* VGCategory::productsN(Test test) const {
    Ref<WTMapI> found = makeRef<WTMapI>();
    if (simpleItem_ || !items_) return found.detach();
    for (const auto& [id, object] : *items_) {
        auto* product = dynamic_cast<VGProduct*>(object.get());
        if (product && test(*product)) found->setKeyValue(id, product);
    }
    // detach() passes the reference on to the caller; an empty map is released here instead.
    return found->count() > 0 ? found.detach() : nullptr;
}

WTMapI* VGCategory::getProductsTillLevelN(int level) const {
    // Inactive products count here too, unlike in the search between levels.
    return productsN([level](const VGProduct& product) { return product.getVisibleFromLevel() <= level; });
}

WTMapI* VGCategory::getActiveProductsBetweenLevels(int upper, int lower) const {
    return productsN([=](const VGProduct& product) {
        // The upper bound comes first in the parameters: (10, 5) finds levels 5 to 10.
        return product.isActive() && product.getVisibleFromLevel() >= lower && product.getVisibleFromLevel() <= upper;
    });
}

void VGCategory::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    // Takes over the creation reference and drops it on return, when the store's map and the
    // access map hold the node.
    const Ref<VGCategory> self = Ref<VGCategory>::adopt(this);
    VGObject::populate(manager, row, status, parent, extra);
    simpleItem_ = getIntVal(row, 3, 0) != 0;
    // Must come before registerNode(): the key starts with the store's key, so category 1 of store
    // 2 becomes "2_1" and not "0_1".
    store_ = static_cast<VGStore*>(parent);
    store_->getCategories()->setKeyValue(id_, this);
    items_ = makeRef<WTMapI>();
    registerNode();
    processQuery(manager, row, status, parent, extra);
}

std::string VGCategory::itemsQuery(const std::string& columns, const char* suffix) const {
    // Store 2, category 1 and the suffix "prods" read from "store2cat1prods".
    return "select " + columns + " from store" + std::to_string(store_->getID()) + "cat" + std::to_string(id_) + suffix;
}

void VGCategory::processQuery(WTSqliteDbManager* manager, sqlite3_stmt*, WTSqliteStatus& status, void*, void*) {
    if (simpleItem_) readItems<VGItem>(manager, status, "prods");
    else readItems<VGProduct>(manager, status, "prods");
}
