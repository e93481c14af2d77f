// A paper in the orders popup: what the order at one place of the board pays, or how long the next one there lets
// itself be waited for. A tap chooses it.
#pragma once

#include "AnimationNode.h"
#include "PLBubbleAnimationLayer.h"
#include "engine/LayoutBinding.h"

#include <cstdint>

class Label;

class PLOrderItemMenuCell : public Node, public AnimationNode, public MemberAssigner, public PLBubbleAnimationLayerTouchDelegates {
public:
    static PLOrderItemMenuCell* create();
    static PLOrderItemMenuCell* getInstance();
    PLOrderItemMenuCell();
    ~PLOrderItemMenuCell() override;

    void setIsOrderSelected(bool selected, bool isNew);        // a new order drops in
    void setCoinsCount(int coins);
    void setXPsCount(int xps);
    void setIsOrderCompleted(bool completed);
    bool getIsDeleted() const { return deleted_; }
    void deleteOrder();                               // the next one is waited for
    void startOrder();                                // it is here
    void startTimer(std::int64_t end);

    void layerTouchEnded(Touch* touch, Event* event) override;
    void completedAnimationSequenceNamed(const char* name) override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    void showWaiting(bool waiting);
    void updateTimer();
    void play(const char* sequence);
    std::int64_t end_ = 0;
    bool deleted_ = false, animating_ = false;
    Point coinsPlace_;                                // of the price, when no event pays more
    float coinsSize_ = 0;

    // Bound from the layout
    Ref<Node> page_, coinIcon_, strikeThrough_, xpIcon_, disabled_, frame_, tick_;
    Ref<Label> coins_, discountedCoins_, xps_, timeLeft_;
    Ref<PLBubbleAnimationLayer> parent_;
};
