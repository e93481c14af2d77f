// A rock or a cactus, and the tool that clears it.
#pragma once

#include "PLVGGridItem.h"

class ObstacleOperation;
class WTArray;

class PLVGObstacleItem : public PLVGGridItem {
public:
    PLVGObstacleItem();
    ~PLVGObstacleItem() override;
    ObstacleOperation* getOperations() const { return operation_; }
    int getObstacleType() const { return obstacleType_; }      // 1 rock, 2 cactus
    bool getIsAnimatable() const { return animatable_; }
    WTArray* getPolyPoints() const { return polyPoints_; }       // borrowed; null without an outline
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    Ref<ObstacleOperation> operation_;
    int obstacleType_ = 0;
    bool animatable_ = false;
    Ref<WTArray> polyPoints_;
};
