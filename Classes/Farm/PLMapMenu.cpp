/*
 * Lets a menu on the map take a touch on one of its items only if the menu, or a node it hangs
 * from, is what the main controller finds in front there.
 */
#include "PLMapMenu.h"

#include "LayerPanZoom.h"
#include "PLCustomClassLoader.h"
#include "PLMainController.h"

LAYOUT_CLASS(PLMapMenu);

PLMapMenu* PLMapMenu::create() { return createObject<PLMapMenu>(); }

PLMapMenu::PLMapMenu() {
    constexpr int BEHIND_PANELS = -124;               // however late who stands here comes onto the map
    setTouchPriority(BEHIND_PANELS);
    shareFrom(LayerPanZoom::PAN_FROM);
}

bool PLMapMenu::ccTouchBegan(Touch* touch, Event* event) {
    const PLMainController* controller = itemForTouch(touch) ? PLMainController::getMainController() : nullptr;
    const Node* front = controller ? controller->getFrontAt(touch->getLocation()) : nullptr;
    // Climbs from the menu to its ancestors. Running out of parents leaves null and the touch is
    // refused; with no front node the loop is skipped and Menu decides.
    const Node* owner = this;
    while (front && owner && owner != front) owner = owner->getParent();
    return owner && Menu::ccTouchBegan(touch, event);
}
