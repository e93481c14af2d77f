// People and the raccoon as they walk about on the farm, and larger ones for pictures that tell something.
#pragma once
#include "Shapes.h"

namespace art {

Canvas visitor(int number, bool back);  // granny, grandpa, a woman, a man, and so on again
Canvas postman(const std::string& carries, bool back, double size = 1);
Canvas raccoon(bool back, double size = 1);

}
