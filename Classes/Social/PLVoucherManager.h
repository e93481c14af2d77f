// Vouchers received from friends.
#pragma once

#include "WTObject.h"

#include <cstdint>

class WTArray;

class PLVoucherManager : public WTObject {
public:
    void loadFromServer(WTArray* vouchers);
    void updateUserVoucherInfo(std::int64_t timeStamp);
};
