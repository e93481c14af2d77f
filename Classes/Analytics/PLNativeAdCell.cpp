#include "PLNativeAdCell.h"

#include "engine/NotBuiltYet.h"

PLNativeAdCell* PLNativeAdCell::getInstance() { NOT_BUILT_YET(); return nullptr; }
void PLNativeAdCell::updateCell(int, WTMap*) { NOT_BUILT_YET(); }
void PLNativeAdCell::onClickAdd() { NOT_BUILT_YET(); }
