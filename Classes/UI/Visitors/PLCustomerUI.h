// A customer who walks in from the far end of the road, past the crossing, to the board with the orders. He waits there:
// nothing sends customers yet, and none trades. Relies on a loaded map.
#pragma once

#include "PLCustomerOrderModel.h"
#include "engine/Layer.h"

class Action;
class Sprite;

class PLCustomerUI : public Layer {
public:
    PLCustomerUI();                                   // a picture that stands in for a customer
    PLCustomerUI(PLCustomerOrderModel* order, Point point);
    ~PLCustomerUI() override;

    // The node on the map that carries him; it takes its place among the objects there.
    void setParentNode(Node* node);
    void startCCBAnimation();
    void setAnimationState(const std::string& name);

    // Walking
    float calculateRequiredTime(pl_kCustomerAvatarType avatar, Point target) const;    // seconds
    void moveToTargetPos(Point point);
    void moveToChowkPos();
    void moveToShopPos();
    void onReachedToShopPos() {}

private:
    Action* walk(Point to) const;
    Ref<PLCustomerOrderModel> order_;
    Ref<Sprite> holder_;
    Node* carrier_ = nullptr;                         // borrowed: he is its child
    Point chowk_, shop_, start_;
};
