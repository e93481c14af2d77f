/*
 * Answers with an empty key and zeros for price and rate, each after NOT_BUILT_YET.
 */
#include "PLDecorationItemSaleModel.h"

#include "engine/NotBuiltYet.h"

std::string PLDecorationItemSaleModel::getMetaKey() { NOT_BUILT_YET(); return {}; }
int PLDecorationItemSaleModel::getDiscountedPrice() { NOT_BUILT_YET(); return 0; }
int PLDecorationItemSaleModel::getDiscountRate() { NOT_BUILT_YET(); return 0; }
