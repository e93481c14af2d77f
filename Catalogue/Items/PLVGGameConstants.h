// Constants of visitors, trains, the peddler and the mine, kept in the catalogue as JSON.
#pragma once

#include "VGItem.h"

class WTMap;

class PLVGGameConstants : public VGItem {
public:
    PLVGGameConstants();
    ~PLVGGameConstants() override;
    // Borrowed; null when the column holds no JSON object
    WTMap* getNPCConstants() const { return npc_; }
    WTMap* getInviteConstants() const { return invite_; }
    WTMap* getRateUsConstants() const { return rateUs_; }
    WTMap* getTrainOrderConstants() const { return trainOrder_; }
    WTMap* getPeddlerConstants() const { return peddler_; }
    WTMap* getMoleMineConstants() const { return mine_; }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    Ref<WTMap> npc_, invite_, rateUs_, trainOrder_, peddler_, mine_;
};
