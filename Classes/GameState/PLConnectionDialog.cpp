/*
 * Puts a dialog over the current scene when play cannot go on, or when something only has to be
 * read. The static calls choose texts, a tag and what the button will do; open makes the dialog
 * and gives it a small answering node that carries this choice. When the button is pressed,
 * clickButtonAtIndex acts on the choice it finds there.
 */
#include "PLConnectionDialog.h"

#include "Game.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLNeighborVisitManager.h"
#include "PLText.h"
#include "WTDialogView.h"
#include "WTUtil.h"
#include "engine/Scene.h"

void PLConnectionDialog::show(Reason reason, const char* button) {
    constexpr int FIRST_TAG = 7100;
    switch (reason) {
    case ConnectionLost:
        return open(FIRST_TAG + reason, Then::Restart, "NETWORK_CONNECTION_LOST", "NETWORK_MESSAGE_CONNECTION_LOST", button);
    case ClockMoved: return open(FIRST_TAG + reason, Then::Restart, "NETWORK_GAMESTATE_MISMATCH", "DEVICE_TIME_CHANGE_DETECTED", button);
    case AnotherLogin:
        return open(FIRST_TAG + reason, Then::Quit, "NETWORK_CONNECTION_LOST", "NETWORK_MESSAGE_MULTI_LOGIN", "NETWORK_ACTION_EXIT");
    }
}

void PLConnectionDialog::tell(const char* title, const char* message) { open(-1, Then::GoOn, title, message, "NETWORK_ACTION_OK"); }

// On the way to another farm that way's scene is the one on the screen.
void PLConnectionDialog::open(int tag, Then then, const char* title, const char* message, const char* button) {
    constexpr int OVER_ALL = 10000;
    Scene* loading = game()->getNeighborManager()->getLoadingScene();
    Scene* scene = loading ? loading : farm()->getMainScene();
    // Reasons have the tags 7100 to 7102, so a second ConnectionLost finds 7100 on the scene and
    // returns. tell passes -1, which skips the search.
    if (!scene || (tag >= 0 && scene->getChildByTag(tag))) return;
    WTDialogView* dialog = WTDialogView::getInstance(false);
    if (!dialog) return;
    const Ref<PLConnectionDialog> answer = makeRef<PLConnectionDialog>();
    answer->then_ = then;
    dialog->addChild(answer);                         // and lives as long as the dialog
    dialog->setDelegate(answer);
    dialog->setTag(tag);
    dialog->setTitle(text(title), text(message), text(button), "");
    scene->addChild(dialog, OVER_ALL);
    dialog->showDialog();
    farm()->hideAttributeWindow();
}

void PLConnectionDialog::clickButtonAtIndex(int, WTDialogView* dialog) {
    // Taking the dialog away can release this node too, and then_ is read afterwards.
    const Ref<PLConnectionDialog> alive(this);
    dialog->removeFromParent();
    if (then_ == Then::Quit) WTUtil::quitGame();
    if (then_ == Then::Restart) PLGameRestartManager::getSharedInstance(true)->restartGame(0);
}
