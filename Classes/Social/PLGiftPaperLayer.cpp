/*
 * Shows the gifts on sale as a book with two to a page, and sells them for gift cards. A timer
 * switches both sides between a closed secret and the content. A tap on a side opens the
 * confirmation, which calls handleGiftPurchase with the gift's index. If the player has enough
 * cards, the book pays, orders the box and gives thanks; if not, the gift is left pending with the
 * gift manager, and resourceNeededCallback tells how the purchase of cards ended.
 */
#include "PLGiftPaperLayer.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLGiftConfirmationPopUp.h"
#include "PLGiftManager.h"
#include "PLGiftPurchasedThanksPopUp.h"
#include "PLPageTouch.h"
#include "PLPopUpManager.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGGiftCatalogItem.h"
#include "WTMap.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLGiftPaperLayer);

namespace {

constexpr float EACH_LOOK = 2;                        // seconds
constexpr Size CONTENT{84, 70};
constexpr float BESIDE_GEMS = 64;                     // from the middle, where the box stands alone

}

PLGiftPaperLayer* PLGiftPaperLayer::create() { return createObject<PLGiftPaperLayer>(); }
PLGiftPaperLayer::PLGiftPaperLayer() = default;
PLGiftPaperLayer::~PLGiftPaperLayer() = default;

PLGiftPaperLayer* PLGiftPaperLayer::getInstance() {
    auto* book = LayoutReader().read<PLGiftPaperLayer>("PLGiftPaperLayer.ccbi");
    if (!book) return nullptr;
    // The list is taken once and stays as it is while the book is open, so an index keeps meaning
    // the same gift until the purchase is done.
    book->gifts_ = Ref<WTArray>::adopt(game()->getGiftManager()->getAvailableGiftsR());
    const bool any = book->gifts_->count() > 0;
    book->title_->setString(text("GIFT_BOOK_TITLE"));
    book->nothing_->setString(text("FEATURE_UNDER_MAINTAINANCE"));
    book->nothing_->setVisible(!any);
    // With a single page there is nothing to turn, so the arrows are hidden; turnTo refuses as
    // well.
    book->pageMenu_->setVisible(book->pages() > 1);
    book->refreshView();
    book->setUp(book->background_, {book->closeMenu_, book->pageMenu_});
    PLTutorialManager* tutorial = game()->getTutorialManager();
    if (tutorial && !tutorial->isDone(kStepGiftCatalogue)) tutorial->playTutorial(kStepGiftCatalogue);
    return book;
}

void PLGiftPaperLayer::openFromFarm() {
    // The top HUD is hidden only if the book did open, because it is removePopUp that brings it
    // back.
    if (popUps()->open(getInstance(), kPopUpGiftCatalogue)) hud()->hideTopHud(true);
}

// What it shows

PLVGGiftCatalogItem* PLGiftPaperLayer::giftAt(int index) const {
    // An index of -1, which bought_ holds when nothing was bought, gives null without a look at
    // the list.
    return index < 0 ? nullptr : gifts_->getValueAtIndex<PLVGGiftCatalogItem>(static_cast<std::size_t>(index));
}

void PLGiftPaperLayer::refreshView() {
    for (std::size_t i = 0; i < sides_.size(); ++i) {
        Side& side = sides_[i];
        const PLVGGiftCatalogItem* gift = giftAt(indexOf(i));
        // With an odd number of gifts one side of the last page has none and is hidden whole.
        side.node->setVisible(gift);
        if (!gift) continue;
        // Counted from 1 through the whole book: the gift at index 4 shows "- 5 -".
        side.number->setString("- " + std::to_string(indexOf(i) + 1) + " -");
        side.title->setString(gift->getGiftDesc());
        side.gems->setVisible(gift->getGemsAwarded() > 0);
        // Reads the visibility set on the line before, so the two must keep their order. On a side
        // 300 wide the box stands at 150 alone, and at 86 beside gems.
        side.icon->setPositionX(side.node->getContentSize().width / 2 - (side.gems->isVisible() ? BESIDE_GEMS : 0));
        side.gemsCount->setString(std::to_string(gift->getGemsAwarded()));
        side.contains->setString(text("GIFT_CONTAIN_TITLE"));
        side.price->setString(caption("VOUCHER_TEXT"));
        side.required->setString("/" + std::to_string(gift->getNoOfVoucher()));
    }
    showCards();
    // Each refresh starts with the secret, so the content icon of the page before is not seen.
    showContents(false);
    // Restarts the time, so that a newly turned page keeps its secret for the full 2 seconds.
    unschedule("refreshItemImage");
    schedule(BIND(this, refreshItemImage), EACH_LOOK);
}

void PLGiftPaperLayer::showContents(bool shown) {
    contentsShown_ = shown;
    // Switches both sides together, even a hidden one, as contentsShown_ stands for the whole
    // book.
    for (const Side& side : sides_) {
        side.content->setVisible(shown);
        side.secret->setVisible(!shown);
    }
}

void PLGiftPaperLayer::showCards() { for (const Side& side : sides_) side.held->setString(std::to_string(player()->getVouchers())); }

void PLGiftPaperLayer::refreshItemImage() {
    // Read again at each tick, so a change in the player's cards made elsewhere shows within 2
    // seconds.
    showCards();
    // The pictures are set only on the tick that is about to reveal them; when the content is
    // about to be hidden the loop does not run.
    for (std::size_t i = 0; !contentsShown_ && i < sides_.size(); ++i) {
        const PLVGGiftCatalogItem* gift = giftAt(indexOf(i));
        const Ref<WTMap> content = Ref<WTMap>::adopt(gift ? gift->getGiftItemInfoR() : nullptr);
        const std::string picture = content ? PLUtil::getThumnailImagePath(WTMap::getStringValueForKey(content, "meta_id", "")) : "";
        if (!picture.empty()) PLUtil::setPictureWithin(sides_[i].contentIcon, picture, CONTENT);
    }
    showContents(!contentsShown_);
}

void PLGiftPaperLayer::turnTo(int page) {
    if (pages() < 2) return;
    // Wraps at both ends: of 3 pages, 4 becomes 1 and 0 becomes 3.
    page_ = page > pages() ? 1 : page < 1 ? pages() : page;
    tapSound();
    refreshView();
}

void PLGiftPaperLayer::forWardAction() { turnTo(page_ + 1); }
void PLGiftPaperLayer::backWardAction() { turnTo(page_ - 1); }

void PLGiftPaperLayer::ccTouchEnded(Touch* touch, Event*) {
    // Turning a page ends here, so the same touch cannot also choose a gift.
    switch (pageTouchOf(touch)) {
    case PageTouch::NextPage: return forWardAction();
    case PageTouch::PageBefore: return backWardAction();
    case PageTouch::Nothing: return;
    case PageTouch::Tap: break;
    }
    // Stops as soon as a confirmation is open, so one touch asks about one gift, and further taps
    // ask nothing while asking_ is set.
    for (std::size_t i = 0; !asking_ && i < sides_.size(); ++i) {
        PLVGGiftCatalogItem* gift = giftAt(indexOf(i));
        // The touch is brought into the side's own space, where its area starts at 0, 0.
        if (!gift || !Rect{{0, 0}, sides_[i].node->getContentSize()}.contains(sides_[i].node->convertToNodeSpace(touch->getLocation())))
            continue;
        // Forgets the last purchase, so that a late call for the thanks cannot name the wrong
        // gift.
        bought_ = -1;
        // Takes the result of open: if the popup did not come up, the book can be tapped again.
        asking_ = popUps()->open(PLGiftConfirmationPopUp::getInstance(gift, indexOf(i), this), kPopUpNoTag);
    }
}

// Choosing a gift

void PLGiftPaperLayer::handleGiftPurchase(int index) {
    asking_ = false;
    const PLVGGiftCatalogItem* gift = giftAt(index);
    if (!gift) return;
    // Set before the cards are checked, because after a shortage the thanks come through
    // resourceNeededCallback, which is not told the gift.
    bought_ = index;
    PLResourceChecker checker(this);
    PLGiftManager* gifts = game()->getGiftManager();
    // Drops a gift left from an earlier shortage, so that only the present one can be pending.
    gifts->setPendingGiftItem("");
    // The popup that sells the missing cards pays for the gift and has it brought.
    if (!checker.canPurchaseItemWithPrice(gift->getNoOfVoucher(), kPremiumVouchers, true, false))
        return gifts->setPendingGiftItem(gift->getKey());
    {
        // The payment and the new box belong together, so both happen within one pause. It ends
        // with the block, before the book is redrawn.
        const PLSavePause pause = PLSavePause::begin("a gift is being chosen");
        checker.performPurchaseActionWithPrice(gift->getNoOfVoucher(), kPremiumVouchers, "GIFTPURCHASE", false);
        gifts->handleGiftPurchase(gift->getKey());
    }
    refreshView();
    showGiftPurchasedThanksPopUp();
}

void PLGiftPaperLayer::resourceNeededCallback(bool done, int) {
    // The player did not get the cards, so the gift must not be ordered by some later purchase.
    if (!done) game()->getGiftManager()->setPendingGiftItem("");
    // The book may have been closed while the cards were being bought. The pending gift is settled
    // by then, and only the display is skipped.
    if (!getParent()) return;
    refreshView();
    // Put off for a moment, so that the thanks open after this callback has returned.
    if (done) scheduleOnce(BIND(this, showGiftPurchasedThanksPopUp), 0.01f);
}

void PLGiftPaperLayer::showGiftPurchasedThanksPopUp() {
    if (const PLVGGiftCatalogItem* gift = giftAt(bought_)) popUps()->addAndShowPopUp(PLGiftPurchasedThanksPopUp::getInstance(gift));
}

// Leaving

void PLGiftPaperLayer::removePopUp() {
    // removeFromParent may release the last reference, so the book lives to the end of the method.
    const Ref<PLGiftPaperLayer> alive(this);
    hud()->showTopHud();
    removeFromParent();
}

bool PLGiftPaperLayer::assignMember(Object* target, const char* name, Node* node) {
    // The layout's names for the right side end in R, except rightNode_. Each side needs its full
    // set, as refreshView uses them without a check.
    Side &left = sides_[0], &right = sides_[1];
    return bindMembers(this, target, name, node, {
        {"closeMenu_", closeMenu_}, {"buttonMenu_", pageMenu_}, {"bgSprite_", background_}, {"noRecordLabel_", nothing_},
        {"bookTitleLbl_", title_}, {"leftNode_", left.node}, {"giftIcon_", left.icon}, {"containIcon_", left.contentIcon},
        {"firstIconBgL_", left.gems}, {"secondIconBgL_", left.content}, {"thirdIconBgL_", left.secret}, {"pageTitleLbl_", left.number},
        {"giftTitleLbl_", left.title}, {"gemsCountLbl_", left.gemsCount}, {"containsLabel_", left.contains},
        {"giftCardTitleLbl_", left.price}, {"cardRequiredCountLbl_", left.required}, {"cardInventoryCountLbl_", left.held},
        {"rightNode_", right.node}, {"giftIconR_", right.icon}, {"containIconR_", right.contentIcon}, {"firstIconBgR_", right.gems},
        {"secondIconBgR_", right.content}, {"thirdIconBgR_", right.secret}, {"pageTitleLblR_", right.number},
        {"giftTitleLblR_", right.title}, {"gemsCountLblR_", right.gemsCount}, {"containsLabelR_", right.contains},
        {"giftCardTitleLblR_", right.price}, {"cardRequiredCountLblR_", right.required}, {"cardInventoryCountLblR_", right.held}});
}

MenuHandler PLGiftPaperLayer::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"forWardAction", BIND(this, forWardAction)}, {"backWardAction", BIND(this, backWardAction)},
            {"closeButtonPressed", BIND(this, closeByCross)}});
}
