// The one gate between the game's purchase manager and the platform store, which the Java side runs. Goes through the second
// maker's kit while that is switched on (AppHooks). A transaction waits until there is a delegate, is handed out once, and is
// finished when its award is saved. The settings hold it until then, and its id from then on: both outlive the process.
#pragma once

#include "WTObject.h"
#include "engine/Object.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

class WTArray;
class WTInAppCTransaction;
class WTInAppCWrapperDelegate;

class WTInAppCWrapper : public WTObject {
public:
    static WTInAppCWrapper* sharedInstance();
    static void releaseShared();
    WTInAppCWrapper();                                   // with what an earlier run heard of and did not finish

    void setDelegate(WTInAppCWrapperDelegate* delegate);
    // While there is no game that could take them, awards wait as they do without a delegate.
    void holdAwards(bool hold);
    bool isHoldingAwards() const { return held_; }
    void configureProducts(WTArray* productIds);
    void buyProductWithIdentifier(const std::string& productId, WTInAppCWrapperDelegate* delegate);
    // All transactions handed out so far are awarded and saved: the store may forget them.
    void finishProductBuy();
    // Purchases paid in an earlier run and not yet awarded come back as productConsumedSuccessfully.
    void consumePendingItems(WTInAppCWrapperDelegate* delegate);
    // The product of a purchase that was interrupted after the store's check point, else "".
    std::string getAnyPendingTransaction(WTInAppCWrapperDelegate* delegate);
    // The store of this platform has nothing to do for these.
    void restoreStoreProducts(WTInAppCWrapperDelegate*) {}
    void loadProducts(WTInAppCWrapperDelegate*) {}
    void checkAndAwardNextPendingTransaction() {}
    std::string getPendingReceiptData() { return {}; }
    std::string getPendingTransactionId() { return {}; }

    // What the Java side reports, on the main thread.
    void inappStartCalled();
    void inappEndCalled();
    void inAppShowProgress();
    void inAppHideProgress();
    void didPurchaseProductFailed(int resultCode);
    void didPurchaseProductSuccessfully(const std::string& productId);
    void didConsumeProductFailed(int resultCode);
    void didConsumeProductSuccessfully(const Ref<WTInAppCTransaction>& transaction);
    void didAwardCurrency(const Ref<WTInAppCTransaction>& transaction);

    // The same two from any thread. The store may be told to forget the purchase before the main thread hears of it: with an id it is
    // on the disk when the call returns, and stays there until it is finished.
    using PaidEvent = void (WTInAppCWrapper::*)(const Ref<WTInAppCTransaction>&);
    static void reportPaid(PaidEvent event, const Ref<WTInAppCTransaction>& transaction, const std::string& json = "");

    // Gifts of the second kit, reported once, on any thread: each is on the disk when the call returns (WTOwedRewards).
    static void didAwardFreeCurrency(const Ref<WTInAppCTransaction>& transaction);
    static void didAddGems(int count);
    static void didAddCoins(int count);
    // Hands such a gift to who credits it, when the game can save it. False for any other reward.
    static bool giveGift(const std::string& name, const std::string& key, int count, WTInAppCWrapperDelegate* delegate);

private:
    friend WTInAppCWrapperDelegate;
    using Event = std::function<void(WTInAppCWrapperDelegate*)>;
    using TransactionEvent = void (WTInAppCWrapperDelegate::*)(WTInAppCTransaction*);

    static Ref<WTInAppCWrapper>& instance();
    void tell(const Event& event);
    void award(Event event);
    void award(const Ref<WTInAppCTransaction>& transaction, TransactionEvent event);
    void handOutWaiting();
    void handOutSoon();

    enum class State { Waiting, HandedOut };
    WTInAppCWrapperDelegate* delegate_ = nullptr;
    std::vector<Event> waiting_;
    std::map<std::string, State> open_;                  // by transaction id; finished ones are in the stored settings
    bool held_ = false;
    bool unconsumed_ = false;                            // paid for, and still to be consumed
    bool buying_ = false;                                // until the shop knows how it ended: it may be paid already
};
