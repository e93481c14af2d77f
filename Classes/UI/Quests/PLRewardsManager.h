// The awards that the server holds for the player: fetches those newer than the last one, greets him with a popup for
// each when the game starts, and credits it when that closes. The oldest goes first.
#pragma once

#include "WTObject.h"
#include "engine/Geometry.h"

#include <map>
#include <string>

class PLRewardsHandler;
class PLRewardsModel;
class WTArray;

class PLRewardsManager : public WTObject {
public:
    PLRewardsManager();
    ~PLRewardsManager() override;
    void loadRewardsOnce();                           // with the first own farm of this game
    void loadRewardsAgain();                          // there is a connection: if the last question failed
    void sendCallToLoadRewards();
    bool populate(const WTArray* awards);             // null: they could not be fetched
    bool isRewardsCallInProgress() const { return fetching_; }
    PLRewardsModel* getRewardsModelToAward() const;   // the next one, or null

    // Beside other popups of the start they take their place; else they wait until the farm is free.
    void checkAndAddStartUpPopUp(float dt);
    void greetWithAwards();
    void setDisplayStartUpRewards(bool display) { displayAllowed_ = display; }
    void unschedualAllSelectors();

    // From places on the map layer. False when it is not this one's turn, or it was credited before.
    bool awardRewardsToUserForModel(const PLRewardsModel* award, Point itemPoint, Point currencyPoint);
    static bool isDecorationStoreKey(const std::string& key);

private:
    void queueAwards();
    std::map<std::string, Ref<PLRewardsModel>> pending_;
    Ref<PLRewardsHandler> handler_;
    bool fetching_ = false, queued_ = false, displayAllowed_ = false, asked_ = false, failed_ = false;
};
