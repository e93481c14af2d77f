// The list of goals, opened by the award board. Rows that are reached pay here; a finger on a stage's mark brings a hint.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

class Label;
class Menu;
class PLCustomTableView;
class PLQuestsCell;

class PLQuestsPopUp : public PLBasePopUp, public TableViewDataSource, public MemberAssigner, public SelectorResolver {
public:
    static PLQuestsPopUp* create();
    static PLQuestsPopUp* getInstance();
    PLQuestsPopUp();
    ~PLQuestsPopUp() override;
    void removePopUp() override;
    void rewardClaimed();                             // shows the next one that waits

    int numberOfCellsInTableView(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;
    Size cellSizeForTable(TableView*) override { return {795, 148}; }
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override { ccTouchEnded(touch, event); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void initView();
    void createTableView();
    void scrollToClaimableIndex();
    void enableQuestHintPanel(bool shown);
    Ref<PLCustomTableView> table_;
    Ref<PLQuestsCell> held_;                          // the row whose mark is under the finger
    Ref<Touch> finger_;
    Ref<Node> tableNode_, background_, hintPanel_;
    Ref<Label> hint_, title_, status_;
    Ref<Menu> menu_;
};
