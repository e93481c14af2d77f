// Celebrates a new level with what it brings. Building it also does what a level-up does to the interface (the mole
// mine, the shop's badges, new truck orders, the starter pack): build it once for each level-up. The rewards that it
// shows are paid already.
#pragma once

#include "AnimationNode.h"
#include "PLBasePopUp.h"
#include "PLIconPress.h"
#include "engine/LayoutBinding.h"

class Label;
class PLCustomTableView;
class PLLevelUpCellInfo;
class WTArray;

class PLLevelUpPopUp : public PLBasePopUp,
                       public AnimationNode,
                       public TableViewDataSource,
                       public MemberAssigner,
                       public SelectorResolver {
public:
    static PLLevelUpPopUp* create();
    static PLLevelUpPopUp* getInstance(int newLevel, int oldLevel);
    PLLevelUpPopUp();
    ~PLLevelUpPopUp() override;

    void initView(int newLevel, int oldLevel);
    void createTableView();
    void closeButtonPressed();
    void removePopUp() override;

    int numberOfCellsInTableView(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int row) override;
    Size cellSizeForTable(TableView*) override { return {300, 186}; }
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override;
    void completedAnimationSequenceNamed(const char* name) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    const PLLevelUpCellInfo* entryAt(int index) const;
    void unlockMoleMine();
    // Also in passing: one gain may bring several levels.
    bool isReached(int level) const { return level > oldLevel_ && level <= newLevel_; }
    Ref<WTArray> entries_;
    Ref<PLCustomTableView> table_;
    PLIconPress press_;
    int newLevel_ = 0, oldLevel_ = 0;

    // Bound from the layout
    Ref<Menu> menu_;
    Ref<Node> tableNode_, background_;
    Ref<Label> title_, level_, unlocked_;
};
