// Puts a stored good into an empty place of the roadside shop: which one, how many, for how much, and whether it is
// advertised. The goods leave the storage before the sale stands, both in one saved step.
#pragma once

#include "BubbleAnimatedMenu.h"
#include "PLLayer.h"
#include "PLShownSum.h"
#include "WTArray.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

#include <cstdint>
#include <string>

class Label;
class PLCustomTableView;
class PLRoadSideShopLayer;
class PLVGStorageOperationProduct;
class Sprite;

// Serves as data source of its table, touch delegate of the stepper menu and binder of its own
// layout. key_, held_, count_ and price_ belong together: select sets them as a group, and the
// steppers change only the last two.
class PLRoadSideItemSelectionPanel : public PLLayer, public TableViewDataSource, public BubbleAnimatedMenuTouchDelegate,
                                     public MemberAssigner, public SelectorResolver {
public:
    static PLRoadSideItemSelectionPanel* create();
    static PLRoadSideItemSelectionPanel* getInstance(PLRoadSideShopLayer* board, int slotIndex);
    PLRoadSideItemSelectionPanel();
    ~PLRoadSideItemSelectionPanel() override;

    // What is sold
    void barnTabPressed() { setTabSelected(kStorageBarn); }
    void siloTabPressed() { setTabSelected(kStorageSilo); }
    void setTabSelected(kGStorageType tab);
    // An empty key clears the choice and sets count and price to 0.
    void select(const std::string& key);
    int getCount() const { return count_; }
    int getPrice() const { return price_; }
    void changeCount(int by);
    void changePrice(int by);

    // The advertisement: free from time to time, for gems at once
    void setupUIControls();
    void putOnAdButtonPressed();
    void adPurchaseButtonPressed();

    void confirmSalePressed();
    void confirmSale();
    // The answer to the question about the last crop. A refusal changes nothing, so the panel
    // stays as it was.
    void resourceNeededCallback(bool done, int) override { if (done) confirmSale(); }
    void removePopUp() override;
    void abandonPopUp() override { removePopUp(); }
    pl_kObjectType getObjectType() const override { return kObjectCrop; }

    void menuTouchBegan(Touch* touch, Event* event, MenuItem* item) override;
    void menuTouchMoved(Touch* touch, Event* event, MenuItem* item) override;
    void menuTouchEnded(Touch* touch, Event* event, MenuItem* item) override;
    // Treated like lifting the finger, because otherwise the held button would go on repeating.
    void menuTouchCancelled(Touch* touch, Event* event, MenuItem* item) override { menuTouchEnded(touch, event, item); }
    int numberOfCellsInTableView(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int row) override;
    Size cellSizeForTable(TableView*) override { return {345, 85}; }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    int mostToSell() const;
    void checkPriceBounds();
    void showCapacity(kGStorageType tab);
    void stepHeldButton();
    void updateAdTimer();
    const PLVGStorageOperationProduct* good() const;
    Ref<PLRoadSideShopLayer> board_;
    Ref<PLCustomTableView> table_;
    Ref<WTArray> items_;                              // of PLStorageItemModel
    std::string key_;
    // slot_ is the index of the place, from 0. held_ is the stock found at the last select, not a
    // live number. step_ is the current price step of a held button.
    int slot_ = 0, held_ = 0, count_ = 0, price_ = 0, step_ = 1;
    std::int64_t stepSince_ = 0;
    // done_ turns true once the goods have left the storage and is not reset, so one panel makes
    // at most one sale.
    bool advertised_ = false, done_ = false;
    // Empty when no stepper is held; stepHeldButton ends its repetition when it finds it so.
    Ref<MenuItem> pressed_;
    // The price of the advertisement as last shown; filled by updateAdTimer and read when the
    // player buys.
    PLShownSum adCost_;

    // Bound from the layout
    Ref<Node> background_, tableNode_, goodsBackground_, tick_, capacityBar_, barnIcon_, siloIcon_, barnCapacityIcon_, siloCapacityIcon_,
        adPriceStrip_, adGem_;
    Ref<Menu> barnMenu_, siloMenu_, menu_, crossMenu_;
    Ref<BubbleAnimatedMenu> steppers_;
    Ref<MenuItem> barnTab_, siloTab_, more_, fewer_, dearer_, cheaper_, putOnAd_, buyAd_, confirm_, good_;
    Ref<Sprite> picture_;
    Ref<Label> title_, nothing_, countLabel_, priceLabel_, adLabel_, adTimer_, adPrice_, confirmLabel_, capacity_;
};
