// Reports to the marketing kits and hides their banners.
#pragma once

#include "WTObject.h"

#include <string>

class VXNUser;

class PLMarketingAPIManager : public WTObject {
public:
    static void measureMATLoginAction(const std::string& action, VXNUser* user, bool existing);
    static void hideiAdsBanner();
};
