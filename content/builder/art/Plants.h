// Crops on their patch, and fruit trees.
#pragma once
#include "Map.h"

namespace art {

// Crops grow in four rows of four. A row is a picture of its own, for ripe crops sway row by row.
constexpr int ROW_WIDTH = 156, ROW_HEIGHT = 104;
Canvas cropRow(const std::string& emoji);
Point cropRowFoot(int row);  // where its lower middle stands, from the point that the game hangs patches by, y up
// A field ready to be cut; `above` adds room for what stands higher than its picture.
Canvas ripePatch(const std::string& emoji, int above = 0);
Canvas cropStage(const std::string& emoji, int stage);
void cropIcon(Canvas& c, const std::string& emoji, double cx, double cy, double size);

enum class TreeStage { Small = 1, Leafy, Blossom, Green, Grown, Withered };
Canvas treePicture(const std::string& fruit, TreeStage stage);

}
