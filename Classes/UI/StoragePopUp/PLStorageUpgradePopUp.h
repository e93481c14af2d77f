// What the next level of a barn or silo, or a plot of land, takes: up to three goods, the missing ones for sale. Opened
// by the storage popups and by the plot itself.
#pragma once

#include "PLBasePopUp.h"
#include "PLCapacityBar.h"
#include "WTMap.h"
#include "engine/LayoutBinding.h"

#include <array>
#include <string>

class Label;
class Menu;
class MenuItem;
class PLUIObject;
class Sprite;

class PLStorageUpgradePopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLStorageUpgradePopUp* create();
    static PLStorageUpgradePopUp* getInstance();
    static void openForStorage(PLUIObject* storage);  // with what its next level takes
    PLStorageUpgradePopUp();
    ~PLStorageUpgradePopUp() override;
    // The building or the plot, and what it takes: key to count. A plot adds its own key under "expansion_key".
    void updateUiForStorageType(PLUIObject* view, WTMap* requirements);
    void updateItems();

    void confirmButtonPressed();
    void closeButtonPressed();
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override { ccTouchEnded(touch, event); }
    void removePopUp() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    static constexpr std::size_t COLUMNS = 3;
    struct Column {
        Ref<Sprite> picture;
        Ref<Node> tick, bar;
        Ref<MenuItem> buy;
        Ref<Label> price, required, held;
        // What it shows; without a key it is empty
        std::string key;
        int count = 0, missing = 0, cost = 0;
    };
    void show(Column& column);
    void buyMissing(std::size_t column);
    void increasePriceButton1pressed() { buyMissing(0); }
    void increasePriceButton2pressed() { buyMissing(1); }
    void increasePriceButton3pressed() { buyMissing(2); }
    void backButtonPressed() {}
    void showCapacity();
    void logPurchase(const Column& column) const;
    std::array<Column, COLUMNS> columns_;
    Column* pressed_ = nullptr;
    bool closedUp_ = false;
    Ref<PLUIObject> view_;
    Ref<WTMap> requirements_;

    // Bound from the layout
    PLCapacityBar bar_;
    Ref<Node> background_, tableNode_, arrow_;
    Ref<Menu> menu_;
    Ref<MenuItem> confirm_;
    Ref<Label> title_, storageLabel_, storageVal_, upgradeVal_;
};
