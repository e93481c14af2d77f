// A store of the catalogue with its categories. Reading its row reads everything below it.
#pragma once

#include "VGObject.h"
#include "WTSqliteDbProcessObject.h"

class VGStore : public VGObject, public WTSqliteDbProcessObject {
public:
    VGStore();
    ~VGStore() override;
    virtual WTMapI* getCategories() const { return categories_; }
    WTMapI* getItemsForCategory(unsigned category) const;     // null when there are none
    // Only the shipped databases fill them.
    std::string toJson() const override { return {}; }
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;
    void processQuery(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

protected:
    std::string categoriesQuery() const;
    Ref<WTMapI> categories_;
};
