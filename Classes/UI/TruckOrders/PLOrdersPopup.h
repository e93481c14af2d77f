// The truck's orders: a paper for each place of the board at the left, what the chosen order takes and pays at the
// right, with the buttons that ship it, delete it, or call the next one for gems. PLOrdersManager does the work, and
// knows the popup while it is open.
#pragma once

#include "PLLayer.h"
#include "PLShownSum.h"
#include "engine/LayoutBinding.h"

#include <array>
#include <string>

class Label;
class Menu;
class MenuItem;
class PLOrderItem;
class PLOrderItemMenuCell;
class PLOrdersModel;

class PLOrdersPopup : public PLLayer, public MemberAssigner, public SelectorResolver {
public:
    static PLOrdersPopup* create();
    static PLOrdersPopup* sharedOrderPopup();         // the open one, or a new one
    static PLOrdersPopup* getInstance();
    PLOrdersPopup();
    ~PLOrdersPopup() override;

    // What it shows
    void populateOrdersView();
    // From 1; 0: no order is chosen. Asked: the player has tapped its page, and knows what the buttons do then.
    void refreshViews(int page, bool asked = false);
    int getCurrentPage() const { return page_; }
    const std::string& getSelectedKey() const { return selectedKey_; }
    int getShownCoins() const { return reward_.get(); }               // of the chosen order

    // Its buttons
    void shipButtonPressed();
    void deleteButtonPressed();
    void speedUpButtonPressed();
    void crossButtonPressed();
    void newsButtonPressed();
    void interstitialAdPressed();
    void shipOrder(bool lastCropConfirmed);
    void deleteOrder();
    void enableTouchCB() { touchEnabled_ = true; }

    pl_kObjectType getObjectType() const override { return kObjectOrder; }
    // The player has bought the missing goods, agreed to use the last of a crop, or neither.
    void resourceNeededCallback(bool done, int value) override;
    bool keepsItsWord() const override;
    void showAnew() override { refreshViews(page_); }
    void removePopUp() override;
    void abandonPopUp() override { removePopUp(); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    static constexpr std::size_t PAGES = 9, ITEMS = 6;
    void setLabelsText();
    bool initOrdersMenuArray();
    bool initOrderItemsArray();
    void fillViews(int page, bool pays);
    void refreshPages();
    void showNothing();
    void showWaitingOrder(const PLOrdersModel* order);
    void showLiveOrder(PLOrdersModel* order);
    void showEventPrices(const PLOrdersModel* order);
    void followEvent();                               // it may begin or end while the popup is open
    bool placeTutorialArrow();                        // true: it points at the order's first good, which is to be held
    void showButtons(bool waiting);
    void highlightShipButton(bool highlight);
    void pauseTouch();
    void offerInterstitial();
    PLOrderItemMenuCell* pageAt(int position) const;
    PLOrderItemMenuCell* currentCell() const { return pageAt(page_); }
    std::array<Ref<PLOrderItemMenuCell>, PAGES> pages_;
    std::array<Ref<PLOrderItem>, ITEMS> items_;
    std::string selectedKey_;
    int page_ = 0;
    PLShownSum reward_;
    std::string shipping_;                            // the order whose shortage is asked about; another may be chosen by now
    int shippingCoins_ = 0;                           // what it said that it pays
    bool touchEnabled_ = true, eventPays_ = false;
    Color3 coinsColor_;                               // when no event pays more

    // Bound from the layout
    Ref<Node> background_, gem_, coinIcon_, xpIcon_, strikeThrough_, itemsBackground_;
    Ref<Node> truck_;                                 // on the button that ships
    Ref<Label> truckAway_, title_, noOrder_, from_, message_, getNow_, speedUpCost_, coins_, xps_, discountedCoins_, newsText_,
        interstitialText_;
    Ref<Menu> menu_;
    Ref<MenuItem> ship_, delete_, speedUp_, cross_, news_, interstitial_;
};
