/*
 * Introduces the mole mine and leads on to the pop-up where dynamite is chosen. getInstance reads
 * the layout, fills in the texts and sets up the background and menu. Closing it opens the next
 * pop-up and marks the tutorial step as done, after which a tap on the mine goes straight to the
 * dynamite.
 */
#include "PLMoleMineIntroPopUp.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLMoleMinePopUp.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "engine/Label.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLMoleMineIntroPopUp);

PLMoleMineIntroPopUp* PLMoleMineIntroPopUp::create() { return createObject<PLMoleMineIntroPopUp>(); }
PLMoleMineIntroPopUp::PLMoleMineIntroPopUp() = default;
PLMoleMineIntroPopUp::~PLMoleMineIntroPopUp() = default;

PLMoleMineIntroPopUp* PLMoleMineIntroPopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLMoleMineIntroPopUp>("PLMoleMineIntroPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->title_->setString(text("MINE_POPUP_TITLE"));
    popUp->description_->setString(text("TUTORIAL_MOLE_MINE_INTRO"));
    popUp->closeText_->setString(text("NETWORK_ACTION_OK"));
    popUp->setUp(popUp->background_, {popUp->menu_});
    tapSound();
    return popUp;
}

void PLMoleMineIntroPopUp::closeButtonPressed() {
    // Closing may release the last other reference, and this one keeps the object alive until the
    // handler has returned.
    const Ref<PLMoleMineIntroPopUp> alive(this);
    // Closed before the next one opens, so the two are not up together.
    game()->getPopUpManager()->closePopUp(this);
    game()->getPopUpManager()->open(PLMoleMinePopUp::getInstance(), kPopUpNoTag);
    PLTutorialManager* tutorial = game()->getTutorialManager();
    if (!tutorial->isDone(kStepMoleMine)) tutorial->setDone(kStepMoleMine);
}

bool PLMoleMineIntroPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"titleLable_", title_}, {"descLabel_", description_}, {"closeButtonLabel_", closeText_}, {"buttonsMenu_", menu_},
            {"backgroundSp_", background_}});
}

MenuHandler PLMoleMineIntroPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"closeButtonPressed:", BIND(this, closeButtonPressed)}});
}
