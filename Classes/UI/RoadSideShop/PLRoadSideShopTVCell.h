// One place on the board of the roadside shop, or the offer of a further one.
#pragma once

#include "PLProfileImageDelegate.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

class Label;
class Menu;
class MenuItem;
class PLRoadSideShopLayer;
class PLShopSlotModel;
class Sprite;

class PLRoadSideShopTVCell : public TableViewCell, public PLProfileImageDelegate, public MemberAssigner, public SelectorResolver {
public:
    static PLRoadSideShopTVCell* create();
    static PLRoadSideShopTVCell* getInstance();
    PLRoadSideShopTVCell();
    ~PLRoadSideShopTVCell() override;
    void setBoard(PLRoadSideShopLayer* board) { board_ = board; }
    void updateCell(const PLShopSlotModel* slot);
    void updateCellForAddCell(int currency, int cost);            // kPremiumNone: it takes so many friends
    void cellPressed();
    void updateImageTextureForId(const std::string& facebookId, const std::string& userId, Texture* picture) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void showBuyer(const PLShopSlotModel* slot);
    void forgetBuyer();
    PLRoadSideShopLayer* board_ = nullptr;            // borrowed: the list, and with it this cell, is its child
    int pictureTag_ = -1;                             // while a buyer's picture is on its way
    Ref<Menu> menu_;
    Ref<MenuItem> place_;
    Ref<Sprite> background_, item_, add_, currency_, placeCurrency_;
    Ref<Node> news_, priceStrip_, placePriceStrip_, lock_;
    Ref<Label> price_, placePrice_, count_, sold_, buyer_, invitation_, lockText_, friendsNeeded_;
};
