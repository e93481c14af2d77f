// One of the train's nine orders: a number of one good, what it pays to whoever fills it, and who has.
#pragma once

#include "PLRecord.h"

#include <string>

// Stored numbers.
enum pl_kTrainOrderState : int {
    kTrainOrderOpen = 0,
    kTrainOrderHelpAsked = 1,                         // friends may fill it
    kTrainOrderFilled = 2,                            // only ever read
    kTrainOrderFilledByOwner = 3,
    kTrainOrderFilledByFriend = 4,                    // or by its owner, who had asked for help
    kTrainOrderFilledByFriendFirst = 5,               // before the owner could take his question back
    kTrainOrderExpired = 6,                           // the train left with the question open
};

class PLTrainOrderModel : public PLRecord {
public:
    bool populateModel(const WTMap* map);             // false: an entry is missing; those read before it are kept
    WTMap* getMapR() const override;
    WTMap* getLogMapR() const;

    const std::string& getOrderId() const { return orderId_; }        // its place in the train, "0" to "8"
    void setOrderId(const std::string& id) { orderId_ = id; }
    const std::string& getMetaId() const { return metaId_; }          // the good
    void setMetaId(const std::string& key) { metaId_ = key; }
    int getItemCount() const { return count_; }
    void setItemCount(int count) { count_ = count; }
    pl_kTrainOrderState getOrderState() const { return state_; }
    void setOrderState(pl_kTrainOrderState state) { state_ = state; }
    bool isFilled() const { return state_ >= kTrainOrderFilled && state_ <= kTrainOrderFilledByFriendFirst; }
    const std::string& getUserId() const { return userId_; }          // the farm's owner
    void setUserId(const std::string& id) { userId_ = id; }
    int getTrainSessionNum() const { return session_; }
    void setTrainSessionNum(int session) { session_ = session; }

    int getRewardCoins() const { return rewardCoins_; }
    void setRewardCoins(int coins) { rewardCoins_ = coins; }
    int getRewardXps() const { return rewardXps_; }
    void setRewardXps(int xps) { rewardXps_ = xps; }
    int getRewardTrainPoints() const { return rewardPoints_; }        // for a friend
    void setRewardTrainPoints(int points) { rewardPoints_ = points; }

    const std::string& getHelpingUserId() const { return helperId_; }
    void setHelpingUserId(const std::string& id) { helperId_ = id; }
    const std::string& getHelpingUserName() const { return helperName_; }
    void setHelpingUserName(const std::string& name) { helperName_ = name; }
    const std::string& gethelperFbUid() const { return helperFacebookId_; }
    void setHelperFbUid(const std::string& id) { helperFacebookId_ = id; }

private:
    std::string orderId_, metaId_, userId_, helperId_, helperName_, helperFacebookId_;
    int count_ = 0, session_ = 0, rewardCoins_ = 0, rewardXps_ = 0, rewardPoints_ = 0;
    pl_kTrainOrderState state_ = kTrainOrderOpen;
};
