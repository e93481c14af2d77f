// The build shop: slides in at the left with a tab for each kind of thing. What is dragged out of it over the panel's
// right edge lies in the player's hand on the farm (PLHand), while this panel goes on following the finger.
#pragma once

#include "AnimationNode.h"
#include "PLTypes.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

#include <array>
#include <string>
#include <vector>

class Label;
class Menu;
class MenuItem;
class PLCustomTableView;
class PLShopCell;
class PLVGProduct;

enum kShopTabsEnabled : int { kShopTabsAll = 0, kShopTabsMaker = 1, kShopTabsAnimal = 2 };

class PLShopScene : public Layer, public AnimationNode, public TableViewDataSource, public MemberAssigner, public SelectorResolver {
public:
    static PLShopScene* create();
    static PLShopScene* getInstance(int tab);
    PLShopScene();
    ~PLShopScene() override;

    void showShopPanel(bool show, bool removeAfterHide, bool scroll);

    // Tabs: kGShopsCategoryType, which is also the catalogue's category
    int getSelectedTab() const { return tab_; }
    void setTabSelected(int tab, bool hideOld);
    void tabsMenuSetEnabled(int mode);                // kShopTabsEnabled
    void refreshTab() { fillList(tab_); }             // something may have been stored since
    void scrollToSpecificItem(const std::string& key);
    void pointAtFirstCard() const;                    // with the lesson's arrow
    void updateAllTabsForCount();
    void hideShopTabCountForTab(int tab);             // kShopCurrent: the open one
    void hideAllShopTabCountForTab();

    // The list
    int numberOfCellsInTableView(TableView*) override { return static_cast<int>(products_.size()); }
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;
    Size cellSizeForTable(TableView*) override { return {420, 165}; }

    void registerWithTouchDispatcher() override;
    bool blocksWheel(Point) const override { return !hidden_; }
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchMoved(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override;

    void completedAnimationSequenceNamed(const char* name) override;
    void onExit() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    struct Tab {
        kGShopsCategoryType category;
        const char* name;                             // its members begin with it
        Ref<MenuItem> icon, button;
        Ref<Menu> menu;
        Ref<Node> badge;
        Ref<Label> count;
    };
    void treeTabPressed() { tabPressed(kShopTrees); }
    void makerTabPressed() { tabPressed(kShopMakers); }
    void animalTabPressed() { tabPressed(kShopAnimals); }
    void containerTabPressed() { tabPressed(kShopContainers); }
    void decorationTabPressed() { tabPressed(kShopDecorations); }
    void tabPressed(int tab);
    Tab* tabOf(int category);
    void resetButtonStates();
    void initViewFor(int tab);
    void fillList(int tab);
    void createTableView();
    void reachDown();
    void holdListInLesson();
    std::string getAutoScrollStatus() const;          // NEW_ITEM, a key, or nothing to scroll to
    void updateAutoScrollIndex(const std::string& status);
    void updateShopTabCounts(int count, int tab);
    int indexOf(const std::string& key) const;
    bool isInView(int index);                         // the whole row
    void scroll();

    bool isOnTab(const Touch* touch) const;
    void pressCellUnder(Touch* touch);
    void releaseCell();
    void dragOut(Touch* touch);
    void endTouch();

    std::array<Tab, 5> tabs_{
        {{kShopTrees, "tree", {}, {}, {}, {}, {}}, {kShopMakers, "maker", {}, {}, {}, {}, {}}, {kShopAnimals, "animal", {}, {}, {}, {}, {}},
            {kShopContainers, "container", {}, {}, {}, {}, {}}, {kShopDecorations, "decoration", {}, {}, {}, {}, {}}}};
    std::vector<Ref<PLVGProduct>> products_;
    Ref<PLCustomTableView> table_;
    Ref<PLShopCell> pressedCell_;
    int tab_ = kShopCurrent, trackedTouch_ = -1, scrollIndex_ = -1;
    int listed_ = kShopCurrent;                       // the tab whose things the list holds
    int decorationIndex_ = -1;                        // of the last one dragged out, to go on there; -1: none, or a gift
    bool hidden_ = false, removeAfterHide_ = false;
    bool carrying_ = false;                           // the tracked finger took something out

    // Bound from the layout
    Ref<Node> tableNode_, backgroundSprite_;
    Ref<Label> titleLabel_;
};
