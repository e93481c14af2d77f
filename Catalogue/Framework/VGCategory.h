// A category of a store with its items or products.
#pragma once

#include "WTSqliteDbManager.h"
#include "VGObject.h"
#include "WTSqliteDbProcessObject.h"

class VGStore;

class VGCategory : public VGObject, public WTSqliteDbProcessObject {
public:
    VGCategory();
    ~VGCategory() override;
    std::string getPath() const override;
    std::string getKey() const override;
    WTMapI* getItems() const { return items_; }
    // New maps that the caller owns; null when no product qualifies. Both levels count as inside.
    WTMapI* getProductsTillLevelN(int level) const;
    WTMapI* getActiveProductsBetweenLevels(int upper, int lower) const;
    // Only the shipped databases fill them.
    std::string toJson() const override { return {}; }
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;
    void processQuery(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

protected:
    // "select <columns> from store1cat2<suffix>"
    std::string itemsQuery(const std::string& columns, const char* suffix) const;
    // Reads the category's table; each row becomes a T.
    template <class T>
    void readItems(WTSqliteDbManager* manager, WTSqliteStatus& status, const char* suffix) {
        const Ref<T> sample = makeRef<T>();
        manager->execSelectQuery<T>(itemsQuery(sample->getQueryCols(), suffix), status, static_cast<VGCategory*>(this), nullptr);
    }

private:
    template <class Test> WTMapI* productsN(Test test) const;
    VGStore* store_ = nullptr;
    bool simpleItem_ = false;
    Ref<WTMapI> items_;
};
