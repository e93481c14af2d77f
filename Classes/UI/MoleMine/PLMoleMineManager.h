// The rules of the mole mine beside the farm: dynamite in, a wait, rewards out, one at a tap. The record belongs to the
// farm that is shown; its view is PLUIMoleMine.
#pragma once

#include "PLAfterGift.h"
#include "PLMoleMineModel.h"

class PLUIMoleMine;
class WTMap;

class PLMoleMineManager : public WTObject {
public:
    PLMoleMineManager();
    ~PLMoleMineManager() override;
    void loadModelFromServer(WTMap* mine);
    void loadMoleMine();                              // onto the map
    void addMoleMineToGrid();
    void unlockMoleMine();                            // the player has reached its level
    PLMoleMineModel* getMineModelObject() const { return model_; }

    // Digging. The rewards are drawn when it starts. False when no dynamite was taken.
    bool startProcessing(const std::string& dynamiteKey, int count);
    void checkRemainingProcessTime();                 // ends the digging, or waits for its end
    void renewAfterPause();                           // its timer stood still while the game was away
    void setMineOperationDone();
    void speedUpCurrentProcess();

    void handleTouchOnMoleMine(Point touch);
    void awardUserWithMineOutputProduct();

    // Rules from the catalogue's constants; -1 where they are silent
    int getMoleMineUnlockLevel() const;
    int getMinDynamiteUseLimit() const;
    int getMaxDynamiteUseLimit() const;
    int getWaitTime(int dynamites) const;
    int speedUpCost(int dynamites) const;
    const WTMap* getOutPutItemsProbMap() const;
    WTMap* getOutPutItemsProbMapR(double& sum) const;  // the caller owns it
    static std::string getMoleMineName();
    static std::string getMoleMineImage() { return "mole_icon.png"; }
    static kGPremiumItemType getCurrencyType() { return kPremiumGems; }

private:
    static PLUIMoleMine* getView();
    void playState();
    bool creditReward(const std::string& key, int count);
    Ref<PLMoleMineModel> model_;
    PLAfterGift lastFind_;
};
