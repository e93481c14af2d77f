// The crop patch: all its pictures have one size, so that sowing, growing and ripening never shift it. The game hangs
// them by the point (0.51, -0.05) of their size.
#pragma once
#include "Shapes.h"

namespace art {

constexpr int PATCH_WIDTH = 264, PATCH_HEIGHT = 110;
Ground patchGround();
Canvas patchPicture();

// The outline against which touches on any tree are tested.
Canvas treeShape();
void mole(Canvas& c, double cx, double cy, double r);

}
