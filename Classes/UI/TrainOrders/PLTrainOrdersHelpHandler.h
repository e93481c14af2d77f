// One request about help with a train. It keeps the order that was filled on a neighbour's farm, and what that cost and
// brought the player, so that a refusal can be made good wherever he is by then.
#pragma once

#include "PLAskHelpHandler.h"

class PLTrainOrderModel;

class PLTrainOrdersHelpHandler : public PLAskHelpHandler {
public:
    PLTrainOrdersHelpHandler(helpRequestTag kind, PLTrainOrderModel* order);           // null: it is about the whole train
    explicit PLTrainOrdersHelpHandler(const WTMap* owed);              // an entry of PLOwedHelp
    ~PLTrainOrdersHelpHandler() override;
    std::string getAskForHelpFunction() const override { return ownPath("request"); }
    std::string getRemoveFromServerFunction() const override { return ownPath("cancel"); }
    std::string getHelpRequestFunction() const override { return ownPath("help"); }
    std::string getDoHelpRequestFunction() const override { return ownPath("help"); }
    std::string getSendGiftRequestFunction() const override { return ownPath("send"); }
    std::string getCancelAllRequestFunction() const override;

    PLTrainOrderModel* getOrder() const { return order_; }
    // Level, XP and gems before and with the fill; the server sends them back as "action_data".
    WTMap* getActionData() const { return action_; }
    void setActionData(WTMap* action) { action_ = action; }
    // Of the order's goods, those that were bought with gems for it
    int getBoughtCount() const { return bought_; }
    void setBoughtCount(int count) { bought_ = count; }
    const std::string& getNeighbourId() const { return farmId_; }

protected:
    Ref<WTMap> makeOwed() const override;

private:
    static std::string ownPath(const char* what);
    Ref<PLTrainOrderModel> order_;
    Ref<WTMap> action_;
    std::string farmId_;                              // whose train it is
    int bought_ = 0;
};
