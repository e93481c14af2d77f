/*
 * Owns the player's records, the managers of the features, the visit and the saver, and keeps what
 * has to be known while farms change. Managers stand in a tuple by class; a reset empties places
 * in it, and initializeManagers fills the empty ones while the others live on. Between the two a
 * getter may return null. Saving is held up by a list of pauses, one for each running change, and
 * by a switch that outlives the object. For another farm, resetGameState clears what belongs to
 * the old one; flushGameState ends the whole object, first having the records written into the
 * document.
 */
#include "PLGameState.h"

#include "KVDiscountManager.h"
#include "PLAnimalManager.h"
#include "PLAwardManager.h"
#include "PLCustomOfferManager.h"
#include "PLDailyLoginManager.h"
#include "PLDecorationItemSaleManager.h"
#include "PLDeltaManager.h"
#include "PLEventManagerContainer.h"
#include "PLFarmManager.h"
#include "PLGameRestartManager.h"
#include "PLGameStateHandler.h"
#include "PLGiftManager.h"
#include "PLHelpRequestQueue.h"
#include "PLInventoryManager.h"
#include "PLMailBoxManager.h"
#include "PLMainController.h"
#include "PLMakerOperationManager.h"
#include "PLMakerOutputManager.h"
#include "PLMessageController.h"
#include "PLMoleMineManager.h"
#include "PLMultiplierPkgManager.h"
#include "PLMysteryBoxManager.h"
#include "PLNeighborActionManager.h"
#include "PLNeighborVisitManager.h"
#include "PLNewsPanelManager.h"
#include "PLNpcVisitorManager.h"
#include "PLOfferPackManager.h"
#include "PLOrdersManager.h"
#include "PLPeddlerManager.h"
#include "PLPetBowlManager.h"
#include "PLPetManager.h"
#include "PLPlayerRankManager.h"
#include "PLPopUpManager.h"
#include "PLProfileImageManager.h"
#include "PLPromptManager.h"
#include "PLQuestManager.h"
#include "PLRateUsManager.h"
#include "PLRewardsManager.h"
#include "PLRoadSideShopManager.h"
#include "PLShopGameStateManager.h"
#include "PLSocialQuestManager.h"
#include "PLSpecialItemsSaleManager.h"
#include "PLSpecialOfferManager.h"
#include "PLSponsorPayOffersManager.h"
#include "PLStarterPackManager.h"
#include "PLTrainOrdersManager.h"
#include "PLTreeRevivalManager.h"
#include "PLTutorialManager.h"
#include "PLUIPllowPatch.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLVoucherManager.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUserDefaults.h"
#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

#include <algorithm>
#include <atomic>
#include <limits>
#include <mutex>
#include <optional>
#include <string_view>
#include <tuple>
#include <utility>
#include <vector>

namespace {
Ref<PLGameState> theGameState;
// Stands outside the object, so a restart does not begin to count anew and no number comes twice.
std::uint64_t loads = 1;
std::atomic<bool> switchedOff = false;                // outlives every game state: a restart makes a new one
constexpr double LONG_PAUSE = 30;                     // seconds; no change takes so long, so somebody did not end his
}

// One place for each manager, found by its class.
struct PLGameState::Impl {
    // A class may stand here only once, or std::get by type does not compile. A new manager needs
    // a place here and in makeManagers, or its getter returns null.
    std::tuple<Ref<KVDiscountManager>, Ref<PLAnimalManager>, Ref<PLAwardManager>, Ref<PLCustomOfferManager>,
        Ref<PLDailyLoginManager>, Ref<PLDecorationItemSaleManager>, Ref<PLFarmManager>, Ref<PLGiftManager>,
        Ref<PLInventoryManager>, Ref<PLMailBoxManager>, Ref<PLMakerOperationManager>, Ref<PLMakerOutputManager>,
        Ref<PLMessageController>, Ref<PLMoleMineManager>, Ref<PLMultiplierPkgManager>, Ref<PLMysteryBoxManager>,
        Ref<PLNeighborActionManager>, Ref<PLNewsPanelManager>, Ref<PLNpcVisitorManager>, Ref<PLOfferPackManager>,
        Ref<PLOrdersManager>, Ref<PLPeddlerManager>, Ref<PLPetBowlManager>, Ref<PLPetManager>,
        Ref<PLPlayerRankManager>, Ref<PLPopUpManager>, Ref<PLPromptManager>, Ref<PLQuestManager>, Ref<PLRateUsManager>,
        Ref<PLRewardsManager>, Ref<PLRoadSideShopManager>, Ref<PLShopGameStateManager>, Ref<PLSocialQuestManager>,
        Ref<PLSpecialItemsSaleManager>, Ref<PLSpecialOfferManager>, Ref<PLSponsorPayOffersManager>, Ref<PLStarterPackManager>,
        Ref<PLTrainOrdersManager>, Ref<PLTreeRevivalManager>, Ref<PLTutorialManager>, Ref<PLVoucherManager>> managers;
    // The neighbour is made by initializeManagers and is null before it and after
    // resetNeighborGameState.
    Ref<PLUser> user, neighbour;
    Ref<PLUserState> userState;
    Ref<PLGameStateHandler> saver;
    Ref<PLNeighborVisitManager> visit;
    pl_kGameMode mode = kModeOwnFarm;
    std::optional<pl_kGameMode> leaving;              // the mode in which the farm was loaded that a switch is about to clear
    int friendIndex = -1, liked = 0, followCount = 0, following = 0, axes = 0, dynamite = 0;
    kGRoadSShopFriend shopFriend = kShopFriendNone;
    kNeighborVisitFrom visitFrom = kVisitFromNowhere;
    std::int64_t gainedXps = 0;
    bool socialPost = false, treeHelp = true;
    bool halfLoaded = false;                          // an own game that could not be read to its end

    // Guards the pauses and nothing else in here.
    mutable std::mutex postingLock;
    // The text is not copied: the pointer is kept and handed out by getPostingObstacle, so a
    // reason has to outlive its pause, as a string literal does.
    struct Pause {
        const char* reason;
        // By the monotonic clock, so changing the device's time does not make a pause look long.
        double begun;
    };
    // A list and not a flag, since changes overlap: with two of them running, saving goes on only
    // after both have ended.
    std::vector<Pause> pauses;                        // oldest first

    // A plain pointer without a reference of its own; it is null while the place is empty.
    template <class T> T* get() const { return std::get<Ref<T>>(managers); }
    // The fold goes from left to right, so the order of the arguments is the order of making. A
    // manager that is there is put back into its place and keeps its state.
    template <class... T> void make() { ((std::get<Ref<T>>(managers) = get<T>() ? Ref<T>(get<T>()) : makeRef<T>()), ...); }
    // Those that are missing, in an order in which later ones may ask for earlier ones.
    void makeManagers() {
        // All classes of the tuple stand here. Moving one forward may make its constructor ask for
        // a manager that is still null.
        make<PLPetManager, PLFarmManager, PLGiftManager, PLPetBowlManager, PLAwardManager, PLQuestManager, PLPopUpManager, PLPromptManager,
            PLOrdersManager, PLAnimalManager, PLPeddlerManager, PLVoucherManager, PLRateUsManager, PLRewardsManager, PLTutorialManager,
            PLMoleMineManager, PLMailBoxManager, PLInventoryManager, PLNewsPanelManager, PLPlayerRankManager, PLMessageController,
            PLNpcVisitorManager, PLMysteryBoxManager, PLTrainOrdersManager, PLSocialQuestManager, PLTreeRevivalManager,
            PLMakerOutputManager, PLSpecialOfferManager, PLRoadSideShopManager, PLMultiplierPkgManager, PLShopGameStateManager,
            PLMakerOperationManager, PLSpecialItemsSaleManager, PLDecorationItemSaleManager, PLSponsorPayOffersManager,
            PLStarterPackManager, PLOfferPackManager, PLCustomOfferManager, PLDailyLoginManager, KVDiscountManager,
            PLNeighborActionManager>();
    }
    template <class... T> void drop() { (release(std::get<Ref<T>>(managers)), ...); }
    // The scheduler holds its targets: a manager with a timer would live on beside its successor.
    template <class T> static void release(Ref<T>& manager) {
        // The place is emptied first, so whoever asks during the teardown finds null. The local
        // reference keeps the manager alive until the scheduler has let go of it.
        if (const Ref<T> gone = std::exchange(manager, nullptr)) Director::shared()->scheduler()->unscheduleAll(gone.get());
    }
};

PLGameState* PLGameState::sharedGameState(bool create) {
    // Made in two steps. If the constructor made the managers, theGameState would still be null
    // when one of them asks for it, and a second game state would be begun.
    if (!theGameState && create) {
        theGameState = makeRef<PLGameState>();
        theGameState->create();                             // managers may ask for the game state while they are made
    }
    return theGameState;
}

void PLGameState::releaseShared() { theGameState = nullptr; }
PLGameState::PLGameState() : impl_(std::make_unique<Impl>()) {}

// The saver is counted by reference and may be held elsewhere, so its work is stopped here and not
// left to its destructor. After releaseManagers it is null already.
PLGameState::~PLGameState() {
    if (impl_->saver) impl_->saver->stopPostMechanism();
}

// The records come before the managers, which may read them while they are made, and the event
// managers come last, when every place is filled.
void PLGameState::create() {
    impl_->user = makeRef<PLUser>();
    impl_->userState = makeRef<PLUserState>();
    impl_->saver = makeRef<PLGameStateHandler>();
    impl_->makeManagers();
    PLEventManagerContainer::getSharedEventManagerContainer(true)->initializeEventManager();
}

// The getters down to the neighbour action manager only look and never make anything. Their
// pointers should not be kept across a load: a reset drops many managers, and initializeManagers
// then puts new objects in their places.
PLPetManager* PLGameState::getPetManager() const { return impl_->get<PLPetManager>(); }
PLFarmManager* PLGameState::getFarmManager() const { return impl_->get<PLFarmManager>(); }
PLGiftManager* PLGameState::getGiftManager() const { return impl_->get<PLGiftManager>(); }
PLPetBowlManager* PLGameState::getPetBowlManager() const { return impl_->get<PLPetBowlManager>(); }
PLAwardManager* PLGameState::getAwardManager() const { return impl_->get<PLAwardManager>(); }
PLQuestManager* PLGameState::getQuestManager() const { return impl_->get<PLQuestManager>(); }
PLPopUpManager* PLGameState::getPopUpManager() const { return impl_->get<PLPopUpManager>(); }
PLPromptManager* PLGameState::getPromptManager() const { return impl_->get<PLPromptManager>(); }
PLOrdersManager* PLGameState::getOrdersManager() const { return impl_->get<PLOrdersManager>(); }
PLAnimalManager* PLGameState::getAnimalManager() const { return impl_->get<PLAnimalManager>(); }
PLPeddlerManager* PLGameState::getPeddlerManager() const { return impl_->get<PLPeddlerManager>(); }
PLVoucherManager* PLGameState::getVoucherManager() const { return impl_->get<PLVoucherManager>(); }
PLRateUsManager* PLGameState::getRateUsManager() const { return impl_->get<PLRateUsManager>(); }
PLRewardsManager* PLGameState::getRewardsManager() const { return impl_->get<PLRewardsManager>(); }
PLTutorialManager* PLGameState::getTutorialManager() const { return impl_->get<PLTutorialManager>(); }
PLMoleMineManager* PLGameState::getMoleMineManager() const { return impl_->get<PLMoleMineManager>(); }
// Despite its name it returns the mail box manager; there is no other for the newspaper in the
// tuple.
PLMailBoxManager* PLGameState::getNewsPaperManager() const { return impl_->get<PLMailBoxManager>(); }
PLInventoryManager* PLGameState::getInventoryManager() const { return impl_->get<PLInventoryManager>(); }
PLNewsPanelManager* PLGameState::getNewsPanelmanager() const { return impl_->get<PLNewsPanelManager>(); }
PLPlayerRankManager* PLGameState::getPlayerRankManager() const { return impl_->get<PLPlayerRankManager>(); }
PLMessageController* PLGameState::getMessageController() const { return impl_->get<PLMessageController>(); }
PLNpcVisitorManager* PLGameState::getNPCVisitorManager() const { return impl_->get<PLNpcVisitorManager>(); }
PLMysteryBoxManager* PLGameState::getMysteryBoxManager() const { return impl_->get<PLMysteryBoxManager>(); }
PLTrainOrdersManager* PLGameState::getTrainOrdersManager() const { return impl_->get<PLTrainOrdersManager>(); }
PLSocialQuestManager* PLGameState::getSocialQuestManager() const { return impl_->get<PLSocialQuestManager>(); }
PLTreeRevivalManager* PLGameState::getTreeRevivalManager() const { return impl_->get<PLTreeRevivalManager>(); }
PLMakerOutputManager* PLGameState::getMakerOutputManager() const { return impl_->get<PLMakerOutputManager>(); }
PLSpecialOfferManager* PLGameState::getSpecialOfferManager() const { return impl_->get<PLSpecialOfferManager>(); }
PLRoadSideShopManager* PLGameState::getRoadsideShopMananger() const { return impl_->get<PLRoadSideShopManager>(); }
PLMultiplierPkgManager* PLGameState::getMuliplicationOfferManager() const { return impl_->get<PLMultiplierPkgManager>(); }
PLShopGameStateManager* PLGameState::getShopStateManager() const { return impl_->get<PLShopGameStateManager>(); }
PLMakerOperationManager* PLGameState::getMakerOperationManager() const { return impl_->get<PLMakerOperationManager>(); }
PLSpecialItemsSaleManager* PLGameState::getSpecialItemsSaleManager() const { return impl_->get<PLSpecialItemsSaleManager>(); }
PLDecorationItemSaleManager* PLGameState::getDecorationItemSaleManager() const { return impl_->get<PLDecorationItemSaleManager>(); }
PLSponsorPayOffersManager* PLGameState::getSponsorPayManager() const { return impl_->get<PLSponsorPayOffersManager>(); }
PLStarterPackManager* PLGameState::getStarterPackManager() const { return impl_->get<PLStarterPackManager>(); }
PLOfferPackManager* PLGameState::getOfferPackManager() const { return impl_->get<PLOfferPackManager>(); }
PLCustomOfferManager* PLGameState::getCustomOfferManager() const { return impl_->get<PLCustomOfferManager>(); }
PLDailyLoginManager* PLGameState::getDailyLoginManager() const { return impl_->get<PLDailyLoginManager>(); }
KVDiscountManager* PLGameState::getKVDiscountManager() const { return impl_->get<KVDiscountManager>(); }
// All four are dropped by resetGameState, so between it and initializeManagers this array holds
// nulls. Whoever goes through it without asking has to come after that.
std::array<PLPackManager*, 4> PLGameState::getPackManagers() const {
    return {getStarterPackManager(), getKVDiscountManager(), getOfferPackManager(), getMuliplicationOfferManager()};
}
PLNeighborActionManager* PLGameState::getNeighborActionManager() const { return impl_->get<PLNeighborActionManager>(); }

// Records

PLUser* PLGameState::getUser() const { return impl_->user; }
PLUserState* PLGameState::getUserStats() const { return impl_->userState; }
PLUser* PLGameState::getNeighborUser() const { return impl_->neighbour; }

PLGameStateHandler* PLGameState::getGameStateHandler() {
    // Makes a saver if there is none, even after releaseManagers. The methods that only start,
    // stop or reset it look at the member itself, so as not to bring one to life.
    if (!impl_->saver) impl_->saver = makeRef<PLGameStateHandler>();
    return impl_->saver;
}

PLNeighborVisitManager* PLGameState::getNeighborManager() {
    // Made at the first visit that needs it. A reset looks at the member directly, for without a
    // visit there is nothing to clear.
    if (!impl_->visit) impl_->visit = makeRef<PLNeighborVisitManager>();
    return impl_->visit;
}

// Builds an id from the user's own id and a counter in his record: for user "ab" with the counter
// at 7 it gives "ab_7" and leaves 8. With `neighbour` the neighbour's id and counter are used.
// Each call uses up a number, and without a user the result is empty.
std::string PLGameState::getClientId(bool neighbour) {
    PLUser* user = neighbour ? impl_->neighbour : impl_->user;
    if (!user) return "";
    const int number = user->getObjectMaxId();
    // The largest int is still given out, and then the count begins again at 1, since adding to it
    // would overflow.
    user->setObjectMaxId(number < std::numeric_limits<int>::max() ? number + 1 : 1);
    return user->getUserId() + "_" + std::to_string(number);
}

// The visit

pl_kGameMode PLGameState::getGameMode() const { return impl_->mode; }
// While a switch is under way this differs from getGameMode: it tells which farm the things in
// memory came from, not where the game is heading.
pl_kGameMode PLGameState::getLoadedMode() const { return impl_->leaving.value_or(impl_->mode); }

// Sets the mode for good: with `leaving` cleared, both getters agree again.
void PLGameState::setGameMode(pl_kGameMode mode) {
    impl_->mode = mode;
    impl_->leaving.reset();
}

void PLGameState::headFor(pl_kGameMode mode) {
    // Takes the loaded mode, not the present one. Heading from kModeOwnFarm for one mode and then
    // for another still leaves kModeOwnFarm here, as nothing was loaded in between.
    impl_->leaving = getLoadedMode();
    impl_->mode = mode;
}

int PLGameState::getFriendNeighborIndex() const { return impl_->friendIndex; }
void PLGameState::setFriendNeighborIndex(int index) { impl_->friendIndex = index; }
kGRoadSShopFriend PLGameState::getRSSFriendSelectedIndex() const { return impl_->shopFriend; }
void PLGameState::setRSSFriendSelectedIndex(kGRoadSShopFriend index) { impl_->shopFriend = index; }
kNeighborVisitFrom PLGameState::getNeighborVisitFrom() const { return impl_->visitFrom; }
void PLGameState::setNeighborVisitFrom(kNeighborVisitFrom from) { impl_->visitFrom = from; }
int PLGameState::getIsLiked() const { return impl_->liked; }
int PLGameState::getFollowCount() const { return impl_->followCount; }
int PLGameState::getIsFollowing() const { return impl_->following; }
void PLGameState::setIsFollowing(int following) { impl_->following = following; }
std::int64_t PLGameState::getUserGainXpsOnNeighbour() const { return impl_->gainedXps; }
void PLGameState::setUserGainXpsOnNeighbour(std::int64_t xps) { impl_->gainedXps = xps; }
bool PLGameState::getSocialPostInProgress() const { return impl_->socialPost; }
void PLGameState::setSocialPostInProgress(bool inProgress) { impl_->socialPost = inProgress; }
bool PLGameState::getTreeHelpNotificationFlag() const { return impl_->treeHelp; }
void PLGameState::setTreeHelpNotificationFlag(bool show) { impl_->treeHelp = show; }
int PLGameState::getConsumedAxeCount() const { return impl_->axes; }
// A negative count becomes 0. Both this and the dynamite are set back when another farm is loaded.
void PLGameState::setConsumedAxeCount(int count) { impl_->axes = std::max(0, count); }
int PLGameState::getConsumedDynamiteCount() const { return impl_->dynamite; }
void PLGameState::setConsumedDynamiteCount(int count) { impl_->dynamite = std::max(0, count); }

// Kept in the settings and not in the object, so it outlives a restart in the midst of a visit. It
// is 0 if none was stored, and PLDeviceOwner sets it to 0 for another player.
int PLGameState::getUserLevelBeforeVisitNeighbour() const { return WTUserDefaults::sharedInstance()->getIntForKey("preNeighborLevel", 0); }

void PLGameState::setUserLevelBeforeVisitNeighbour(int level) {
    WTUserDefaults::sharedInstance()->setKeyValue("preNeighborLevel", level);
    WTUserDefaults::sharedInstance()->persist();
}

void PLGameState::setNeighbourInfo(int liked, int followCount, int following) {
    impl_->liked = liked;
    impl_->followCount = followCount;
    impl_->following = following;
}

// Saving

void PLGameState::stopPosting(const char* reason) {
    // What is saved when the app is closed before the change is complete.
    if (PLDeltaManager* recorder = isPostingDisabled() ? nullptr : PLDeltaManager::sharedDeltaManager(false)) recorder->keepWholeState();
    // The lock is taken only after the recorder has kept its state, so the recorder never works
    // while it is held. The pause is noted after that too, since the kept state has to be the one
    // before the change.
    const std::lock_guard guard(impl_->postingLock);
    impl_->pauses.push_back({reason, Clock::monotonic()});
}

// Changes may end in another order than they began. Without its own reason a call still ends one of them.
void PLGameState::resumePosting(const char* reason) {
    const std::lock_guard guard(impl_->postingLock);
    // A change that began before voidPauses may end after it; its pause is gone, and there is
    // nothing to do.
    if (impl_->pauses.empty()) return;
    // Searched from the newest to the oldest and compared by text, so equal reasons from different
    // places match. Of several with the same reason the newest ends first.
    const auto found = std::find_if(impl_->pauses.rbegin(), impl_->pauses.rend(),
                                    [reason](const Impl::Pause& pause) { return std::string_view(pause.reason) == reason; });
    // The base of a reverse iterator points one behind its element, hence the -1. With the pauses
    // a, b, a, a call for "a" ends the third. A call for "c" finds nothing and also ends the last
    // one.
    const auto ended = found == impl_->pauses.rend() ? impl_->pauses.end() - 1 : found.base() - 1;
    // Measured before the erase, after which `ended` no longer points to the pause. The warning
    // comes only when the pause ends, not while it still runs.
    if (const double lasted = Clock::monotonic() - ended->begun; lasted > LONG_PAUSE)
        WTLog::warn("nothing was saved for %.0f seconds: %s", lasted, ended->reason);
    impl_->pauses.erase(ended);
}

const char* PLGameState::getPostingObstacle() const {
    // The switch goes before the pauses and needs no lock, being atomic.
    if (switchedOff) return "a restored game waits for the next start";
    const std::lock_guard guard(impl_->postingLock);
    // Names the oldest pause, the one that has held up saving the longest. Null means that nothing
    // stands in the way.
    return impl_->pauses.empty() ? nullptr : impl_->pauses.front().reason;
}

// Works for the whole process and is no pause: neither resumePosting nor voidPauses lifts it, only
// a call with false.
void PLGameState::setPostingDisabled(bool disabled) { switchedOff = disabled; }
bool PLGameState::isSavingSwitchedOff() { return switchedOff; }

// Differs after every voidPauses, so a number noted earlier shows whether the pauses were voided
// since.
std::uint64_t PLGameState::currentLoad() { return loads; }

// Ends all pauses at once, without the warning for long ones, since the changes behind them may
// never report their end. The count rises with it; the switch stays as it is.
void PLGameState::voidPauses() {
    const std::lock_guard guard(impl_->postingLock);
    impl_->pauses.clear();
    ++loads;
}

void PLGameState::startPostMechanism() { if (impl_->saver) impl_->saver->startPostMechanism(); }
void PLGameState::stopPostMechanism() { if (impl_->saver) impl_->saver->stopPostMechanism(); }
// Without a saver the status is 0.
int PLGameState::getPostDataStatus() { return impl_->saver ? impl_->saver->getPostDataStatus() : 0; }

// Loading and leaving

void PLGameState::initializeManagers() {
    // A neighbour who is there stays, with what was read into him. For an empty one
    // resetNeighborGameState has to be called first.
    if (!impl_->neighbour) impl_->neighbour = makeRef<PLUser>();
    impl_->makeManagers();
}

// Another own game is tried after one that could not be read to its end: what came of that one must not stand
// beside it a second time.
void PLGameState::setHalfLoaded(bool halfLoaded) {
    // Only the step from true to false drops anything: after a load that went through, false
    // follows false and the managers stay. The dropped places remain null until initializeManagers
    // is called.
    if (impl_->halfLoaded && !halfLoaded)
        impl_->drop<PLPetManager, PLPetBowlManager, PLFarmManager, PLOrdersManager, PLAnimalManager,
            PLMakerOutputManager, PLMakerOperationManager, PLInventoryManager, PLQuestManager, PLNpcVisitorManager,
            PLPeddlerManager, PLAwardManager, PLTrainOrdersManager, PLVoucherManager, PLGiftManager,
            PLTreeRevivalManager, PLSpecialOfferManager, PLSpecialItemsSaleManager, PLStarterPackManager, PLOfferPackManager,
            PLMultiplierPkgManager, KVDiscountManager, PLMysteryBoxManager>();
    impl_->halfLoaded = halfLoaded;
}

bool PLGameState::resetNeighborGameState() {
    // From here on getNeighborUser gives null and getClientId an empty text for the neighbour,
    // until initializeManagers makes a new one. The result is always true.
    impl_->neighbour = nullptr;
    return true;
}

// Shared by the reset and the final teardown. Both managers may have been dropped already, so each
// is asked for first.
void PLGameState::unscheduleResetGameSelectors() {
    if (PLQuestManager* quests = getQuestManager()) quests->unscheduleAllSchedulers();
    if (PLSpecialItemsSaleManager* sales = getSpecialItemsSaleManager()) sales->unscheduleAllSchedulers();
}

// Before another farm is loaded: what belongs to the farm on the screen goes, the player stays.
bool PLGameState::resetGameState() {
    // Comes first, while the managers of the old farm are still in their places; further down many
    // of them are null.
    PLUIPllowPatch::finishHarvests(false);
    // The image manager is a shared object that is not dropped here, so it would go on holding the
    // delegates of the old farm.
    PLProfileImageManager::getSharedInstance(true)->removeAllDelegates();
    impl_->axes = impl_->dynamite = 0;
    PLDeltaManager::sharedDeltaManager(true)->resetDeltaManager();
    // The visit itself stays, as does the saver below; only their marks from the old farm are
    // cleared.
    if (impl_->visit) impl_->visit->setUserStateChangedAtNeighbour(false);
    if (impl_->saver) impl_->saver->resetForcePostInProressFlag();
    // Has to come before the drop, after which the getters return null and nothing would be
    // stopped by it.
    unscheduleResetGameSelectors();
    // The farm, inventory, orders, award, voucher and mystery box managers are not in this list
    // and keep their objects through a change of farm. After a half-read game setHalfLoaded drops
    // these too.
    impl_->drop<PLPetManager, PLPetBowlManager, PLGiftManager, PLQuestManager, PLPopUpManager,
        PLAnimalManager, PLPeddlerManager, PLRateUsManager, PLMoleMineManager, PLTutorialManager,
        PLNewsPanelManager, PLMailBoxManager, PLTrainOrdersManager, PLNpcVisitorManager, PLMakerOutputManager,
        PLTreeRevivalManager, PLRoadSideShopManager, PLSpecialOfferManager, PLMakerOperationManager, PLMultiplierPkgManager,
        PLSpecialItemsSaleManager, PLDecorationItemSaleManager, PLSponsorPayOffersManager, PLStarterPackManager, PLOfferPackManager,
        KVDiscountManager>();
    if (PLMainController* controller = PLMainController::getMainController()) {
        // The timers end before the controller is flushed, so none of them comes due on an emptied
        // one.
        controller->unscheduleEventSchedulers();
        controller->flushMainController();
    }
    // Up to this line getLoadedMode answers with the old farm's mode, and from here on with the
    // one that headFor set.
    impl_->leaving.reset();                           // whatever ended above still belonged to the old farm
    return true;
}

// Only stops what runs by itself and drops nothing, so it needs the managers and the visit still
// in place. Saving stops first.
void PLGameState::unscheduleSelectors() {
    stopPostMechanism();
    if (impl_->visit) impl_->visit->unschedualAllSelectors();
    if (PLMysteryBoxManager* boxes = getMysteryBoxManager()) boxes->unscheduleAllSchedulers();
    unscheduleResetGameSelectors();
    if (PLRewardsManager* rewards = getRewardsManager()) rewards->unschedualAllSelectors();
    PLProfileImageManager::getSharedInstance(true)->removeAllDelegates();
}

// The managers go with the object; whoever still holds it finds it empty.
void PLGameState::releaseManagers() {
    // The line below may give up the last reference, and without this one the object would be
    // destroyed while it still clears its members.
    const Ref<PLGameState> self(this);
    // Only if it is this object: a successor that already stands there is left alone. From here on
    // sharedGameState(false) gives null, so a manager that asks while it is released does not
    // reach the half-emptied state.
    if (theGameState.get() == this) theGameState = nullptr;
    // Goes through the whole tuple, so a newly added manager is covered without a change here.
    std::apply([](auto&... manager) { (Impl::release(manager), ...); }, impl_->managers);
    impl_->user = impl_->neighbour = nullptr;
    impl_->userState = nullptr;
    impl_->saver = nullptr;
    impl_->visit = nullptr;
}

void PLGameState::flushGameState() {
    // releaseManagers lets go of the shared reference; this one keeps the object until the last
    // line is done.
    const Ref<PLGameState> self(this);
    // Called for its effect: it renews the player's records in the document, which has to happen
    // before releaseManagers lets them go. The snapshot it returns belongs to the caller and is
    // released at once by adopt.
    Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());      // the records go, what they say stays
    // Before releaseManagers, for afterwards there is no saver, visit or manager left through
    // which anything could be stopped.
    unscheduleSelectors();
    PLHelpRequestQueue::releaseShared();
    releaseManagers();
    PLGameRestartManager::getSharedInstance(true)->resetGameRestartCounter();
}
