// An award that the server holds for the player: the prize of an event, or a gift of the game's makers. Its time stamp
// tells it from all others and orders them, as a text.
#pragma once

#include "WTObject.h"

#include <string>

class WTArray;
class WTMap;

class PLRewardsModel : public WTObject {
public:
    static constexpr int EVENT_AWARD = 1;

    PLRewardsModel();
    ~PLRewardsModel() override;
    bool populate(const WTMap* award);
    const WTArray* getRewardItems() const { return items_; }            // PLRewardItems
    int getRewardType() const { return type_; }
    const std::string& getTimeStamp() const { return timeStamp_; }
    // In the player's language
    std::string getRewardsMessage() const;            // with his rank, if it names one
    std::string getSenderName() const;
    bool compare(const WTObject* other, bool caseSensitive, bool descending) const override;

private:
    int type_ = 0;
    std::string sender_, timeStamp_;
    Ref<WTMap> senderNames_, parameters_, messages_;
    Ref<WTArray> items_;
};
