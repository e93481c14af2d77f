#include "PLMapMenu.h"

#include "LayerPanZoom.h"
#include "PLCustomClassLoader.h"
#include "PLMainController.h"

LAYOUT_CLASS(PLMapMenu);

PLMapMenu* PLMapMenu::create() { return createObject<PLMapMenu>(); }

PLMapMenu::PLMapMenu() {
    constexpr int BEFORE_THE_MAP = -125;
    setTouchPriority(BEFORE_THE_MAP);
    shareFrom(LayerPanZoom::PAN_FROM);
}

bool PLMapMenu::ccTouchBegan(Touch* touch, Event* event) {
    const PLMainController* controller = itemForTouch(touch) ? PLMainController::getMainController() : nullptr;
    const Node* front = controller ? controller->getFrontAt(touch->getLocation()) : nullptr;
    const Node* owner = this;
    while (front && owner && owner != front) owner = owner->getParent();
    return owner && Menu::ccTouchBegan(touch, event);
}
