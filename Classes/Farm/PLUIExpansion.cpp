#include "PLUIExpansion.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLAnalyticsManager.h"
#include "PLDeltaManager.h"
#include "PLExpansionBorderManager.h"
#include "PLExtendedGridController.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLObject.h"
#include "PLPopUpManager.h"
#include "PLPopUpTag.h"
#include "PLQuestManager.h"
#include "PLResourceChecker.h"
#include "PLStorageUpgradePopUp.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGExpansionItem.h"
#include "PLVGOperationInformation.h"
#include "WTArray.h"
#include "WTMap.h"
#include "engine/Action.h"
#include "engine/Sprite.h"
#include "engine/TileMap.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr int GROVE = 2;                              // cells along each side of a grove
constexpr float DUST_RISES = 0.5f, DUST_COVERS = 0.9f;       // seconds of the border's dust
enum GroveKind { PINES, MIXED, LEAFY, LOW };

// The same for a cell at every start, and without a pattern over many.
unsigned chanceOf(GridPoint cell) {
    unsigned mixed = static_cast<unsigned>(cell.x) * 0x9e3779b1u ^ static_cast<unsigned>(cell.y) * 0x85ebca77u;
    mixed = (mixed ^ mixed >> 15) * 0x2c1b3c6du;
    return mixed ^ mixed >> 13;
}

// Pines and leafy trees have woods of their own, larger than a plot, which run into each other.
GroveKind kindOfWood(GridPoint cell) {
    const auto x = static_cast<float>(cell.x), y = static_cast<float>(cell.y);
    const float wood = std::sin(x * 0.31f + 1.3f * std::sin(y * 0.23f)) + 0.6f * std::sin(y * 0.41f - x * 0.17f);
    return wood > 0.4f ? PINES : wood > -0.4f ? MIXED : LEAFY;
}

float scaleOfGrove(GridPoint cell) { return 0.92f + 0.02f * static_cast<float>(chanceOf(cell) / 16384 % 9); }

// The plots' picture holds the undergrowth of 8 x 8 cells, and below it all groves in rows of four, three of a kind.
const Rect UNDERGROWTH{0, 0, 1024, 352};

Rect pictureOfGrove(GridPoint cell, bool low) {
    const unsigned chance = chanceOf(cell);
    const bool glade = chance / 64 % 9 == 0;
    const GroveKind kind = low || glade ? LOW : kindOfWood(cell);
    const unsigned place = static_cast<unsigned>(kind) * 3 + chance % 3;
    return {static_cast<float>(place % 4 * 256), static_cast<float>(354 + place / 4 * 184), 254, kind == LOW ? 124.0f : 182.0f};
}

}

PLUIExpansion::PLUIExpansion(PLObject* model, Point position, int extraZ) : PLUIObject(model, position, extraZ) {
    const auto* plot = dynamic_cast<const PLVGExpansionItem*>(model->getVGObject());
    auto* picture = dynamic_cast<Sprite*>(getImageNode());
    if (picture) picture->setTextureRect(UNDERGROWTH);
    setObjContentSize(UNDERGROWTH.size);
    area_ = PLUIObject::getObjContentSize();
    if (!plot || !picture) return;
    picture->setAnchorPoint({plot->getAnchorX(), plot->getAnchorY()});
    coverPlot();
    plantGroves();
}

PLUIExpansion::~PLUIExpansion() = default;

Sprite* PLUIExpansion::createPiece(Rect part) const { return Sprite::create(static_cast<Sprite*>(getImageNode())->getTexture(), part); }

void PLUIExpansion::coverPlot() {
    const TileLayer* tiles = PLMainController::getTiles();
    if (!tiles) return;
    const Size tile = tiles->getTileSize(), picture = getImageNode()->getContentSize();
    const int side = std::max(1, static_cast<int>(picture.width / tile.width));      // cells that one picture covers
    const GridSize size = getObjectSize();
    for (int x = 0; x < size.width; x += side) {
        for (int y = 0; y < size.height; y += side) {
            if (x + y == 0) continue;                 // the image node's
            Sprite* piece = createPiece(UNDERGROWTH);
            piece->setAnchorPoint(getImageNode()->getAnchorPoint());
            piece->setPosition({static_cast<float>(y - x) * tile.width / 2, static_cast<float>(x + y) * tile.height / 2});
            addChild(piece, -1);
        }
    }
    area_.width = std::max(area_.width, static_cast<float>(std::max(size.width, size.height)) * tile.width);
    area_.height = std::max(area_.height, static_cast<float>(size.width + size.height) * tile.height / 2 + picture.height);
}

void PLUIExpansion::plantGroves() {
    const TileLayer* tiles = PLMainController::getTiles();
    if (!tiles) return;
    const Size tile = tiles->getTileSize();
    const GridPoint corner = getObjectLocation();
    const GridSize size = getObjectSize();
    for (int x = (size.width - 1) / GROVE * GROVE; x >= 0; x -= GROVE) {       // the far ones first
        for (int y = (size.height - 1) / GROVE * GROVE; y >= 0; y -= GROVE) {
            const GridPoint cell{corner.x - x, corner.y - y};
            const unsigned chance = chanceOf(cell);
            Sprite* view = createPiece(pictureOfGrove(cell, false));
            const Point aside{static_cast<float>(chance / 8 % 37) - 18, static_cast<float>(chance / 512 % 17) - 8};
            view->setAnchorPoint({0.5f, 0});
            view->setScale(scaleOfGrove(cell));
            view->setPosition(Point{static_cast<float>(y - x) * tile.width / 2, static_cast<float>(x + y) * tile.height / 2} + aside);
            addChild(view);
            groves_.push_back({cell, view});
        }
    }
    area_.width += tile.width / 2;                    // trees lean over both sides
}

const PLVGExpansionItem* PLUIExpansion::plot() const { return dynamic_cast<const PLVGExpansionItem*>(model_->getVGObject()); }

bool PLUIExpansion::getIsDeletable() const {
    const int level = plot() ? plot()->getUnlockLevel() : -1;
    return level != -1 && game()->getUser()->getLevel() >= level;
}

bool PLUIExpansion::isConnectedWithFarm() {
    return PLExtendedGridController::sharedPLExtendedGridController()->isConnectedWithUnlockLand(this);
}

// The border

void PLUIExpansion::onEnter() {
    PLUIObject::onEnter();
    PLExpansionBorderManager::sharedExpansionBorderManager()->drawBorderAroundObject(this);
    scheduleOnce(BIND(this, showOuterBorders), 0);    // when all plots are there
    schedule(BIND(this, lookAround), 0.5f);
}

void PLUIExpansion::onExit() {
    PLExpansionBorderManager::sharedExpansionBorderManager()->removeBorderByCID(model_->getClientId(), {0, 0}, {0, 0});
    PLUIObject::onExit();
}

void PLUIExpansion::showOuterBorders() {
    PLExpansionBorderManager::sharedExpansionBorderManager()->showOuterBorders();
    updateGroves();
}

// What the land beside it changes

// Levels come and are taken back in many ways, and what the neighbours of a plot are changes too: so it looks by itself.
void PLUIExpansion::lookAround() {
    updateSign();
    updateGroves();
}

// Low ones stand before open land, for what the player has there must not stand on treetops, and before a sign. The trees
// behind those are smaller, for they would still reach over them.
// The pictures of the tall ones go to the remains, if there are any.
void PLUIExpansion::updateGroves(Node* remains) {
    const auto* land = PLExtendedGridController::sharedPLExtendedGridController();
    const auto isKeptFree = [land](GridPoint cell) {
        const auto* plot = dynamic_cast<const PLUIExpansion*>(land->getUIObjectAtModelPoint(cell));
        return !plot || (plot->sign_ && plot->getObjectLocation() == cell);
    };
    for (Grove& grove : groves_) {
        const auto [x, y] = grove.cell;
        const auto isFreeBehind = [&](int cells) {
            return isKeptFree({x - cells, y}) || isKeptFree({x, y - cells}) || isKeptFree({x - cells, y - cells});
        };
        const bool hidesIt = isKeptFree({x, y}) || isFreeBehind(GROVE);
        const bool isNearEdge = isKeptFree({x + 1, y}) || isKeptFree({x, y + 1});       // where the wood ends in tongues, not in a line
        const bool low = hidesIt || (isNearEdge && chanceOf(grove.cell) / 64 % 3 == 0);
        if (low != std::exchange(grove.low, low)) {
            if (low && remains) leaveTree(grove, remains);
            grove.view->setTextureRect(pictureOfGrove(grove.cell, low));
        }
        grove.view->setScale(scaleOfGrove(grove.cell) * (!low && isFreeBehind(2 * GROVE) ? 0.85f : 1));
    }
}

// Before what stood on the opened land, or behind it.
void PLUIExpansion::leaveTree(const Grove& grove, Node* remains) const {
    Sprite* tree = createPiece(pictureOfGrove(grove.cell, false));
    tree->setAnchorPoint(grove.view->getAnchorPoint());
    tree->setScale(grove.view->getScale());
    tree->setPosition(getPosition() + grove.view->getPosition() - remains->getPosition());
    remains->addChild(tree, getZOrder() > remains->getZOrder() ? 1 : -1);
}

void PLUIExpansion::updateSign() {
    const bool canOpen = !isVisiting() && getIsDeletable() && isConnectedWithFarm();
    if (canOpen == (sign_ != nullptr)) return;
    if (sign_) return std::exchange(sign_, nullptr)->removeFromParent();
    sign_ = Sprite::create("land_sign.png");
    if (!sign_) return;
    const TileLayer* tiles = PLMainController::getTiles();
    sign_->setAnchorPoint({0.5f, 0});
    sign_->setPosition({0, tiles ? tiles->getTileSize().height : 0});      // a cell behind the nearest corner
    addChild(sign_, 1);                               // before the trees
}

// Opening

Ref<WTMap> PLUIExpansion::getRequirementsOfPlot() const {
    const Ref<WTMap> requirements = makeRef<WTMap>();
    const WTArray* cost = plot()->getUnlockInformation();
    for (std::size_t i = 0; cost && i < cost->count(); ++i)
        if (const auto* item = cost->getValueAtIndex<PLVGOperationInformation>(i))
            requirements->setInt(item->getKey(), item->getQuantity());
    requirements->setString(EXPANSION_KEY, model_->getStoreKey());
    return requirements;
}

bool PLUIExpansion::handelClickOnObject() {
    if (!getIsDeletable() || !isConnectedWithFarm()) {
        const int level = plot() ? plot()->getUnlockLevel() : -1;
        if (level == -1) farm()->addStandardBubbleLabel(text("MESSAGE_EXPANSION_COMING_SOON"), getPosition());
        else if (getIsDeletable()) farm()->addStandardBubbleLabel(text("EXPANSION_NOT_CONNECTED"), getPosition());
        else
            farm()->addUrgentBubbleLabel(
                plot()->getName() + " " + text("UNLOCK_AT_LEVEL") + " " + std::to_string(level) + (PLUtil::isFrench() ? "\u00a0!" : "!"),
                getPosition());
        tapSound();
        return true;
    }
    requirements_ = getRequirementsOfPlot();
    PLPopUpManager* popUps = game()->getPopUpManager();
    if (PLStorageUpgradePopUp* popUp = popUps->canAdd() ? PLStorageUpgradePopUp::getInstance() : nullptr) {
        popUp->updateUiForStorageType(this, requirements_);
        popUp->setTag(kPopUpUpgradeStorage);
        popUps->addAndShowPopUp(popUp);
    }
    PLAnalyticsManager::sharedPLAnalyticsManager()->logExpansionStatus("EXPANSIONUIOPEN", plot()->getName());
    return true;
}

// The land is open at once; what stood there goes in the dust. It is a picture alone: taps find what lies under it.
Node* PLUIExpansion::createRemains() {
    Node* wood = Node::create();
    wood->setPosition(getPosition());
    Sprite* ground = createPiece(UNDERGROWTH);        // the view keeps its own
    ground->setAnchorPoint(getImageNode()->getAnchorPoint());
    ground->setPosition(getImageNode()->getPosition());
    wood->addChild(ground, -1);
    for (const Ref<Node>& piece : getChildren()) {
        if (piece == getImageNode() || piece == sign_) continue;
        piece->removeFromParent();
        wood->addChild(piece, piece->getZOrder());
    }
    wood->setCascadeOpacity(true);
    wood->runAction(Act::sequence({Act::delay(DUST_RISES), Act::fadeOut(DUST_COVERS), Act::call(BIND(wood, removeFromParent))}));
    return wood;
}

bool PLUIExpansion::removeExpansion() {
    if (!getIsDeletable() || !requirements_) return false;
    const Ref<PLUIExpansion> alive(this);
    const Ref<WTMap> cost = makeRef<WTMap>();
    for (const auto& [key, count] : *requirements_)
        if (!key.empty() && key != EXPANSION_KEY) cost->setKeyValue(key, count);
    const PLSavePause pause = PLSavePause::begin("new land is being opened");
    if (!PLResourceChecker(nullptr).deductItemsFromInventory(cost, {})) return false;
    requirements_ = nullptr;                          // a second press of the button pays nothing
    PLAnalyticsManager::sharedPLAnalyticsManager()->logExpansionStatus("EXPANSIONDONE", plot()->getName());
    PLExpansionBorderManager::sharedExpansionBorderManager()->removeBordeFromObject(this);
    if (PLQuestManager* quests = game()->getQuestManager()) quests->performQuestAction(kQuestLandOpened, kQuestAnyItem, 1);
    PLDeltaManager::sharedDeltaManager(true)->removeObject(model_, kObjectExpansion);
    const int depth = getZOrder();
    farm()->removeExpandadObject(this);
    PLExpansionBorderManager::sharedExpansionBorderManager()->showOuterBorders();       // behind it other locked land may begin
    LayerPanZoom* map = PLMainController::getMap();
    if (!map) return true;
    Node* remains = getImageNode() ? createRemains() : nullptr;
    if (remains) map->addChild(remains, depth, kTagMapClearedWood);
    for (const Ref<Node>& child : map->getChildren()) {
        auto* other = dynamic_cast<PLUIExpansion*>(child.get());
        if (!other) continue;
        other->updateSign();
        other->updateGroves(remains);
    }
    return true;
}
