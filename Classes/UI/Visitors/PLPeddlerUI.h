// The peddler on the map: walks in, stands at his cell until his time is over or the player has dealt with him, leaves,
// and waits beyond the farm for his next offer. Runs both ways when he brings what was ordered.
#pragma once

#include "PLPeddlerModel.h"
#include "PLWalkCharacterUI.h"

class PLWalkAnimationUI;

enum pl_kPeddlerOrderTradeType : int { kPeddlerPopUpClosed = 0, kPeddlerBought = 1, kPeddlerNoNeed = 2, kPeddlerSpecialOrder = 3 };

class PLPeddlerUI : public PLWalkCharacterUI {
public:
    static constexpr int USUAL_STAY = 7200;           // seconds, when the constants name none
    explicit PLPeddlerUI(PLPeddlerModel* model);
    ~PLPeddlerUI() override;
    pl_kObjectType getObjectType() const override { return kObjectPeddler; }
    PLWalkAnimationUI* getWalkAnimation() const { return figure_; }

    // Timers. They hold the view: whoever lets go of it cancels them first.
    void schedulePeddlerArrival();
    void unSchedulePeddlerArrival();
    void unschedualAllSelectors();
    bool isAway() const;                              // waits for the time to come
    bool isOnHisWay() const { return leaving_ || getNpcVisitorState() == kVisitorWalking; }
    void renewStay();

    // The popups tell here what the player chose.
    void doTradeWithPeddler(pl_kPeddlerOrderTradeType trade, const std::string& item);
    void updatePeddler(bool updateArrival, const std::string& item, bool special);
    void goPeddlerGo(pl_kPeddlerOrderTradeType trade);
    void setIsPeddlerGoing(bool going) { going_ = going; }
    bool getIsPeddlerGoing() const { return going_; }
    void handleTouch() override;
    void resourceNeededCallback(bool confirmed, int value) override;

    // On the way
    void displayPeddler(float dt);
    void startCCBAnimation(pl_kNPCVisitorPosition position);
    void characterComing(float dt) override;
    void characterGoing() override;
    void moveToDestination() override { moveToPlaceIn(PLPeddlerModel::PLACE); }
    void reachedAtdestination() override;
    void leavingFarmCallback() override;
    void peddlerTimeEnd(float dt);

private:
    PLPeddlerModel* offer() const { return static_cast<PLPeddlerModel*>(getobjectModel()); }
    void createPaths();
    void play(const char* walking, const char* running);
    void startStay();
    void face(float direction);
    Ref<PLWalkAnimationUI> figure_;
    pl_kNPCVisitorPosition arrival_ = kVisitorWalksIn;
    bool leaving_ = false, popUpOpen_ = false, stayEnded_ = false;
    bool going_ = false;                              // after a trade
};
