// The raccoon as he walks about on the farm, and larger for pictures that tell something.
#pragma once
#include "Shapes.h"

namespace art {

Canvas raccoon(bool back, double size = 1);

}
