// An animal; it lives in a habitat, not on the grid.
#pragma once

#include "PLVGProduct.h"

class PLVGAnimalProduct : public PLVGProduct {
public:
    int getAnimalType() const { return animalType_; }
    int getAnimalVelocity() const { return velocity_; }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    std::uint16_t animalType_ = 0, velocity_ = 0;
};
