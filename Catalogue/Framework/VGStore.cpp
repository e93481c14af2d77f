/*
 * Reads a store's row and with it the whole branch: the store enters the tables, then a query on
 * its own table makes the categories, which read their entries in turn. One status object travels
 * down through all these calls.
 */
#include "VGStore.h"

#include "VGCategory.h"
#include "WTMapI.h"
#include "WTSqliteDbManager.h"

VGStore::VGStore() = default;
VGStore::~VGStore() = default;

WTMapI* VGStore::getItemsForCategory(unsigned category) const {
    auto* found = categories_ ? static_cast<VGCategory*>(categories_->getValueForKey(static_cast<int>(category))) : nullptr;
    // An empty category is answered with null, just like an unknown one.
    return found && found->getItems() && found->getItems()->count() > 0 ? found->getItems() : nullptr;
}

void VGStore::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    const Ref<VGStore> self = Ref<VGStore>::adopt(this);      // the creation reference ends here
    VGObject::populate(manager, row, status, parent, extra);
    storesMap()->setKeyValue(id_, this);
    registerNode();
    // Must exist before the query, as each category enters itself here while it is populated.
    categories_ = makeRef<WTMapI>();
    processQuery(manager, row, status, parent, extra);
}

std::string VGStore::categoriesQuery() const {
    // The flag lands in column 3, where VGCategory::populate() reads it. Store 2 reads from
    // "store2cats".
    return "select " + baseColumns() + ",_is_simple_item from store" + std::to_string(id_) + "cats";
}

void VGStore::processQuery(WTSqliteDbManager* manager, sqlite3_stmt*, WTSqliteStatus& status, void*, void*) {
    // The pointer travels as void* and is cast back to VGStore*, so exactly that type must go in.
    manager->execSelectQuery<VGCategory>(categoriesQuery(), status, static_cast<VGStore*>(this), nullptr);
}
