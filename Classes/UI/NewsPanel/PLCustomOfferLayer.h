// The list of offers behind the HUD's news button. PLCustomOfferManager has them and sells them.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

class Label;
class Menu;
class PLCustomTableView;
class WTArray;

class PLCustomOfferLayer : public PLBasePopUp, public TableViewDataSource, public MemberAssigner, public SelectorResolver {
public:
    static PLCustomOfferLayer* create();
    static PLCustomOfferLayer* getInstance();
    PLCustomOfferLayer();
    ~PLCustomOfferLayer() override;
    // Fetches the offers again and can be repeated: an existing table is reloaded, not doubled.
    // The nodes must be bound before.
    void initView();
    void showGemAwardingEffect(Point point);
    void refreshNewsPanelView() {}
    void removePopUp() override { removeFromParent(); }
    void onEnter() override;

    int numberOfCellsInTableView(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;
    // The same for each row, whatever its offer shows.
    Size cellSizeForTable(TableView*) override { return {765, 150}; }
    void ccTouchEnded(Touch* touch, Event* event) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void createTableView();
    // May be null, which counts as zero rows.
    Ref<WTArray> offers_;
    // Set while the last createTableView found at least one offer, otherwise null; ccTouchEnded
    // tests it for that reason.
    Ref<PLCustomTableView> table_;
    Ref<Menu> menu_;
    Ref<Node> background_, tableNode_;
    Ref<Label> noData_, title_;
};
