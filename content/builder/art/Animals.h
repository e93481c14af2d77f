// The animals of the farm, drawn from shapes so that they can walk, graze and show what they want.
#pragma once
#include "Shapes.h"

namespace art {

// What an animal does; the numbers are those of its sprite sheets.
enum class Mood { Idle = 1, Walk = 2, Ready = 3, Hungry = 4 };

// One moment of a movement: phase runs from 0 to 1. Looks to the left, feet at (cx, ground); 100 units are `size` pixels.
// Cows have three coats, hens two.
void drawAnimal(Canvas& c, int type, double cx, double ground, double size, Mood mood, double phase, int coat = 0);

// Pets look to the right.
enum class Pose { Walk, Stand, Sniff, Sit, Sleep, Eat, Meal };
Canvas petPicture(int type, Pose pose, double phase = 0);
// In a place of 40 x 20; a pet at its meal has its own.
void petBowl(Canvas& c);
void petFood(Canvas& c);

// Sheet n of an animal: all its frames in one picture, and the list of their places. Thirty frames are a movement; the next
// thirty, if there are any, are the same in another coat.
Canvas animalSheet(int type, int sheet);
std::string animalFrames(int type, int sheet);
int animalSheets(int type);

}
