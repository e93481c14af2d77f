// People who walk onto the farm.
#pragma once
#include "Shapes.h"

namespace art {

Canvas visitor(int number, bool back);  // granny, grandpa, a woman, a man, and so on again

}
