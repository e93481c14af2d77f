// The open roadside shop: its places in a row. The player puts something up in an empty one, takes the coins of a sold
// one, and buys further places. PLRoadSideShopManager holds the places; the rows are PLRoadSideShopTVCell.
#pragma once

#include "PLLayer.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

class Label;
class Menu;
class PLCustomTableView;
class PLShopSlotModel;
class PLUIRoadsideShop;
class WTArray;

class PLRoadSideShopLayer : public PLLayer, public TableViewDataSource, public MemberAssigner, public SelectorResolver {
public:
    static PLRoadSideShopLayer* create();
    static PLRoadSideShopLayer* getInstance(PLUIRoadsideShop* building, int index);
    PLRoadSideShopLayer();
    ~PLRoadSideShopLayer() override;
    void itemsSold(WTArray*) { reloadTableView(); }
    void reloadTableView();

    void cellPressed(int index, Point world);
    void crossButtonClicked();
    void removePopUp() override;
    pl_kObjectType getObjectType() const override { return kObjectRoadsideShop; }

    int numberOfCellsInTableView(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;
    Size cellSizeForTable(TableView*) override { return {180, 220}; }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void collect(PLShopSlotModel* slot, Point world);
    void addSlotThroughGemsCellClicked();
    Ref<PLUIRoadsideShop> building_;
    Ref<PLCustomTableView> table_;

    // Bound from the layout
    Ref<Node> board_, tableNode_;
    Ref<Label> title_;
    Ref<Menu> menu_;
};
