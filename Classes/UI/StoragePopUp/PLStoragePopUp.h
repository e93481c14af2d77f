// What the barn or the silo holds. A pressed good tells about itself and can be sold; the button below leads to the next
// level of the building.
#pragma once

#include "PLBasePopUp.h"
#include "PLCapacityBar.h"
#include "PLIconPress.h"
#include "PLItemSaleDelegate.h"
#include "WTArray.h"
#include "engine/LayoutBinding.h"

#include <string>

class Menu;
class MenuItem;
class PLCustomTableView;
class PLItemSaleLayer;

// Besides being a popup it is the data source of its own table, the delegate of the sale bubble
// and the binder of its own layout, so all of these call back into this one object.
class PLStoragePopUp : public PLBasePopUp,
                       public PLItemSaleDelegate,
                       public TableViewDataSource,
                       public MemberAssigner,
                       public SelectorResolver {
public:
    static PLStoragePopUp* create();
    static PLStoragePopUp* getInstance(int storageType, bool playSound);
    PLStoragePopUp();
    ~PLStoragePopUp() override;
    // Needs the layout's members bound. It can be called again to reload the goods.
    void initViewFor(int storageType);
    void updatePanel();
    void showSellPopUp(const std::string& key);
    void onHideAlert() override;
    // Called after a sale: reloads goods and bar, then hides the bubble.
    void onSellButtonPressed() override;

    void closeButtonPressed();
    void upgradeButtonPressed();
    void removePopUp() override;

    int numberOfCellsInTableView(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int row) override;
    // One row holds three goods side by side.
    Size cellSizeForTable(TableView*) override { return {460, 120}; }
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void createTableView();
    // Replaced by initViewFor before it is used to look up a building.
    int storageType_ = 1;
    Ref<WTArray> items_;                              // of PLStorageItemModel
    // Null while there is nothing to list.
    Ref<PLCustomTableView> table_;
    // Set only while a bubble is open, and menu_ is disabled for just as long. Clear it through
    // onHideAlert, or the buttons stay dead.
    Ref<PLItemSaleLayer> saleLayer_;
    PLIconPress press_;
    PLCapacityBar bar_;

    // Bound from the layout
    Ref<Node> background_, tableNode_;
    Ref<Menu> menu_;
    Ref<MenuItem> upgradeButton_;
    Ref<Label> title_, noItem_, storageLabel_, upgradeLabel_, noUpgrade_;
};
