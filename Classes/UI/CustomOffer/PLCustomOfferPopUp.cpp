/*
 * Presents an offer in one of two layouts and passes the purchase on to a delegate. getInstance
 * picks the layout, stores the offer and fills the view from it. The usual layout gets pictures
 * and a table, for which the popup is its own data source, pairing the offer's keys into rows. The
 * winter layout stops after the texts and prices, and there a tap on the background buys.
 */
#include "PLCustomOfferPopUp.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLCustomOfferDelegate.h"
#include "PLCustomOfferModel.h"
#include "PLCustomTableView.h"
#include "PLInAppCustomCell.h"
#include "PLText.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

#include <utility>

LAYOUT_CLASS(PLCustomOfferPopUp);

namespace {

// By the cocos2d rule the lower number is asked first: the buttons, then the table, then the popup
// itself.
constexpr int POPUP = -136, TABLE = -140, MENU = -145;            // touch priorities: it lies over the list of offers
constexpr int EACH_ROW = 2;

}

PLCustomOfferPopUp* PLCustomOfferPopUp::create() { return createObject<PLCustomOfferPopUp>(); }
PLCustomOfferPopUp::PLCustomOfferPopUp() = default;
PLCustomOfferPopUp::~PLCustomOfferPopUp() = default;

PLCustomOfferPopUp* PLCustomOfferPopUp::getInstance(PLCustomOfferDelegate* delegate, PLCustomOfferModel* offer) {
    // Checked first because the offer decides which layout is read.
    if (!offer) return nullptr;
    auto* popUp =
        LayoutReader().read<PLCustomOfferPopUp>(offer->getIsWinterSale() ? "PLCustomOfferPopUp2.ccbi" : "PLCustomOfferPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->delegate_ = delegate;
    popUp->offer_ = offer;
    // Needs offer_ to be set, as all that it shows is read from there.
    popUp->showOffer();
    popUp->setUp(popUp->background_, {popUp->menu_}, POPUP);
    // Comes after setUp, which is handed the same menu, so that this priority is the one that
    // stays.
    popUp->menu_->setTouchPriority(MENU);
    return popUp;
}

void PLCustomOfferPopUp::showOffer() {
    title_->setString(offer_->getTitleText());
    buy_->setString(text("TEXT_BUY_NOW_ONE_LINE"));
    showPrices();
    discount_->setString(offer_->getDiscountPercent());
    // The winter layout has to provide only the members used above this line; the pictures and the
    // table node are touched only below it.
    if (offer_->getIsWinterSale()) return;
    sale_->setPicture("generic.png");
    character_->setPicture("farmer.png");
    createTableView();
}

// A price that is not above 0 is hidden. If that is the original price, the offered one moves
// halfway between the two: from x 100 with the other at 200, it goes to 150.
void PLCustomOfferPopUp::showPrices() {
    for (const auto& [label, dollars] :
        {std::pair{price_.get(), offer_->getPackagePrice()}, {originalPrice_.get(), offer_->getOriginalPrice()}}) {
        label->setString(PLUtil::getDollarText(dollars));
        label->setVisible(dollars > 0);
    }
    PLUtil::strikeOut(originalPrice_);
    // Relies on the visibility set in the loop above.
    if (!originalPrice_->isVisible()) price_->setPosition((price_->getPosition() + originalPrice_->getPosition()) * 0.5f);
}

// Without items no table is made and table_ stays null. The table fills from the top, so a single
// row is centred by moving the whole node down by half the spare height: a node 372 high with a
// row of 186 moves by 93.
void PLCustomOfferPopUp::createTableView() {
    const int rows = numberOfCellsInTableView(nullptr);
    if (rows == 0) return;
    table_ = PLCustomTableView::create(this, tableNode_->getContentSize());
    table_->setTopDown(true);
    table_->setTouchPriority(TABLE);
    // A single row has nothing to scroll to.
    table_->setBounceable(rows > 1);
    tableNode_->addChild(table_);
    // A single row stands in the middle.
    if (rows == 1)
        tableNode_->setPosition(
            tableNode_->getPosition() - Point{0, (tableNode_->getContentSize().height - cellSizeForTable(table_).height) / 2});
}

// Rounds up, so an odd item gets a row: 3 keys make (3 + 2 - 1) / 2 = 2 rows, and none make 0. The
// table is not looked at, which lets createTableView pass null before there is one.
int PLCustomOfferPopUp::numberOfCellsInTableView(TableView*) {
    return (static_cast<int>(offer_->getGetItemKeys().size()) + EACH_ROW - 1) / EACH_ROW;
}

// Row 1 of 3 keys starts at key 2 and has no partner, so an empty second key is passed. The row
// count keeps the first key within the list. The answer is null if no cell could be reused or
// read.
TableViewCell* PLCustomOfferPopUp::tableCellAtIndex(TableView* table, int index) {
    auto* cell = dynamic_cast<PLInAppCustomCell*>(table->dequeueCell());
    if (!cell) cell = PLInAppCustomCell::getInstance();
    const std::vector<std::string>& keys = offer_->getGetItemKeys();
    const auto first = static_cast<std::size_t>(index) * EACH_ROW;
    if (cell)
        cell->updateCell(keys[first], first + 1 < keys.size() ? keys[first + 1] : "", offer_->getItemsCount(), offer_->getNumberOfGems(),
            offer_->getNumberOfCoins());
    return cell;
}

// In the usual layout a tap on the background does nothing; there only the button buys.
void PLCustomOfferPopUp::ccTouchEnded(Touch* touch, Event*) {
    if (offer_->getIsWinterSale() && isTapOn(background_, touch) && touch->hasSeen(background_)) purchaseButtonPressed();
}

// The popup does not close itself here, and without a delegate only the sound is heard.
void PLCustomOfferPopUp::purchaseButtonPressed() {
    tapSound();
    if (delegate_) delegate_->btnBuyOfferPressed();
}

bool PLCustomOfferPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"spSale", sale_}, {"spCharacter", character_}, {"spBackground", background_}, {"btnsMenu", menu_}, {"tableNode", tableNode_},
        {"lblTitle_", title_}, {"buyNowLbl", buy_}, {"offPriceLbl", price_}, {"discountLbl", discount_}, {"origPriceLbl", originalPrice_}});
}

MenuHandler PLCustomOfferPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"closeButtonPressed:", BIND(this, closeByCross)}, {"purchaseButtonPressed:", deliberate(BIND(this, purchaseButtonPressed))}});
}
