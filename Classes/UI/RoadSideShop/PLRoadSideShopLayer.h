// The open roadside shop: its places in a row. The player puts something up in an empty one, takes the coins of a sold
// one, and adds further places; at a neighbour's he buys what is on sale. Two friends stand beside it, whose farms are one
// tap away. PLRoadSideShopManager holds the places; the rows are PLRoadSideShopTVCell.
// PLRoadSideShopLayer.cpp: the board and the own stall; ..Visit.cpp: buying at a neighbour's, and the friends.
#pragma once

#include "PLLayer.h"
#include "PLProfileImageDelegate.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"
#include "marketingSdksXDelegate.h"

#include <array>

class Label;
class Menu;
class MenuItem;
class PLCustomTableView;
class PLShopSlotModel;
class PLSocialModelTwo;
class PLUIRoadsideShop;
class Sprite;
class WTArray;

class PLRoadSideShopLayer : public PLLayer,
                            public TableViewDataSource,
                            public PLProfileImageDelegate,
                            public MemberAssigner,
                            public SelectorResolver,
                            public marketingSdksXDelegate {
public:
    enum Side : std::size_t { Left, Right };
    static PLRoadSideShopLayer* create();
    static PLRoadSideShopLayer* getInstance(PLUIRoadsideShop* building, int index);
    PLRoadSideShopLayer();
    ~PLRoadSideShopLayer() override;
    void itemsSold(WTArray*) { reloadTableView(); }
    void reloadTableView();
    void showPlace(const PLShopSlotModel* slot);      // anew, and no other: a second finger may be on that one
    static void reloadOpenBoard();                    // with the next frame, when there is one

    void cellPressed(int index, Point world);
    void leftFriendButtonClicked() { visitFriend(Left); }
    void rightFriendButtonClicked() { visitFriend(Right); }
    void removePopUp() override;
    void loadAmazonAd();                              // below the board
    void onMarketingSDKsProcessStarted() override;
    void resourceNeededCallback(bool agreed, int gems) override;
    void updateImageTextureForId(const std::string& facebookId, const std::string& userId, Texture* picture) override;
    pl_kObjectType getObjectType() const override { return kObjectRoadsideShop; }

    int numberOfCellsInTableView(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;
    Size cellSizeForTable(TableView*) override { return {180, 220}; }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    // The own stall
    void openPlace(PLShopSlotModel* slot, int index, Point world);
    void collect(PLShopSlotModel* slot, Point world);
    bool isFriendsCellShown() const;
    void checkSlotUnlockWithFriends();
    void addSlotThroughGemsCellClicked();
    void addSlotThroughFriendsCellClicked();
    // At a neighbour's
    void buy(PLShopSlotModel* slot, Point world);
    bool isHonest(const PLShopSlotModel* slot) const;
    void payForPurchase(PLShopSlotModel* slot);
    void playCoinsDedutionAnimation(int price);
    // Friends beside the stall
    void refreshFriendsOnShop(int index);
    void showFriend(Side side, PLSocialModelTwo* who, int index);
    void visitFriend(Side side);

    struct Beside {
        Ref<Node> node;
        Ref<Sprite> picture;
        Ref<Label> name;
        Ref<Menu> menu;
        Ref<MenuItem> visit;
        Ref<PLSocialModelTwo> who;
        int index = -1, tag = -1;                     // among the friends; with the pictures
    };
    Ref<PLUIRoadsideShop> building_;
    Ref<PLCustomTableView> table_;
    Ref<PLShopSlotModel> wanted_;                     // while the player is asked for gems
    Point touch_;                                     // on the screen: where what is bought flies from
    bool visiting_ = false;
    std::array<Beside, 2> friends_;

    // Bound from the layout
    Ref<Node> board_, tableNode_;
    Ref<Label> title_;
    Ref<Menu> menu_;
};
