// One place of the roadside shop with what is on sale in it, as the saved game knows it. An empty place is not saved.
// Relies on the catalogue for the level from which a good is seen, and on the current farm for the shop it belongs to.
#pragma once

#include "PLRecord.h"

#include <cstdint>
#include <string>

enum pl_kShopSlotStatus : int { kShopSlotEmpty = 1, kShopSlotAdvertised = 2, kShopSlotSold = 3, kShopSlotOnSale = 4 };

class PLShopSlotModel : public PLRecord {
public:
    static constexpr int MOST = 10;                   // pieces of a good in one place
    PLShopSlotModel() = default;
    PLShopSlotModel(std::string cid, std::string metaId, int position, int quantity, int price, pl_kShopSlotStatus status,
                    std::int64_t createdAt, std::string facebookId);
    // Reads a saved sale; false at the first field that is missing, with those before it taken over.
    bool populate(const WTMap* map);
    bool populate(const PLShopSlotModel* sale);       // what is sold, and for how much; not by and to whom
    WTMap* getMapR() const override;

    const std::string& getMetaId() const { return metaId_; }
    const std::string& getClientId() const { return cid_; }
    const std::string& getBuyerKey() const { return buyerId_; }
    const std::string& getBuyerName() const { return buyerName_; }
    const std::string& getBuyerFacebookId() const { return buyerFacebookId_; }
    std::string getFacebookId() const;                // the seller's; the player's own when the sale names none
    std::uint32_t getPrice() const { return price_; } // for all of it
    int getPostion() const { return position_; }
    int getQuantity() const { return quantity_; }
    int getItemLevel() const { return itemLevel_; }
    std::int64_t getcreatedAtTime() const { return createdAt_; }
    pl_kShopSlotStatus getStatus() const { return status_; }
    void setStatus(pl_kShopSlotStatus status) { status_ = status; }
    // It can be bought: somebody may have done so meanwhile.
    bool isOnSale() const { return status_ == kShopSlotOnSale || status_ == kShopSlotAdvertised; }

private:
    std::string metaId_, buyerId_, cid_, buyerName_, buyerFacebookId_, facebookId_;
    std::int64_t createdAt_ = 0;
    std::uint32_t price_ = 0;
    std::uint16_t itemLevel_ = 0, position_ = 0, quantity_ = 0;
    pl_kShopSlotStatus status_{};
};
