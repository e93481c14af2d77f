// What the pictures of the farm are put together from: shadows, soil, plants, fences, and buildings that stand on the
// slanted ground. A footprint of n x n cells is a diamond 128 n wide and 40 n high; its lower corner is the anchor.
#pragma once
#include "Pictures.h"
#include <array>

namespace art {

// The slanted ground seen from a footprint's lower corner: i cells up and left, j cells up and right, h pixels high.
struct Ground {
    double cx, bottom;
    Point at(double i, double j, double h = 0) const { return {cx + (j - i) * 64, bottom - (i + j) * 20 - h}; }
    Path area(double i0, double i1, double j0, double j1, double h = 0) const {
        return Path::polygon({at(i0, j0, h), at(i1, j0, h), at(i1, j1, h), at(i0, j1, h)});
    }
};

using Face = std::function<void(double width, double height)>;

// A house with two visible walls: the left one in the light, the right one in the shade. The ridge runs along the left
// wall, or along the right one. `left` and `right` draw on the walls, in wall pixels from the upper left.
struct House {
    double i0, i1, j0, j1, wall, roof;
    Color walls, tiles, trim = rgb(0xfff6e3);
    bool ridgeAlongLeft = true;
    double eaves = 0.1;
    enum { Planks, Bricks, Plaster } pattern = Plaster;
    Face left = {}, right = {};
    double base = 0;  // height of the floor above the ground
    Face cover = {};  // lies on the tiles: x along the eaves, y from the ridge down
};
void house(Canvas& c, const Ground& g, const House& h);

// What shows below the middle of a thick disc that lies on the ground, such as a floor or a basin.
void discSide(Canvas& c, double x, double y, double r, double thick, Color light, Color shade);

// A point on the slanted roof or wall is reached through one of these: x to the right, y down.
Matrix leftWall(const Ground& g, double i1, double j0, double top);
Matrix rightWall(const Ground& g, double i0, double j0, double top);

// A picture from what `body` draws, with `grain` pixels to each of its units; an emoji alone, `part` of the size.
Canvas drawn(int width, int height, const std::function<void(Canvas&)>& body, double grain = 1);
Canvas emojiSign(const std::string& emoji, int size, double part = 0.92);
void starSign(Canvas& c, double size, bool earned = true);  // of levels

// People and animals are put together from rounded parts: each has a dark outline, and all share one light.
struct Relief {
    double outline, dark;               // its width, and how much darker than the part it is
    Point lit, dim;                     // where the light falls, where it ends
    double light = 0.12, shade = 0.12;
};
void part(Canvas& c, const Path& path, Color color, const Relief& relief);
void limb(Canvas& c, const Path& path, Color color, double width, const Relief& relief);

inline Point between(Point from, Point to, double share) { return {from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share}; }

void shadow(Canvas& c, double cx, double cy, double rx, double ry);
void shadow(Canvas& c, const Ground& g, double i0, double i1, double j0, double j1);  // of a building, drawn a little to the right
void soil(Canvas& c, const Ground& g, double cells);
// Not to be seen, but a finger finds what stands here on all its cells.
void footing(Canvas& c, const Ground& g, double cells);
// A piece of ground with round corners and an edge that no ruler drew, a little (`rough`, in cells) to both sides.
Path plot(const Ground& g, double i0, double i1, double j0, double j1, double round, double rough, double h = 0);
void fence(Canvas& c, Point from, Point to, int posts, double height = 26, bool endPost = true);
void tuft(Canvas& c, double x, double y, double size, Color color = rgb(0x6fae2b));
void flower(Canvas& c, double x, double y, double size, Color petals);
void leaf(Canvas& c, double x, double y, double length, double turn, Color green);  // from its stalk
// Four rows of leaves, counted from below; what `hanging` draws after a row is half covered by the next one.
void crown(Canvas& c, double cx, double cy, double rx, double ry, Color green, const std::function<void(int row)>& hanging = {});
void pine(Canvas& c, double cx, double bottom, double height, Color green = rgb(0x2f7038));
void bush(Canvas& c, double cx, double bottom, double size, Color green);
void window(Canvas& c, double x, double y, double w, double h, Color frame = rgb(0xfff6e3));
void door(Canvas& c, double x, double bottom, double w, double h, Color wood, bool crossed = false);
void awning(Canvas& c, double x, double y, double w, double h, Color stripe);
void barrel(Canvas& c, double cx, double bottom, double w, double h, Color wood);
void sack(Canvas& c, double cx, double bottom, double size, Color cloth, const std::string& mark = "");
void hay(Canvas& c, double cx, double bottom, double size);
void board(Canvas& c, double cx, double cy, double size, const std::string& emoji, Color face = rgb(0xfff3d6));  // a round sign

void tyre(Canvas& c, double x, double y, double r);    // a wheel of the truck or the bus
// The face of a round button: its cream rim, and light from above.
void buttonFace(Canvas& c, double cx, double cy, double r, Color face, Color edge);
void speechBubble(Canvas& c, double x, double y, double w, double h, double radius, double line, const Path& tail = {});

void coin(Canvas& c, double cx, double cy, double r);
void gem(Canvas& c, double cx, double cy, double r);

}
