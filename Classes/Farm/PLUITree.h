// A fruit tree on the map: grows, is harvested, withers, and is then felled or revived with a friend's help. Its stage
// follows from the time at which the growth began. PLUITreeRevival.cpp holds the help.
#pragma once

#include "MunerisWrapperDelegate.h"
#include "PLAnimationLayer.h"
#include "PLSocialManagerDelegate.h"
#include "PLToolClaim.h"
#include "PLUIObject.h"
#include "VXNSocialWrapperDelegate.h"

class PLHelpModel;
class PLPolygon;
class PLTreeRevivalNotifier;
class PLTreeUI;
class PLTrees;

class PLUITree : public PLUIObject, public PLAnimationLayerDelegate, public PLSocialManagerDelegate,
                 public MunerisWrapperDelegate, public VXNSocialWrapperDelegate {
public:
    enum State { STANDING = 1, BEING_CHOPPED = 3 };
    PLUITree(PLObject* model, Point position);
    ~PLUITree() override;
    int getCurrentState() const { return currentState_; }
    const PLPolygon* getPolygonShap() const { return outline_; }      // null: nothing to hit

    // The basket, the tool, or a request for help. A pl_kOperationResult.
    int handleCollisionOnObject(const std::string& key);
    void resourceNeededCallback(bool done, int value) override;
    bool handelClickOnObject() override;
    void speedUpCurrentProcess() override;
    std::string populateLogInfoAngReturnBuyingEventKey(WTMap* info) override;

    // Look
    void replaceImagewithCCbi(bool newlyPlaced) override;
    // Shows the stage; `schedule` also waits for the next one.
    void displayTree(bool schedule);
    void unscheduleSelectors();
    void adjustPolyShapes() override { genratePolygon(); }
    void applyBubbleEffect() override;
    void completedAnimation(const std::string& name) override;
    void finishRemoval() override { chopped(); }
    void cleanup() override;

    // Help: the bubble over a withered tree
    bool doNeedHelpFromNeighbor() const;
    bool hasBubbleAt(Point point) const override;
    void updateHelpNotificationIConByScheduler(int helpType, bool deferred);
    void onFacebookConnectSuccess() override;
    void onFacebookConnectFailed() override;
    void munerisProcessStarted() override;
    void socialProcessStarted() override {}
    void socialProcessEnded() override {}

private:
    PLTrees* tree() const;
    std::string getAnimationState() const;
    bool looksWithered() const;
    void createTreeAnimation();
    void displayWeitheredImage();
    void play(const std::string& sequence);
    void cropTimer() { displayTree(true); }
    void genratePolygon();
    bool collectFruits();
    bool removeWitheredTree();
    void chopped();

    PLHelpModel* getHelpRequest() const;              // null: nobody was asked
    void askForHelp();
    void waterForNeighbor();
    void updateRevivalStatusOnClick();
    void updateHelpNotificationICon();
    void removeHelpBubble();
    void postMessageOnFacebookWall();

    Ref<PLTreeUI> treeNode_;                          // null while the withered picture shows
    Ref<PLPolygon> outline_;
    Ref<PLTreeRevivalNotifier> helpBubble_;
    PLToolClaim tool_;
    std::string folder_;
    State currentState_ = STANDING;
    int helpType_ = 0;
    bool messagePending_ = false;                     // the player did it himself: say what happened
};
