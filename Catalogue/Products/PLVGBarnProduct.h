// A good that a maker makes of others.
#pragma once

#include "PLVGOperationProduct.h"

class WTArray;

class PLVGBarnProduct : public PLVGOperationProduct {
public:
    PLVGBarnProduct();
    ~PLVGBarnProduct() override;
    WTArray* getInput() const { return input_; }               // borrowed; null when the row has none
    const std::string& getParentKey() const { return parentKey_; }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    Ref<WTArray> input_;
    std::string parentKey_;
};
