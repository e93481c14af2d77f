// The big things of the farm. All pictures stand with the middle of their lower edge on the anchor of their footprint.
#pragma once
#include "Shapes.h"

namespace art {

// Habitats: 4 x 4 cells. The ground with the far fences and the house; the near fences come as a picture of their own,
// for the animals walk between the two.
Canvas habitat(int animalType, bool pen = true);
Canvas habitatFence();

Canvas barn(int level, bool paved = true);
Canvas silo(int level, bool paved = true);
Canvas shopStand(bool badge);
Canvas circusTent();                // 2 x 2
Canvas petHouse(int animalType, bool pen = true);

// Makers: 3 x 3 cells. `Moving` parts are drawn by their layout file, at the given places.
Canvas maker(int number, bool paved = true);   // one that is not drawn yet borrows the kitchen
bool isMakerDrawn(int number);
Canvas windmillSails();
Canvas juiceDrop();

// Decorations as large as houses
Canvas sailingBoat();               // 3 x 3
Canvas hotAirBalloon();             // 2 x 2
Canvas castle();                    // 4 x 4
Canvas buildingSite();

constexpr int MAKER_WIDTH = 392, MAKER_HEIGHT = 270;

}
