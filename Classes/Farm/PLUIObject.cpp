/*
 * Gives a thing on the farm map its picture, place, draw order, marks and touch test, and carries
 * it through being moved, turned and put down. Location and orientation live in the model; the
 * object keeps the picture and the state of the present move. A move runs from selectForMoving
 * through any number of proposeMoveModelAndUIObject calls to confirmMoveModelAndUIObjectToLoction,
 * which saves when something changed or the object is new. Border marks and the raised picture
 * with its shadow go together: addBorders sets both and removeBorders undoes both. Subclasses
 * override the logging stubs for clicks, collisions and speeding up.
 */
#include "PLUIObject.h"

#include "Game.h"
#include "PLAnalyticsShopManager.h"
#include "PLControlLayer.h"
#include "PLDeltaManager.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLGridController.h"
#include "PLLevelManager.h"
#include "PLMainController.h"
#include "PLObject.h"
#include "PLTutorialManager.h"
#include "PLUser.h"
#include "PLVGDecorationProduct.h"
#include "PLVGGridItem.h"
#include "PLVGGridProduct.h"
#include "PLVGHabitantProduct.h"
#include "PLVGPetHouseProduct.h"
#include "Settings.h"
#include "SoundManager.h"
#include "WTLog.h"
#include "engine/Director.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"
#include "engine/TileMap.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// These four are child tags, by which the lines are found again for recolouring and removal;
// OVER_ALL is a draw order, not a tag.
constexpr int BORDER_LEFT = 5000, BORDER_RIGHT = 5001, BORDER_TOP = 5002, BORDER_BOTTOM = 5003;
constexpr int OVER_ALL = 10000;

// How far a carried picture hangs above its cells. Fence and animals of a pen are pictures of their own: it stays down.
Point liftOf(pl_kObjectType kind) { return {0, kind == kObjectHabitat ? 0.0f : 12.0f}; }
constexpr Color3 YELLOW{255, 255, 0}, RED{255, 0, 0}, VALID{255, 225, 0};

struct Border {
    int tag;
    const char* image;
    Point place;
    Point scale;
};

// Places are relative to the foot of the object, the point its picture is anchored at. Tags must
// stay distinct, because addBorders skips a line whose tag its holder already has.
std::array<Border, 4> borders(GridSize size, Size tile) {
    const auto w = static_cast<float>(size.width), h = static_cast<float>(size.height);
    if (size.width == size.height) {
        const float side = h * tile.height * 0.5f + std::floor(8 * h / 3), x = 8 * w / 2.6f, in = 8 * w * 2.6f;
        const bool wide = size.width > 2;             // these corners are drawn for four cells
        // The narrow corners are drawn for one cell and the wide ones for four: a 2x2 object uses
        // the narrow set at scale 2, a 3x3 object the wide set at 0.75.
        const float scale = wide ? w / 4 : w;
        return {{{BORDER_BOTTOM, wide ? "h-bottom_wide.png" : "h-bottom.png", {-x, 8 * h / 0.7f}, {scale, scale}},
                 {BORDER_TOP, wide ? "h-top_wide.png" : "h-top.png", {-x, h * tile.height - 8 * h / 1.4f}, {scale, scale}},
                 {BORDER_LEFT, wide ? "h-left_wide.png" : "h-left.png", {-0.5f * w * tile.width + in, side}, {scale, scale}},
                 {BORDER_RIGHT, wide ? "h-right_wide.png" : "h-right.png", {0.5f * w * tile.width - in, side}, {scale, scale}}}};
    }
    // Oblong footprints get straight lines at scale 1, placed from the width and the tile size.
    const float half = 0.5f * w * tile.width;
    return {{{BORDER_BOTTOM, "horizontal_line.png", {0, 17}, {1, 1}},
             {BORDER_TOP, "horizontal_line.png", {-2 * tile.height, half - 8 * h}, {1, 1}},
             {BORDER_LEFT, "vertical_line.png", {-tile.height + 8 * w * 2.6f, half + std::floor(8 * h / 3)}, {1, 1}},
             {BORDER_RIGHT, "vertical_line.png", {0.5f * tile.height, 0.5f * tile.height + 4}, {1, 1}}}};
}

// Null both for a missing model and for one whose catalogue entry is not a grid product, so
// callers test one result.
const PLVGGridProduct* productOf(const PLObject* model) {
    return model ? dynamic_cast<const PLVGGridProduct*>(model->getVGObject()) : nullptr;
}

bool walks(pl_kObjectType kind) { return kind == kObjectAnimal || kind == kObjectPet; }
bool isMirrored(pl_kObjectOrientation orientation) { return orientation == kOrientation1 || orientation == kOrientation2; }

}

PLUIObject::PLUIObject() : touchState_(kTouchHeld) {}

// The picture is anchored at the middle of its lower edge, so the position given is where the
// object stands. A null model ends the work before the position is applied.
PLUIObject::PLUIObject(PLObject* model, Point position, int extraZ) : PLUIObject() {
    model_ = model;
    if (!model) return;
    currentCell_ = model->getLocation();
    if (Sprite* picture = Sprite::create(model->getImagesPath(kOrientation0))) {
        setObjContentSize(picture->getContentSize());
        picture->setAnchorPoint({0.5f, 0});
        zIndex_ = PLUIObject::calculateNewZIndex(static_cast<unsigned>(extraZ));
        setImageNode(picture, false);
    }
    setPosition(position);
    // Comes after setImageNode, since without a picture it returns before touching anything; with
    // one, it mirrors the picture to suit the stored orientation.
    PLUIObject::updateOrientationOnLoad(model->getOrientation());
}

PLUIObject::~PLUIObject() {
    if (image_) image_->removeFromParent();
    // The marks hang on the parent beside this object, not under it, so they would stay on the map
    // if they were not taken off here.
    if (marks_) marks_->removeFromParent();
}

PLObject* PLUIObject::getobjectModel() const { return model_; }
pl_kObjectType PLUIObject::getObjectType() const { return model_ ? model_->getObjectType() : kObjectNone; }
void PLUIObject::resourceNeededCallback(bool, int) { WTLog::log("\n LOG: Resource Needed CallBack"); }

void PLUIObject::setImageNode(Node* image, bool isLayout) {
    if (image_ && image_ != image) image_->removeFromParent();
    // A picture swapped in while the object is carried is raised at once, because lift(false) will
    // later lower whatever picture is there. Setting the same picture again does not raise it
    // twice.
    if (shadow_ && image && image_ != image) image->setPosition(image->getPosition() + liftOf(getObjectType()));
    image_ = image;
    imageIsLayout_ = isLayout;
    if (image && !image->getParent()) addChild(image, 0);
}

void PLUIObject::showLayout(Node* layout) {
    // The empty sprite gives the layout one node at the object's foot to be mirrored by;
    // rotateObject turns it through its scale because imageIsLayout_ is set.
    Sprite* holder = Sprite::create();
    holder->setAnchorPoint({0.5f, 0});
    setImageNode(holder, true);
    holder->addChild(layout);
}

bool PLUIObject::getIsMovable() const { return productOf(model_) && productOf(model_)->getIsMovable(); }
bool PLUIObject::getIsDeletable() const { return productOf(model_) && productOf(model_)->getIsDeletable(); }
bool PLUIObject::getIsRotatable() const { return productOf(model_) && productOf(model_)->getIsRotatable(); }

bool PLUIObject::getIsInventoryMovable() const {
    const pl_kObjectType kind = getObjectType();
    if (kind != kObjectDecoration && kind != kObjectSpecialDecoration) return false;
    // The model cannot be null here: without one the kind is kObjectNone, and the line above has
    // already returned.
    const auto* product = dynamic_cast<const PLVGDecorationProduct*>(model_->getVGObject());
    return product && product->getMovableToInventory();
}

GridSize PLUIObject::getObjectSize() const { return model_ ? model_->getSize() : GridSize{}; }
GridPoint PLUIObject::getObjectLocation() const { return model_ ? model_->getLocation() : GridPoint{}; }
void PLUIObject::setObjectLocation(GridPoint cell) { if (model_) model_->setLocation(cell); }
void PLUIObject::setObjectType(pl_kObjectType kind) { if (model_) model_->setObjectType(kind); }

void PLUIObject::setPosition(Point position) {
    PLLayer::setPosition(position);
    // The marks are a sibling and do not follow by themselves.
    if (marks_) marks_->setPosition(position);
}

// Moves model and picture together but leaves the draw order as it was; reOrder is what recomputes
// it.
void PLUIObject::setObjectAnUIModelLocation(GridPoint cell, Point position) {
    setObjectLocation(cell);
    setPosition(position);
}

int PLUIObject::calculateNewZIndex(unsigned extra) {
    // The result is kept as well as returned: resetHighlight goes back to it after the object has
    // been drawn over everything.
    return zIndex_ = Settings::getDrawOrder(getObjectLocation(), getObjectSize(), static_cast<int>(extra));
}

void PLUIObject::setZIndex(Node* layer, int z) { if (layer) layer->reorderChild(this, z); }
void PLUIObject::reOrder(Node* layer, int extra) { setZIndex(layer, calculateNewZIndex(static_cast<unsigned>(extra))); }

void PLUIObject::setObjContentSize(Size size) {
    objContentSize_ = size;
    if (const auto* item = model_ ? dynamic_cast<const PLVGGridItem*>(model_->getVGObject()) : nullptr)
        objContentSize_ = {static_cast<float>(item->getContentWidth()), static_cast<float>(item->getContentHeight())};
    else if (const auto* product = productOf(model_))
        objContentSize_ = {static_cast<float>(product->getContentWidth()), static_cast<float>(product->getContentHeight())};
    // One bad dimension discards both: a catalogue size of 0 by 120 gives way to the whole size
    // passed in, so width and height come from the same source.
    if (objContentSize_.width <= 0 || objContentSize_.height <= 0) objContentSize_ = size;
}

// Asked of each object in each frame: what it needs lies in the object itself, for memory is what takes the time.
void PLUIObject::visit() {
    if (const Node* map = getParent()) {
        const Point at = map->convertToWorldSpace(getPosition());
        const Size window = Director::shared()->getWindowSize(), size = getObjContentSize();
        const float sx = map->getScaleX(), sy = map->getScaleY();
        const float half = 0.5f * size.width * sx;
        // The position is the foot, so half a width counts on either side and the full height
        // upwards. With a window 1000 wide and an object 100 wide at scale 1, it is drawn from x =
        // -50 to x = 1200. Visibility is set anew in each visit while there is a parent, so hiding
        // the object with setVisible from elsewhere does not last.
        setVisible(at.x + half >= 0 && at.x <= window.width + std::max(0.2f * window.width, half) && at.y + size.height * sy >= 0 &&
                   at.y <= window.height);
    }
    if (isVisible()) PLLayer::visit();
}

bool PLUIObject::isMyTouch(Point point) { return isDrawnAt(point); }

bool PLUIObject::isOutlineAt(Point point) {
    if (!image_) return false;
    const std::string picture = getTouchPicture();
    const bool mirrored = model_ && isMirrored(model_->getOrientation());
    if (!imageIsLayout_ && !mirrored)
        if (auto* sprite = dynamic_cast<Sprite*>(image_.get())) return !Settings::isTransparentWithSprite(sprite, point, picture);
    const Ref<Sprite> outline = Sprite::create(picture);
    if (!outline) return false;
    outline->setAnchorPoint({0.5f, 0});
    outline->setScaleX(mirrored ? -1 : 1);
    outline->setVisible(false);
    // The outline has to be a child during the test to share the object's place and scale on the
    // map. It is invisible and is removed before returning, so it never gets drawn.
    addChild(outline);
    const bool hit = !Settings::isTransparentWithSprite(outline.get(), point, picture);
    outline->removeFromParent();
    return hit;
}

bool PLUIObject::isGrippedAt(Point point) {
    // Taking the difference of two converted points turns the lift into world units at the present
    // zoom: 12 on a map at half scale becomes 6. When nothing is carried it is zero.
    const Point lift = shadow_ ? convertToWorldSpace(liftOf(getObjectType())) - convertToWorldSpace({}) : Point{};
    // Adding the lift also accepts a finger on the spot the picture covered before it was raised,
    // so picking the object up does not move it out from under the finger.
    const auto isThere = [&](Point at) { return isOutlineAt(at) || isDrawnAt(at) || isOutlineAt(at + lift) || isDrawnAt(at + lift); };
    return isThere(point) || isThere(point + Point{0, PLGridController::ABOVE_FINGER}) ||
           std::ranges::any_of(PLGridController::getPointsBeside(point), isThere);
}

std::string PLUIObject::getTouchPicture() const {
    // Makers and trees are tested against one fixed picture, whatever they show at the moment;
    // other kinds use their unturned picture, which isOutlineAt mirrors itself.
    switch (getObjectType()) {
        case kObjectMaker: return "Makers_Construction State.png";
        case kObjectTree: return "TreePlace.png";
        default: return model_ ? model_->getImagesPath(kOrientation0) : std::string();
    }
}

bool PLUIObject::handelClickOnObject() {
    WTLog::log("\n LOG: UIObject HandleClick");
    return false;
}

bool PLUIObject::handleCollisionOnObject() {
    WTLog::log("\n LOG: UIObject handelCollision");
    return true;
}

void PLUIObject::replaceImagewithCCbi(bool) { WTLog::log("\n LOG: UIObject replaceImagewithCCbi"); }
void PLUIObject::speedUpCurrentProcess() {
    WTLog::log("\n LOG: implement speed up according to current state of object in respective class");
}
std::string PLUIObject::populateLogInfoAngReturnBuyingEventKey(WTMap*) { return {}; }

// Moving

void PLUIObject::selectForMoving() {
    // Kept so that confirming can tell a real move from putting the object back; it has to be read
    // before the first proposal changes the model.
    startCell_ = getObjectLocation();
    addBorders(YELLOW, true);
}

void PLUIObject::proposeMoveModelAndUIObject(GridPoint cell, Point position) {
    // Compared before the model takes the new cell, and never cleared by a later proposal. Going
    // from (4,4) to (5,4) and back to (4,4) therefore still counts as moved, and confirming saves
    // it.
    movedOnTrial_ |= !(cell == getObjectLocation());
    setObjectAnUIModelLocation(cell, position);
    currentCell_ = cell;
    addBorders(walks(getObjectType()) ? RED : YELLOW, true);
    // The borders have just been recoloured, so the overlap state must go too; otherwise
    // highlightObjectOnOverLap would return early and leave them yellow on an occupied cell.
    touchState_ = kTouchHeld;
}

void PLUIObject::highlightObjectOnOverLap() {
    if (touchState_ == kTouchOverlapping || !image_) return;
    // Passes the order straight to the layer without storing it, so zIndex_ still holds the proper
    // one for resetHighlight.
    setZIndex(getParent(), OVER_ALL);
    touchState_ = kTouchOverlapping;
    updateBorders(RED);
}

void PLUIObject::resetHighlight() {
    if (getObjectType() == kObjectAnimal) addBorders(RED, true);
    if (touchState_ != kTouchOverlapping || !image_) return;
    setZIndex(getParent(), zIndex_);
    touchState_ = kTouchHeld;
    updateBorders(VALID);
}

void PLUIObject::addBorders(Color3 color, bool) {
    TileLayer* tiles = PLMainController::getTiles();
    if (!tiles) return;
    // Fields lie side by side, and those in front would cover the marks; what is carried behind a barn would vanish with them.
    if (!marks_ && getParent() && (getObjectType() == kObjectCrop || (!(color == WHITE) && !walks(getObjectType())))) {
        // Creating marks_ changes which node holderOf names. Lines already hanging on the object
        // would no longer be found and would be drawn twice, so they go first.
        removeBorders();
        marks_ = Node::create();
        marks_->setPosition(getPosition());
        getParent()->addChild(marks_, OVER_ALL + 1);
    }
    for (const Border& border : borders(getObjectSize(), tiles->getTileSize())) {
        Node* holder = holderOf(border.tag);
        // Lines already there are kept, which makes repeated calls during a drag cheap: they end
        // up just recolouring.
        if (holder->getChildByTag(border.tag)) continue;
        Sprite* line = Sprite::create(border.image);
        if (!line) continue;
        line->setPosition(border.place);
        line->setScaleX(border.scale.x);
        line->setScaleY(border.scale.y);
        holder->addChild(line, border.tag == BORDER_BOTTOM ? 3000 : -1, border.tag);
    }
    bordersShown_ = true;
    // White marks an object that stays on the ground; any other colour means it is being carried,
    // and raises it.
    lift(!(color == WHITE));
    updateBorders(color);
}

// The upper one would lie across the face of a building: it stays behind.
Node* PLUIObject::holderOf(int border) { return marks_ && (border != BORDER_TOP || getObjectSize().width < 3) ? marks_.get() : this; }

void PLUIObject::lift(bool up) {
    // The shadow doubles as the record of being raised. Asking for the present state does nothing,
    // so the height is not added or taken off twice.
    if (up == (shadow_ != nullptr)) return;
    if (const Ref<Node> shadow = std::exchange(shadow_, nullptr)) {
        shadow->removeFromParent();
    } else {
        Sprite* cells = Sprite::create("carried_shadow.png");
        // Leaves before the picture is moved: without a shadow to record it, a raised picture
        // would be raised again on the next call.
        if (!cells) return;
        const GridSize size = getObjectSize();
        cells->setAnchorPoint({0.5f, 0});
        // A 2x3 object gets a shadow at scale 2.5, a single cell one at 1.
        cells->setScale(walks(getObjectType()) ? 0.5f : static_cast<float>(size.width + size.height) / 2);
        cells->setPosition({8, -4});                  // the light comes from the upper left
        addChild(cells, -2);
        shadow_ = cells;
    }
    const Point height = liftOf(getObjectType());
    if (image_) image_->setPosition(up ? image_->getPosition() + height : image_->getPosition() - height);
}

void PLUIObject::updateBorders(Color3 color) {
    for (const int tag : {BORDER_LEFT, BORDER_RIGHT, BORDER_TOP, BORDER_BOTTOM})
        if (Node* line = holderOf(tag)->getChildByTag(tag)) line->setColor(color);
}

void PLUIObject::removeBorders() {
    if (!std::exchange(bordersShown_, false)) return;
    lift(false);
    if (const Ref<Node> marks = std::exchange(marks_, nullptr)) marks->removeFromParent();
    // The lines on marks_ went with it; this takes those that hang on the object itself, such as
    // the upper one of a wide building.
    for (const int tag : {BORDER_LEFT, BORDER_RIGHT, BORDER_TOP, BORDER_BOTTOM}) removeChildByTag(tag);
}

void PLUIObject::record() {
    // On a neighbour's farm nothing is recorded.
    if (!isVisiting()) PLDeltaManager::sharedDeltaManager(true)->addObject(model_, model_->getStoredKind());
}

void PLUIObject::confirmMoveModelAndUIObjectToLoction(GridPoint cell, Point position, bool) {
    // A negative coordinate means there is no cell to stand on: the object leaves the map, and
    // nothing is saved.
    if (cell.x < 0 || cell.y < 0) return removeFromParent();
    // Holds the object until the end, since the calls below reach the farm, the shop and the
    // tutorial while its members are still in use.
    const Ref<PLUIObject> alive(this);
    setObjectAnUIModelLocation(cell, position);
    currentCell_ = cell;
    setObjectOpacity(255);
    touchState_ = kTouchIdle;
    // Clearing the flag as it is read makes the purchase steps run once; a later confirmation
    // takes the other branch and saves only after a move or a turn.
    if (std::exchange(newlyProposed_, false)) {
        SoundManager::sharedSoundManager()->playObjectPlaceEffect();
        replaceImagewithCCbi(true);
        record();
        game()->getFarmManager()->addObject(model_, model_->getStoredKind());
        PLTutorialManager* tutorial = game()->getTutorialManager();
        if (tutorial && !tutorial->isDone(kStepBuyBreadMaker) && model_->getStoreKey() == "1_6_1") tutorial->setDone(kStepBuyBreadMaker);
        openShopIfRequired();
        PLAnalyticsShopManager::sharedInstance()->logBuyFromStoreEvent(this);
    } else if (rotated_ || movedOnTrial_ || startCell_ != cell) {
        record();
    }
    // The confirmed cell becomes the new starting point, so confirming again without a change
    // records nothing.
    rotated_ = movedOnTrial_ = false;
    startCell_ = cell;
    adjustPolyShapes();
}

void PLUIObject::openShopIfRequired() {
    switch (getObjectType()) {
        case kObjectCrop: {
            PLLevelManager* levels = PLLevelManager::sharedPLLevelManager(true);
            const int level = game()->getUser()->getLevel();
            const std::string& key = model_->getStoreKey();
            // The shop comes back while the level allows more of this crop: with 6 allowed and 5
            // used it opens, with 6 used it does not.
            if (levels->getStoreItemUsedCountForItemAndLevel(key, kObjectCrop) <
                levels->getStoreItemCountForItemAndLevel(key, level, "storeItems"))
                hud()->openShop(kShopCurrent, "");
            break;
        }
        case kObjectHabitat: case kObjectPetHouse: {      // just built, so it is empty
            const auto* habitat = dynamic_cast<const PLVGHabitantProduct*>(model_->getVGObject());
            const auto* house = dynamic_cast<const PLVGPetHouseProduct*>(model_->getVGObject());
            // An entry that is neither kind, or has no room for inhabitants, opens no shop.
            if ((habitat ? habitat->getLimitCount() : house ? house->getLimitCount() : 0) <= 0) break;
            // The building is the selection while the shop opens, and afterwards nothing is
            // selected, whatever was before.
            farm()->setSelectedObject(this);
            hud()->openShop(kShopAnimals, "");
            farm()->setSelectedObject(nullptr);
            break;
        }
        case kObjectDecoration: hud()->openShop(kShopDecorations, ""); break;
        default: break;
    }
}

void PLUIObject::removeSelfFromGrid(pl_kRemoveOperationType type) {
    // Removal may drop the last other reference, so this one keeps the object alive until the
    // function ends.
    const Ref<PLUIObject> alive(this);
    if (!farm()->removeObject(this, type)) farm()->putDownMovingObject();     // it stays, and is saved where it is
    farm()->setMovingObject(nullptr);
}

// Turning

void PLUIObject::rotateObject(bool flip) {
    // A plain sprite flips its image and keeps its scale; a layout is mirrored by setting the
    // horizontal scale to 1 or -1, which replaces any other scale it had.
    if (auto* sprite = dynamic_cast<Sprite*>(image_.get()); sprite && !imageIsLayout_) sprite->setFlipX(flip);
    else if (image_) image_->setScaleX(flip ? -1 : 1);
}

void PLUIObject::updateOrientationOnLoad(pl_kObjectOrientation orientation) {
    if (!image_ || !model_) return;
    model_->setOrientation(orientation);
    rotateObject(isMirrored(orientation));
}

void PLUIObject::updateOrientation(pl_kObjectOrientation orientation) {
    // Changes the model alone; the picture keeps facing as it did, unlike in
    // updateOrientationOnLoad.
    if (image_ && model_) model_->setOrientation(orientation);
}

pl_kObjectOrientation PLUIObject::getNextOrientationForRotation() const {
    // The turns run 0, 2, 3, 1 and back to 0. As 1 and 2 are the mirrored ones, the picture flips
    // at every turn.
    switch (model_ ? model_->getOrientation() : kOrientation0) {
        case kOrientation1: return kOrientation0;
        case kOrientation2: return kOrientation3;
        case kOrientation3: return kOrientation1;
        default: return kOrientation2;
    }
}

void PLUIObject::rotateClockWise() {
    updateOrientationOnLoad(getNextOrientationForRotation());
    // Turning on the spot leaves the cell unchanged, so this flag is what makes the confirmation
    // save it.
    rotated_ = true;
}

void PLUIObject::showObjectRotateButton() {
    if (!getIsRotatable() || !image_) return;
    // Built on first use and then only shown or hidden. Its place comes from the picture of that
    // moment: one of 120 by 150 puts it at (-40, 100).
    if (!rotateButton_) {
        rotateButton_ = Menu::create({MenuItem::create(
            Sprite::create("arrow1.png"), Sprite::create("arrow1selected.png"), Sprite::create("More_1.png"), BIND(this, rotatePressed))});
        rotateButton_->setPosition({-image_->getContentSize().width / 3, image_->getContentSize().height / 1.5f});
        addChild(rotateButton_);
    }
    rotateButton_->setVisible(true);
}

void PLUIObject::hideObjectRotateButton() { if (rotateButton_) rotateButton_->setVisible(false); }

int PLUIObject::getObjectOpacity() const { return image_ ? image_->getOpacity() : 255; }
void PLUIObject::setObjectOpacity(int opacity) { if (image_) image_->setOpacity(opacity); }
