// Lists what is missing and sells all of it at once, so that the player can go on. The layer on whose behalf it was
// opened hears exactly one answer: bought, or not. When something else is missing by then, that is listed first.
#pragma once

#include "PLBasePopUp.h"
#include "PLIconPress.h"
#include "engine/LayoutBinding.h"

#include <string>
#include <vector>

class Label;
class PLCustomTableView;
class PLLayer;
class PLResourceNeededInfo;
class Sprite;
class WTArray;

class PLResourceNeedPopUpLayer : public PLBasePopUp, public TableViewDataSource, public MemberAssigner, public SelectorResolver {
public:
    static PLResourceNeedPopUpLayer* create();
    // A list of PLResourceNeededInfo; the layer may be null.
    static PLResourceNeedPopUpLayer* getInstance(const WTArray* infos, PLLayer* layer);
    PLResourceNeedPopUpLayer();
    ~PLResourceNeedPopUpLayer() override;

    void initView(const WTArray* infos);
    void setMessage(const std::string& text);
    void setTitle(const std::string& text);
    int getTotalBucksPrice() const { return gems_; }
    int getTotalCoinsPrice() const { return coins_; }
    void purchaseButtonPressed();
    void removePopUp() override;
    void abandonPopUp() override;

    int numberOfCellsInTableView(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int row) override;
    Size cellSizeForTable(TableView*) override { return {720, 120}; }
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    PLResourceNeededInfo* infoAt(int index) const;
    void createTableView();
    bool isSellable() const;
    bool updateMissing();
    void updateUserInventory();
    void makeLog(const char* event, const char* costName) const;
    Ref<PLLayer> layer_;
    Ref<WTArray> infos_;
    Ref<PLCustomTableView> table_;
    PLIconPress press_;
    std::vector<int> needed_;                         // of each entry, with those that the player has
    int gems_ = 0, coins_ = 0;

    // Bound from the layout
    Ref<Node> background_, tableNode_;
    Ref<Label> title_, message_, price_, buttonText_;
    Ref<Sprite> priceIcon_;
    Ref<Menu> menu_;
};
