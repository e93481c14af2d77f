// The farm's own ground: meadow, the truck's road, and the lanes that tie farm and country together. It is painted into
// the scenery, where grass can grow over a road's edge; the tiles on top of it hold what must be sharp.
#pragma once
#include "Shapes.h"

namespace art {

constexpr double GRID_X = 38, GRID_Y = 68;    // cells of the farm

// Number k of many that lie spread over 0 to 1, without any pattern to be seen.
double uneven(int k, double step);
// The way from one point to the next on a smooth line through all four.
Point onCurve(Point before, Point from, Point to, Point after, double share);

// Where a corner of the farm's grid lies in the painting; also beyond the grid.
using OnMap = std::function<Point(double i, double j)>;

// A winding strip: the places it passes, in cells, and half its width there.
struct Stop { double i, j, half; };
Path trail(const std::vector<Stop>& stops, double grow, const OnMap& at);

// An uneven round, as ponds, islands and patches of grass are; `kind` shapes its edge.
Path roundish(Point middle, double rx, double ry, int kind);
// A broad patch that fades out: grass is never of one green.
void grassPatch(Canvas& c, Point middle, double rx, double ry, Color color, int kind);

void paintFarm(Canvas& c, const OnMap& at);
void paintBrook(Canvas& c, const OnMap& at);

// The light on a wave, from its left end to its right one.
void crest(Canvas& c, Point middle, double half, double height, Color color);
void reeds(Canvas& c, Point p, double height, int kind);

// The brook's course past the farm, in steps of half a cell, for what moves on it.
std::vector<Stop> brook();

}
