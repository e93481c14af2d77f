// The newspaper's offer of the day, large: how much of what, the price before and now, and the time left. It sells it.
#pragma once

#include "PLBasePopUp.h"
#include "PLShownSum.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;
class MenuItem;
class PLItemSaleModel;
class PLNewsPaperLayer;
class Sprite;

class PLItemSaleConfirmPopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLItemSaleConfirmPopUp* create();
    static PLItemSaleConfirmPopUp* getInstance(PLNewsPaperLayer* newspaper);
    PLItemSaleConfirmPopUp();
    ~PLItemSaleConfirmPopUp() override;
    void purchaseButtonPressed();
    void closeButtonPressed();
    void updateSaleItemTime();
    void removePopUp() override { removeFromParent(); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void initView();
    Ref<PLNewsPaperLayer> newspaper_;
    Ref<PLItemSaleModel> sale_;
    PLShownSum total_;

    // Bound from the layout
    Ref<Node> background_;
    Ref<Menu> menu_;
    Ref<MenuItem> purchase_;
    Ref<Sprite> item_, priceIcon_, purchaseIcon_;
    Ref<Label> title_, description_, count_, name_, rate_, regularPrice_, salePrice_, timer_, purchaseText_, purchasePrice_;
};
