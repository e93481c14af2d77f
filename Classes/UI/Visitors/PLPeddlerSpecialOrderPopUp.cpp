/*
 * Lets the player pick a good, takes the payment or a free order, and sends the peddler for it
 * when the popup goes. A tab fills the list, a row calls setSelectedItemIcon, and
 * purchaseButtonPressed pays and switches from the chooser to the thanks. The order itself waits
 * in paid_ and selectedItem_ until placeOrder hands it to PLPeddlerUI, called from removePopUp,
 * abandonPopUp or placePaidOrder. Saving is paused from the payment to that moment.
 */
#include "PLPeddlerSpecialOrderPopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLCustomTableView.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPeddlerManager.h"
#include "PLPeddlerSpecialOrderCell.h"
#include "PLPeddlerUI.h"
#include "PLPopUpManager.h"
#include "PLResourceChecker.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLWalkAnimationUI.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

#include <utility>

LAYOUT_CLASS(PLPeddlerSpecialOrderPopUp);

namespace {

constexpr float SMALL_PEDDLER_SCALE = 2.5f;
constexpr Size ORDER_PICTURE{110, 100};

}

PLPeddlerSpecialOrderPopUp* PLPeddlerSpecialOrderPopUp::create() { return createObject<PLPeddlerSpecialOrderPopUp>(); }
PLPeddlerSpecialOrderPopUp::PLPeddlerSpecialOrderPopUp() = default;
PLPeddlerSpecialOrderPopUp::~PLPeddlerSpecialOrderPopUp() = default;

PLPeddlerSpecialOrderPopUp* PLPeddlerSpecialOrderPopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLPeddlerSpecialOrderPopUp>("PLPeddlerSpecialOrderPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->description_->setString(text("PEDLER_DESCP_TEXT"));
    popUp->title_->setString(text("PEDLER_SPECIAL_ORDER"));
    popUp->buttonText_->setString(text("PEDLER_PURCHASE_BTN_TXT"));
    popUp->words_->setString(text("PEDLER_BACK_TEXT"));
    popUp->thanks_->setVisible(false);
    popUp->createView();
    popUp->setUp(popUp->chooser_, {popUp->menu_, popUp->barnMenu_, popUp->siloMenu_});
    PLUtil::exactFitResolution(popUp->thanks_);
    PLUtil::exactFitResolution(popUp->visitorPage_);
    PLWalkAnimationUI::portray(popUp->visitor_, SMALL_PEDDLER_SCALE, "Peddler.ccbi", "", "Idle1");
    return popUp;
}

void PLPeddlerSpecialOrderPopUp::createView() {
    // Calls openTab rather than showTab, which would sound a tap on opening.
    openTab(kStorageBarn);
    price_->setString(std::to_string(PLPeddlerManager::getConstant("special_order_cost", -1)));
    const bool free = game()->getPeddlerManager()->getFreeSpecialOrderAvailable() > 0;
    freeIcon_->setVisible(free);
    freeText_->setVisible(free);
    freeText_->setString(text("PEDLER_FREE_TEXT"));
    PLUtil::adjustLabelFontSize(freeText_, 10, 28);
}

// Choosing

void PLPeddlerSpecialOrderPopUp::showTab(kGStorageType tab) {
    tapSound();
    openTab(tab);
}

void PLPeddlerSpecialOrderPopUp::openTab(kGStorageType tab) {
    barnTab_->setEnabled(tab != kStorageBarn);
    siloTab_->setEnabled(tab != kStorageSilo);
    barnMenu_->setZOrder(tab == kStorageBarn ? 0 : -1);
    siloMenu_->setZOrder(tab == kStorageSilo ? 0 : -1);
    loadDataSources(tab);
    // A choice from the other tab must not stay payable once its list is gone; this also disables
    // the purchase button.
    clearChoice();
}

void PLPeddlerSpecialOrderPopUp::loadDataSources(kGStorageType tab) {
    const bool barn = tab == kStorageBarn;
    // Replaced before the table reloads, since numberOfCellsInTableView and tableCellAtIndex read
    // items_.
    items_ = Ref<WTArray>::adopt(PLCentralStorageWrapper::sharedStorageWrapper(true)->getUnlockedStorageItemModelsTillLevelR(
        game()->getUser()->getLevel(), barn ? PLCentralStorageWrapper::BARN_ID : PLCentralStorageWrapper::SILO_ID, !barn));
    // The table is made with the first list that holds something and then kept: an empty barn
    // makes none, a filled silo after it does, and going back reloads that same table for the
    // empty barn.
    if (table_) table_->reloadFromStart();
    else if (items_->count() > 0) table_ = PLCustomTableView::createInPopUp(this, tableNode_);
}

void PLPeddlerSpecialOrderPopUp::clearChoice() { setSelectedItemIcon("", ""); }

void PLPeddlerSpecialOrderPopUp::setSelectedItemIcon(const std::string& picture, const std::string& item) {
    // A good without a picture counts as no choice. The empty case returns before the sound, so
    // clearChoice is silent.
    selectedItem_ = picture.empty() ? "" : item;
    chosenPicture_->setVisible(!selectedItem_.empty());
    purchase_->setEnabled(!selectedItem_.empty());
    if (selectedItem_.empty()) return;
    tapSound();
    for (Sprite* sprite : {chosenPicture_.get(), orderedPicture_.get()}) PLUtil::setPictureWithin(sprite, picture, ORDER_PICTURE);
}

int PLPeddlerSpecialOrderPopUp::numberOfCellsInTableView(TableView*) { return PLGoodsPairCell::countRows(items_); }

TableViewCell* PLPeddlerSpecialOrderPopUp::tableCellAtIndex(TableView* table, int row) {
    return PLGoodsPairCell::getRow<PLPeddlerSpecialOrderCell>(table, items_, row, this);
}

// Paying and leaving

void PLPeddlerSpecialOrderPopUp::purchaseButtonPressed() {
    // The paid_ mark keeps a second press from paying twice while the order waits.
    if (!canBeRemoved() || paid_ || selectedItem_.empty()) return;
    tapSound();
    constexpr const char* UNTIL_ORDERED = "the peddler is being sent for something";
    const int cost = PLPeddlerManager::getConstant("special_order_cost", -1);
    // A free order goes first and costs no gems even if the player has them. Otherwise a cost of
    // -1, the fallback for a missing constant, sells nothing.
    if (game()->getPeddlerManager()->getFreeSpecialOrderAvailable() > 0) {
        // Begun before the count changes, so that no save holds a used free order without the
        // order itself.
        pause_ = PLSavePause::begin(UNTIL_ORDERED);
        game()->getPeddlerManager()->getPeddlerModel()->specialOrderConsumed();
        thank(0);
    } else if (cost > 0 && PLResourceChecker(nullptr).canPurchaseItemWithPrice(cost, kPremiumGems, true, true)) {
        pause_ = PLSavePause::begin(UNTIL_ORDERED);
        farm()->updateAndLogCurrency(cost, kOperationSubtract, kPremiumGems, "SPECIALITEMBUY");
        hud()->updatePlayerHud(0);
        thank(cost);
    }
}

// Both ways of paying end here. Hiding the chooser is also what lets ccTouchEnded close the popup
// by a touch.
void PLPeddlerSpecialOrderPopUp::thank(int gems) {
    paid_ = true;
    chooser_->setVisible(false);
    thanks_->setVisible(true);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logPeddlerAskEvent("PEDDLERSPECIALASK", selectedItem_, gems);
}

void PLPeddlerSpecialOrderPopUp::placeOrder() {
    // The exchange makes a second call do nothing: placePaidOrder may have sent the order already
    // when removePopUp comes.
    if (!std::exchange(paid_, false)) return;
    if (PLPeddlerUI* peddler = game()->getPeddlerManager()->getPeddler()) peddler->doTradeWithPeddler(kPeddlerSpecialOrder, selectedItem_);
    // Ends only after the order is handed over, and also when there is no peddler to take it.
    pause_.end();
}

void PLPeddlerSpecialOrderPopUp::placePaidOrder() {
    // A popup whose order is not yet paid for is left alone, since placeOrder checks paid_.
    for (const Ref<Node>& popUp : hud()->getChildren())
        if (auto* order = dynamic_cast<PLPeddlerSpecialOrderPopUp*>(popUp.get())) order->placeOrder();
}

void PLPeddlerSpecialOrderPopUp::ccTouchEnded(Touch* touch, Event*) {
    if (!chooser_->isVisible() && !touch->isHasty()) game()->getPopUpManager()->closePopUp(this);
}

void PLPeddlerSpecialOrderPopUp::removePopUp() {
    const Ref<PLPeddlerSpecialOrderPopUp> alive(this);
    placeOrder();
    // After an order he already counts as going, so a popup closed without one is what reports the
    // plain close; that sends him off if his stay ran out meanwhile.
    if (PLPeddlerUI* peddler = game()->getPeddlerManager()->getPeddler(); peddler && !peddler->getIsPeddlerGoing())
        peddler->doTradeWithPeddler(kPeddlerPopUpClosed, "");
    removeFromParent();
}

// What was paid for is ordered even when the farm goes away below.
void PLPeddlerSpecialOrderPopUp::abandonPopUp() {
    const Ref<PLPeddlerSpecialOrderPopUp> alive(this);
    // Unlike removePopUp, this reports no plain close.
    placeOrder();
    removeFromParent();
}

bool PLPeddlerSpecialOrderPopUp::assignMember(Object* target, const char* name, Node* node) {
    // Here visitorNode_ and visitorNode are two different nodes, the page and the place for his
    // figure; racoon_ is the thanks page, not the panel as in PLPeddlerPopUp.
    return bindMembers(this, target, name, node, {
        {"descriptionLbl_", description_}, {"popUpTitleLbl_", title_}, {"buttonTextLbl_", buttonText_}, {"dialoglbl_", words_},
        {"priceLabel_", price_}, {"priceIcon_", priceIcon_}, {"bubblesIcon_", bubble_}, {"bubbleItem_", chosenPicture_},
        {"bubbleItemToBuy_", orderedPicture_}, {"tableNode_", tableNode_}, {"buttonMenu_", menu_}, {"barnTabMenu_", barnMenu_},
        {"siloTabMenu_", siloMenu_}, {"bgSprite_", chooser_}, {"siloMenuItem_", siloTab_}, {"barnMenuItem_", barnTab_},
        {"closeMenuItem_", close_}, {"purchaseMenuItem_", purchase_}, {"racoon_", thanks_}, {"visitorNode_", visitorPage_},
        {"visitorNode", visitor_}, {"freeIcon_", freeIcon_}, {"freeTextLable_", freeText_}});
}

MenuHandler PLPeddlerSpecialOrderPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {
        {"closePressed", BIND(this, closeByCross)}, {"barnTabPressed", BIND(this, barnTabPressed)},
        {"siloTabPressed", BIND(this, siloTabPressed)},
        {"purchaseButtonPressed", deliberate(BIND(this, purchaseButtonPressed))}});
}
