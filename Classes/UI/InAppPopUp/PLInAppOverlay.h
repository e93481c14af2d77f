// The one road from a buy button to what the platform's store sells. What was paid is there exactly once: an award and
// its order number reach the disk in the same save, and only then the store hears that it is done. A report that comes
// while another farm is shown waits, if it is for a pack, until the player is home.
#pragma once

#include "PLAlertLayer.h"
#include "PLGameStateDelegate.h"
#include "WTInAppCWrapperDelegate.h"
#include "engine/Node.h"

#include <map>
#include <set>
#include <string>
#include <vector>

class PLGameStateHandler;
class PLInAppOverlayDelegate;
class PLStarterPackModel;
class PLVGInAppItem;
class WTArray;
class WTIndicatorView;
class WTMap;
class WTMapI;

class PLInAppOverlay : public Node, public WTInAppCWrapperDelegate, public PLGameStateDelegate, public PLAlertLayerDelegate {
public:
    static PLInAppOverlay* sharedInstance(bool create);
    static void releaseShared();
    PLInAppOverlay();
    ~PLInAppOverlay() override;

    // Buying. One purchase at a time: the buyer of another one is refused at once. What a pack holds that may be gone
    // from the configuration when the store answers is given along, and kept until it is credited; so is a bonus.
    // Where these cannot be noted, nothing is bought.
    void buyItem(const std::string& productId, PLInAppOverlayDelegate* delegate, bool unused, const WTMap* contents = nullptr);
    void restorePurchases(PLInAppOverlayDelegate* delegate);
    void consumeAllPendingPurchases();
    static Ref<const WTMap> getContentsOfProduct(const std::string& productId);   // as they were when it was bought
    void removeDelegate(const PLInAppOverlayDelegate* buyer);                     // by a buyer that closes
    void setDelegateNil(const PLInAppOverlayDelegate* buyer);                     // by a buyer that was served
    bool getPurchaseConsumeCycleCompleted() const { return cycleCompleted_; }
    void unsechaduleSelector();

    // What the store sells, in the language of the game; then its prices. A product that no list names comes along.
    void populateInAppItems();
    void configureProducts(const std::string& productId);
    // After a list of offers arrived, or another pack's turn came: tells the store, if it does not know them all.
    static void configureNewProducts();
    PLVGInAppItem* getInAppItem(const std::string& productId) const;

    // Currency that was not paid for. While the game restarts it would have to wait.
    bool canAwardFreeCurrency() const;
    void awardFreeCurrency(int coins, int gems, const std::string& message);

    // The busy mark over the farm
    void showIndicatorDialog();
    void hideIndicatorDialog();

    void inAppFlowStarted() override;
    void inAppFlowEnded() override;
    void inAppShowProgress() override { showIndicatorDialog(); }
    void inAppHideProgress() override { hideIndicatorDialog(); }
    void productsLoadedSuccessfully() override {}
    void failedToLoadProducts() override;
    void productPurchasedSuccessfully(WTInAppCTransaction* transaction) override;
    void failedToPurchaseProduct(WTInAppCTransaction* transaction) override;
    void productConsumedSuccessfully(WTInAppCTransaction* transaction) override;
    void failedToConsumeProduct(WTInAppCTransaction* transaction) override;
    void productRestoredSuccessfully(const std::string& productId, bool notify) override;
    void failedToRestoreProduct() override;
    void awardCurrency(WTInAppCTransaction* transaction) override;
    void awardFreeCurrency(WTInAppCTransaction* transaction) override;
    void onAddGems(int count) override;
    void onAddCoins(int count) override;
    void setBundleString(const std::string& text) override { bundleString_ = text; }

    void plRequestSucess(VGRequestHandler* request) override;
    void plRequestFailed(VGRequestHandler* request, unsigned code) override;
    void plRequestAbort() override { plRequestFailed(nullptr, 0); }
    void onAlertOkButtonPressed() override;
    void onAlertTickButtonPressed() override {}

private:
    static constexpr float UNTIL_HOME = 1, UNTIL_TOLD = 0.25f;        // seconds between two looks
    // How an award came: consumed by the store, reported by the second kit, found outside a purchase, or free.
    enum class Road { Store, SecondKit, Added, Free };
    struct Award {
        Road road = Road::Store;
        std::string product{}, order{};
        int coins = 0, gems = 0;
        std::string decoration{};
        bool isOffer = false;                         // whose goods are too many to be named
        Ref<WTInAppCTransaction> transaction{};
        PLInAppOverlayDelegate* buyer = nullptr;
        bool ended = false;                           // whoever waited for it has heard how it ended
    };
    using Awards = std::vector<Award>;

    Ref<WTArray> listProducts() const;
    void addProducts(WTMapI* items, std::map<std::string, Ref<PLVGInAppItem>>& to);
    static bool keepContents(const std::string& productId, const WTMap* contents);       // null: forgets them
    static void addSaleProducts(const std::map<std::string, Ref<PLVGInAppItem>>& items, WTArray* to);
    bool isWheelProduct(const std::string& productId) const;
    // What the catalogue gives for a product: nothing for packs, and for a discount that is sold under a product of its.
    PLVGInAppItem* getItemToGive(const std::string& productId) const;
    bool isPack(const std::string& productId) const { return !getItemToGive(productId) && !isWheelProduct(productId); }
    void purchaseEnded();
    void failed(const WTInAppCTransaction* transaction, bool cancelled);
    void showErrorDialogAlert();
    void consumePendingItems();
    bool holdsNameless() const;

    void receive(Award award);
    bool canCredit(const Award& award) const;
    void creditWaiting();
    void credit(Award& award);
    void creditPurchase(Award& award);
    void creditItem(Award& award, const PLVGInAppItem* item);
    void creditStarterPack(Award& award);
    static void thankForPack(Award& award);
    static void thankFor(Award& award, const PLStarterPackModel* pack);
    static void creditPack(const std::string& productId);
    static int getBonus(const PLVGInAppItem* item);           // percent, as it is offered now
    static int getPromisedBonus(const std::string& productId);        // as it was when the player bought
    static int withBonus(const Award& award, const PLVGInAppItem* item, int amount);
    void forcePostGameState();
    void conclude(Award& award);
    void logPurchase(const Award& award, const PLVGInAppItem* item) const;
    void showMessageDialogAlert();

    std::map<std::string, Ref<PLVGInAppItem>> coinsProducts_, gemsProducts_;
    std::set<std::string> configured_;                // what the store was told last
    std::string bundleString_ = "default", productId_, levelOffer_;
    PLInAppOverlayDelegate* delegate_ = nullptr;
    bool isIdle_ = true, cycleCompleted_ = true, askedForPending_ = false;
    bool paymentReported_ = false;                    // of the purchase that runs: some stores say it twice

    Awards waiting_;                                  // to be credited
    Awards unsaved_;                                  // credited, not on disk yet
    Awards saved_;                                    // on disk, and being told to who waits for them
    std::size_t saving_ = 0;                          // how many of these the save that runs holds
    Ref<PLGameStateHandler> saver_;                   // whom it was asked of
    Award thanks_;                                    // what the next thanks name
    Ref<WTIndicatorView> indicator_;
};
