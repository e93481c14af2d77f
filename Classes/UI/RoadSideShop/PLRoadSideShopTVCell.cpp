/*
 * Draws one place of the board, or the offer to add one, with nodes read from a layout. A cell is
 * used again for other places, so updateCell and updateCellForAddCell each hide what the other may
 * have left visible. Both first call off a buyer's picture still on its way; a new one comes in
 * later through updateImageTextureForId. Taps go to the board with the cell's index, so setBoard
 * has to be called before they have any effect.
 */
#include "PLRoadSideShopTVCell.h"

#include "Game.h"
#include "PLBasePopUp.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLProfileImageManager.h"
#include "PLRoadSideShopLayer.h"
#include "PLShopSlotModel.h"
#include "PLText.h"
#include "PLTypes.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLRoadSideShopTVCell);

static constexpr Size PICTURE{104, 84}, BUYER{70, 66};
static constexpr float PICTURE_Y = 112, BUYER_Y = 130;               // below a buyer stands his name, in two lines if need be
static constexpr float PRESSED = 0.8f;
static constexpr int BEFORE_BOARD = PLBasePopUp::PRIORITY - 1;      // and behind the list

PLRoadSideShopTVCell* PLRoadSideShopTVCell::create() { return createObject<PLRoadSideShopTVCell>(); }
PLRoadSideShopTVCell::PLRoadSideShopTVCell() = default;
PLRoadSideShopTVCell::~PLRoadSideShopTVCell() = default;

PLRoadSideShopTVCell* PLRoadSideShopTVCell::getInstance() {
    auto* cell = LayoutReader().read<PLRoadSideShopTVCell>("PLRoadSideShopCell.ccbi");
    // Null when the layout cannot be read, which the caller has to expect.
    if (!cell) return nullptr;
    cell->menu_->setTouchPriority(BEFORE_BOARD);
    // These two texts are the same for all places, so they are set once and later only shown or
    // hidden.
    cell->sold_->setString(text("SOLD_TEXT"));
    cell->invitation_->setString(text("RSSHOP_CREATE_NEW_SALE"));
    return cell;
}

void PLRoadSideShopTVCell::updateCell(const PLShopSlotModel* slot) {
    forgetBuyer();
    // A sold place has two faces: at home it shows the buyer and the coins to collect, to a
    // visitor it is simply empty.
    const bool visiting = isVisiting(), sold = slot->getStatus() == kShopSlotSold && !visiting;
    const bool empty = slot->getStatus() == kShopSlotEmpty || (slot->getStatus() == kShopSlotSold && visiting);
    // Locks exist on a visit only. An item of level 10 is locked for a player of level 8, and its
    // number gives way to the level needed.
    const bool locked = visiting && !empty && game()->getUser()->getLevel() < slot->getItemLevel();
    // Only what a tap takes or fills looks pressed, not what it just opens.
    const bool takes = visiting ? slot->getStatus() == kShopSlotAdvertised && !locked : empty || sold;
    // At home an empty or sold place shrinks under the finger; one with a running sale keeps its
    // size, since a tap does not take it.
    place_->setPressedScale(takes ? PRESSED : 1);
    // A visitor's tap can spend coins, so it goes through deliberate, as the buttons that cost
    // gems do.
    place_->setHandler(visiting ? deliberate(BIND(this, cellPressed)) : single(BIND(this, cellPressed)));
    background_->setPicture(empty ? "shopCellEmpty.png" : "shopCell.png");
    // These belong to the offer of a further place and may still be visible from it.
    for (Node* part : std::initializer_list<Node*>{add_, friendsNeeded_, placePriceStrip_}) part->setVisible(false);
    invitation_->setVisible(empty && !visiting);
    news_->setVisible(slot->getStatus() == kShopSlotAdvertised && !visiting);
    lock_->setVisible(locked);
    if (locked) lockText_->setString(text("UNLOCK_AT_LEVEL_WITH_NEW_LINE") + " " + std::to_string(slot->getItemLevel()));
    item_->setVisible(!empty);
    count_->setVisible(!empty && !sold && !locked);
    item_->setOpacity(locked ? 90 : 255);
    sold_->setVisible(sold);
    buyer_->setVisible(sold);
    priceStrip_->setVisible(!empty);
    // What is visible has been settled above, so an empty place can stop here. Its old texts and
    // pictures stay but are hidden.
    if (empty) return;
    // One sprite serves for the good and for the buyer's portrait. The portrait sits at 130
    // instead of 112 to leave room for the name.
    item_->setPositionY(sold ? BUYER_Y : PICTURE_Y);
    if (sold) showBuyer(slot);
    else PLUtil::setPictureWithin(item_, PLUtil::getThumnailImagePath(slot->getMetaId()), PICTURE);
    count_->setString("x" + std::to_string(slot->getQuantity()));
    buyer_->setString(slot->getBuyerName());
    currency_->setPicture("coin_icon_small.png");
    price_->setString(PLUtil::getAmountText(slot->getPrice()));
}

void PLRoadSideShopTVCell::showBuyer(const PLShopSlotModel* slot) {
    const std::string& buyer = slot->getBuyerKey();
    const bool bot = PLUtil::isBotUser(buyer);
    // Shown at once, as the buyer's own picture may take a while. Bots have theirs among the
    // game's files and need no request.
    PLUtil::setPictureWithin(item_, bot ? "bot" + buyer + ".png" : "userDefaultDP.png", BUYER);
    if (bot || slot->getBuyerFacebookId().empty()) return;
    PLProfileImageManager* pictures = PLProfileImageManager::getSharedInstance(true);
    // Kept so that forgetBuyer can call the request off when the cell turns to something else.
    pictureTag_ = pictures->setDelegateAndGetTag(this, buyer);
    PLUtil::setPictureWithin(item_, pictures->getTextureForId(slot->getBuyerFacebookId(), pictureTag_), BUYER);
}

// The cell may show another place when the picture comes.
void PLRoadSideShopTVCell::forgetBuyer() {
    // A negative tag means that nothing was asked for. Setting it back to -1 keeps the same
    // request from being called off twice.
    if (pictureTag_ >= 0) PLProfileImageManager::getSharedInstance(true)->resetDelegateForTag(pictureTag_);
    pictureTag_ = -1;
}

// The ids need no check: forgetBuyer withdraws the request before the cell changes, so what
// arrives belongs to the buyer on show.
void PLRoadSideShopTVCell::updateImageTextureForId(const std::string&, const std::string&, Texture* picture) {
    PLUtil::setPictureWithin(item_, picture, BUYER);
}

void PLRoadSideShopTVCell::updateCellForAddCell(int currency, int cost) {
    forgetBuyer();
    place_->setPressedScale(PRESSED);
    place_->setHandler(deliberate(BIND(this, cellPressed)));
    background_->setPicture("specialCellBg.png");
    // The reverse of the list in updateCell: all that belongs to a sale is hidden. A part added to
    // one of the two methods has to be hidden in the other.
    for (Node* part : std::initializer_list<Node*>{invitation_, news_, item_, count_, sold_, buyer_, lock_, priceStrip_})
        part->setVisible(false);
    const bool friends = currency == kPremiumNone;
    add_->setVisible(true);
    add_->setPicture(friends ? "addFriend.png" : "AddCell.png");
    friendsNeeded_->setVisible(friends);
    placePriceStrip_->setVisible(!friends);
    // For friends, cost is how many are needed and appears within the sentence. There is no price
    // strip, so the rest is skipped.
    if (friends) return friendsNeeded_->setString(text("NEED_TEXT") + " " + std::to_string(cost) + text("FRIENDS_TO_UNLOCK"));
    placeCurrency_->setPicture(currency == kPremiumGems ? "gem_icon_small.png" : "coin_icon_small.png");
    placePrice_->setString(PLUtil::getAmountText(cost));
}

void PLRoadSideShopTVCell::cellPressed() {
    // The board gets the middle of the card in world coordinates, not the finger's own spot. A
    // card of 200 by 100 gives its point (100, 50), turned into world space.
    if (board_) board_->cellPressed(getIndex(), nodeToWorld().apply(Point{getContentSize().width, getContentSize().height} * 0.5f));
}

bool PLRoadSideShopTVCell::assignMember(Object* target, const char* name, Node* node) {
    // The names have to match those in the layout, spelling included; they are the only link
    // between its nodes and these members.
    return bindMembers(this, target, name, node,
        {{"menu_", menu_}, {"place_", place_}, {"cellBgSp_", background_}, {"newsSp_", news_}, {"itemIconSp_", item_},
            {"friendAddSp_", add_}, {"currancyIconSp_", currency_}, {"coinsCountLabel_", price_}, {"priceStripSprite_", priceStrip_},
            {"itemCountLabel_", count_}, {"soldLabel_", sold_}, {"buyerNameLabel_", buyer_}, {"CreateNewSaleLabel_", invitation_},
            {"lockedItemBg_", lock_}, {"lockItemLabel_", lockText_}, {"unlockMessageLabel_", friendsNeeded_},
            {"specialCellCurrancyIconSp_", placeCurrency_}, {"specialCellPriceStripSprite_", placePriceStrip_},
            {"specialCellCoinsCountLabel_", placePrice_}});
}

MenuHandler PLRoadSideShopTVCell::resolveMenu(Object* target, const char* name) {
    // This is the handler the layout starts with. Both update methods give place_ a new one to
    // suit what it shows.
    return bindHandlers(this, target, name, {{"cellPressed:", single(BIND(this, cellPressed))}});
}
