// One colour of ticket.
#pragma once

#include "VGItem.h"

// Holds the text, the chance and the gem price of one ticket; populate fills them, and until then
// the chance is 0 and the price 10, the same price it uses as fallback.
class PLVGTicketItem : public VGItem {
public:
    const std::string& getDescription() const { return description_; }
    int getProbability() const { return probability_; }
    int getGemsCost() const { return gemsCost_; }
    std::string getResourceCheckPath(short kind) const override { return gameResourceCheckPath(kind); }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    std::string description_;
    int probability_ = 0, gemsCost_ = 10;
};
