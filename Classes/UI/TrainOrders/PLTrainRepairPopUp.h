// The old station can be repaired: what that costs, in coins or gems. Paid, the repair begins, and its time runs on the
// map. The popup itself is the layer that the payment answers.
#pragma once

#include "PLLayer.h"
#include "engine/LayoutBinding.h"

class Label;
class MenuItem;
class Sprite;

class PLTrainRepairPopUp : public PLLayer, public MemberAssigner, public SelectorResolver {
public:
    static PLTrainRepairPopUp* create();
    static PLTrainRepairPopUp* getInstance();
    PLTrainRepairPopUp();
    ~PLTrainRepairPopUp() override;

    void updateUIStates();
    void repairButtonPressed();
    void performRepairTask(float dt);
    // The price can be paid, or the popup that offered the missing coins was answered.
    void resourceNeededCallback(bool bought, int gems) override;
    pl_kObjectType getObjectType() const override { return kObjectTrain; }
    void removePopUp() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void unregister();
    void pay(int gems);
    Ref<Node> background_;
    Ref<Menu> menu_;
    Ref<MenuItem> repair_;
    Ref<Label> title_, description_, price_, buttonText_;
    Ref<Sprite> priceIcon_;
};
