// One recipe in a maker's queue, or one finished output that waits on it.
#pragma once

#include "PLRecord.h"

#include <cstdint>
#include <string>

class PLVGOperationProduct;

class PLMakerOperationModel : public PLRecord {
public:
    PLMakerOperationModel() = default;
    PLMakerOperationModel(std::string cid, std::string makerId, std::string metaId, int boostFactor = 1);
    bool populate(const WTMap* map);                  // false when a required value is missing
    WTMap* getMapR() const override;
    const std::string& getClientId() const { return cid_; }
    const std::string& getMakerId() const { return makerId_; }
    const std::string& getMetaId() const { return metaId_; }
    int getOrderId() const { return order_; }
    void setOrderId(int order) { order_ = order; }
    int getBoostUpFactor() const { return boostFactor_; }
    void setBoostUpFactor(int factor);
    PLVGOperationProduct* getRecipe() const;          // null when the catalogue no longer has it
    // The seconds it takes, shorter when the maker was boosted as it was queued.
    std::int64_t getDuration() const;

private:
    std::string cid_, makerId_, metaId_;
    int order_ = 0, boostFactor_ = 1;
};
