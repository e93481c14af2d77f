/*
 * Carries paid purchases from the store to the game so that each one with an id is awarded once,
 * even across restarts. reportPaid saves the JSON and moves to the main thread, where award()
 * drops repeats and either calls the delegate or queues the event until a delegate is set and
 * awards are not held. Once the game has saved its awards, finishProductBuy records the ids as
 * finished and deletes their JSON; whatever is still saved is replayed by the constructor. Gifts
 * take another way: they are noted in WTOwedRewards and come back through giveGift.
 */
#include "WTInAppCWrapper.h"

#include "AppHooks.h"
#include "WTArray.h"
#include "WTInAppCTransaction.h"
#include "WTInAppCWrapperDelegate.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTOwedRewards.h"
#include "WTUserDefaults.h"
#include "engine/Hold.h"
#include "engine/Java.h"
#include "engine/MainThread.h"

#include <atomic>
#include <utility>

namespace {

constexpr const char* IN_APP_HELPER = "com/orv/wintrel/modules/InAppHelper";

// The ids of transactions whose awards are saved, the newest last, each followed by a line break.
constexpr const char* FINISHED_KEY = "finishedTransactions";
// In characters, not ids. Beyond it the oldest ids are dropped, and a transaction that is dropped
// would no longer be recognised.
constexpr std::size_t FINISHED_LENGTH = 8192;

// One of these and the id name the setting that holds the JSON of a transaction, from its report until it is finished.
constexpr std::pair<const char*, WTInAppCWrapper::PaidEvent> UNFINISHED[] = {
    {"purchase_consumed_", &WTInAppCWrapper::didConsumeProductSuccessfully}, {"purchase_awarded_", &WTInAppCWrapper::didAwardCurrency}};

// Atomic because reportPaid raises it on the caller's thread and the main thread lowers it.
std::atomic<int> unheard = 0;                            // purchases that were reported, but not yet on the main thread

// How the names of gifts begin; the transaction's id follows, where there is one.
constexpr std::string_view ADDED = "added_", FREE = "free_", NAMELESS = "_";

std::string finishedTransactions() { return WTUserDefaults::sharedInstance()->getStringForKey(FINISHED_KEY, ""); }

// Compares whole lines: the break put in front lets the first id match too, and "12" is not found
// in "112".
bool isAmong(const std::string& ids, const std::string& id) { return ("\n" + ids).find("\n" + id + "\n") != std::string::npos; }
bool isFinished(const std::string& id) { return isAmong(finishedTransactions(), id); }

bool usesSecondKit() {
    const auto& isIntegrated = AppHooks::shared().isMunerisIntegrated;
    return isIntegrated && isIntegrated();
}

// A is taken from the hook alone; type_identity_t keeps the arguments out of the deduction, so
// they simply convert. An unset hook is skipped.
template <class... A> void callHook(const std::function<void(A...)>& hook, const std::type_identity_t<A>&... arguments) {
    if (hook) hook(arguments...);
}

void noteGift(std::string_view kind, const std::string& id, const char* key, int count) {
    // Counts of zero or less leave no entry and no notice.
    if (count < 1) return;
    WTOwedRewards::add(std::string(kind) + id, key, count);
    MainThread::post([] { callHook(AppHooks::shared().rewardNoted); });
}

}

// Never destroyed by the end of the process, which a delegate may outlive.
Ref<WTInAppCWrapper>& WTInAppCWrapper::instance() {
    static auto* const instance = new Ref<WTInAppCWrapper>;
    return *instance;
}

WTInAppCWrapperDelegate::~WTInAppCWrapperDelegate() {
    // Asks instance() and not sharedInstance(), which would create a wrapper just because a
    // delegate goes away.
    if (WTInAppCWrapper* wrapper = WTInAppCWrapper::instance(); wrapper && wrapper->delegate_ == this) wrapper->delegate_ = nullptr;
}

WTInAppCWrapper* WTInAppCWrapper::sharedInstance() {
    if (!instance()) instance() = makeRef<WTInAppCWrapper>();
    return instance();
}

// A posted hand-out holds its own reference and can still finish. Transactions saved as unfinished
// are read again when the next wrapper is made.
void WTInAppCWrapper::releaseShared() { instance() = nullptr; }

WTInAppCWrapper::WTInAppCWrapper() {
    std::vector<std::pair<PaidEvent, std::string>> unfinished;
    // The settings are only read here and the events run after change() has returned, because
    // award() goes to the settings itself.
    WTUserDefaults::sharedInstance()->change([&unfinished](const WTMap& settings) {
        for (const auto& [key, value] : settings)
            for (const auto& [prefix, event] : UNFINISHED)
                if (key.starts_with(prefix)) unfinished.emplace_back(event, WTMap::getStringValueForKey(&settings, key, ""));
    });
    // Called on this object, since instance() is still empty and sharedInstance() would build
    // another wrapper. There is no delegate yet, so the awards go to the queue; JSON that gives no
    // transaction arrives as null and is ignored.
    for (const auto& [event, json] : unfinished) (this->*event)(WTInAppCTransaction::fromJson(json));
}

void WTInAppCWrapper::setDelegate(WTInAppCWrapperDelegate* delegate) {
    delegate_ = delegate;
    handOutSoon();
}

// Awards that come in meanwhile are queued; failures and progress still reach the delegate.
void WTInAppCWrapper::holdAwards(bool hold) {
    held_ = hold;
    handOutSoon();
}

void WTInAppCWrapper::handOutSoon() {
    // Posted, so that the caller of setDelegate or holdAwards is done before awards arrive. The
    // delegate may be gone or the hold back by then; award() checks again and requeues.
    if (delegate_ && !held_ && !waiting_.empty()) MainThread::post([self = Ref<WTInAppCWrapper>(this)] { self->handOutWaiting(); });
}

void WTInAppCWrapper::configureProducts(WTArray* productIds) {
    if (!productIds) return;
    std::vector<std::string> ids;
    for (std::size_t i = 0; i < productIds->count(); ++i) ids.push_back(productIds->getStringValueAtIndex(i, ""));
    Java::call(IN_APP_HELPER, "configureProducts", ids);
}

void WTInAppCWrapper::buyProductWithIdentifier(const std::string& productId, WTInAppCWrapperDelegate* delegate) {
    setDelegate(delegate);
    // Stays set until a new paid transaction or a failure arrives; until then finishProductBuy
    // does not clear the store's pending list.
    buying_ = true;
    if (usesSecondKit()) callHook(AppHooks::shared().munerisBuyProduct, productId);
    else Java::call(IN_APP_HELPER, "buyProduct", productId);
}

// To be called once the awards handed out so far are saved. With A handed out and B still waiting,
// A is recorded and leaves open_, B stays, and the store is told nothing because open_ is not
// empty.
void WTInAppCWrapper::finishProductBuy() {
    std::vector<std::string> ids;
    const auto done = std::erase_if(open_, [&ids](const auto& transaction) {
        const auto& [id, state] = transaction;
        if (state == State::HandedOut && !id.empty()) ids.push_back(id);
        return state == State::HandedOut;
    });
    // The finished list grows and the JSON goes in one change, so the settings do not show a
    // transaction as neither finished nor unfinished. Both prefixes are deleted, as open_ does not
    // keep by which event an id came.
    const auto note = [ids](WTMap& settings) {
        std::string finished = WTMap::getStringValueForKey(&settings, FINISHED_KEY, "");
        for (const std::string& id : ids) {
            finished += id + "\n";
            for (const auto& [prefix, event] : UNFINISHED) settings.deleteValueForKey(prefix + id);
        }
        // Cuts at a line break, so the list still begins with a whole id. At 8200 characters the
        // search starts at 8; a break at 20 removes the first 21 and leaves 8179. The list ends in
        // a break, so one is always found.
        if (finished.size() > FINISHED_LENGTH) finished.erase(0, finished.find('\n', finished.size() - FINISHED_LENGTH) + 1);
        settings.setString(FINISHED_KEY, finished);
    };
    // Now: after a kill the store may list them again. While nothing can be written it has to keep what it reports, too.
    if (!ids.empty() && !WTUserDefaults::changeNow(note)) return;
    // The store forgets all that it holds as pending, for it is told no id: nothing that is paid for and still to be
    // awarded may be among it. What is done stays there until a later purchase is finished.
    if (done == 0 || !open_.empty() || unconsumed_ || buying_ || unheard > 0) return;
    if (usesSecondKit()) callHook(AppHooks::shared().munerisRemovePending);
    else Java::call(IN_APP_HELPER, "removeBuyPending");
}

// Does not set buying_, which is how award() tells a listed item from a fresh purchase.
void WTInAppCWrapper::consumePendingItems(WTInAppCWrapperDelegate* delegate) {
    setDelegate(delegate);
    if (usesSecondKit()) callHook(AppHooks::shared().munerisConsumePendingItem);
    else Java::call(IN_APP_HELPER, "consumePendingItems");
}

// Gives the product only when there is a check point as well, otherwise "". Java is not asked for
// the check point when there is no product.
std::string WTInAppCWrapper::getAnyPendingTransaction(WTInAppCWrapperDelegate*) {
    const auto product = Java::call<std::string>(IN_APP_HELPER, "getPendingBuyItem");
    const bool interrupted = !product.empty() && Java::call<bool>(IN_APP_HELPER, "getCheckPoint");
    WTLog::log(
        "\n DEBUG: WTInAppWrapper::getAnyPendingTransaction prevBuy is %s%s", product.c_str(), interrupted ? " with check point" : "");
    return interrupted ? product : std::string();
}

// Without a delegate the event is lost. That is why paid transactions go through award(), which
// queues them.
void WTInAppCWrapper::tell(const Event& event) {
    if (!delegate_) return;
    const Hold hold(dynamic_cast<const Object*>(delegate_));
    event(delegate_);
}

void WTInAppCWrapper::award(Event event) {
    if (delegate_ && !held_) return tell(event);
    WTLog::log("\n LOG: an award waits until shop and game are there");
    waiting_.push_back(std::move(event));
}

// The id alone decides what is a repeat, so one transaction reported both as consumed and as
// awarded currency is handed out once. One without an id cannot be recognised and goes through.
void WTInAppCWrapper::award(const Ref<WTInAppCTransaction>& transaction, TransactionEvent event) {
    if (!transaction) return;
    const std::string id = transaction->getTransactionIdentifier();
    // The store is not told again that it is done: it would forget also what it lists next.
    if (!id.empty() && (isFinished(id) || open_.contains(id))) {
        WTLog::log("\n LOG: a purchase of %s came again and is not awarded twice", transaction->getProductIdentifier().c_str());
        return;
    }
    if (!buying_) unconsumed_ = false;                   // the store lists what it still has
    buying_ = false;
    // Entered before the award is passed on, so that a repeat is caught while the first is still
    // queued.
    open_[id] = State::Waiting;
    award([this, id, transaction, event](WTInAppCWrapperDelegate* delegate) {
        // Marked before the delegate is called: it may call finishProductBuy from within the
        // event, which takes just what is marked as handed out.
        open_[id] = State::HandedOut;
        (delegate->*event)(transaction);
    });
}

void WTInAppCWrapper::handOutWaiting() {
    // The queue is emptied first, because award() may push events back onto it while the loop
    // runs.
    for (Event& event : std::exchange(waiting_, {})) award(std::move(event));
}

void WTInAppCWrapper::inappStartCalled() { tell([](auto* d) { d->inAppFlowStarted(); }); }
void WTInAppCWrapper::inappEndCalled() { tell([](auto* d) { d->inAppFlowEnded(); }); }
void WTInAppCWrapper::inAppShowProgress() { tell([](auto* d) { d->inAppShowProgress(); }); }
void WTInAppCWrapper::inAppHideProgress() { tell([](auto* d) { d->inAppHideProgress(); }); }

void WTInAppCWrapper::didPurchaseProductFailed(int resultCode) {
    buying_ = false;
    tell([resultCode](auto* d) { d->failedToPurchaseProduct(makeRef<WTInAppCTransaction>(resultCode)); });
}

// Awards nothing and leaves buying_ set: the record holds just the product id, and the goods come
// with the consumed or awarded report.
void WTInAppCWrapper::didPurchaseProductSuccessfully(const std::string& productId) {
    tell([&productId](auto* d) { d->productPurchasedSuccessfully(WTInAppCTransaction::forProduct(productId)); });
}

void WTInAppCWrapper::didConsumeProductFailed(int resultCode) {
    buying_ = false;
    // Keeps finishProductBuy from clearing the pending list until a new transaction comes in while
    // no purchase is running.
    unconsumed_ = !usesSecondKit();
    tell([resultCode](auto* d) { d->failedToConsumeProduct(makeRef<WTInAppCTransaction>(resultCode)); });
}

void WTInAppCWrapper::didConsumeProductSuccessfully(const Ref<WTInAppCTransaction>& transaction) {
    award(transaction, &WTInAppCWrapperDelegate::productConsumedSuccessfully);
}

void WTInAppCWrapper::didAwardCurrency(const Ref<WTInAppCTransaction>& transaction) {
    award(transaction, &WTInAppCWrapperDelegate::awardCurrency);
}

// The order protects the purchase: the counter is raised first, so the pending list is not cleared
// meanwhile, and the JSON is saved before posting, so that a kill in between leaves it for the
// next start.
void WTInAppCWrapper::reportPaid(PaidEvent event, const Ref<WTInAppCTransaction>& transaction, const std::string& json) {
    if (!transaction) return;
    ++unheard;
    if (const std::string id = transaction->getTransactionIdentifier(); !id.empty())
        WTUserDefaults::changeNow([event, id, json](WTMap& settings) {
            // A finished id is not saved again: award() would turn it away as a repeat, and
            // nothing would then delete the record.
            if (isAmong(WTMap::getStringValueForKey(&settings, FINISHED_KEY, ""), id)) return;
            // The prefix stands for the event, so that the constructor replays the JSON through
            // the same method.
            for (const auto& [prefix, its] : UNFINISHED) if (its == event) settings.setString(prefix + id, json);
        });
    MainThread::post([event, transaction] {
        // Lowered in the same task that enters the transaction in open_, so other main-thread work
        // sees no gap. If sharedInstance() has to create the wrapper, its constructor already
        // replays the saved JSON, and this call is then dropped as a repeat.
        --unheard;
        (sharedInstance()->*event)(transaction);
    });
}

// Gifts

void WTInAppCWrapper::didAwardFreeCurrency(const Ref<WTInAppCTransaction>& transaction) {
    if (!transaction) return;
    const std::string id = transaction->getTransactionIdentifier();
    // Id 42 gives "free_42"; without an id a new name such as 7 gives "free__7", and the second
    // underscore tells giveGift that there is none. Any currency type without "Gems" in it counts
    // as coins.
    noteGift(FREE, id.empty() ? std::string(NAMELESS) + WTOwedRewards::newName() : id,
        transaction->getCurrencyType().find("Gems") != std::string::npos ? GEMS_KEY : COINS_KEY, transaction->getCurrency());
}

// Each call takes a new name, as there is no transaction id to tell two equal gifts apart.
void WTInAppCWrapper::didAddGems(int count) { noteGift(ADDED, WTOwedRewards::newName(), GEMS_KEY, count); }
void WTInAppCWrapper::didAddCoins(int count) { noteGift(ADDED, WTOwedRewards::newName(), COINS_KEY, count); }

// Undoes the naming of noteGift and calls the delegate at once, without the queue, so it must not
// be null. True means that the name was one of these gifts, also when it was a repeat; false
// leaves it to the caller.
bool WTInAppCWrapper::giveGift(const std::string& name, const std::string& key, int count, WTInAppCWrapperDelegate* delegate) {
    const bool gems = key == GEMS_KEY;
    if (name.starts_with(ADDED)) {
        if (gems) delegate->onAddGems(count);
        else delegate->onAddCoins(count);
        return true;
    }
    if (!name.starts_with(FREE)) return false;
    const std::string id = name.substr(FREE.size());
    if (isFinished(id)) WTLog::log("\n LOG: a gift came again and is not given twice");      // an earlier version of the game gave it
    else delegate->awardFreeCurrency(WTInAppCTransaction::forGift(id.starts_with(NAMELESS) ? "" : id, gems ? "Gems" : "Coins", count));
    return true;
}
