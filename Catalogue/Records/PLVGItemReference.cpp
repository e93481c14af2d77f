/*
 * Joins the numbers that are set with underscores: 3, 2, 7 give "3_2_7"; 3, 0, 7 give "3_7".
 */
#include "PLVGItemReference.h"

std::string PLVGItemReference::getId() const {
    std::string key = store_ ? std::to_string(static_cast<unsigned>(store_)) : "";
    if (category_) key += "_" + std::to_string(static_cast<unsigned>(category_));
    if (item_) key += "_" + std::to_string(static_cast<unsigned>(item_));
    return key;
}
