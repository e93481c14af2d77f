/*
 * Names the saved fields of the multiplier pack and which of them hold product, start and end.
 */
#include "PLMultiplierModel.h"

PLMultiplierModel::PLMultiplierModel()
    : PLPackModel({{"multiplier_factor", Kind::Count, 2}, {"price", Kind::Price}, {"bundleId", Kind::Text},
                   {"multiplier_pack_starts", Kind::Time}, {"multiplier_pack_ends", Kind::Time}},
                  "bundleId", "multiplier_pack_starts", "multiplier_pack_ends") {}
