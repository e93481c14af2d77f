// The currency store: packs of gems or of coins for real money, three to a row. While a purchase is under way the popup
// stays open and sells nothing else.
#pragma once

#include "MunerisWrapperDelegate.h"
#include "PLAdsCurrency.h"
#include "PLBasePopUp.h"
#include "PLIconPress.h"
#include "PLInAppOverlayDelegate.h"
#include "engine/LayoutBinding.h"
#include "marketingSdksXDelegate.h"

#include <vector>

class Label;
class Menu;
class MenuItem;
class PLCustomTableView;
class PLInAppCell;
class PLVGInAppItem;
class Sprite;

// One object feeds the table, answers the purchase overlay and binds its own layout. Get it
// through getInstance; create alone gives a popup without bound members and without items.
class PLInAppPopUp : public PLBasePopUp, public TableViewDataSource, public PLInAppOverlayDelegate, public MunerisWrapperDelegate,
                     public marketingSdksXDelegate, public PLAdsCurrency, public MemberAssigner, public SelectorResolver {
public:
    static PLInAppPopUp* create();
    static PLInAppPopUp* getInstance(kGPremiumItemType type);
    PLInAppPopUp();
    ~PLInAppPopUp() override;
    // Needs the layout to be bound, because it writes the title at once.
    void initViewFor(kGPremiumItemType type);
    void sortInappItems();
    // To be called after items_ has changed, as the rows are counted and filled from it by
    // position.
    void createTableView();
    void reloadTableView();
    void refreshCurrencyTab();
    void removePopUp() override;
    void abandonPopUp() override { removePopUp(); }   // the store must not answer a popup that is gone

    void closeButtonPressed();
    void restoreInApps();
    void offerWallPressed();

    int numberOfCellsInTableView(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int row) override;
    // The height appears again as ROW in the source file, where the frame of a short list is
    // computed.
    Size cellSizeForTable(TableView*) override { return {795, 204}; }
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override;

    void inAppFailedForIdentifier() override;
    void inAppSuccessForIdentifier() override;
    // Ends the wait as soon as the goods are awarded, so the player need not sit through the save.
    void inAppSuccessForIdentifierBeforeForcePost() override { inAppSuccessForIdentifier(); }
    void inAppRestoreSuccess() override;
    void inAppRestoreFailed() override;
    void munerisProcessStarted() override;
    void onSponsorPayActivityResponse(kPLSponsorPayRequest request, int result) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void currencyCredited() override;
    void showWaiting(bool waits) override;
    void renewOffers();
    void restored(const char* message, const char* title);
    std::vector<Ref<PLVGInAppItem>> items_;           // as they are shown
    // Null as long as there is nothing to show; createTableView sees to that.
    Ref<PLCustomTableView> table_;
    PLIconPress press_;
    // Set from the touch on a cell until that finger lifts or is cancelled. While it is set,
    // renewOffers leaves the prices alone.
    Ref<PLInAppCell> pressed_;

    // Bound from the layout
    Ref<Node> background_, tableNode_;
    Ref<Menu> menu_;
    Ref<MenuItem> crossButton_, restoreButton_, freeButton_;
    Ref<Label> title_, freeText_, balance_, restoreText_;
    Ref<Sprite> currencyIcon_;
};
