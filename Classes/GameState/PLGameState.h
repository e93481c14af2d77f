// The root of the running game: owns the player's records, the saver and the manager of every feature.
// Reads nothing from disk itself; a loaded document is handed to it section by section.
#pragma once

#include "PLTypes.h"
#include "engine/Object.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string>

class KVDiscountManager;
class PLAnimalManager;
class PLAwardManager;
class PLCustomOfferManager;
class PLDailyLoginManager;
class PLDecorationItemSaleManager;
class PLFarmManager;
class PLGameStateHandler;
class PLGiftManager;
class PLInventoryManager;
class PLMailBoxManager;
class PLMakerOperationManager;
class PLMakerOutputManager;
class PLMessageController;
class PLMoleMineManager;
class PLMultiplierPkgManager;
class PLMysteryBoxManager;
class PLNeighborActionManager;
class PLNeighborVisitManager;
class PLNewsPanelManager;
class PLNpcVisitorManager;
class PLOfferPackManager;
class PLPackManager;
class PLOrdersManager;
class PLPeddlerManager;
class PLPetBowlManager;
class PLPetManager;
class PLPlayerRankManager;
class PLPopUpManager;
class PLPromptManager;
class PLQuestManager;
class PLRateUsManager;
class PLRewardsManager;
class PLRoadSideShopManager;
class PLShopGameStateManager;
class PLSocialQuestManager;
class PLSpecialItemsSaleManager;
class PLSpecialOfferManager;
class PLSponsorPayOffersManager;
class PLStarterPackManager;
class PLTrainOrdersManager;
class PLTreeRevivalManager;
class PLTutorialManager;
class PLUser;
class PLUserState;
class PLVoucherManager;
class WTMap;

class PLGameState : public Object {
public:
    static PLGameState* sharedGameState(bool create);
    static void releaseShared();
    PLGameState();
    ~PLGameState() override;

    // Creates what a reset released; run at the start of every load.
    void initializeManagers();
    bool loadGameStateFromServer(WTMap* document);

    // The next client id of the own player, or of the neighbour.
    std::string getClientId(bool neighbour);

    PLUser* getUser() const;
    PLUserState* getUserStats() const;
    PLUser* getNeighborUser() const;
    PLGameStateHandler* getGameStateHandler();
    PLNeighborVisitManager* getNeighborManager();

    PLPetManager* getPetManager() const;
    PLFarmManager* getFarmManager() const;
    PLGiftManager* getGiftManager() const;
    PLPetBowlManager* getPetBowlManager() const;
    PLAwardManager* getAwardManager() const;
    PLQuestManager* getQuestManager() const;
    PLPopUpManager* getPopUpManager() const;
    PLPromptManager* getPromptManager() const;
    PLOrdersManager* getOrdersManager() const;
    PLAnimalManager* getAnimalManager() const;
    PLPeddlerManager* getPeddlerManager() const;
    PLVoucherManager* getVoucherManager() const;
    PLRateUsManager* getRateUsManager() const;
    PLRewardsManager* getRewardsManager() const;
    PLTutorialManager* getTutorialManager() const;
    PLMoleMineManager* getMoleMineManager() const;
    PLMailBoxManager* getNewsPaperManager() const;
    PLInventoryManager* getInventoryManager() const;
    PLNewsPanelManager* getNewsPanelmanager() const;
    PLPlayerRankManager* getPlayerRankManager() const;
    PLMessageController* getMessageController() const;
    PLNpcVisitorManager* getNPCVisitorManager() const;
    PLMysteryBoxManager* getMysteryBoxManager() const;
    PLTrainOrdersManager* getTrainOrdersManager() const;
    PLSocialQuestManager* getSocialQuestManager() const;
    PLTreeRevivalManager* getTreeRevivalManager() const;
    PLMakerOutputManager* getMakerOutputManager() const;
    PLSpecialOfferManager* getSpecialOfferManager() const;
    PLRoadSideShopManager* getRoadsideShopMananger() const;
    PLMultiplierPkgManager* getMuliplicationOfferManager() const;
    PLShopGameStateManager* getShopStateManager() const;
    PLMakerOperationManager* getMakerOperationManager() const;
    PLSpecialItemsSaleManager* getSpecialItemsSaleManager() const;
    PLDecorationItemSaleManager* getDecorationItemSaleManager() const;
    PLSponsorPayOffersManager* getSponsorPayManager() const;
    PLStarterPackManager* getStarterPackManager() const;
    PLOfferPackManager* getOfferPackManager() const;
    PLCustomOfferManager* getCustomOfferManager() const;
    PLDailyLoginManager* getDailyLoginManager() const;
    KVDiscountManager* getKVDiscountManager() const;
    std::array<PLPackManager*, 4> getPackManagers() const;        // all that sell a pack for a time
    PLNeighborActionManager* getNeighborActionManager() const;

    // The visit
    pl_kGameMode getGameMode() const;                // where the player is heading
    pl_kGameMode getLoadedMode() const;              // whose farm is loaded: ask isVisiting() and isAtHome() of Game.h
    void setGameMode(pl_kGameMode mode);             // he is there, or stays
    void headFor(pl_kGameMode mode);                 // the present farm stays loaded until resetGameState
    int getFriendNeighborIndex() const;
    void setFriendNeighborIndex(int index);
    kGRoadSShopFriend getRSSFriendSelectedIndex() const;
    void setRSSFriendSelectedIndex(kGRoadSShopFriend index);
    kNeighborVisitFrom getNeighborVisitFrom() const;
    void setNeighborVisitFrom(kNeighborVisitFrom from);
    int getIsLiked() const;
    int getFollowCount() const;
    int getIsFollowing() const;                      // 2 for a bot
    void setIsFollowing(int following);
    std::int64_t getUserGainXpsOnNeighbour() const;
    void setUserGainXpsOnNeighbour(std::int64_t xps);
    int getUserLevelBeforeVisitNeighbour() const;    // a stored setting
    void setUserLevelBeforeVisitNeighbour(int level);
    bool getSocialPostInProgress() const;
    void setSocialPostInProgress(bool inProgress);
    bool getTreeHelpNotificationFlag() const;
    void setTreeHelpNotificationFlag(bool show);
    // Tools reserved by running animations, or used on a neighbour's farm; never negative.
    int getConsumedAxeCount() const;
    void setConsumedAxeCount(int count);
    int getConsumedDynamiteCount() const;
    void setConsumedDynamiteCount(int count);

    // Saving. Steps that belong together keep the saver out: use a PLSavePause, which ends by itself. The reason is
    // for the log, "not saved: a field is being carried", and must last, as a literal does.
    static constexpr const char* A_CHANGE = "a change is under way";
    void stopPosting(const char* reason = A_CHANGE);
    void resumePosting(const char* reason = A_CHANGE);
    // Counts the loads of the process; each one voids the pauses before it.
    static std::uint64_t currentLoad();
    // What keeps the game from being written and posted now; null: nothing. The one question for saves and posts.
    const char* getPostingObstacle() const;
    bool isPostingDisabled() const { return getPostingObstacle(); }
    // Until the process ends, whatever game it still loads: another game waits on disk for the next start.
    static void setPostingDisabled(bool disabled);
    static bool isSavingSwitchedOff();               // by the line above, not by a change that is under way
    void startPostMechanism();
    void stopPostMechanism();
    int getPostDataStatus();
    void saveDefaultState() {}

    // Leaving
    bool resetNeighborGameState();
    bool resetGameState();
    void unscheduleSelectors();
    void unscheduleResetGameSelectors();
    void releaseManagers();
    void flushGameState();

private:
    void create();
    bool loadSections(const WTMap* data);
    bool loadNeighbour(const WTMap* data);
    bool loadPlayer(const WTMap* data);
    bool loadHome(const WTMap* data);
    void voidPauses();
    void setHalfLoaded(bool halfLoaded);
    void setNeighbourInfo(int liked, int followCount, int following);
    struct Impl;
    std::unique_ptr<Impl> impl_;
};
