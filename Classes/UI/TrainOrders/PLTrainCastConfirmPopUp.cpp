/*
 * Asks whether the train should leave, and sends it off when the player agrees. getInstance reads
 * the layout, sets the texts and prepares the popup; from then on the buttons decide. The confirm
 * button ships the orders through the train orders manager, takes the notification icon off the
 * station and closes both this popup and the orders below it. The cross is wired to closeByCross
 * instead.
 */
#include "PLTrainCastConfirmPopUp.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLTrainOrdersManager.h"
#include "PLTrainOrdersPopUp.h"
#include "PLTrainStation.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLTrainCastConfirmPopUp);

PLTrainCastConfirmPopUp* PLTrainCastConfirmPopUp::create() { return createObject<PLTrainCastConfirmPopUp>(); }
PLTrainCastConfirmPopUp::PLTrainCastConfirmPopUp() = default;
PLTrainCastConfirmPopUp::~PLTrainCastConfirmPopUp() = default;

PLTrainCastConfirmPopUp* PLTrainCastConfirmPopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLTrainCastConfirmPopUp>("PLTrainCastConfirm.ccbi");
    if (!popUp) return nullptr;
    popUp->updateLabelsText();
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLTrainCastConfirmPopUp::updateLabelsText() {
    title_->setString(text("TRAIN_ORDERS_CAST_OFF_TITLE"));
    description_->setString(text("TRAIN_ORDERS_CAST_OFF_MESG"));
    confirmText_->setString(text("TRAIN_ORDERS_CAST_OFF_BUTTON_MESG"));
}

void PLTrainCastConfirmPopUp::confirmButtonPressed() {
    // Closing may release the popup while this method is still running.
    const Ref<PLTrainCastConfirmPopUp> alive(this);
    PLPopUpManager* popUps = game()->getPopUpManager();
    PLTrainOrdersManager* train = game()->getTrainOrdersManager();
    train->shipTrainOrders(true);                     // rewards start at the popup below
    // The map may have no station, so the pointer is checked before use.
    if (PLTrainStation* station = PLTrainStation::onMap()) station->displayNotificationIcon(false);
    popUps->closePopUp(this);
    // Closed last, because the rewards of shipTrainOrders start at it. It may not be open, so it
    // is asked for and checked.
    if (PLTrainOrdersPopUp* below = train->getTrainOrdersPopUpIfAvailable()) popUps->closePopUp(below);
    tapSound();
}

bool PLTrainCastConfirmPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"buttonsMenu", menu_}, {"titleLabel", title_}, {"descTopLabel", description_}, {"confirmButtonLabel", confirmText_},
        {"backgroundSprite_", background_}});
}

MenuHandler PLTrainCastConfirmPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"confirmButtonPressed:", deliberate(BIND(this, confirmButtonPressed))}, {"closeButtonPressed:", BIND(this, closeByCross)}});
}
