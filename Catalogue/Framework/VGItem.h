// An entry of a category.
#pragma once

#include "VGObject.h"

class VGCategory;

class VGItem : public VGObject {
public:
    std::string getPath() const override;
    std::string getKey() const override;
    int getCatId() const;
    VGCategory* getCategory() const { return category_; }
    // Only the shipped databases fill them.
    std::string toJson() const override { return {}; }
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    VGCategory* category_ = nullptr;
};
