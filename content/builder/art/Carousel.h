// The carousel in parts, which its layout file puts together and moves: the floor, the horses behind the post, the post, those
// before it, and the roof. A horse is a small solid figure, so that it can be seen from all sides while it goes round.
#pragma once
#include "Shapes.h"

namespace art {

Canvas carousel();                  // all of it, standing still; 3 x 3 cells
Canvas carouselFloor();             // as large as the whole
Canvas carouselPost();
Canvas carouselRoof();
Canvas carouselPole();              // of one horse; their shadow lies around its foot, 6 above the lower edge
// The pictures of the way from the right over the front to the left; the way back has their mirror images.
constexpr int HORSE_PICTURES = 72;
Canvas carouselHorse(int picture);

}
