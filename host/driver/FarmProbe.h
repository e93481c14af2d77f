// How a script finds places of the farm that carry no name: cells and catalogue objects.
#pragma once

#include "PLTypes.h"
#include "engine/Geometry.h"

#include <optional>
#include <string_view>

class Node;

namespace FarmProbe {
// The middle of a cell in window points; nothing when no tile map is shown.
std::optional<Point> cell(GridPoint cell);
// Brings a cell into view, as near to the middle as the map reaches; false when no farm is shown.
bool look(GridPoint cell);
// The cell of an object by its class, wherever on the map it stands: some choose their place themselves.
std::optional<GridPoint> cellOfClass(std::string_view name);
// The topmost picture of the catalogue object with a key such as "3_2_1", on the map or on a card; null when
// none is on the screen.
Node* object(std::string_view key);
}
