// One recipe in a maker's queue, or one finished output that waits on it.
#pragma once

#include "PLRecord.h"

#include <string>

class PLMakerOperationModel : public PLRecord {
public:
    bool populate(const WTMap* map);                  // false when a required value is missing
    WTMap* getMapR() const override;
    const std::string& getClientId() const { return cid_; }
    const std::string& getMakerId() const { return makerId_; }
    const std::string& getMetaId() const { return metaId_; }
    int getOrderId() const { return order_; }
    int getBoostUpFactor() const { return boostFactor_; }

private:
    std::string cid_, makerId_, metaId_;
    int order_ = 0, boostFactor_ = 1;
};
