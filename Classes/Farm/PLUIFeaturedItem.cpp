/*
 * Puts on a feature's building what its type calls for: a hidden sign, a board with a layout of
 * its own, or nothing. The choice is made once, in the constructor. After that the sign in inner_
 * is shown and hidden through showNotificationSprite, while the boards are handed to the orders
 * manager or the main controller, which reach them without this class. Opening the feature is left
 * to the farm, which gets the type and the building.
 */
#include "PLUIFeaturedItem.h"

#include "Game.h"
#include "PLEventBoard.h"
#include "PLEventConfigBase.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLObject.h"
#include "PLOrdersBoard.h"
#include "PLOrdersManager.h"
#include "PLUtil.h"
#include "VGProduct.h"
#include "engine/Action.h"
#include "engine/Sprite.h"

PLUIFeaturedItem::PLUIFeaturedItem(PLObject* model, Point position) : PLUIPanelBuilding(model, position, kFarmZBase) {
    createInnerSpritesAccordingToObjectType(getObjectType());
}

PLUIFeaturedItem::~PLUIFeaturedItem() {
    // The sign is a child of the building's picture and not of this object, so it is taken off
    // there by hand.
    if (inner_) inner_->removeFromParent();
}

void PLUIFeaturedItem::createInnerSpritesAccordingToObjectType(pl_kObjectType type) {
    switch (type) {
    case kObjectAwardBoard: return addSign("awardIcon.png");
    case kObjectMailBox: case kObjectGiftShop: return addSign("blinking_sp.png");
    case kObjectOrderBoard: return addOrdersBoard();
    case kObjectEventBoard: return addEventBoard();
    default: return;
    }
}

void PLUIFeaturedItem::addSign(const std::string& picture) {
    Node* building = getImageNode();
    if (!building) return;
    inner_ = Sprite::create(picture);
    // An empty sprite will do when the picture is missing, since showNotificationSprite sets one
    // of its own before the sign is seen.
    if (!inner_) inner_ = Sprite::create();
    const Size size = building->getContentSize();
    inner_->setPosition({0.45f * size.width, 0.7f * size.height});
    inner_->setVisible(false);
    building->addChild(inner_);
}

// A board without its layout leaves the plain picture, so that the place never looks empty.
void PLUIFeaturedItem::addOrdersBoard() {
    const std::string folder = PLUtil::getResourceFolderPath(getobjectModel()->getVGObject(), 2);
    PLOrdersBoard* board = PLOrdersBoard::getInstance(folder + "orders_board.ccbi", folder);
    if (!board) return;
    if (PLOrdersManager* orders = game()->getOrdersManager()) orders->setPLOrdersBoard(board);
    showLayout(board);
}

void PLUIFeaturedItem::addEventBoard() {
    PLEventBoard* board = PLEventBoard::getInstance(PLUtil::getResourceFolderPath(getobjectModel()->getVGObject(), 2));
    if (!board) return;
    showLayout(board);
    PLMainController* controller = PLMainController::getMainController();
    if (!controller) return;
    // The banner call below passes only a path, so the controller needs the board first.
    controller->setEventBoard(board);
    if (PLEventManagerBase* event = PLEventManagerContainer::getConfiguredEvent())
        controller->updateEventBoardImageWithImagePath(event->getConfigBase()->getEventBannerImagePath());
}

void PLUIFeaturedItem::openPanel() {
    farm()->featureObjectsBubbleEffectCallback(getObjectType(), this);
}

std::string PLUIFeaturedItem::populateLogInfoAngReturnBuyingEventKey(WTMap* info) {
    PLUtil::addPriceToLog(info, dynamic_cast<VGProduct*>(getobjectModel()->getVGObject()), "decoration_id");
    return "SHOPDECO";
}

void PLUIFeaturedItem::updateSpriteTexture(const std::string& path) {
    if (auto* picture = dynamic_cast<Sprite*>(getImageNode())) picture->setPicture(path);
}

void PLUIFeaturedItem::showNotificationSprite(bool show, const std::string& path) {
    if (!inner_) return;
    // Otherwise each further call would add a pulse to the one that runs. The scales are absolute:
    // a sign stopped at 1.1 goes to 1.2 and back to 1 as before, one second for each round.
    inner_->stopAllActions();
    inner_->setVisible(show);
    if (!show) return;
    inner_->setPicture(path);
    inner_->runAction(Act::repeatForever(Act::sequence({Act::scaleTo(0.5f, 1.2f), Act::scaleTo(0.5f, 1)})));
}
