#include "PLVoucherManager.h"

#include "engine/NotBuiltYet.h"

void PLVoucherManager::loadFromServer(WTArray*) { NOT_BUILT_YET(); }
void PLVoucherManager::updateUserVoucherInfo(std::int64_t) { NOT_BUILT_YET(); }
