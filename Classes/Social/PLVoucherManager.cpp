#include "PLVoucherManager.h"

#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLGiftManager.h"
#include "PLSavePause.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLVoucherModel.h"
#include "WTMap.h"
#include "WTUserDefaults.h"

#include <algorithm>
#include <limits>

bool PLVoucherManager::loadFromServer(const WTArray* vouchers) {
    vouchers_ = makeRef<WTArray>();
    for (std::size_t i = 0; vouchers && i < vouchers->count(); ++i)
        if (const auto* map = vouchers->getValueAtIndex<WTMap>(i)) vouchers_->addValue(makeRef<PLVoucherModel>(map));
    return true;
}

WTArray* PLVoucherManager::getVoucherArrayAfterTimeStampR(std::int64_t timeStamp) const {
    if (!vouchers_) return nullptr;
    auto* newer = new WTArray();
    for (const auto& entry : *vouchers_)
        if (static_cast<const PLVoucherModel*>(entry.get())->getTimeStamp() > timeStamp) newer->addValue(entry);
    return newer;
}

void PLVoucherManager::updateUserVoucherInfo(std::int64_t timeStamp) {
    const Ref<WTArray> newer = Ref<WTArray>::adopt(getVoucherArrayAfterTimeStampR(timeStamp));
    std::int64_t sum = 0, newest = timeStamp;
    for (std::size_t i = 0; newer && i < newer->count(); ++i) {
        const auto* voucher = newer->getValueAtIndex<PLVoucherModel>(i);
        sum += voucher->getAmount();
        newest = std::max(newest, voucher->getTimeStamp());
    }
    if (sum < 1) return;
    PLGameState* game = PLGameState::sharedGameState(true);
    const PLSavePause pause = PLSavePause::begin("gift cards are being credited");
    const int cards = static_cast<int>(std::min<std::int64_t>(sum, std::numeric_limits<int>::max()));
    game->getUser()->updateVoucherTimeStamp(newest);
    game->getUser()->updateVouchers(kOperationAdd, cards);
    game->getUserStats()->updateServerVoucher(game->getUserStats()->getServerVoucher() + cards);
    PLDeltaManager::sharedDeltaManager(true)->updateVouchersTimeStamp(newest);
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    const int unseen = static_cast<int>(std::min<std::int64_t>(std::int64_t{std::max(0, settings->getIntForKey(NEW_CARDS, 0))} + cards, std::numeric_limits<int>::max()));
    settings->setKeyValue(NEW_CARDS, unseen);
    settings->persist();
    game->getGiftManager()->setNewGiftCardCount(unseen);
}
