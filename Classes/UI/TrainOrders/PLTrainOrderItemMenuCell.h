// One of the nine places of the train in its orders popup: what is to be loaded there, or who has filled it. A tap
// chooses it while it is open.
#pragma once

#include "AnimationNode.h"
#include "PLBubbleAnimationLayer.h"
#include "engine/LayoutBinding.h"

#include <string>

class Label;
class PLTrainOrdersPopUp;
class Sprite;
class Texture;

class PLTrainOrderItemMenuCell : public Node, public AnimationNode, public MemberAssigner, public PLBubbleAnimationLayerTouchDelegates {
public:
    static PLTrainOrderItemMenuCell* create();
    static PLTrainOrderItemMenuCell* getInstance(PLTrainOrdersPopUp* popUp);
    PLTrainOrderItemMenuCell();
    ~PLTrainOrderItemMenuCell() override;

    void setOrderId(const std::string& id);
    void updateImageForMetaKey(const std::string& key);
    void setCount(int count);
    void updateBgTexture(const std::string& picture, bool grey);
    void updateItemTexture(Texture* picture, bool grey);       // null leaves the picture as it is
    void setIsOrderCompleted(bool completed);
    bool getIsOrderCompleted() const { return completed_; }
    void setIsOrderSelected(bool selected);
    void setMenuItemVisible(bool visible) { setVisible(visible); }
    void displayExclaimationMark(bool shown);         // a friend was asked for help
    void playAnimation(const char* name, float tween);
    PLBubbleAnimationLayer* getBubbleAnimationLayer() const { return parent_; }

    void layerTouchEnded(Touch* touch, Event* event) override;
    void completedAnimationSequenceNamed(const char* name) override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    void letTouches();
    void fitPicture(bool grey);
    PLTrainOrdersPopUp* popUp_ = nullptr;             // borrowed: the cell is its child
    std::string id_;
    bool completed_ = false, playing_ = false;

    // Bound from the layout
    Ref<Node> page_, frame_, tick_, mark_;
    Ref<Sprite> item_, background_;
    Ref<Label> count_;
    Ref<PLBubbleAnimationLayer> parent_;
};
