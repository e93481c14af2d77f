// Reports to the marketing kits and hides their banners.
#pragma once

#include "WTObject.h"

#include <string>

class VXNUser;
class WTInAppCTransaction;

class PLMarketingAPIManager : public WTObject {
public:
    static void measureMATLoginAction(const std::string& action, VXNUser* user, bool existing);
    static void hideiAdsBanner();
    static void measureMATINAPPAction(const std::string& action, float amount, WTInAppCTransaction* transaction, VXNUser* user);
};
