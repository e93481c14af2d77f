// The stall of a neighbour, where the player buys, and the friends who stand beside every stall.
#include "Game.h"
#include "PLRoadSideShopLayer.h"

#include "LayerPanZoom.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLNeighborVisitManager.h"
#include "PLProfileImageManager.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLShopGameStateManager.h"
#include "PLShopSlotModel.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialModelTwo.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGStorageOperationProduct.h"
#include "SoundManager.h"
#include "WTArray.h"
#include "WTLog.h"
#include "engine/Action.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

#include <utility>
#include <vector>

namespace {

PLCentralStorageWrapper* storage() { return PLCentralStorageWrapper::sharedStorageWrapper(true); }
// Touches are kept in world coordinates, while the storage is given places in those of the farm's
// main layer.
Point onMap(Point world) { return farm()->getMainLayer()->convertToNodeSpace(world); }

}

// Buying

// The numbers are another player's: no sale is bought that nobody could have put up.
bool PLRoadSideShopLayer::isHonest(const PLShopSlotModel* slot) const {
    // Null when the id is unknown or names something that is no storage product. The tests run in
    // this order so that the highest price is asked only of a good that exists and for a number
    // within 1 to MOST.
    const auto* good = VGObject::get<PLVGStorageOperationProduct>(slot->getMetaId());
    const int count = slot->getQuantity();
    // The price is compared unsigned, so a huge one stays huge instead of turning negative. One
    // that passes is no higher than the good's own maximum, which is why the callers may cast it
    // to int.
    const bool honest = good && count >= 1 && count <= PLShopSlotModel::MOST && slot->getPrice() >= 1 &&
                        slot->getPrice() <= static_cast<std::uint32_t>(good->getMaxSellPriceFor(count));
    if (!honest) WTLog::warn("a neighbour sells %d of %s for %u, which cannot be", count, slot->getMetaId().c_str(), slot->getPrice());
    return honest;
}

void PLRoadSideShopLayer::buy(PLShopSlotModel* slot, Point world) {
    // The level is asked here as well as on the card, whose lock is only drawn. The check that
    // writes a warning comes last.
    if (!slot->isOnSale() || game()->getUser()->getLevel() < slot->getItemLevel() || !isHonest(slot)) return;
    touch_ = world;
    // Has to be set before the checker runs, since resourceNeededCallback takes the place to buy
    // from here.
    wanted_ = slot;
    // With enough coins the purchase goes through at once. Otherwise wanted_ stays set for the
    // answer. Taking it out with exchange keeps a later answer from buying the same place again.
    if (PLResourceChecker(this).canPurchaseItemWithPrice(static_cast<int>(slot->getPrice()), kPremiumCoins, true, true))
        payForPurchase(std::exchange(wanted_, nullptr));
}

// Gems pay for the missing coins, or the player keeps all.
void PLRoadSideShopLayer::resourceNeededCallback(bool agreed, int) {
    // Emptied whatever the answer is, so a refusal forgets the sale too and a second call finds
    // nothing. Nothing is bought either once the layer has stopped running.
    const Ref<PLShopSlotModel> slot = std::exchange(wanted_, nullptr);
    if (agreed && slot && isRunning()) payForPurchase(slot);
}

void PLRoadSideShopLayer::payForPurchase(PLShopSlotModel* slot) {
    // One reference keeps the place alive to the end of the method. The other is a copy for the
    // server, because the place itself is emptied below.
    const Ref<PLShopSlotModel> sold(slot), before = makeRef<PLShopSlotModel>();
    const Point place = onMap(touch_);
    // Asked again although buy has looked already: time may have passed while the player decided
    // about the gems. Room in the storage is checked before anything is paid.
    if (!slot->isOnSale() || !storage()->checkCapacityForItem(slot->getMetaId(), slot->getQuantity(), place)) return;
    before->populate(slot);
    const int price = static_cast<int>(slot->getPrice());
    {
        // Paying, storing and emptying the place share one pause, so that no save catches the
        // coins gone without the goods. The block ends it before the display is brought up to
        // date.
        const PLSavePause pause = PLSavePause::begin("something is being bought from a neighbour");
        // Serves both ways in: with enough coins there is no rest left for gems to cover.
        PLResourceChecker(this).payWithGemsForTheRest(price, kPremiumCoins, "ROADSIDEPURCHASEITEM");
        storage()->addItem(slot->getMetaId(), slot->getQuantity(), place, true, 1.5f);
        slot->setStatus(kShopSlotEmpty);
    }
    hud()->updatePlayerHud(0);
    playCoinsDedutionAnimation(price);
    SoundManager::sharedSoundManager()->playTruckCollectEffect();
    showPlace(slot);
    // The copy still carries the sale as it was bought, while slot is already marked empty.
    game()->getShopStateManager()->postShopData(before);
}

void PLRoadSideShopLayer::playCoinsDedutionAnimation(int price) {
    constexpr int OVER_ALL = 30000;
    constexpr float SECONDS = 0.5f;
    const float scale = PLUtil::getScaleFactor();
    Node* paid = Node::create();
    paid->setScale(scale);
    // The price starts 200 units above the touch and sinks by 150, both times the scale. At a
    // scale of 2 it starts 400 above, moves 300 down and ends 100 above the finger.
    paid->setPosition(convertToNodeSpace(touch_) + Point{0, 200} * scale);
    Sprite* coin = Sprite::create("coin_icon.png");
    Label* label = Label::create("- " + PLUtil::getAmountText(price), "Arial Rounded MT Bold.ttf", 25);
    PLUtil::colorLetters(label);
    // A missing picture leaves the label to fall alone.
    if (coin) {
        coin->setPosition({0, 50});
        paid->addChild(coin);
        coin->runAction(Act::fadeOut(SECONDS));
    }
    paid->addChild(label);
    label->runAction(Act::fadeOut(SECONDS));
    addChild(paid, OVER_ALL);
    // The move is as long as the fades of coin and label, so the node is taken away just when both
    // have gone.
    paid->runAction(Act::sequence({Act::moveBy(SECONDS, Point{0, -150} * scale),
        Act::call(NodeCallback{this, "coinsPaid", [](Node* gone, void*) { gone->removeFromParent(); }}, nullptr)}));
}

// The friends beside it

void PLRoadSideShopLayer::refreshFriendsOnShop(int index) {
    // Both sides are hidden first, so each early return below leaves nobody standing there.
    for (Beside& side : friends_) side.node->setVisible(false);
    const WTArray* known = PLSocialManagerTwo::getSharedInstance(true)->getFriends();
    std::vector<PLSocialModelTwo*> players;
    for (std::size_t i = 0; known && i < known->count(); ++i) {
        auto* one = known->getValueAtIndex<PLSocialModelTwo>(i);
        // The owner of the farm on show is left out. Indices from here on count in this shortened
        // list, and so does the one that visitFriend hands on.
        if (one && one->getRelationType() >= kRelationBot && one->getUserId() != farmOwner()->getUserId()) players.push_back(one);
    }
    const int count = static_cast<int>(players.size());
    const auto at = [&players](int i) { return players[static_cast<std::size_t>(i)]; };
    if (count == 1 && game()->getGameMode() != kModeReturningHome) return showFriend(Right, at(0), 0);
    if (count < 2) return;
    // The right side takes the player before index, the left side the one after it, and both wrap
    // round. Of five players, index 0 gives right 4 and left 1, and index 4 gives right 3 and left
    // 0.
    int right = index - 1 < 0 || index - 1 >= count ? count - 1 : index - 1, left = index + 1 >= count ? 0 : index + 1;
    // With two players both sums can meet on the same one. Index 0 gives 1 twice, so right moves
    // to 0; index 1 gives 0 twice, so left moves to 1.
    if (left == right && right == 0) left = 1;
    else if (left == right) right = left == count - 1 ? count - 2 : right;
    showFriend(Left, at(left), left);
    showFriend(Right, at(right), right);
}

static constexpr Size PORTRAIT{64, 64};

void PLRoadSideShopLayer::showFriend(Side which, PLSocialModelTwo* who, int index) {
    Beside& side = friends_[which];
    side.who = who;
    side.index = index;
    side.node->setVisible(true);
    side.name->setString(who->getUserName());
    const bool bot = PLUtil::isBotUser(who->getUserId());
    // A picture from the game's own files comes first, because the player's own may arrive only
    // later, through updateImageTextureForId.
    PLUtil::setPictureWithin(side.picture, bot ? "bot" + who->getUserId() + ".png" : "userDefaultDP.png", PORTRAIT);
    if (bot || who->getFacebookId().empty()) return;
    PLProfileImageManager* pictures = PLProfileImageManager::getSharedInstance(true);
    // The tag is needed for the request in the next line, so the delegate is registered first.
    side.tag = pictures->setDelegateAndGetTag(this, who->getUserId());
    PLUtil::setPictureWithin(side.picture, pictures->getTextureForId(who->getFacebookId(), side.tag), PORTRAIT);
}

void PLRoadSideShopLayer::updateImageTextureForId(const std::string&, const std::string& userId, Texture* picture) {
    // Matched by user id and not by side, since the sides may show other players by the time a
    // picture comes. Without a picture the default one stays.
    for (Beside& side : friends_)
        if (picture && side.who && side.who->getUserId() == userId) PLUtil::setPictureWithin(side.picture, picture, PORTRAIT);
}

void PLRoadSideShopLayer::visitFriend(Side which) {
    const Beside& side = friends_[which];
    if (!side.who) return;
    // A copy, because closing the layer may destroy it and the friend's model with it. For the
    // same reason nothing of this object is used after closeByButton.
    const std::string id = side.who->getUserId();
    game()->setFriendNeighborIndex(side.index);
    game()->setNeighborVisitFrom(kVisitFromRoadsideShop);
    game()->getNeighborManager()->setIsFBFriend(false);
    closeByButton();
    game()->getNeighborManager()->visitNeighbor(id);
}
