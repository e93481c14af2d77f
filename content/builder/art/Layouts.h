// The layout files in item folders: how crops sway, trees grow and fall, makers work, obstacles are cleared.
#pragma once
#include "Canvas.h"
#include <string>

struct Item;

namespace art {

std::string cropLayout();
std::string treeLayout(int stages);
std::string makerLayout(int number);
std::string obstacleLayout(bool rock);
std::string decorationLayout(bool wheel);
std::string petLayout();
std::string petHouseLayout();
// Somebody who walks onto the farm, with a bubble for what they want; `peddler` has more to do while waiting.
std::string walkerLayout(const std::string& picture, bool peddler);
constexpr int PET_STEPS = 6;  // pictures of a pet's walk

Canvas objectPicture(const Item& item);  // a decoration, board or box as it stands on the farm
Canvas thumbnail(const Item& item);

}
