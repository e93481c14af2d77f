/*
 * Fills one row of the offers list and tells whether a point lies on its buy button. getInstance
 * reads the layout, which binds the nodes through assignMember; updateCell then keeps the offer
 * and refreshView draws it. Cells are used again for other offers, so refreshView sets the
 * background and each visibility anew.
 */
#include "PLCustomOfferCell.h"

#include "PLBasePopUp.h"
#include "PLCustomClassLoader.h"
#include "PLCustomOfferModel.h"
#include "PLText.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLCustomOfferCell);

static constexpr Size PICTURE{96, 90};

PLCustomOfferCell* PLCustomOfferCell::create() { return createObject<PLCustomOfferCell>(); }
PLCustomOfferCell::PLCustomOfferCell() = default;
PLCustomOfferCell::~PLCustomOfferCell() = default;

PLCustomOfferCell* PLCustomOfferCell::getInstance() {
    auto* cell = LayoutReader().read<PLCustomOfferCell>("PLCustomOfferCell.ccbi");
    if (cell) cell->buyText_->setString(text("DAILY_LOGIN_BONUS_BUY"));
    return cell;
}

void PLCustomOfferCell::updateCell(PLCustomOfferModel* offer) {
    offer_ = offer;
    refreshView();
}

// An offer with a picture of its own shows little else.
void PLCustomOfferCell::refreshView() {
    PLBasePopUp::showStorePrice(buyText_, offer_->getPackagePrice());
    const bool pictured = offer_->getOfferType() == PLCustomOfferModel::WITH_PICTURE;
    // Both labels get the same text, and just one of them is shown further down.
    for (Label* label : {package_.get(), description_.get()}) label->setString(offer_->getDescriptionText());
    // An offer without its own picture takes the plain one at once; a pictured offer falls back to
    // it when setPicture fails.
    if (!pictured || !background_->setPicture(offer_->getImageName())) background_->setPicture("plain-cell.png");
    package_->setVisible(pictured);
    description_->setVisible(!pictured);
    const std::string key = offer_->getFirstKeyItem();
    items_->setVisible(!pictured && !key.empty());
    // Pictured offers, and those without a key item, have no item to draw.
    if (!items_->isVisible()) return;
    PLUtil::setPictureWithin(item_, PLUtil::getInfoPicture(key), PICTURE);
    count_->setString(PLUtil::getAmountText(offer_->getAmountOf(key)) + "X");
}

bool PLCustomOfferCell::isBuyBtnClicked(Point point) const {
    const Rect box = buy_->getBoundingBox();
    // Moves the button's box by the background's corner: (5, 5) and (600, 40) give an area from
    // (605, 45).
    return Rect{box.origin + background_->getBoundingBox().origin, box.size}.contains(point);
}

bool PLCustomOfferCell::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"bgBuy", buy_}, {"bgItem", item_}, {"pkgLbl", package_}, {"itemNodes", items_}, {"bgSprite", background_},
            {"descLbl", description_}, {"buyBtnLbl", buyText_}, {"itemCountLbl", count_}});
}
