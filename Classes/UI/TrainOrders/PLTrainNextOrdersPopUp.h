// While the next train is on its way: what it will ask for, when it comes, and its coming at once for gems. With the train
// there it gives way to the orders.
#pragma once

#include "PLBasePopUp.h"
#include "PLIconPress.h"
#include "PLShownSum.h"
#include "engine/LayoutBinding.h"

#include <string>
#include <vector>

class Label;
class MenuItem;
class PLCustomTableView;

class PLTrainNextOrdersPopUp : public PLBasePopUp, public TableViewDataSource, public MemberAssigner, public SelectorResolver {
public:
    static PLTrainNextOrdersPopUp* create();
    static PLTrainNextOrdersPopUp* getInstance();
    PLTrainNextOrdersPopUp();
    ~PLTrainNextOrdersPopUp() override;

    void initView();                                  // again when the train was placed anew
    void updateTrainTimer(float dt);
    void displayLoading(bool loaded);
    void purchaseButtonPressed();
    int getShortcutPrice() const { return shortcut_.get(); }          // as it is shown
    void removePopUp() override;

    int numberOfCellsInTableView(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int row) override;
    Size cellSizeForTable(TableView*) override { return {525, ROW}; }
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override { ccTouchEnded(touch, event); }

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    static constexpr float ROW = 120;
    void createTableView();
    void showShortcut(int cost);
    void trainIsHere(bool hasTrain);
    void unregister();
    std::vector<std::string> goods_;                  // in the order of the cars
    Ref<PLCustomTableView> table_;
    PLIconPress press_;
    PLShownSum shortcut_;

    // Bound from the layout
    Ref<Node> tableNode_, priceIcon_, goodsBackground_, background_;
    Ref<Label> title_, timerTitle_, timer_, price_, buttonText_, loading_;
    Ref<MenuItem> purchase_;
    Ref<Menu> menu_;
};
