// Sells an offer of the updates feed: what is in it, two items a row. The look for a season shows no items, and is
// bought by a touch anywhere on it.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

class Label;
class PLCustomOfferDelegate;
class PLCustomOfferModel;
class PLCustomTableView;
class Sprite;

class PLCustomOfferPopUp : public PLBasePopUp, public TableViewDataSource, public MemberAssigner, public SelectorResolver {
public:
    static PLCustomOfferPopUp* create();
    // The delegate is borrowed: it outlives the popup.
    static PLCustomOfferPopUp* getInstance(PLCustomOfferDelegate* delegate, PLCustomOfferModel* offer);
    PLCustomOfferPopUp();
    ~PLCustomOfferPopUp() override;

    int numberOfCellsInTableView(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;
    Size cellSizeForTable(TableView*) override { return {300, 186}; }
    void ccTouchEnded(Touch* touch, Event* event) override;
    void purchaseButtonPressed();
    void removePopUp() override { removeFromParent(); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void showOffer();
    void showPrices();
    void createTableView();
    PLCustomOfferDelegate* delegate_ = nullptr;
    Ref<PLCustomOfferModel> offer_;
    Ref<PLCustomTableView> table_;
    Ref<Menu> menu_;
    Ref<Sprite> sale_, character_;
    Ref<Node> background_, tableNode_;
    Ref<Label> title_, buy_, price_, originalPrice_, discount_;
};
