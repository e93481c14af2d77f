/*
 * Answers a script's questions about the farm from the main controller and the nodes on the
 * screen, and carries out a few actions without touches. Nothing is kept between calls: what needs
 * the controller fetches it anew, so a farm that was closed or replaced in the meantime does no
 * harm. Without a farm the answers are empty, null or false, and closing does nothing. Places in
 * the window go through the nodes' own conversions, so scrolling and zooming are taken into
 * account.
 */
#include "FarmProbe.h"

#include "LayerPanZoom.h"
#include "PLControlLayer.h"
#include "PLExtendedGridController.h"
#include "PLMainController.h"
#include "PLSaveFile.h"
#include "PLUIObject.h"
#include "PLWalkCharacterUI.h"
#include "Screen.h"

#include "engine/KindOf.h"
#include "engine/TileMap.h"

#include <algorithm>

std::optional<Point> FarmProbe::cell(GridPoint cell) {
    std::optional<Point> middle;
    // Returning false ends the walk at the first visible tile layer. Half a tile is added before
    // the conversion, so that it is scaled with the map: a corner at 100, 200 and tiles of 64 by
    // 32 give 132, 216 in the layer.
    Screen::visit([&](Node* node, int) {
        const auto* tiles = dynamic_cast<const TileLayer*>(node);
        if (!tiles) return true;
        const Size tile = tiles->getTileSize();
        const Point corner = tiles->positionAt({static_cast<float>(cell.x), static_cast<float>(cell.y)});
        middle = tiles->convertToWorldSpace({corner.x + tile.width / 2, corner.y + tile.height / 2});
        return false;
    });
    return middle;
}

bool FarmProbe::look(GridPoint cell) {
    PLMainController* farm = PLMainController::getMainController();
    if (farm) farm->moveLayerToModelPoint(nullptr, cell, 0);
    return farm != nullptr;
}

// Looks only at direct children of the main layer and takes the first that fits. One with the
// right class name that is neither an object nor a walker has no cell to give, and the search goes
// on.
std::optional<GridPoint> FarmProbe::cellOfClass(std::string_view name) {
    const PLMainController* farm = PLMainController::getMainController();
    if (!farm || !farm->getMainLayer()) return {};
    for (const Ref<Node>& child : farm->getMainLayer()->getChildren()) {
        if (kindOf(*child) != name) continue;
        if (const auto* object = dynamic_cast<const PLUIObject*>(child.get())) return object->getObjectLocation();
        if (const auto* walker = dynamic_cast<const PLWalkCharacterUI*>(child.get())) return walker->getCell();
    }
    return {};
}

// The map counts as being on itself. Without a farm the map is null, so the climb ends at null and
// the answer is false, as it is for a null node.
bool FarmProbe::isOnMap(const Node* node) {
    const PLMainController* farm = PLMainController::getMainController();
    const Node* map = farm ? farm->getMainLayer() : nullptr;
    while (node && node != map) node = node->getParent();
    return node;
}

const Node* FarmProbe::viewOn(GridPoint cell) {
    const PLMainController* farm = PLMainController::getMainController();
    return farm ? farm->getExtendedGridController()->getUIObjectAtModelPoint(cell) : nullptr;
}

const Node* FarmProbe::frontAt(Point place) {
    const PLMainController* farm = PLMainController::getMainController();
    return farm ? farm->getFrontAt(place) : nullptr;
}

void FarmProbe::close() {
    PLMainController* farm = PLMainController::getMainController();
    if (!farm) return;
    farm->removeAttributeWindow(true);
    PLControlLayer::sharedControlLayer(true)->closeShopIfOpen(true);
}

PLOperation* FarmProbe::dragged() {
    const PLMainController* farm = PLMainController::getMainController();
    return farm ? farm->getActiveOperation() : nullptr;
}

bool FarmProbe::isCarrying() {
    const PLMainController* farm = PLMainController::getMainController();
    // An object being moved is not enough: it must also be dragged, or the layer be moving.
    return farm && farm->getMovingObject() && (farm->isDragging() || farm->getMainLayer()->getIsLayerMoving());
}

bool FarmProbe::isUnderShop(Point place) {
    // Asked first, so that a node of the same name in another window does not count while the shop
    // is shut.
    if (!PLMainController::getMainController() || !PLControlLayer::sharedControlLayer(true)->isShopOpen()) return false;
    return std::ranges::any_of(Screen::find(Screen::matcher("@backgroundSprite")),
        [&](const Node* panel) { return panel->getBoundingBox().contains(panel->getParent()->convertToNodeSpace(place)); });
}

void FarmProbe::waitForSaving() { PLSaveFile::shared().flush(); }
