// What calls for the player on the farm: the board with free currency, and the blinking mailbox and gift box.
#include "PLMainController.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLEarnCurrencyBoard.h"
#include "PLGameState.h"
#include "PLGiftManager.h"
#include "PLItemSaleModel.h"
#include "PLMailBoxManager.h"
#include "PLSpecialItemsSaleManager.h"
#include "Settings.h"

// Refreshes what calls for the player on the farm. The earn board is taken off the map by its tag
// and made anew, the mailbox blinks while a sale is active at home, and the gift box is marked
// when a new gift card waits.
void PLMainController::addAndShowEarnFreeCurrencyBoard() {
    mapLayer_->removeChildByTag(kTagMapEarnBoard);
    PLEarnCurrencyBoard* board = PLEarnCurrencyBoard::getInstance();
    if (!board) return;
    board->setPositionByGridPoint({31, 5});
    // The board stands on cell (31, 5) but takes its draw order from BONUS_PLACE, cell (31, 20).
    mapLayer_->addChild(board, Settings::getDrawOrder(BONUS_PLACE), kTagMapEarnBoard);
}

void PLMainController::setVisibilityOfMailBoxBlinking() {
    if (!isAtHome()) return;
    const PLItemSaleModel* sale = game()->getSpecialItemsSaleManager()->checkAndGetActiveSaleItemData(false);
    PLMailBoxManager* mailBox = game()->getNewsPaperManager();
    // No sale and an inactive sale count alike, and both switch off a blinking left from before.
    if (sale && sale->isActive()) mailBox->showBlinkingSprite();
    else mailBox->hideBlinkingSprite();
}

void PLMainController::addNotificationIconOnGiftCatalog(float) {
    PLGiftManager* gifts = game()->getGiftManager();
    if (!isVisiting() && gifts->isAnyNewGiftCard()) gifts->addBlinkingSpriteOnPosition();
}
