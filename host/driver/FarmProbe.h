// How a script finds places of the farm that carry no name, and what it does there without a finger.
#pragma once

#include "PLTypes.h"
#include "engine/Geometry.h"

#include <optional>
#include <string_view>

class Node;
class PLOperation;

namespace FarmProbe {
// The middle of a cell in window points; nothing when no tile map is shown.
std::optional<Point> cell(GridPoint cell);
// Brings a cell into view, as near to the middle as the map reaches; false when no farm is shown.
bool look(GridPoint cell);
// The cell of an object by its class, wherever on the map it stands: some choose their place themselves.
std::optional<GridPoint> cellOfClass(std::string_view name);
bool isOnMap(const Node* node);
// The view that a cell of the farm belongs to, and the one that is drawn in front at a place in the window; or null.
const Node* viewOn(GridPoint cell);
const Node* frontAt(Point place);
// Closes the action window and the shop, if one is open, and puts down what is being carried.
void close();
// What a finger drags out of an action window, or null.
PLOperation* dragged();
// Whether a finger has an object in its hand, out of the shop or from the farm.
bool isCarrying();
// Whether the open shop lies over a place in the window: what is on its way out of the shop cannot be dropped there.
bool isUnderShop(Point place);
// Until what is being saved is on the disk.
void waitForSaving();
}
