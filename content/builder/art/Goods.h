// Goods as they lie on cards and hang on signs: an emoji, or a drawing where the font's own picture says something else.
#pragma once
#include "Canvas.h"

namespace art {

void goodIcon(Canvas& c, const std::string& emoji, double cx, double cy, double size);
void ticketOf(Canvas& c, Color color);    // 80 wide, around (0, 0)

}
