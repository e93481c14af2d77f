#include "FarmProbe.h"

#include "Screen.h"

#include "engine/Node.h"
#include "engine/TileMap.h"

std::optional<Point> FarmProbe::cell(int x, int y) {
    std::optional<Point> middle;
    Screen::visit([&](Node* node, int) {
        const auto* tiles = dynamic_cast<const TileLayer*>(node);
        if (!tiles) return true;
        const Size tile = tiles->getTileSize();
        const Point corner = tiles->positionAt({static_cast<float>(x), static_cast<float>(y)});
        middle = tiles->convertToWorldSpace({corner.x + tile.width / 2, corner.y + tile.height / 2});
        return false;
    });
    return middle;
}

Node* FarmProbe::object(std::string_view) { return nullptr; }
