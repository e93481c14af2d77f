/*
 * Fills the community table from the news panel manager and passes taps on a row's button back to
 * it. Rows are read from the manager at each call, so the view keeps no copy of them.
 */
#include "PLCommnunityView.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLBezierEffectControlLayer.h"
#include "PLCommunityCell.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLNewsPanelManager.h"
#include "WTArray.h"
#include "engine/Touch.h"

static PLNewsPanelManager* panel() { return game()->getNewsPanelmanager(); }

PLCommnunityView* PLCommnunityView::getCommnuityData(Node* container) {
    // initView runs on the finished object, as virtual calls from a base constructor would not
    // reach the overrides here.
    auto* view = createObject<PLCommnunityView>(container);
    view->initView();
    return view;
}

WTArray* PLCommnunityView::rows() const { return panel()->getCommnunityData(); }

TableViewCell* PLCommnunityView::tableCellAtIndex(TableView* table, int index) {
    // With no cell to reuse the cast gives null, and a new one is read from its layout.
    auto* cell = dynamic_cast<PLCommunityCell*>(table->dequeueCell());
    if (!cell) cell = PLCommunityCell::getInstance();
    if (cell) cell->updateCell(rows()->getValueAtIndex<PLNewsPanelModel>(static_cast<std::size_t>(index)));
    return cell;
}

bool PLCommnunityView::isButton(TableViewCell* cell, Point point) const {
    return static_cast<PLCommunityCell*>(cell)->cellButtonTapped(point);
}

void PLCommnunityView::pressed(TableViewCell* cell, Touch* touch) {
    auto* row = static_cast<PLCommunityCell*>(cell);
    tapSound();
    const PLMainController* controller = PLMainController::getMainController();
    // Tested before cellClickCallBack, so the stars depend on the state before this tap's
    // callback.
    if (row->getCellType() == kNewsCellFacebook && panel()->isLikeProcessStarted() && controller)
        makeRef<PLBezierEffectControlLayer>()->createBezierStars(
            controller->getMainLayer()->convertToNodeSpace(touch->getLocation()), 5, kBezierGems, "gem_icon.png", 0.2f);
    panel()->cellClickCallBack(row->getCellType());
    row->setIconScaleEffect();
}
