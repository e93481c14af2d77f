/*
 * Runs the popup that lists the offers. PLCustomOfferManager supplies the array, this layer serves
 * it to the table as data source, and a tap on a cell's buy button goes back to the manager with
 * that cell's offer. getInstance reads the layout first, since initView and the titles need the
 * bound nodes. With no offers a text stands in place of the table.
 */
#include "PLCustomOfferLayer.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLBezierEffectControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLCustomOfferCell.h"
#include "PLCustomOfferManager.h"
#include "PLCustomOfferModel.h"
#include "PLCustomTableView.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLText.h"
#include "WTArray.h"
#include "engine/Label.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLCustomOfferLayer);

namespace {

PLCustomOfferManager* offers() { return game()->getCustomOfferManager(); }

}

PLCustomOfferLayer* PLCustomOfferLayer::create() { return createObject<PLCustomOfferLayer>(); }
PLCustomOfferLayer::PLCustomOfferLayer() = default;
PLCustomOfferLayer::~PLCustomOfferLayer() = default;

PLCustomOfferLayer* PLCustomOfferLayer::getInstance() {
    auto* popUp = LayoutReader().read<PLCustomOfferLayer>("PLCustomOfferLayer.ccbi");
    if (!popUp) return nullptr;
    popUp->initView();
    popUp->title_->setString(text("NEWS_PANEL_POPUP_TITLE"));
    popUp->noData_->setString(text("TEXT_NO_NEWS"));
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLCustomOfferLayer::onEnter() {
    PLBasePopUp::onEnter();
    // Done on entering and not in getInstance, so a popup that is built but not shown leaves the
    // mark alone.
    offers()->updateNotificationStatus();
}

void PLCustomOfferLayer::initView() {
    offers_ = offers()->getOffersData();
    createTableView();
}

void PLCustomOfferLayer::createTableView() {
    // Three outcomes: offers and a table reload it, offers without a table build one, and no
    // offers take an existing table away.
    const bool any = offers_ && offers_->count() > 0;
    noData_->setVisible(!any);
    if (any && table_) return table_->reloadData();
    if (any) {
        table_ = PLCustomTableView::createInPopUp(this, tableNode_);
    } else if (const Ref<PLCustomTableView> old = std::exchange(table_, nullptr)) {
        // Cut off from this layer before it goes, so the old table can't ask it for cells any
        // more. table_ is already empty by then, and the next call with offers builds a new one.
        old->setDataSource(nullptr);
        old->removeFromParent();
    }
}

int PLCustomOfferLayer::numberOfCellsInTableView(TableView*) { return offers_ ? static_cast<int>(offers_->count()) : 0; }

TableViewCell* PLCustomOfferLayer::tableCellAtIndex(TableView* table, int index) {
    // Null when there is no cell to use again; then a new one is read from the layout. Either way
    // updateCell overwrites the contents.
    auto* cell = dynamic_cast<PLCustomOfferCell*>(table->dequeueCell());
    if (!cell) cell = PLCustomOfferCell::getInstance();
    if (cell) cell->updateCell(offers_->getValueAtIndex<PLCustomOfferModel>(static_cast<std::size_t>(index)));
    return cell;
}

void PLCustomOfferLayer::ccTouchEnded(Touch* touch, Event*) {
    // A drag that scrolls the list is no tap and so buys nothing.
    const auto* cell = table_ && touch->isTap() ? dynamic_cast<PLCustomOfferCell*>(table_->getCellForTouch(touch)) : nullptr;
    // Beyond the tap, the touch must have seen this very cell and must end on its buy button, not
    // just anywhere in the row.
    if (!cell || !touch->hasSeen(cell) || !cell->isBuyBtnClicked(table_->convertTouchToCellRect(touch))) return;
    tapSound();
    offers()->handleCellTap(cell->getCellModel());
}

void PLCustomOfferLayer::showGemAwardingEffect(Point point) {
    // The point is converted into the main layer's space, so it has to come in world coordinates.
    // Without a main controller the effect is dropped.
    const PLMainController* controller = PLMainController::getMainController();
    if (controller)
        makeRef<PLBezierEffectControlLayer>()->createBezierStars(
            controller->getMainLayer()->convertToNodeSpace(point), 5, kBezierGems, "gem_icon.png", 0.2f);
}

bool PLCustomOfferLayer::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"btnsMenu", menu_}, {"bgSprite", background_}, {"tableNode", tableNode_}, {"noDataLbl", noData_}, {"titleLabel", title_}});
}

MenuHandler PLCustomOfferLayer::resolveMenu(Object* target, const char* name) {
    // closeByCross comes from the base popup; this class adds no closing of its own.
    return bindHandlers(this, target, name, {{"closeButtonPressed:", BIND(this, closeByCross)}});
}
