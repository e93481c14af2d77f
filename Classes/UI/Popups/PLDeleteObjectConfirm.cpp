/*
 * Shows the question before the moving object is deleted and carries out the answer. getInstance
 * reads the layout, whose names assignMember and resolveMenu tie to members and handlers, and then
 * fills in the texts. Confirming removes the object, while removePopUp clears the controller's
 * moving object.
 */
#include "PLDeleteObjectConfirm.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLMainController.h"
#include "PLText.h"
#include "PLUIObject.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLDeleteObjectConfirm);

PLDeleteObjectConfirm* PLDeleteObjectConfirm::create() { return createObject<PLDeleteObjectConfirm>(); }
PLDeleteObjectConfirm::PLDeleteObjectConfirm() = default;
PLDeleteObjectConfirm::~PLDeleteObjectConfirm() = default;

PLDeleteObjectConfirm* PLDeleteObjectConfirm::getInstance(Texture* picture) {
    auto* popUp = LayoutReader().read<PLDeleteObjectConfirm>("PLDeleteObjectConfirm.ccbi");
    if (!popUp) return nullptr;
    // Without a texture the layout's own picture stays.
    if (picture) popUp->picture_->setPicture(picture);
    popUp->title_->setString(text("WARNING_LABEL"));
    popUp->description_->setString(text("DELETE_MESSAGE"));
    popUp->description_->setFontSize(35);
    popUp->cancelText_->setString(text("CANCEL_BUTTON_LABEL"));
    popUp->confirmText_->setString(text("DELETE_BUTTON_LABEL"));
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLDeleteObjectConfirm::confirmButtonPressed() {
    // This must happen before closing, because removePopUp sets the moving object to null. The
    // local reference keeps the object alive while it removes itself.
    if (const Ref<PLUIObject> object = farm()->getMovingObject()) object->removeSelfFromGrid(kRemoveForGood);
    closeByButton();
}

void PLDeleteObjectConfirm::removePopUp() {
    removeFromParent();
    // The controller may be gone by the time the popup is taken down.
    if (PLMainController* controller = PLMainController::getMainController()) controller->setMovingObject(nullptr);
}

bool PLDeleteObjectConfirm::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"descLabel", description_}, {"buttonsMenu", menu_}, {"titleLabel", title_}, {"deleteItemImg", picture_},
        {"backgroundSprite_", background_}, {"cancelButtonLabel", cancelText_}, {"confirmButtonLabel", confirmText_}});
}

MenuHandler PLDeleteObjectConfirm::resolveMenu(Object* target, const char* name) {
    // Only the confirm handler touches the object; the cross and the cancel button just close.
    return bindHandlers(this, target, name,
        {{"closeButtonPressed:", BIND(this, closeByCross)}, {"confirmButtonPressed:", deliberate(BIND(this, confirmButtonPressed))},
            {"cancelButtonPressed:", BIND(this, closeByButton)}});
}
