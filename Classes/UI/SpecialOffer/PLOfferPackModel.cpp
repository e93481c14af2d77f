/*
 * Names the saved fields of the offer pack and which of them hold product, start and expiry.
 */
#include "PLOfferPackModel.h"

// The product and start keys also stand in the rules of PLOfferPackManager and must agree:
// newRecord() writes the start under that key.
PLOfferPackModel::PLOfferPackModel()
    : PLPackModel({{"cid", Kind::Text}, {"offer_pack_gems"}, {"offer_pack_coins"}, {"offer_pack_item_1_key", Kind::Text},
                   {"offer_pack_item_2_key", Kind::Text}, {"offer_pack_item_3_key", Kind::Text}, {"offer_pack_item_4_key", Kind::Text},
                   {"offer_pack_item_5_key", Kind::Text}, {"offer_pack_price", Kind::Price}, {"offer_pack_bundle_id", Kind::Text},
                   {"offer_pack_start_at", Kind::Time, -98}, {"offer_pack_expire_after", Kind::Time}},
                  "offer_pack_bundle_id", "offer_pack_start_at", "offer_pack_expire_after") {}

// Index 0 is item 1 and index 4 is item 5; PLOfferPopUp matches its pictures by this order.
std::array<std::string, 5> PLOfferPackModel::getItemKeys() const {
    return {textOf("offer_pack_item_1_key"), textOf("offer_pack_item_2_key"), textOf("offer_pack_item_3_key"),
        textOf("offer_pack_item_4_key"), textOf("offer_pack_item_5_key")};
}
