// The station at the farm's upper edge. It shows how far its repair has come, and on a neighbour's farm a sign while
// orders wait there for help. A tap opens the orders; PLTrainOrdersManager passes it on.
#pragma once

#include "AnimationNode.h"
#include "PLLayer.h"
#include "engine/LayoutBinding.h"
#include "engine/Sprite.h"

class PLTrainStationLeaderboard;

class PLTrainStation : public PLLayer, public AnimationNode, public MemberAssigner {
public:
    static PLTrainStation* create();
    static PLTrainStation* getInstance();
    // The farm's, while it has one.
    static PLTrainStation* onMap();
    PLTrainStation();
    ~PLTrainStation() override;

    void updateStationState(int repairStatus);        // kGTrainRepairModeType
    void displayNotificationIcon(bool show);
    bool isMyTouch(Point point) const;
    bool handleSingleTouchEvent(GridPoint cell, Point touch);

    pl_kObjectType getObjectType() const override { return kObjectNone; }
    void resourceNeededCallback(bool, int) override {}
    void registerWithTouchDispatcher() override {}    // taps come through the map alone
    void completedAnimationSequenceNamed(const char*) override {}
    void visit() override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Sprite> image_, sign_;
    Ref<PLTrainStationLeaderboard> leaderboard_;
};
