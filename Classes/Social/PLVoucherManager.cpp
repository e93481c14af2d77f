/*
 * Keeps the server's list of gift cards and credits those newer than the player's stamp.
 * loadFromServer replaces the list; updateUserVoucherInfo then adds up the cards that are due,
 * moves the stamp forward and sets a timer for the earliest card still to come. When that time
 * arrives, askWhenDue posts to the server instead of crediting from the old list.
 */
#include "PLVoucherManager.h"

#include "Game.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLGiftManager.h"
#include "PLPlayerLog.h"
#include "PLPostTimes.h"
#include "PLSavePause.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLVoucherModel.h"
#include "WTConversion.h"
#include "WTMap.h"
#include "WTUserDefaults.h"
#include "engine/Scheduler.h"

#include <algorithm>

// A clock from before the app was built says nothing.
static bool isCardDue(std::int64_t time) { return isTimeKnown(latestTime()) && isPast(time, latestTime()); }

bool PLVoucherManager::loadFromServer(const WTArray* vouchers) {
    // A fresh array keeps a repeated load from doubling cards. A null list leaves it empty, not
    // null.
    vouchers_ = makeRef<WTArray>();
    for (std::size_t i = 0; vouchers && i < vouchers->count(); ++i)
        if (const auto* map = vouchers->getValueAtIndex<WTMap>(i)) vouchers_->addValue(makeRef<PLVoucherModel>(map));
    return true;
}

// Strictly newer: a card dated exactly at the stamp counts as credited. The caller owns the array.
WTArray* PLVoucherManager::getVoucherArrayAfterTimeStampR(std::int64_t timeStamp) const {
    if (!vouchers_) return nullptr;
    auto* newer = new WTArray();
    for (const auto& entry : *vouchers_)
        if (static_cast<const PLVoucherModel*>(entry.get())->getTimeStamp() > timeStamp) newer->addValue(entry);
    return newer;
}

// One that is dated later than now would hide all others: it is credited when its time has come.
void PLVoucherManager::updateUserVoucherInfo(std::int64_t timeStamp) {
    const Ref<WTArray> newer = Ref<WTArray>::adopt(getVoucherArrayAfterTimeStampR(timeStamp));
    // With stamp 100, time 130 and cards of 2 at 120 and 3 at 150, sum is 2, newest 120 and next_
    // 150; the later card stays newer than the stamp.
    std::int64_t sum = 0, newest = timeStamp;
    next_ = NONE;
    for (std::size_t i = 0; newer && i < newer->count(); ++i) {
        const auto* voucher = newer->getValueAtIndex<PLVoucherModel>(i);
        if (!isCardDue(voucher->getTimeStamp())) {
            next_ = std::min(next_, voucher->getTimeStamp());
            continue;
        }
        sum += voucher->getAmount();
        newest = std::max(newest, voucher->getTimeStamp());
    }
    // Set before the early return, so a later card is awaited even if none is due now.
    timers()->scheduleOnce(BIND(this, askWhenDue), 0);
    if (sum < 1) return;
    PLUserState* state = game()->getUserStats();
    // Stamp and cards belong together: a stamp saved alone would lose the cards, cards saved alone
    // would be credited again.
    const PLSavePause pause = PLSavePause::begin("gift cards are being credited");
    const int cards = WTConversion::saturated(sum);
    player()->updateVoucherTimeStamp(newest);
    player()->updateVouchers(kOperationAdd, cards);
    PLPlayerLog::currency(cards, kOperationAdd, kPremiumVouchers, "GIFTCARDS");
    state->updateServerVoucher(state->getServerVoucher() + cards);
    PLDeltaManager::sharedDeltaManager(true)->updateVouchersTimeStamp(newest);
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    // Added in 64 bits and then limited to int; a negative stored count is taken as 0.
    const int unseen = WTConversion::saturated(std::int64_t{std::max(0, settings->getIntForKey(NEW_CARDS, 0))} + cards);
    settings->setKeyValue(NEW_CARDS, unseen);
    settings->persist();
    game()->getGiftManager()->setNewGiftCardCount(unseen);
}

// The server lists them all once more: a card that came meanwhile may be older than the one that is due, which would hide it.
void PLVoucherManager::askWhenDue() {
    constexpr float A_MINUTE = 60;
    if (next_ == NONE) return;
    // A card due at 150 is awaited for 20 seconds at time 130. If its time has passed but the
    // player is away, this tries again each minute.
    if (isCardDue(next_) && isAtHome()) PLPostTimes::post(0);
    else timers()->scheduleOnce(BIND(this, askWhenDue), isPast(next_, latestTime()) ? A_MINUTE : static_cast<float>(next_ - latestTime()));
}
