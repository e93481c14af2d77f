// The event's tent beside the road: shows what is on, opens the event's popup and, by the board beside it, the ranks. It
// stands beyond the farm's grid, in the view of a featured item.
#pragma once

#include "AnimationNode.h"
#include "PLTypes.h"
#include "engine/LayoutBinding.h"
#include "engine/Node.h"

#include <string>

class Menu;
class MenuItem;
class PLEventLeaderboard;
class Sprite;

class PLEventBoard : public Node, public AnimationNode, public MemberAssigner, public SelectorResolver {
public:
    static PLEventBoard* create();
    static PLEventBoard* getInstance(const std::string& unused);
    PLEventBoard();
    ~PLEventBoard() override;
    pl_kObjectType getObjectType() const { return kObjectEventBoard; }

    void setEventAd(const std::string& picture);      // "": the layout's own
    void hideEventAd();
    void refreshAdOnBoard();
    void setEventTrophy(bool show);
    void setPositionByGridPoint(GridPoint cell);

    bool handleSingleTouchEvent(GridPoint cell, Point touch);
    void pressAt(Point touch);                        // on what its buttons do not cover
    void menuPressed();
    void leaderBoardPressed();
    void completedAnimationSequenceNamed(const char*) override {}

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void press(bool ranks);
    void applyBubbleEffectForEventBoard();
    void applyBubbleEffectForLeaderBoard();
    void openEvent();
    void openRanks();
    Ref<PLEventLeaderboard> ranks_;
    bool busy_ = false;
    Ref<Node> main_, star_;
    Ref<Menu> eventMenu_, ranksMenu_;
    Ref<MenuItem> eventItem_, ranksItem_, eventBaseItem_;
    Ref<Sprite> ad_, trophy_, picture_;
};
