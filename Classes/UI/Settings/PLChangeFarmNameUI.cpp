/*
 * Lets the player edit the farm's name in a popup and stores it in the user. getInstance reads the
 * layout, which binds the nodes through assignMember, and only then adds the edit box to the bound
 * background. The tick button stays off during an edit, so changeButtonClicked works on a finished
 * text.
 */
#include "PLChangeFarmNameUI.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLFormField.h"
#include "PLGameState.h"
#include "PLLabelStyle.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLUser.h"
#include "WTLog.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLChangeFarmNameUI);

static constexpr int NAME_LENGTH = 20;

PLChangeFarmNameUI* PLChangeFarmNameUI::create() { return createObject<PLChangeFarmNameUI>(); }
PLChangeFarmNameUI::PLChangeFarmNameUI() = default;
// The box may be held elsewhere and outlive the popup, so it must not keep a pointer to it. It is
// null if the layout was read but no field was added.
PLChangeFarmNameUI::~PLChangeFarmNameUI() { if (name_) name_->setDelegate(nullptr); }

PLChangeFarmNameUI* PLChangeFarmNameUI::getInstance() {
    auto* popUp = LayoutReader().read<PLChangeFarmNameUI>("ChangeFormNamePopUp.ccbi");
    if (!popUp) return nullptr;
    const std::string& name = game()->getUser()->getFarmName();
    popUp->title_->setText(text("WHAT_YOUR_FARM_NAME"));
    popUp->name_ = PLFormField{.place = {120, 165}, .size = {600, 65}, .placeHolder = name, .maxLength = NAME_LENGTH}.addTo(
        popUp->background_, popUp, PRIORITY - 1);
    // The present name is the text as well as the placeholder, so a tick without an edit stores
    // the same name again.
    popUp->name_->setText(name);
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLChangeFarmNameUI::editBoxEditingDidBegin(EditBox*) { tickButton_->setEnabled(false); }
void PLChangeFarmNameUI::editBoxReturn(EditBox*) { tickButton_->setEnabled(true); }

void PLChangeFarmNameUI::changeButtonClicked() {
    tapSound();
    // An empty name changes nothing and leaves the popup open.
    if (name_->getText().empty()) return WTLog::log("\n LOG: user name must be provided..");
    game()->getUser()->setFarmName(name_->getText());
    game()->getPopUpManager()->closePopUp(this);
}

bool PLChangeFarmNameUI::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"controlsMenu", menu_}, {"titleLabel", title_}, {"tickButton_", tickButton_}, {"bgSprite_", background_}});
}

MenuHandler PLChangeFarmNameUI::resolveMenu(Object* target, const char* name) {
    return bindHandlers(
        this, target, name, {{"changeButtonClicked:", BIND(this, changeButtonClicked)}, {"closeButtonClicked:", BIND(this, closeByCross)}});
}
