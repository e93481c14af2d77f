// Pictures that fill the screen, and what they show in the distance.
#pragma once
#include "Shapes.h"

namespace art {

constexpr int VIEW_WIDTH = 960, VIEW_HEIGHT = 640;

// Half as large again as the design, for it fills the largest screens.
Canvas view(const std::function<void(Canvas&)>& body);

void sky(Canvas& c, Color top, Color bottom, double end);
void meadow(Canvas& c, double y, Color top, Color bottom);
// Wide screens cut off the uppermost 160 of a view, a tablet 54 at each side: what hangs in the sky ends before that.
void sun(Canvas& c, double x, double y, double r);
void cloud(Canvas& c, double x, double y, double size);
void hills(Canvas& c, double y, double height, double step, double shift, Color green);  // down to the lower edge
void tree(Canvas& c, double x, double bottom, double r);       // the radius of its crown
void lighthouse(Canvas& c, Point foot);                        // 230 high
// Its picture lies on the water; one that sails draws its wake behind it, to the left.
void boat(Canvas& c, Point p, double size, const char* what, bool sails);
// A picture with its lower middle at the point.
void standing(Canvas& c, const Canvas& picture, double cx, double bottom, double width);

}
