#include "FarmProbe.h"

#include "LayerPanZoom.h"
#include "PLMainController.h"
#include "PLUIObject.h"
#include "Screen.h"

#include "engine/Sprite.h"
#include "engine/Texture.h"
#include "engine/TileMap.h"

#include <algorithm>
#include <string>

std::optional<Point> FarmProbe::cell(GridPoint cell) {
    std::optional<Point> middle;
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

std::optional<GridPoint> FarmProbe::cellOfClass(std::string_view name) {
    const PLMainController* farm = PLMainController::getMainController();
    if (!farm || !farm->getMainLayer()) return {};
    for (const Ref<Node>& child : farm->getMainLayer()->getChildren())
        if (const auto* object = dynamic_cast<const PLUIObject*>(child.get()); object && Screen::className(object) == name) return object->getObjectLocation();
    return {};
}

// The pictures of a catalogue object lie in a folder made of its key: those of 3_2_1 in ".../3/2/1/".
Node* FarmProbe::object(std::string_view key) {
    std::string folder = '/' + std::string(key) + '/';
    std::ranges::replace(folder, '_', '/');
    Node* found = nullptr;
    Screen::visit([&](Node* node, int) {
        const auto* sprite = dynamic_cast<const Sprite*>(node);
        if (sprite && sprite->getTexture() && sprite->getTexture()->getFile().find(folder) != std::string::npos
            && Screen::isVisibleAt(node, Screen::middle(node))) found = node;
        return true;
    });
    return found;
}
