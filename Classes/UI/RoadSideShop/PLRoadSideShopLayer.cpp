#include "PLRoadSideShopLayer.h"

#include "LayerPanZoom.h"
#include "PLBezierEffectControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLCustomTableView.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLRoadSideItemSelectionPanel.h"
#include "PLRoadSideShopManager.h"
#include "PLRoadSideShopTVCell.h"
#include "PLRoadsideShop.h"
#include "PLRssItemDeleteLayer.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLUIRoadsideShop.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGUnlockInfo.h"
#include "SoundManager.h"
#include "engine/Label.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLRoadSideShopLayer);

namespace {

constexpr int TABLE_PRIORITY = -135;

PLGameState* game() { return PLGameState::sharedGameState(true); }
PLRoadSideShopManager* shop() { return game()->getRoadsideShopMananger(); }

}

PLRoadSideShopLayer* PLRoadSideShopLayer::create() { return createObject<PLRoadSideShopLayer>(); }
PLRoadSideShopLayer::PLRoadSideShopLayer() = default;
PLRoadSideShopLayer::~PLRoadSideShopLayer() { if (table_) table_->setDataSource(nullptr); }

PLRoadSideShopLayer* PLRoadSideShopLayer::getInstance(PLUIRoadsideShop* building, int index) {
    auto* popUp = LayoutReader().read<PLRoadSideShopLayer>("PLRoadSideShop.ccbi");
    if (!popUp || !building) return nullptr;
    popUp->building_ = building;
    popUp->title_->setString(WTLocaleManager::sharedInstance()->getValueForKey("RSSHOP_TITLE_POSTFIX", {game()->getUser()->getUserName()}));
    PLUtil::adjustLabelFontSize(popUp->title_, 10, 34);
    popUp->table_ = PLCustomTableView::create(popUp, popUp->tableNode_->getContentSize());
    popUp->table_->setDirection(ScrollDirection::Horizontal);
    popUp->table_->setTouchPriority(TABLE_PRIORITY);
    popUp->tableNode_->addChild(popUp->table_);
    if (index > 3) popUp->table_->scrollToIndex(index, 4);
    popUp->setUp(popUp->board_, {popUp->menu_});
    shop()->setIsRoadSideShopOpened(true);
    return popUp;
}

// The places

void PLRoadSideShopLayer::reloadTableView() { table_->reloadData(); }

int PLRoadSideShopLayer::numberOfCellsInTableView(TableView*) {
    const PLVGUnlockInfo* next = building_->getCurrentUnlockPremiumCostInfo();
    return shop()->getAvaliableSlotsCount() + (next && next->getCost() > 0 ? 1 : 0);
}

TableViewCell* PLRoadSideShopLayer::tableCellAtIndex(TableView* table, int index) {
    auto* cell = dynamic_cast<PLRoadSideShopTVCell*>(table->dequeueCell());
    if (!cell) cell = PLRoadSideShopTVCell::getInstance();
    if (!cell) return nullptr;
    cell->setBoard(this);
    if (const PLShopSlotModel* slot = shop()->getSlotAtIndex(index)) cell->updateCell(slot);
    else if (const PLVGUnlockInfo* next = building_->getCurrentUnlockPremiumCostInfo()) cell->updateCellForAddCell(next->getCurrancyType(), next->getCost());
    return cell;
}

void PLRoadSideShopLayer::cellPressed(int index, Point world) {
    PLShopSlotModel* slot = shop()->getSlotAtIndex(index);
    if (!slot) return addSlotThroughGemsCellClicked();
    if (slot->getStatus() == kShopSlotSold) return collect(slot, world);
    if (slot->getStatus() != kShopSlotEmpty) {
        game()->getPopUpManager()->open(PLRssItemDeleteLayer::getInstance(slot, this), kPopUpNoTag);
        return;
    }
    SoundManager::sharedSoundManager()->playButtonTapMusic();
    game()->getPopUpManager()->open(PLRoadSideItemSelectionPanel::getInstance(this, index), kPopUpNoTag);
}

// The place is emptied before it pays, so that a second tap finds nothing.
void PLRoadSideShopLayer::collect(PLShopSlotModel* slot, Point world) {
    {
        const PLSavePause pause = PLSavePause::begin("the coins of a sale are being taken");
        PLDeltaManager::sharedDeltaManager(true)->removeObject(slot, kObjectShopSlot);
        slot->setStatus(kShopSlotEmpty);
        shop()->CollectSoldItemReward(slot);
    }
    SoundManager::sharedSoundManager()->playCoinsCollectEffect();
    const PLMainController* controller = PLMainController::getMainController();
    if (controller && controller->getMainLayer())
        makeRef<PLBezierEffectControlLayer>()->createBezierStars(controller->getMainLayer()->convertToNodeSpace(world), static_cast<int>(slot->getPrice()),
                                                                 kBezierCoins, "coin_icon.png", 0.7f);
    reloadTableView();
}

void PLRoadSideShopLayer::addSlotThroughGemsCellClicked() {
    const PLVGUnlockInfo* next = building_->getCurrentUnlockPremiumCostInfo();
    PLRoadsideShop* model = PLRoadSideShopManager::getRoadSideShopModel();
    if (!next || next->getCost() < 1 || !model) return;
    {
        const PLSavePause pause = PLSavePause::begin("a place of the shop is being bought");
        if (!shop()->addNewSlot(next->getCurrancyType(), next->getCost())) return;
        building_->increamentAvaliableSlotCount();
        building_->increamentPremiumInfoIndex();
        PLDeltaManager::sharedDeltaManager(true)->addObject(model, kObjectRoadsideShop);
    }
    SoundManager::sharedSoundManager()->playSpeedUpEffect();
    reloadTableView();
}

// Leaving

void PLRoadSideShopLayer::crossButtonClicked() {
    SoundManager::sharedSoundManager()->playCancelEffect();
    game()->getPopUpManager()->closePopUp(this);
}

void PLRoadSideShopLayer::removePopUp() {
    shop()->setIsRoadSideShopOpened(false);
    shop()->showBlinkNotificationOnshop();
    removeFromParent();
}

bool PLRoadSideShopLayer::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"boardSp_", board_}, {"titleLabel_", title_}, {"tableViewNode_", tableNode_}, {"crossButtonMenu_", menu_}});
}

MenuHandler PLRoadSideShopLayer::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"crossButtonClicked:", BIND(this, crossButtonClicked)}});
}
