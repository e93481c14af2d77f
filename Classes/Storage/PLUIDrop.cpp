/*
 * Shows a picture with a negative count on the map layer, moves it down for half a second and then
 * removes it. The caller makes the drop and starts it with consumedItemsAnimation; the callback at
 * the end of the sequence takes it off the map.
 */
#include "PLUIDrop.h"

#include "LayerPanZoom.h"
#include "PLMainController.h"
#include "PLUtil.h"
#include "engine/Action.h"
#include "engine/Label.h"

#include <cmath>

PLUIDrop::PLUIDrop(const std::string& imagePath) { setPicture(imagePath); }
PLUIDrop::~PLUIDrop() = default;

void PLUIDrop::consumedItemsAnimation(int count, Point point) {
    LayerPanZoom* map = PLMainController::getMap();
    // Without a map the drop is never added to a parent.
    if (!map) return;
    // Starts 150 above the point and ends 75 above it.
    point.y += 150;
    const Size size = getContentSize();
    Label* label = Label::create(std::to_string(-count), "Arial Rounded MT Bold.ttf", 30);
    PLUtil::colorLetters(label);
    // Whole coordinates towards the right edge: a picture 100 wide puts the label at x 83.
    label->setPosition({std::trunc(size.width / 1.2f), std::trunc(size.height / 2)});
    addChild(label);
    setPosition(point);
    setOpacity(200);
    setScale(0.7f);
    map->addChild(this, 10000);
    runAction(Act::sequence({Act::moveTo(0.5f, {point.x, point.y - 75}), Act::call(BIND(this, consumedAnimationCallback))}));
}

void PLUIDrop::consumedAnimationCallback() { removeFromParent(); }
