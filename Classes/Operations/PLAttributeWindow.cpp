#include "PLAttributeWindow.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLAnimalOperationController.h"
#include "PLControlLayer.h"
#include "PLCropOperationController.h"
#include "PLCustomClassLoader.h"
#include "PLDecorationOperationController.h"
#include "PLDeleteObjectConfirm.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLMakerOperationController.h"
#include "PLManipulationOperation.h"
#include "PLMoleMineOperationController.h"
#include "PLObject.h"
#include "PLObstacleOperationController.h"
#include "PLOperationFactory.h"
#include "PLOutputSprite.h"
#include "PLPetsOperationController.h"
#include "PLPopUpManager.h"
#include "PLTreeOperationController.h"
#include "PLTutorialManager.h"
#include "PLUIMaker.h"
#include "PLUtil.h"
#include "Settings.h"
#include "VGProduct.h"
#include "WTLocaleManager.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Menu.h"
#include "engine/TextureCache.h"

#include <algorithm>
#include <array>

LAYOUT_CLASS(PLAttributeWindow);

namespace {

constexpr int WINDOW_TAG = 11;
constexpr int OVER_HUD = 2, OVER_ALL = 20000;
constexpr std::size_t ON_PAGE = 5, MOST_PAGES = 3;
constexpr float MOVE_SECONDS = 0.4f;
// A right column of three, then a left one of two.
constexpr std::array<Point, ON_PAGE> PLACES{{{290, 0}, {290, 100}, {290, 200}, {163, 340}, {163, 440}}};
// Where the time stands: below the object, whose foot is at 200 or at 100, but above a field, which is flat.
constexpr float TIMER_BELOW = 22, TIMER_LOWER = -78, TIMER_ABOVE = 205, TIMER_LEFT = 270;
constexpr float TIMER_HALF = 230;                     // of its width
constexpr float BESIDE_PEN = 8;                       // from the cards to the fence
constexpr float CARDS_HIGH = 526;                     // so far up reach three and more
constexpr float BOX_HIGH = 68;                        // of what tells about a card, at the top of the design's screen
// So far the HUD's buttons in the lower corners reach from the left, from the right and from below, on the design's screen.
constexpr float CORNER_BUTTONS = 193, RIGHT_BUTTONS = 205, BUTTONS_HIGH = 118;

constexpr float ARROW_TIP = 20;                       // above the middle of a card
constexpr float BELOW_CARDS = 63;                     // from the lowest operation to the panel's edge

int levelOf(const std::string& key) {
    const auto* product = VGObject::get<VGProduct>(key);
    return product ? product->getVisibleFromLevel() : 0;
}

// A nine-slice keeps its corners when it grows; a scale would squash them.
void stretch(Sprite* background, float height) { background->setContentSize({background->getContentSize().width, height}); }

}

PLAttributeWindow::PLAttributeWindow() = default;
PLAttributeWindow::~PLAttributeWindow() = default;
PLAttributeWindow* PLAttributeWindow::create() { return createObject<PLAttributeWindow>(); }
float PLAttributeWindow::getWindowScale() { return PLUtil::getScaleFactor() * (PLUtil::isTablet() ? 0.7f : 0.85f); }

PLAttributeWindow* PLAttributeWindow::getInstance(Point point) {
    auto* window = LayoutReader().read<PLAttributeWindow>("PLAttributeWindow.ccbi");
    if (window) window->setUp(point);
    else WTLog::log("\n LOG: the action window cannot open without its layout file");
    return window;
}

void PLAttributeWindow::setUp(Point point) {
    setTag(WINDOW_TAG);
    setAnchorPoint({0, 0});                           // grows from the corner that its position names
    smallHeight_ = smallInputWindowBg_->getContentSize().height;
    const PLMainController* main = farm();
    object_ = main->getSelectedObject();
    if (PLUIObject* carried = main->getMovingObject()) {
        object_ = carried;
        moving_ = true;
        if (carried->getIsInventoryMovable()) manipulations_.push_back(kManipulationStore);
        if (carried->getIsDeletable()) manipulations_.push_back(kManipulationDelete);
        if (carried->getIsRotatable()) manipulations_.push_back(kManipulationRotate);
    }
    setZOrder(moving_ ? OVER_ALL : OVER_HUD);
    setTouchEnabled(!moving_);                        // only the manipulations take the finger from the moved object
    if (moving_ && manipulations_.empty()) return;
    for (const Ref<Label>& label : {outputWaitingLabel1_, outputWaitingLabel2_, outputWaitingLabel3_})
        label->setString(WTLocaleManager::sharedInstance()->getValueForKey("WAITING"));
    setScale(getWindowScale());
    populateUI(point, false);
}

void PLAttributeWindow::populateUI(Point point, bool refresh) {
    if (refresh && isEmpty()) return;                 // its tap only fetched something, and what gets ready later opens nothing
    const bool hadTimer = hasTimer(), cardsStay = !moving_ && populateOperationItems(point, refresh);
    renderAttributeWindow();
    layOutOperations(!refresh);
    if (!cardsStay || (hasTimer() && !hadTimer)) adjustPosition(true);
}

void PLAttributeWindow::comeBack() {
    if (!isRunning()) return;
    if (!popUps()->isAnyOpen()) setVisible(true);
    populateUI({0, 0}, true);
}

// Operations

WTMap* PLAttributeWindow::askControllerR(Point point, bool refresh) const {
    const auto ask = [](auto asked) { return Ref<WTMap>(asked->getOperationItems()).detach(); };
    switch (object_ ? object_->getObjectType() : kObjectNone) {
    case kObjectCrop: return ask(makeRef<PLCropOperationController>());
    case kObjectDecoration: case kObjectSpecialDecoration: return ask(makeRef<PLDecorationOperationController>());
    case kObjectHabitat: return ask(makeRef<PLAnimalOperationController>(point));
    case kObjectTree: return ask(makeRef<PLTreeOperationController>());
    case kObjectObstacle: return ask(makeRef<PLObstacleOperationController>());
    case kObjectMoleMine: return ask(makeRef<PLMoleMineOperationController>());
    case kObjectPetHouse: return ask(makeRef<PLPetsOperationController>());
    case kObjectMaker: return Ref<WTMap>(makeRef<PLMakerOperationController>()->getOperationItems(refresh)).detach();
    default: return nullptr;
    }
}

bool PLAttributeWindow::hasCards(int page) const {
    const std::size_t first = static_cast<std::size_t>(page - 1) * ON_PAGE, end = std::min(first + ON_PAGE, keys_.size());
    for (std::size_t i = first; i < end; ++i)
        if (inputs_->getValueForKey(keys_[i])) return true;
    return false;
}

// Answers whether all cards stay where they are: what is gone leaves its place empty when a refill brings nothing new. The player
// reaches for the others where he saw them, and would throw the map away beside them.
bool PLAttributeWindow::populateOperationItems(Point point, bool refresh) {
    const Ref<WTMap> items = Ref<WTMap>::adopt(askControllerR(point, refresh));
    timer_ = items ? items->getValueForKey<WTMap>("Timer") : nullptr;
    inputs_ = items ? items->getValueForKey<WTMap>("Inputs") : nullptr;
    std::vector<std::string> keys;
    if (inputs_)
        for (const auto& [key, picture] : *inputs_) keys.push_back(key);
    std::ranges::stable_sort(keys, {}, levelOf);
    const auto hasPlace = [this](const std::string& key) { return std::ranges::find(keys_, key) != keys_.end(); };
    const bool stay = refresh && !keys.empty() && std::ranges::all_of(keys, hasPlace) && hasCards(page_);
    if (!stay) keys_ = std::move(keys);
    const auto* maker = dynamic_cast<const PLUIMaker*>(object_.get());
    if (maker && items && maker->isConstructionComplete()) {
        makerNameLabel_->setVisible(!tutorial()->isTutorialActive());     // the racoon speaks there, and names it
        makerNameLabel_->setString(maker->getobjectModel()->getVGObject()->getName());
        renderOutputPanel(maker->getAvailableSlots(), maker->canAddSlot() && !tutorial()->isTutorialActive());    // the lessons need coins
        if (!keys_.empty()) updateBoostUpWindow();
    }
    return stay;
}

std::size_t PLAttributeWindow::getOperationCount() const { return moving_ ? manipulations_.size() : keys_.size(); }
bool PLAttributeWindow::hasTimer() const { return timer_ && timer_->count() > 0; }
bool PLAttributeWindow::isEmpty() const { return getOperationCount() == 0 && !hasTimer() && outputSlots_.empty(); }

void PLAttributeWindow::renderAttributeWindow() {
    const std::size_t count = getOperationCount();
    if (!moving_) {
        if (isVisible() && (count > 0 || hasTimer()) && object_ && object_->getIsMovable()) object_->addBorders(WHITE, true);
        else if (object_) object_->removeBorders();
        speedUpTimerBg_->setVisible(hasTimer());
        unschedule("timerTick");
        if (hasTimer()) renderTimerUI();
        else timerStart_ = totalTime_ = 0;
    }
    pages_ = static_cast<int>(std::clamp<std::size_t>((count + ON_PAGE - 1) / ON_PAGE, 1, MOST_PAGES));
    smallInputWindowBg_->setVisible(count > 0 && count < 4);
    bigInputWindowBg_->setVisible(count >= 4);
    inputButtonsMenu_->setVisible(pages_ > 1);
    page3Bullet_->setVisible(pages_ > 2);
}

// A page turn goes on to the next page; the first one opens the first.
void PLAttributeWindow::layOutOperations(bool turnPage) {
    for (const Ref<Node>& sprite : operations_)
        if (sprite != farm()->getActiveOperation()) sprite->removeFromParent();   // the one under the finger goes when it lifts
    operations_.clear();
    if (turnPage) {
        do page_ = page_ >= pages_ ? 1 : page_ + 1;
        while (pages_ > 1 && !hasCards(page_));
    }
    page_ = std::clamp(page_, 1, pages_);             // the list may have become shorter, or have been empty
    const std::array<MenuItem*, MOST_PAGES> bullets{page1Bullet_, page2Bullet_, page3Bullet_};
    for (std::size_t i = 0; i < bullets.size(); ++i) static_cast<int>(i) + 1 == page_ ? bullets[i]->selected() : bullets[i]->unselected();

    const std::size_t first = static_cast<std::size_t>(page_ - 1) * ON_PAGE, count = getOperationCount();
    const std::size_t shown = count > first ? std::min(ON_PAGE, count - first) : 0;
    if (shown >= 1 && shown <= 3) stretch(smallInputWindowBg_, smallHeight_ * std::array{0.4f, 0.75f, 1.1f}[shown - 1]);
    const float lowest = shown == 1 || shown > 3 ? 270 : 265;
    smallInputWindowBg_->setPositionY(lowest - BELOW_CARDS);
    for (std::size_t i = 0; i < shown; ++i) {
        const Point home = PLACES[i] + Point{0, i < 3 ? lowest : 0};
        const Ref<PLOperation> operation = makeOperation(first + i, home);
        if (operation) {
            operation->setMemberName("operation");
            addChild(operation, 2);
            operations_.emplace_back(operation.get());
        }
        if (moving_) continue;
        const auto decorate = [&](const char* picture, Point place, float scale, int z) {
            Sprite* sprite = Sprite::create(picture);
            if (!sprite) return;
            sprite->setPosition(place);
            sprite->setScale(scale);
            addChild(sprite, z);
            operations_.emplace_back(sprite);
        };
        decorate("ui_card.png", home + Point{0, -3}, 0.75f, 0);
        if (operation && operation->isEnabled()) decorate("dragArrow.png", home + Point{33, -29}, 0.72f, 1);
    }
}

Ref<PLOperation> PLAttributeWindow::makeOperation(std::size_t index, Point home) const {
    if (!moving_) {
        const std::string& key = keys_[index];
        if (!inputs_->getValueForKey(key)) return nullptr;            // it is gone
        return Ref<PLOperation>::adopt(PLOperationFactory::createObjectR(key, WTMap::getStringValueForKey(inputs_, key, ""), home));
    }
    const auto type = static_cast<pl_kManipulationType>(manipulations_[index]);
    const char* picture = type == kManipulationStore    ? "inventory_n.png"
                          : type == kManipulationDelete ? "trash_n.png"
                                                        : "rotation_button_simple.png";
    const Ref<PLOperation> operation = Ref<PLManipulationOperation>::adopt(PLManipulationOperation::spriteWithImageR(picture, type));
    operation->setKey(PLOperation::NO_ITEM);
    operation->initialPosition(home);
    return operation;
}

bool PLAttributeWindow::offers(const Node* operation) const {
    return std::ranges::any_of(operations_, [&](const Ref<Node>& each) { return each.get() == operation; });
}

void PLAttributeWindow::moreButtonPressed() {
    hud()->hideInformationBox(false);                 // it tells about a card of the last page
    layOutOperations(true);
}

void PLAttributeWindow::openDeleteObjectPopup() {
    const Ref<PLAttributeWindow> alive(this);
    PLMainController* main = farm();
    const Ref<PLUIObject> moved = main->getMovingObject();
    if (!moved) return;
    moved->removeBorders();
    Texture* picture = TextureCache::add(PLUtil::getThumnailImagePath(moved->getobjectModel()->getStoreKey()));
    game()->getPopUpManager()->open(PLDeleteObjectConfirm::getInstance(picture), kPopUpDeleteObject);
    main->removeAttributeWindow(false);
    main->setMovingObject(moved);                     // the popup decides about it
}

// Place

Point PLAttributeWindow::getPositionForComponent(int component) const {
    if (component == kComponentSpeedUp)
        return speedUpMenu_->getPosition() + speedUpTimerBg_->getPosition() + speedUpButton_->getPosition() +
               Point{0, speedUpButton_->getContentSize().height / 2};
    if (component != kComponentOperations) return {};
    const Size size = smallInputWindowBg_->getContentSize();
    return smallInputWindowBg_->getPosition() + Point{size.width / 2, size.height * 0.4f};
}

std::optional<Point> PLAttributeWindow::getPlaceToDragFrom(const std::string& key) const {
    for (const Ref<Node>& node : operations_) {
        const auto* operation = dynamic_cast<const PLOperation*>(node.get());
        if (operation && operation->isEnabled() && (key.empty() || operation->getKey() == key))
            return operation->getInitialPosition() + Point{0, ARROW_TIP};
    }
    return {};
}

void PLAttributeWindow::adjustPosition(bool moveMap) {
    LayerPanZoom* map = farm()->getMainLayer();
    if (!isVisible() || !object_ || !map || (moving_ && manipulations_.empty())) return;
    const float s = getWindowScale();
    const Size screen = Director::shared()->getWindowSize();
    const GridSize size = object_->getObjectSize();
    const auto* maker = dynamic_cast<const PLUIMaker*>(object_.get());
    const bool narrow = size.width < 2, mine = object_->getObjectType() == kObjectMoleMine;
    const bool raised = narrow || maker || mine;
    const Point object = map->convertToWorldSpace(object_->getPosition());
    // Animals stand in the corners of their pen too, and a hungry one stays there: the cards keep clear of all that is drawn of it.
    const Node* fenced = object_->getObjectType() == kObjectHabitat && !moving_ ? object_->getImageNode() : nullptr;
    const Rect pen = fenced ? fenced->nodeToWorld().apply(Rect({}, fenced->getContentSize())) : Rect{object, {}};
    const float beside = fenced   ? smallInputWindowBg_->getBoundingBox().maxX() + BESIDE_PEN + (object.x - pen.minX()) / s
                         : narrow ? 400
                                  : 500;
    const Point offset{beside * s, (raised ? 200 : 100) * s};
    speedUpTimerBg_->setPosition({narrow ? TIMER_LEFT : beside - TIMER_HALF,
        object_->getObjectType() == kObjectCrop ? TIMER_ABOVE : raised ? TIMER_BELOW : TIMER_LOWER});

    const Point wanted = object - offset;
    // Under a finger the ground stays where it is, and for a window that shows nothing it has no reason to move.
    if (!moveMap || isEmpty() || farm()->isDragging()) return setPosition(wanted);
    // What grows or is made may get ready while the window is open: the room for that is kept from the start, or the map would jump.
    const bool timer = hasTimer() || fenced;
    const std::size_t count = std::max<std::size_t>(getOperationCount(), fenced ? 2 : 1);
    const auto whole = [](float bound) { return static_cast<float>(static_cast<int>(bound)); };
    const auto within = [](float value, float low, float high) { return std::max(low, std::min(high, value)); };
    // A maker keeps room for its timer from the start: the recipes stay where they are when the first of them is begun.
    const float half = std::max(TIMER_HALF, (pen.maxX() - object.x) / s);
    const float room = narrow ? 450 : maker && !moving_ ? 1100 : maker || mine ? 850 : beside + half;
    const float right = timer && narrow ? (screen.width - 450 * s) - (screen.width - 680 * s) : screen.width - room * s;
    const auto cards = static_cast<float>((static_cast<int>(std::min<std::size_t>(count, 3)) - 1) * 77 + 447);
    const float belowBox = count > 2 && !moving_ ? CARDS_HIGH + BOX_HIGH * PLUtil::getScaleFactor() / s : 0;
    const float above = std::max({cards, belowBox, (offset.y + pen.maxY() - object.y) / s});
    const float clear = fenced ? CORNER_BUTTONS * PLUtil::getScaleFactor() / s + TIMER_HALF - beside : -230;
    const float x = within(wanted.x, whole((count > 3 ? -83 : std::max(-230.0f, clear)) * s), whole(right));
    // A pen whose time would lie on the buttons in the right corner stands above them, as far as there is room. What belongs to a maker
    // stays where fingers know it.
    const float highest = screen.height - above * s, scale = PLUtil::getScaleFactor();
    const bool overButtons = fenced && x + room * s > screen.width - RIGHT_BUTTONS * scale;
    const float foot = speedUpTimerBg_->getPositionY() - (overButtons ? BUTTONS_HIGH * scale / s : 2);
    const float below = maker || timer ? std::min(20.0f, std::max(foot, -highest / s)) : mine || size.height < 3 ? 200 : 100;
    const Point place{x, within(wanted.y, whole(-below * s), whole(highest))};
    setPosition(place);

    // The map brings the object to where the window expects it.
    map->bringTo(object_, Settings::getMainLayerMovablePos(map->getPosition() + (place + offset - object)), MOVE_SECONDS);
}

// Layout

bool PLAttributeWindow::assignMember(Object* target, const char* name, Node* node) {
    return assignTimerMember(this, target, name, node) || bindMembers(this, target, name, node, {
        {"moreButton", moreButton_}, {"page1Bullet", page1Bullet_}, {"page2Bullet", page2Bullet_}, {"page3Bullet", page3Bullet_},
        {"inputButtonsMenu", inputButtonsMenu_}, {"bigInputWindowBg", bigInputWindowBg_}, {"smallInputWindowBg", smallInputWindowBg_},
        {"makerNameLabel", makerNameLabel_}, {"outputPanelMenu", outputPanelMenu_}, {"outputSlotPriceIcon", outputSlotPriceIcon_},
        {"outputSlotBuySprite", outputSlotBuySprite_}, {"outputSlotBuyPriceLabel", outputSlotBuyPriceLabel_},
        {"outputWaitingLabel1", outputWaitingLabel1_}, {"outputWaitingLabel2", outputWaitingLabel2_},
        {"outputWaitingLabel3", outputWaitingLabel3_}, {"boostUpWindow", boostUpWindow_},
        {"boostUpSpeedUpPriceIcon", boostUpSpeedUpPriceIcon_}, {"boostUpTimerBg", boostUpTimerBg_}, {"boostUpClock", boostUpClock_},
        {"boostUpTransparentBg", boostUpTransparentBg_}, {"boostUpPriceLabel", boostUpPriceLabel_}, {"boostUpLabel", boostUpLabel_},
        {"boostUpTimeLabel", boostUpTimeLabel_}, {"boostUpMenu", boostUpMenu_}, {"boostUpButton", boostUpButton_}});
}

MenuHandler PLAttributeWindow::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"moreButtonPressed:", BIND(this, moreButtonPressed)}, {"speedUpButtonPressed:", deliberate(BIND(this, speedUpButtonPressed))},
            {"outputSlotBuyPressed:", deliberate(BIND(this, outputSlotBuyPressed))},
            {"boostUpButtonPressed:", deliberate(BIND(this, boostUpButtonPressed))}});
}
