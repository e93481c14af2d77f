/*
 * Shows the information of a recipe and, when the finger lifts, hands the operation to the
 * selected maker. The drop counts on the queue, on a place the window shows, or on the maker
 * itself; only then is the maker called.
 */
#include "PLMakerOperation.h"

#include "Game.h"
#include "PLAttributeWindow.h"
#include "PLControlLayer.h"
#include "PLGridController.h"
#include "PLMainController.h"
#include "PLUIMaker.h"
#include "Settings.h"

static constexpr int RECIPE = 2;                      // a view of the information box

static PLUIMaker* selectedMaker() { return dynamic_cast<PLUIMaker*>(farm()->getSelectedObject()); }

void PLMakerOperation::showInformation() const {
    const PLUIMaker* maker = selectedMaker();
    hud()->showInformationBox(getKey(), RECIPE, maker && maker->isMakerBoosting() ? maker->getBoostUpFactor() : 1);
}

void PLMakerOperation::handleTouchEnd(Touch* touch) {
    const Ref<PLUIMaker> maker = selectedMaker();
    const PLAttributeWindow* window = farm()->getAttributeWindow();
    if (!isEnabled() || !isDragged() || !maker || !window) return;
    const Point at = touch->getLocation();
    if (!hasLeftCard(touch, at)) return;              // a large maker reaches behind the recipes
    const float s = PLAttributeWindow::getWindowScale();
    const Point anchor = window->getPosition() + Point{500 * s, 100 * s};
    // The offsets grow with the window's scale. At scale 1 and a window at (100, 100) the anchor
    // is (600, 200), and the queue takes x between 550 and 1000 and y between 280 and 560.
    const bool onQueue = at.x > anchor.x - 50 * s && at.x < anchor.x + 400 * s && at.y > anchor.y + 80 * s && at.y < anchor.y + 360 * s;
    const GridPoint cell = Settings::getTileModelPointOnTouch(touch, farm()->getBackgroundTMXLayer());
    const PLUIObject* hit = farm()->getGridController()->findObjectMeantAt(cell, at);
    answered_ = onQueue || window->showsPlaceAt(touch) || (hit == maker.get() && at.x > anchor.x - 140);
    if (answered_) maker->handleInputOperation(this);
}
