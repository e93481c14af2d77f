// The older message list: a panel that slides in from the left, with a cell for each message of a page. Nothing opens
// it yet.
#pragma once

#include "AnimationNode.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

class Menu;
class MenuItem;
class PLCustomTableView;
class WTArray;

class PLMessageScene : public Layer,
                       public SelectorResolver,
                       public TableViewDelegate,
                       public TableViewDataSource,
                       public MemberAssigner,
                       public AnimationNode {
public:
    static PLMessageScene* create();
    static PLMessageScene* getInstance();
    PLMessageScene();
    ~PLMessageScene() override;

    void showMessagePanel(bool show, bool removeAfter);
    void completedAnimationSequenceNamed(const char* name) override;

    int numberOfCellsInTableView(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;
    Size cellSizeForTable(TableView* table) override;

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void showPage();
    void previousButtonClicked() { showPage(); }
    void nextButtonClicked() { showPage(); }
    Ref<WTArray> page_;
    Ref<PLCustomTableView> table_;
    bool removeAfter_ = false;                        // once it has slid out
    // Bound from the layout
    Ref<Node> tableNode_;
    Ref<MenuItem> next_, previous_;
    Ref<Menu> controls_;
};
