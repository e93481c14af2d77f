// The player orders a good of his choice from the peddler, for gems or free of charge. The peddler thanks him, and when
// the popup is gone, or the game is left, he sets off to fetch it. Until then the game is not saved, so the price and the
// order stay together.
#pragma once

#include "PLBasePopUp.h"
#include "PLSavePause.h"
#include "PLTypes.h"
#include "WTArray.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

#include <string>

class Label;
class Menu;
class MenuItem;
class PLCustomTableView;
class Sprite;

class PLPeddlerSpecialOrderPopUp : public PLBasePopUp, public TableViewDataSource, public MemberAssigner, public SelectorResolver {
public:
    static PLPeddlerSpecialOrderPopUp* create();
    static PLPeddlerSpecialOrderPopUp* getInstance();
    PLPeddlerSpecialOrderPopUp();
    ~PLPeddlerSpecialOrderPopUp() override;
    void createView();

    // Choosing
    void barnTabPressed() { showTab(kStorageBarn); }
    void siloTabPressed() { showTab(kStorageSilo); }
    void loadDataSources(kGStorageType tab);
    void setSelectedItemIcon(const std::string& picture, const std::string& item);
    int numberOfCellsInTableView(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int row) override;
    Size cellSizeForTable(TableView*) override { return {345, 85}; }

    // Paying and leaving
    void purchaseButtonPressed();
    static void placePaidOrder();                     // of an open popup, which stays
    void removePopUp() override;
    void abandonPopUp() override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override { ccTouchEnded(touch, event); }

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void showTab(kGStorageType tab);
    void openTab(kGStorageType tab);
    void clearChoice();
    void thank(int gems);
    void placeOrder();
    Ref<WTArray> items_;                              // of PLStorageItemModel
    Ref<PLCustomTableView> table_;
    std::string selectedItem_;
    PLSavePause pause_;                               // from the payment to the order
    bool paid_ = false;

    // Bound from the layout
    Ref<Node> chooser_, thanks_, visitorPage_, visitor_, tableNode_, freeIcon_, priceIcon_, bubble_;
    Ref<Menu> menu_, barnMenu_, siloMenu_;
    Ref<MenuItem> barnTab_, siloTab_, close_, purchase_;
    Ref<Sprite> chosenPicture_, orderedPicture_;
    Ref<Label> description_, title_, buttonText_, words_, price_, freeText_;
};
