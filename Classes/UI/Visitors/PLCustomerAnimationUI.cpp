/*
 * Loads the walking figure that belongs to an avatar and connects its button to a handler that
 * only writes a log line. States of the animation are changed by the owner of the figure.
 */
#include "PLCustomerAnimationUI.h"

#include "PLCustomClassLoader.h"
#include "WTLog.h"
#include "engine/MenuItem.h"

LAYOUT_CLASS(PLCustomerAnimationUI);

static constexpr float SCALE = 1.25f;

PLCustomerAnimationUI* PLCustomerAnimationUI::create() { return createObject<PLCustomerAnimationUI>(); }
PLCustomerAnimationUI::PLCustomerAnimationUI() = default;
PLCustomerAnimationUI::~PLCustomerAnimationUI() = default;

PLCustomerAnimationUI* PLCustomerAnimationUI::getInstance(pl_kCustomerAvatarType avatar) {
    // The avatar's number is part of the file name: 2 reads "customer2.ccbi". Each new avatar
    // therefore needs a layout named this way.
    auto* figure = readAs<PLCustomerAnimationUI>("customer" + std::to_string(avatar) + ".ccbi", "");
    if (!figure) return nullptr;
    // The negative horizontal scale mirrors the figure without changing its size.
    figure->setScaleX(-SCALE);
    figure->setScaleY(SCALE);
    return figure;
}

void PLCustomerAnimationUI::customerClicked() { WTLog::log("\n LOG: a customer was tapped"); }

bool PLCustomerAnimationUI::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"avatarButton_", avatarButton_}});
}

MenuHandler PLCustomerAnimationUI::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"customerClicked:", BIND(this, customerClicked)}});
}
