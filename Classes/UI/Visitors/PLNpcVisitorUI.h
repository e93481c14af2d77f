// A visitor on the map: walks in when his time has come, strolls between the places beside the road, and leaves once he
// has what he wanted or was refused. Taps and the popup's answers come here, PLNpcVisitorManager carries them out.
#pragma once

#include "PLNpcVisitorManager.h"
#include "PLWalkCharacterUI.h"

class PLWalkAnimationUI;

class PLNpcVisitorUI : public PLWalkCharacterUI {
public:
    explicit PLNpcVisitorUI(PLNpcVisitorModel* model);
    ~PLNpcVisitorUI() override;
    pl_kObjectType getObjectType() const override { return kObjectNpcVisitor; }
    PLNpcVisitorModel* getVisitor() const { return static_cast<PLNpcVisitorModel*>(getobjectModel()); }
    PLWalkAnimationUI* getWalkAnimation() const { return figure_; }

    // The timer holds the view: whoever lets go of it cancels it first.
    void scheduleNPCArrival();
    void unScheduleNPCArrival();
    void renewAfterPause();

    // On the way
    void displayNPCVisitor(float dt);
    void moveToDestination() override;
    void reachedAtdestination() override;
    void moveToAvailablePosition();
    void comingPathCallback() override;
    void goingPathCallback() override { comingPathCallback(); }
    void characterGoing() override;
    void leavingFarmCallback() override;

    // Trade
    void handleTouch() override;
    bool tradeAccept();                               // false: goods are missing, and the player was offered them
    void tradeDecline();
    void resourceNeededCallback(bool confirmed, int value) override;
    bool keepsItsWord() const override;
    void showAnew() override;                         // what he asks for and pays
    void goVisitorGo(pl_kNPCVisitorsOrderTradeType trade);

private:
    void walk(const char* sequence, float direction);
    void stepAside(bool aside, float seconds);
    void standAtPlace();
    void log(const char* event) const;
    Ref<PLWalkAnimationUI> figure_;
    pl_kNPCVisitorPosition arrival_ = kVisitorWalksIn;
    int agreedCoins_ = 0;                             // what he said that he pays when the player agreed
    bool strolls_ = false, leaving_ = false;
};
