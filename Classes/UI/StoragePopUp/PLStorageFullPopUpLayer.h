// Says that the barn or the silo is full and leads to its next level.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"
#include "marketingSdksXDelegate.h"

class Label;
class MenuItem;
class Sprite;

class PLStorageFullPopUpLayer : public PLBasePopUp, public MemberAssigner, public SelectorResolver, public marketingSdksXDelegate {
public:
    static PLStorageFullPopUpLayer* create();
    static PLStorageFullPopUpLayer* getInstance(int storageType);
    PLStorageFullPopUpLayer();
    ~PLStorageFullPopUpLayer() override;

    void initViewFor(int storageType);
    void hideOfferWallFeature();                      // no road of the game offers it
    void tickButtonPressed();
    void earnFreeGemPressed();
    void onSponsorPayActivityResponse(kPLSponsorPayRequest request, int result) override;
    void removePopUp() override { removeFromParent(); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    int storageType_ = 1;

    // Bound from the layout
    Ref<Node> background_, bar_;
    Ref<Menu> menu_;
    Ref<Label> title_, description_, earnLabel_, filled_, tickLabel_;
    Ref<MenuItem> tick_, earnButton_;
    Ref<Sprite> picture_, growSign_;
};
