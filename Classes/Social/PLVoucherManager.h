// Credits the gift cards that friends have sent. The server lists them all; those that the player has not got yet are newer
// than the stamp in his record.
#pragma once

#include "WTArray.h"

#include <cstdint>
#include <limits>

class PLVoucherManager : public WTObject {
public:
    // Received, and not yet shown to the player: a stored setting.
    static constexpr const char* NEW_CARDS = "voucher_count";
    bool loadFromServer(const WTArray* vouchers);
    WTArray* getVoucherArrayAfterTimeStampR(std::int64_t timeStamp) const;     // of PLVoucherModel; null before the first load
    void updateUserVoucherInfo(std::int64_t timeStamp);
    void askWhenDue();                                // for those that were dated later, once the player is home

private:
    static constexpr std::int64_t NONE = std::numeric_limits<std::int64_t>::max();
    Ref<WTArray> vouchers_;
    std::int64_t next_ = NONE;                        // when the first of those is due
};
