/*
 * Makes a row into an entry of its category, linking it to the parent and entering it in both the
 * category's map and the access map.
 */
#include "VGItem.h"

#include "VGCategory.h"
#include "WTMapI.h"

std::string VGItem::getPath() const { return (category_ ? category_->getPath() : "0") + "/" + std::to_string(id_); }
std::string VGItem::getKey() const { return (category_ ? category_->getKey() : "0") + "_" + std::to_string(id_); }
int VGItem::getCatId() const { return category_ ? category_->getID() : 0; }

void VGItem::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    VGObject::populate(manager, row, status, parent, extra);
    // Set before registerNode(), which needs the category's key: "2_1" and the number 7 give
    // "2_1_7".
    category_ = static_cast<VGCategory*>(parent);
    category_->getItems()->setKeyValue(id_, this);
    registerNode();
    release();                                        // the creation reference: category and access map hold it now
}
