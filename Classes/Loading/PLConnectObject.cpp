/*
 * Loads a received game state into the game and, on request, puts up an error dialog that reports
 * back here.
 */
#include "PLConnectObject.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLGameLoader.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "WTDialogView.h"
#include "engine/Scene.h"

PLConnectObject::PLConnectObject() = default;

PLConnectObject::~PLConnectObject() {
    // The dialog may outlive this object and must not call back into it afterwards.
    if (dialog_) dialog_->setDelegate(nullptr);
}

bool PLConnectObject::populateCustomObj(WTMap* gameState) {
    const bool loaded = game()->loadGameStateFromServer(gameState);
    // Set after the state is loaded, and also when loading failed.
    PLAnalyticsManager::sharedPLAnalyticsManager()->setFlurryUserId();
    return loaded;
}

void PLConnectObject::showErrorDialog() {
    if (dialog_ && dialog_->isRunning()) return;
    if (!dialog_) dialog_ = WTDialogView::getInstance(false);
    if (!dialog_) return;
    dialog_->setDelegate(this);
    dialog_->dialogType = 1;
    PLGameLoader::sharedPLGameLoader()->getScene()->addChild(dialog_, 10000);
    dialog_->setTitle("Critical Error", "User state problem. Please restart your game.", "OK", "");
    dialog_->showDialog();
    if (PLMainController* controller = PLMainController::getMainController()) controller->hideAttributeWindow();
}

// Dropping the dialog makes the next error fetch one and set it up anew.
void PLConnectObject::clickButtonAtIndex(int, WTDialogView*) { dialog_ = nullptr; }
