#include "PLMarketingAPIManager.h"

#include "engine/NotBuiltYet.h"

void PLMarketingAPIManager::measureMATLoginAction(const std::string&, VXNUser*, bool) { NOT_BUILT_YET(); }
void PLMarketingAPIManager::hideiAdsBanner() { NOT_BUILT_YET(); }
void PLMarketingAPIManager::measureMATINAPPAction(const std::string&, float, WTInAppCTransaction*, VXNUser*) { NOT_BUILT_YET(); }
