// The pictures of every catalogue row: its thumbnail, and those in its folder, which its layout file moves.
#include "Item.h"
#include "Animals.h"
#include "Buildings.h"
#include "Carousel.h"
#include "Goods.h"
#include "Packs.h"
#include "People.h"
#include "Plants.h"
#include <algorithm>
#include <cmath>

namespace art {
using namespace look;

namespace {

// Side of a card's thumbnail in its own units, before any grain. The drawings made straight onto a
// card, such as emojiIcon() and ticket(), use fixed coordinates around its middle at 48, so a
// change here has to be carried into them too.
constexpr int THUMBNAIL = 96;
constexpr int PET_STEPS = 6;  // pictures of a pet's walk

// Tells whether the row's extra words contain exactly this word. Part of a word does not count,
// and a row without extra words gives false.
bool is(const Item& item, const char* word) { return std::find(item.more.begin(), item.more.end(), word) != item.more.end(); }

// A big picture reduced to a thumbnail, never enlarged.
Canvas fitted(double grain, const Canvas& big, int size = THUMBNAIL) {
    // The empty margin goes first, so that the scale and the centring go by what is painted and
    // not by the size of the canvas it was painted on.
    const Canvas picture = big.trimmed();
    // Two units are held back, one for each side. A trimmed picture of 188 by 100 gets the scale
    // 94 / 188 = 0.5, becomes 94 by 50 and is moved by 1 and 23 into a square of 96. A picture
    // smaller than the square keeps the scale 1.
    const double scale = std::min(1.0, (size - 2.0) / std::max(picture.width(), picture.height()));
    return drawn(size, size, [&](Canvas& c) {
        c.draw(picture, Matrix::move((size - picture.width() * scale) / 2, (size - picture.height() * scale) / 2) * Matrix::scale(scale));
    }, grain);
}

// An emoji that stands for a known person becomes a drawn bust, and a second emoji is then
// ignored. Otherwise the second emoji sits small at the lower right, painted last so that it lies
// on top, and the main one shrinks from 90 to 82 to make room.
void emojiIcon(Canvas& c, const Item& item) {
    if (const Person* person = personCalled(item.emoji)) return bust(c, *person, 48, 95, 52);
    goodIcon(c, item.emoji, 48, 48, item.emoji2.empty() ? 90 : 82);
    if (!item.emoji2.empty()) c.emoji(item.emoji2, 70, 70, 46);
}

void ticket(Canvas& c, const std::string& square) {
    // The coloured square in the row picks the ticket's colour. Anything other than red, green or
    // blue ends up yellow.
    const Color color = square == "🟥" ? rgb(0xe5523c) : square == "🟩" ? rgb(0x67b92f) : square == "🟦" ? rgb(0x4a9de0) : rgb(0xffc928);
    // The ticket is drawn around the origin, turned there and then moved to the middle of the
    // card. With the two matrices swapped it would swing around the card's corner instead.
    c.in(Matrix::move(48, 48) * Matrix::turn(-18), [&] { ticketOf(c, color); });
}

// Decorations and the other objects that have a picture "1.png". Width by the footprint, so that they stand in its middle.
Canvas tulips() {
    Canvas c(128, 74);
    // The near corner of the footprint, in the middle of a canvas that has 128 pixels of width for
    // each cell along a side. The larger objects keep to the same rule: x is 128 for two cells,
    // 192 for three and 256 for four.
    const Ground g{64, 72};
    c.fill(g.area(0.08, 0.92, 0.08, 0.92, -2), rgb(0x6f4a26)), c.fill(g.area(0.08, 0.92, 0.08, 0.92, 2), rgb(0xe9dcc0)),
        c.fill(g.area(0.15, 0.85, 0.15, 0.85, 2), SOIL);
    const Color colors[] = {rgb(0xf0476a), rgb(0xffc928), rgb(0xf48ac0), rgb(0xe5523c)};
    // Both loops run backwards because higher indices lie farther from the viewer. The far tulips
    // are painted first and the nearer ones overlap them.
    for (int i = 3; i >= 0; --i)
        for (int j = 3; j >= 0; --j) {
            const Point p = g.at(0.24 + i * 0.175, 0.24 + j * 0.175, 2);
            // One step in i shifts the colour by one and one step in j by two, so tulips next to
            // each other, even diagonally, differ. For i = 3 and j = 1 the index is 5 % 4 = 1, the
            // yellow one.
            const Color color = colors[(i + j * 2) % 4];
            c.stroke(Path::lines({{p.x, p.y}, {p.x, p.y - 17}}), rgb(0x4f9a2c), 2.6);
            c.fill(Path().move(p.x, p.y - 2).quad(p.x + 9, p.y - 6, p.x + 8, p.y - 14).quad(p.x + 1, p.y - 9, p.x, p.y - 2).close(),
                rgb(0x64ad35));
            c.fill(Path()
                       .move(p.x - 6, p.y - 28)
                       .line(p.x - 2.6, p.y - 24)
                       .line(p.x, p.y - 29)
                       .line(p.x + 2.6, p.y - 24)
                       .line(p.x + 6, p.y - 28)
                       .quad(p.x + 7, p.y - 15, p.x, p.y - 15)
                       .quad(p.x - 7, p.y - 15, p.x - 6, p.y - 28)
                       .close(),
                color);
            c.fill(Path::ellipse(p.x - 2.6, p.y - 20, 1.5, 3.4), lighter(color, 0.4));
        }
    return c;
}

Canvas bench() {
    Canvas c(128, 100);
    // The coordinates inside reach above zero: the top plank lies at 46 - 40 - 21 * 0.3 = -0.3,
    // and its stroke is 10 wide. The shift of 22 down keeps it on the canvas.
    c.in(Matrix::move(-5, 22), [&] {
    c.in(Matrix{1, 0.3125, 0, 1, 72, 58}, [&] { shadow(c, 0, 0, 50, 10); });     // slanting, as its feet stand
    // h lifts a plank, and back pushes it away from the viewer, which on the screen means to the
    // right and a little up. The ends fall 22 over a length of 70, close to the slant of 0.3125
    // used for the shadow.
    const auto plank = [&](double h, double back, Color wood) {
        const Path path = Path::lines({{26 + back, 46 - h - back * 0.3}, {96 + back, 68 - h - back * 0.3}});
        c.stroke(path, darker(wood, 0.4), 10), c.stroke(path, wood, 7),
            c.in(Matrix::move(0, -1.6), [&] { c.stroke(path, lighter(wood, 0.3), 2); });
    };
    for (const auto& [x, y] : std::initializer_list<Point>{{30, 48}, {92, 67}, {46, 44}, {108, 63}})
        c.stroke(Path::lines({{x, y - 16}, {x, y + 1}}), rgb(0x4f555e), 5);
    for (const auto& [x, y] : std::initializer_list<Point>{{48, 40}, {110, 59}})
        c.stroke(Path::lines({{x - 1, y - 9}, {x + 5, y - 38}}), rgb(0x4f555e), 5);
    // The order runs from back to front: the backrest, then the seat from its rear plank at 14 to
    // its front plank at 0. The legs and supports were painted earlier, so the planks cover their
    // upper ends.
    plank(40, 21, rgb(0xc98545)), plank(28, 20, rgb(0xc98545));
    plank(15, 14, rgb(0xd9995a)), plank(15, 7, rgb(0xd9995a)), plank(15, 0, rgb(0xd9995a));
    });
    return c;
}

Canvas fountain() {
    Canvas c(256, 196);
    const double x = 128, y = 146;
    const Color stone = rgb(0xd6d9d6);
    // A round bowl seen at the ground's slant, hence the height of 0.3125 times the width. The
    // side goes first, then the stone top, then the water inside its rim, then a brighter patch of
    // water.
    const auto basin = [&](double cy, double rx, double deep) {
        const double ry = rx * 0.3125;
        discSide(c, x, cy, rx, deep, lighter(stone, 0.4), darker(stone, 0.3));
        c.fill(Path::ellipse(x, cy, rx, ry), lighter(stone, 0.35));
        c.fill(Path::ellipse(x, cy + 1, rx - 8, ry - 3), rgb(0x3f9bd0));
        c.fill(Path::ellipse(x - rx * 0.1, cy + 3, rx * 0.72, ry * 0.6), rgb(0x7fd0f5));
    };
    c.soft(x + 8, y + 12, 90, 28, SHADE, 0.15);
    basin(y - 5, 78, 15);  // within its cells, or a bench beside it would stand in the water
    c.fill(Path().move(x - 12, y).line(x - 8, y - 60).line(x + 8, y - 60).line(x + 12, y).close(),
        Paint::linear(lighter(stone, 0.3), darker(stone, 0.25), {x - 12, 0}, {x + 12, 0}));
    // Painted after the column, whose top at y - 60 disappears behind this upper basin.
    basin(y - 64, 46, 9);
    const Color water = rgb(0xd4f2ff, 0.92);
    c.stroke(Path::lines({{x, y - 68}, {x, y - 118}}), water, 9);
    // Each jet is drawn twice, mirrored by side. The last stroke is the overflow: it starts at 45,
    // just inside the upper basin's radius of 46, and lands at 56, well within the lower basin's
    // 78.
    for (const double side : {-1.0, 1.0}) {
        c.stroke(Path().move(x, y - 118).cubic(x + side * 10, y - 142, x + side * 32, y - 120, x + side * 34, y - 70), water, 5);
        c.stroke(Path().move(x, y - 118).cubic(x + side * 6, y - 130, x + side * 16, y - 110, x + side * 17, y - 72), water, 4);
        c.stroke(Path().move(x + side * 45, y - 60).quad(x + side * 56, y - 46, x + side * 56, y - 6), water, 5);
    }
    return c;
}

// What moves in the water.
Canvas fountainDrop() {
    return drawn(8, 8, [](Canvas& c) { c.soft(4, 4, 3.6, 3.6, rgb(0xffffff, 0.95), 0.7); });
}
Canvas fountainRing() {
    return drawn(34, 14, [](Canvas& c) { c.stroke(Path::ellipse(17, 7, 14, 4.4), rgb(0xffffff, 0.9), 2); });
}

Canvas statue(const std::string& emoji) {
    Canvas c(256, 200);
    const Ground g{128, 198};
    c.fill(g.area(0.2, 1.8, 0.2, 1.8), rgb(0x7fb53a));
    shadow(c, g, 0.55, 1.45, 0.55, 1.45);
    house(c, g, {0.55, 1.45, 0.55, 1.45, 34, 0, rgb(0xd9d4c8), rgb(0xd9d4c8), {}, true, 0, House::Bricks});
    // A slab slightly wider than the pedestal, 0.5 to 1.5 against 0.55 to 1.45, laid at height 35
    // over walls of 34. It has to come before the figure, which stands on it.
    c.fill(g.area(0.5, 1.5, 0.5, 1.5, 35), rgb(0xf0ece0));
    c.standing(emoji, 128, 128, 112);
    for (const auto& [i, j] : std::initializer_list<Point>{{0.3, 1.7}, {1.7, 0.3}, {0.3, 0.3}}) {
        const Point p = g.at(i, j);
        bush(c, p.x, p.y, 22, rgb(0x5fa833));
    }
    return c;
}

// On dry land, but tied up already.
Canvas rowingBoat() {
    Canvas c(256, 158);
    const Color paint = rgb(0x3f9fb8), wood = rgb(0xc98545), edge = rgb(0x5f3a1c);
    shadow(c, 134, 122, 74, 14);
    // The long edge of the boat from one end to the other; low is the height of the curve's
    // control point, so a larger value sags more. In the middle the curve lies at 37.5 + low / 2,
    // which is 68.5 for the far edge with 62 and 94.5 for the near edge with 114.
    const auto rim = [](double low) { return Path().move(54, 72).quad(122, low, 200, 78); };
    c.fill(rim(62).quad(122, 114, 54, 72).close(), Paint::down(rgb(0x6e431f), rgb(0xa8692f), 66, 96));
    // The benches are drawn longer than the boat is wide and cut off by its inside. The far edge
    // is stroked afterwards and hides the cut there, and the hull and near edge do so at the
    // front.
    c.clipped(rim(62).quad(122, 114, 54, 72).close(), [&] {
        for (const double x : {88.0, 126.0, 164.0}) {     // benches
            const Path bench = Path::polygon({{x - 7, 104}, {x + 9, 104}, {x + 5, 60}, {x - 8, 60}});
            c.stroke(bench, edge, 3), c.fill(bench, lighter(wood, 0.15));
        }
    });
    c.stroke(rim(62), edge, 8), c.stroke(rim(62), wood, 4.4);
    for (const double y : {0.0, 7.0}) {           // oars
        const Point grip{168, 80 + y}, neck{58, 58 + y * 1.4};
        c.stroke(Path::lines({grip, neck}), edge, 6), c.stroke(Path::lines({grip, neck}), rgb(0xeabb74), 3.4);
        c.in(Matrix::move(neck.x, neck.y) * Matrix::turn(11), [&] {
            c.outlined(Path().move(4, 0).cubic(-4, -8, -24, -8, -30, -5).line(-30, 5).cubic(-24, 8, -4, 8, 4, 0).close(), rgb(0xeabb74),
                edge, 2.4);
            c.fill(Path::rect(-29, -4, 7, 8), rgb(0xe5523c));
        });
    }
    // The hull hangs from the near edge, so it has to start with the same rim(114) that is stroked
    // over it below. Painted after the benches and oars, it covers whatever of them reaches below
    // that edge.
    const Path hull = rim(114).cubic(196, 106, 182, 124, 160, 126).quad(126, 130, 98, 125).cubic(74, 120, 58, 100, 54, 72).close();
    c.stroke(hull, edge, 4), c.fill(hull, Paint::linear(lighter(paint, 0.25), darker(paint, 0.25), {60, 80}, {190, 120}));
    // The plank lines and the pale stripe are copies of the near edge moved down. They keep its
    // full length while the hull narrows, so without the clip they would stick out at both ends.
    c.clipped(hull, [&] {
        for (const double down : {13.0, 25.0}) c.stroke(rim(114).on(Matrix::move(0, down)), darker(paint, 0.35), 1.6);
        c.stroke(rim(114).on(Matrix::move(0, 6)), rgb(0xfff3d6), 5);
    });
    c.stroke(rim(114), edge, 8), c.stroke(rim(114), wood, 4.6), c.stroke(rim(113), lighter(wood, 0.35), 1.6);
    c.stroke(Path().move(199, 80).quad(206, 118, 224, 104), rgb(0x9a7440), 4),
        c.stroke(Path().move(199, 80).quad(206, 118, 224, 104), rgb(0xe3c48a), 2.2);
    // The post covers the end of the rope, and the short stroke across it then looks like the
    // rope's loop around the wood.
    c.outlined(Path::round(220, 92, 9, 33, 3), wood, edge, 2.6), c.stroke(Path::lines({{220, 103}, {229, 103}}), rgb(0xe3c48a), 4);
    // The grass follows the curved underside of the hull, lower towards the middle: at x = 110 its
    // foot is at about 130.4, at 72 at about 127.3. The tuft beyond 200 belongs to the post and
    // has a height of its own.
    for (const double x : {72.0, 110.0, 150.0, 222.0}) tuft(c, x, x > 200 ? 128 : 131 - std::abs(x - 118) * 0.08, 10);
    return c;
}

Canvas lantern() {
    Canvas c(96, 150);
    shadow(c, 52, 130, 22, 7);
    // The glow comes before the post and the glass, so that it shines around them and does not
    // veil them.
    c.soft(48, 40, 46, 40, rgb(0xfff0a0, 0.5), 0.9);
    c.stroke(Path::lines({{48, 130}, {48, 58}}), rgb(0x2f3a44), 8), c.stroke(Path::lines({{46.5, 130}, {46.5, 58}}), rgb(0x5b6a78), 3.4);
    c.fill(Path::round(36, 122, 24, 12, 4), rgb(0x3b4854)), c.fill(Path::round(40, 88, 16, 5, 2), rgb(0x5b6a78));
    const Path glass = Path::polygon({{30, 28}, {66, 28}, {58, 58}, {38, 58}});
    c.stroke(glass, rgb(0x2f3a44), 6), c.fill(glass, Paint::radial(rgb(0xfffbe0), rgb(0xffc93c), {48, 46}, 22));
    c.stroke(Path::lines({{48, 28}, {48, 58}}), rgb(0x2f3a44), 2.4);
    c.fill(Path::polygon({{24, 29}, {72, 29}, {54, 13}, {42, 13}}), rgb(0x3b4854)), c.fill(Path::circle(48, 10, 5), GOLD);
    return c;
}

// The big wheel: a stand, and the turning part that its layout file puts on it.
Canvas wheelStand() {
    Canvas c(384, 300);
    const Ground g{192, 297};
    c.fill(g.area(0.1, 2.9, 0.1, 2.9, -2), rgb(0x9c7a4a)), c.fill(g.area(0.1, 2.9, 0.1, 2.9, 2), rgb(0xf2d9a0));
    for (double t = 0.45; t < 2.8; t += 0.35) c.stroke(Path::lines({g.at(t, 0.1, 2), g.at(t, 2.9, 2)}), rgb(0xe2c384), 2);
    shadow(c, 204, 246, 100, 20);
    // Both legs start at the axle, 192 across and 138 down. thumbnail() relies on this point when
    // it lays the wheel on the stand, so a moved axle needs a new offset there.
    for (const double side : {-1.0, 1.0}) {
        c.stroke(Path::lines({{192, 138}, {192 + side * 74, 246}}), rgb(0x8a2f5b), 14),
            c.stroke(Path::lines({{191, 138}, {191 + side * 74, 246}}), rgb(0xe8508c), 8);
        c.fill(Path::round(192 + side * 74 - 18, 240, 36, 12, 5), rgb(0x8a2f5b));
    }
    c.fill(Path::round(236, 214, 44, 42, 6), rgb(0x2b7f9c)), c.fill(Path::round(239, 217, 38, 36, 4), rgb(0x59bfdb)),
        c.emoji("🎟", 258, 236, 28);
    awning(c, 230, 204, 56, 12, rgb(0xe8508c));
    return c;
}

Canvas wheelItself() {
    Canvas c(276, 276);
    // The hub is the exact middle of the canvas, so the wheel can turn around its centre without
    // wobbling. The cabins reach 112 + 21 = 133 from it, which leaves 5 pixels to each edge.
    const double m = 138;
    for (const double r : {112.0, 96.0})
        c.stroke(Path::circle(m, m, r), rgb(0x7a4a9c), 8), c.stroke(Path::circle(m, m, r), rgb(0xd0a8ec), 4);
    const Color cabins[] = {rgb(0xe5523c), rgb(0xffc031), rgb(0x67b92f), rgb(0x4a9de0)};
    for (int k = 0; k < 8; ++k) {
        const double a = k * M_PI / 4, x = m + std::cos(a) * 112, y = m + std::sin(a) * 112;
        c.stroke(Path::lines({{m, m}, {x, y}}), rgb(0x7a4a9c), 6), c.stroke(Path::lines({{m, m}, {x, y}}), rgb(0xe6cdf6), 2.6);
    }
    for (int k = 0; k < 8; ++k) {
        // Eight cabins stand 45 degrees apart; k = 1 gives x = y = 138 + 79.2 = 217.2. With four
        // colours, k % 4 gives a cabin and the one opposite the same colour.
        const double a = k * M_PI / 4, x = m + std::cos(a) * 112, y = m + std::sin(a) * 112;
        c.fill(Path::circle(x, y, 21), darker(cabins[k % 4], 0.35)), c.fill(Path::circle(x, y, 18), cabins[k % 4]);
        c.fill(Path::circle(x, y, 11), rgb(0xd4f2ff)), c.fill(Path::circle(x - 3, y - 3, 4), WHITE);
    }
    c.fill(Path::circle(m, m, 18), rgb(0x8a2f5b)), c.fill(Path::circle(m, m, 14), GOLD), c.fill(Path::star(m, m, 11, 5, 5), WHITE);
    return c;
}

Canvas standingEmoji(const Item& item) {
    // The shorter side of the footprint sets the width, and max() keeps a row without a size from
    // giving an empty canvas.
    const int wide = 128 * std::max(1, std::min(item.width, item.height));
    Canvas c(wide, 40 * std::max(1, item.height) / 2 + 118);
    // The emoji grows by 20 for each further cell of width up to 112, and its foot moves up with
    // the depth. One cell by one gives size 78 and foot 138 - 16 + 4 = 126; two by two gives 98
    // and 158 - 32 + 4 = 130.
    const double size = std::min(112.0, 78.0 + 20 * (item.width - 1)), foot = c.height() - 16.0 * item.height + 4;
    shadow(c, wide / 2.0 + 5, foot - 3, size * 0.46, size * 0.12);
    c.standing(item.emoji, wide / 2.0, foot, size);
    return c;
}

// The orders hang under a small roof of their own, towards the road.
Canvas orderBoard(bool withPapers) {
    Canvas c(256, 196);
    const Ground g{128, 193};
    footing(c, g, 2);
    const double i0 = -0.02, i1 = 2.02, j0 = 0.86, j1 = 1.16, feet = 28, high = 86;
    for (const double in : {0.1, 0.2}) c.fill(plot(g, in, 2 - in, in + 0.15, 1.95 - in, 0.6, 0.035), rgb(0xb89a58, 0.35));
    shadow(c, g, i0, i1, j0 + 0.1, j1 + 0.2);
    // The far post comes first, then the near one. Each runs from 6 above the underside of the
    // board, which is feet above the ground, to 3 below its ground point. The board is painted
    // later and hides the upper ends.
    for (const double i : {i1 - 0.1, i0 + 0.1}) {
        const Point p = g.at(i, (j0 + j1) / 2);
        c.fill(Path::rect(p.x - 5, p.y - feet - 6, 10, feet + 9), WOOD_EDGE),
            c.fill(Path::rect(p.x - 5, p.y - feet - 6, 5, feet + 8), WOOD_LIGHT);
    }
    // Handed to house(), which calls it with the width and height of the wall to paint. Without
    // papers just the frame and the wood remain, so that the game can pin its own pages there.
    const auto papers = [&](double w, double h) {
        c.fill(Path::round(5, 14, w - 10, h - 20, 4), rgb(0x7a4316)), c.fill(Path::round(8, 17, w - 16, h - 26, 3), rgb(0xe9c58c));
        if (!withPapers) return;
        const std::array signs{"🍞", "🥚", "🌽", "🥕", "🍎", "🥛"};
        // Three columns and two rows, with k / 3 as a whole-number division. k = 4 lands in the
        // second column and second row, at 0.50 of the width and 0.74 of the height, turned by -5.
        // The count has to match the list of signs.
        for (int k = 0; k < 6; ++k)
            c.in(Matrix::move(w * (0.21 + 0.29 * (k % 3)), h * (0.39 + 0.35 * (k / 3))) * Matrix::turn(k % 2 ? 4 : -5), [&] {
                c.fill(Path::rect(-14, -11, 30, 26), rgb(0x6b4520, 0.3)), c.fill(Path::rect(-15, -13, 30, 26), rgb(0xfffaec));
                c.emoji(signs[std::size_t(k)], 0, 1, 18), c.fill(Path::circle(0, -12, 2.4), rgb(0xe5523c));
            });
    };
    house(c, g, {i0, i1, j0, j1, high, 17, rgb(0xb87338), rgb(0xd8563c), rgb(0xfff6e3), true, 0.14, House::Plaster, papers, {}, feet});
    return c;
}

// One of the papers that the game puts on the empty board.
Canvas orderPage(bool done) {
    Canvas c(38, 32);
    // Slants the sheet by 0.3125 down for each unit to the right, as the ground slants, and puts
    // its middle at 19, 16. The right edge of the paper thus lies 10 pixels lower than the left.
    c.in({1, 0.3125, 0, 1, 19, 16}, [&] {
        c.fill(Path::rect(-15, -7, 32, 18), rgb(0x6b4520, 0.3)), c.fill(Path::rect(-16, -9, 32, 18), done ? rgb(0xdff6b8) : rgb(0xfffaec));
        if (done) c.stroke(Path::lines({{-8, 0}, {-2, 6}, {9, -6}}), rgb(0x3f9a1c), 4.5);
        else for (const double y : {-2.0, 2.0, 6.0}) c.stroke(Path::lines({{-11, y}, {y > 5 ? 2.0 : 11.0, y}}), rgb(0xa98a5c), 1.6);
        c.fill(Path::circle(0, -8, 2.2), rgb(0xe5523c));
    });
    return c;
}

Canvas awardBoard(int picture) {
    const Color metals[] = {rgb(0xcf8a4f), rgb(0xc9d3dc), GOLD};
    // picture counts from 1 to 3 for bronze, silver and gold, and nothing checks it: any other
    // number reads outside the array.
    const Color metal = metals[picture - 1];
    Canvas c(512, 290);
    const Ground g{256, 288};
    footing(c, g, 4);
    for (const double in : {0.04, 0.12, 0.2}) c.fill(plot(g, in, 4 - in, in, 4 - in, 1, 0.035), rgb(0xb39a5e, 0.3));
    c.fill(plot(g, 0.28, 3.72, 0.28, 3.72, 1, 0.035), rgb(0xecd9ae));
    const Path carpet = plot(g, 0.72, 3.28, 0.72, 3.28, 0.3, 0, 2);
    c.fill(carpet, rgb(0xc94a3a)), c.stroke(carpet, metal, 4);
    shadow(c, g, 1.1, 2.9, 1.1, 2.9);
    // The podium goes up from the bottom: the wide block of height 26 with its lighter top, then
    // the narrower one of 56 with its own. The trophy and the medals follow, as they stand on
    // these tops.
    house(c, g, {1.1, 2.9, 1.1, 2.9, 26, 0, metal, metal, {}, true, 0, House::Plaster}),
        c.fill(g.area(1.1, 2.9, 1.1, 2.9, 26), lighter(metal, 0.35));
    house(c, g,
        {1.5, 2.5, 1.5, 2.5, 56, 0, metal, metal, {}, true, 0, House::Plaster,
            [&](double w, double h) { c.fill(Path::star(w / 2, h * 0.3, 13, 6, 5), rgb(0xffffff, 0.85)); }}),
        c.fill(g.area(1.5, 2.5, 1.5, 2.5, 56), lighter(metal, 0.45));
    const Point top = g.at(2, 2, 56);
    c.standing("🏆", top.x, top.y + 6, 106);
    // The medals stand on the ledge of the lower block, in front of the upper one that begins at
    // 1.5. They are therefore painted after it.
    for (const auto& [i, j, medal] : {std::tuple{1.35, 2.7, "🥈"}, std::tuple{2.7, 1.35, "🥉"}}) {
        const Point p = g.at(i, j, 28);
        c.standing(medal, p.x, p.y + 2, 44);
    }
    // Three corners get a bush. The fourth, farthest from the viewer behind the podium, is left
    // out.
    for (const auto& [i, j] : std::initializer_list<Point>{{0.3, 3.7}, {3.7, 0.3}, {0.3, 0.3}}) {
        const Point p = g.at(i, j);
        bush(c, p.x, p.y, 34, rgb(0x62ad2e)), flower(c, p.x - 6, p.y - 16, 9, WHITE), flower(c, p.x + 8, p.y - 12, 9, rgb(0xffd9ec));
    }
    return c;
}

Canvas mailbox() {
    Canvas c(128, 108);
    shadow(c, 70, 88, 30, 8);
    c.stroke(Path::lines({{64, 90}, {64, 54}}), WOOD_EDGE, 12), c.stroke(Path::lines({{62, 90}, {62, 54}}), WOOD_LIGHT, 5);
    const Color red = rgb(0xe04a3a);
    c.fill(Path().move(32, 58).line(32, 36).cubic(32, 12, 60, 12, 62, 34).line(62, 62).close(), darker(red, 0.32));
    // The long side of the box overlaps the dark round end painted before it. The pale door and
    // the envelope are then laid into that end.
    c.fill(Path()
               .move(46, 16)
               .line(84, 20)
               .cubic(100, 22, 102, 34, 102, 42)
               .line(102, 66)
               .line(62, 62)
               .line(62, 36)
               .cubic(62, 24, 56, 17, 46, 16)
               .close(),
        Paint::down(lighter(red, 0.2), darker(red, 0.1), 16, 66));
    c.fill(Path().move(36, 56).line(36, 37).cubic(36, 18, 57, 18, 58, 36).line(58, 59).close(), rgb(0xfff2dc));
    c.emoji("✉", 47, 44, 19);
    c.stroke(Path::lines({{86, 42}, {86, 12}}), rgb(0x7a4316), 4), c.fill(Path::round(86, 9, 17, 12, 2), GOLD);
    for (const double dx : {-12.0, 0.0, 12.0}) tuft(c, 64 + dx, 94, 12);
    return c;
}

Canvas giftBox() {
    Canvas c(128, 112);
    shadow(c, 70, 92, 46, 11);
    c.standing("🎁", 64, 100, 84);
    return c;
}

// type is a set of two bits, so 0 leaves the bare post and 3 draws both rails. Each rail runs 64
// across and 20 down, half a cell's width at the ground's slant, where the neighbour's post
// stands.
Canvas fencePiece(int type) {
    // 1: to the next cell down left, 2: down right, 3: both. The neighbour's post covers the end.
    Canvas c(136, 62);
    const Point post{68, 42};
    if (type & 1) fence(c, {4, 62}, post, 2, 30, false);
    if (type & 2) fence(c, {132, 62}, post, 2, 30, false);
    // A fence of almost no length, which leaves just the post; the 0.01 keeps its two ends apart.
    // It comes last so that it covers the rails' upper ends.
    fence(c, post, {post.x + 0.01, post.y}, 1, 33, false);
    return c;
}

// A decoration, board or box as it stands on the farm.
Canvas objectPicture(const Item& item) {
    if (item.art == "patch") return patchPicture();
    if (is(item, "award")) return awardBoard(1);
    if (is(item, "orders")) return orderBoard(true);
    if (is(item, "mail")) return mailbox();
    if (is(item, "event")) return circusTent();
    if (item.art == "box") return giftBox();
    if (is(item, "flowers")) return tulips();
    if (is(item, "bench")) return bench();
    if (is(item, "fountain")) return fountain();
    if (is(item, "statue")) return statue(item.emoji);
    if (is(item, "lantern")) return lantern();
    if (is(item, "boat")) return rowingBoat();
    if (is(item, "wheel")) return wheelStand();
    if (is(item, "carousel")) return carouselFloor();
    if (is(item, "sail")) return sailingBoat();
    if (is(item, "balloon")) return hotAirBalloon();
    if (is(item, "castle")) return castle();
    return standingEmoji(item);
}

Canvas thumbnail(const Item& item, double grain = 1) {
    const std::string& art = item.art;
    // Binds the grain for all calls below. The lambda hides the function of the same name, which
    // is why that one is called as art::fitted.
    const auto fitted = [grain](const Canvas& big, int size = THUMBNAIL) { return art::fitted(grain, big, size); };
    // For drawings made directly in card units rather than reduced from a larger picture. The body
    // draws in a width of 96 whatever the grain.
    const auto card = [grain](const std::function<void(Canvas&)>& body, int height = THUMBNAIL) {
        return drawn(THUMBNAIL, height, body, grain);
    };
    if (art == "building") {
        Canvas whole = maker(item.number(), false);
        // The windmill's sails are a picture of their own, since they turn in the game, so the
        // whole mill has to be put together here.
        if (item.number() == 2) whole.draw(windmillSails(), Matrix::move(MAKER_WIDTH / 2.0 - 106, 40));
        return fitted(whole);
    }
    if (art == "tree") return fitted(treePicture(item.emoji2.empty() ? item.emoji : item.emoji2, TreeStage::Grown));
    if (art == "habitat") {  // its house, and who lives there
        Canvas c = fitted(habitat(item.animalType, false));
        const bool bird = item.animalType == 1 || item.animalType == 5;
        // fitted() has returned a finished canvas whose pixels already include the grain. Drawing
        // on it in card units needs the same scale again, or the fine picture would show the
        // animal at half its size and in the wrong place.
        c.in(Matrix::scale(grain), [&] { drawAnimal(c, item.animalType, bird ? 26 : 34, 92, bird ? 46 : 58, Mood::Idle, 0); });
        return c;
    }
    if (art == "pethouse") return fitted(petHouse(item.animalType, false));
    if (art == "barn") return fitted(barn(1, false));
    if (art == "silo") return fitted(silo(1, false));
    if (art == "shop") return fitted(shopStand(false));
    // These two stand on the farm as they are.
    if (art == "rock") return card([](Canvas& c) { shadow(c, 52, 70, 42, 11), c.standing("🪨", 47, 76, 70); }, 84);
    if (art == "cactus") return card([](Canvas& c) { shadow(c, 52, 84, 36, 9), c.standing("🌵", 47, 90, 80); });
    if (art == "fence") return fitted(fencePiece(3));
    if (art == "animal") {
        struct Place { double x, ground, size; };
        const Place birds{45, 84, 76}, pig{48, 76, 88}, longHeads{53, 84, 82};      // of these more is left of their feet
        const int type = item.animalType;
        // Type 3 takes the pig's place, 2 and 4 that of the long heads, and all other types that
        // of the birds. Each place gives the x of the feet, the ground line and the size.
        const Place& at = type == 3 ? pig : type == 2 || type == 4 ? longHeads : birds;
        return card([&](Canvas& c) { drawAnimal(c, type, at.x, at.ground, at.size, Mood::Idle, 0); });
    }
    if (art == "pet") return fitted(petPicture(item.animalType, Pose::Stand));
    if (art == "patch")
        return fitted(ripePatch("🌾", 40), 128); // bare it would be lost on a card, and flat as it is it needs the card's whole width
    if (art == "board" || art == "box" || art == "decoration") {
        Canvas whole = objectPicture(item);
        // Brings the wheel's centre at 138, 138 onto the stand's axle at 192, 138: 192 - 138 = 54
        // across and nothing down.
        if (is(item, "wheel")) whole.draw(wheelItself(), Matrix::move(54, 0));
        // The bare floor from objectPicture() is replaced by the assembled carousel.
        if (is(item, "carousel")) whole = carousel();
        return fitted(whole);
    }
    // Whatever has no branch of its own ends here, and an unknown kind is shown by its emoji.
    return card([&](Canvas& c) {
        if (art == "ticket") ticket(c, item.emoji);
        else if (art == "currency" && item.emoji == "💎") gemPack(c, item.number());
        else if (art == "currency" && item.emoji == "💰") coinPack(c, item.number());
        else emojiIcon(c, item);
    });
}

// How much larger a thumbnail is for large screens, which show it at the same size: an emoji has no more pixels than that.
double fineGrain(const Item& item) {
    constexpr const char* EMOJI[] = {"good", "crop", "tool", "thing", "rock", "cactus", "land"};
    const bool isPack = item.art == "currency" && (item.emoji == "💎" || item.emoji == "💰");
    // The grain multiplies the thumbnail's side: 96 becomes 128 for emoji pictures and 192 for
    // drawn ones. Currency counts as an emoji unless it is one of the two packs, which are drawn.
    return std::ranges::find(EMOJI, item.art) != std::end(EMOJI) || (item.art == "currency" && !isPack) ? 4.0 / 3 : 2;
}

// Cards let a thumbnail stand on a shadow: its lowest pixel lies on the picture's edge.
Canvas standing(const Canvas& thumbnail) {
    // The canvas keeps its size and only the painted part moves. A part of 80 by 50 on a canvas of
    // 96 goes to 8, 46, so its lowest pixels touch the bottom edge.
    const Canvas picture = thumbnail.trimmed();
    Canvas c(thumbnail.width(), thumbnail.height());
    c.draw(picture, Matrix::move((c.width() - picture.width()) / 2, c.height() - picture.height()));
    return c;
}

// Whatever of its row its pictures depend on.
std::string inputOf(const Item& item) {
    std::string all = item.key + item.emoji + item.emoji2 + item.art;
    for (const std::string& word : item.more) all += ' ' + word;
    for (const int number : {item.width, item.height, item.stages, item.animalType}) all += ' ' + std::to_string(number);
    return all;
}

void addFolder(const Item& item, Pictures& to) {
    const std::string f = item.folder(), input = inputOf(item);
    // Every picture of the folder goes through here, so they share the folder's prefix and the
    // same input. The drawings passed in hold copies of their values and do not depend on this
    // function's variables.
    const auto picture = [&](const std::string& name, std::function<Canvas()> draw) { to.addSharp(f + name, std::move(draw), input); };
    const std::string emoji = item.emoji;
    const int type = item.animalType, n = item.number();

    if (item.art == "crop") {
        for (const int stage : {1, 2}) picture("Crop_Stage_" + std::to_string(stage) + ".png", [=] { return cropStage(emoji, stage); });
        picture("row.png", [=] { return cropRow(emoji); });
    } else if (item.art == "tree") {
        const std::string fruit = item.emoji2.empty() ? emoji : item.emoji2;
        const int stages = std::max(2, item.stages);
        for (int stage = 1; stage <= stages; ++stage) {  // the last of them is only seen for a moment before the fruit is ripe
            // Spreads the looks 1 to 4 over however many stages the tree has, in whole numbers,
            // with the first stage at 1 and the last at 4. Three stages give 1, 2, 4 and five give
            // 1, 1, 2, 3, 4. The minimum of two stages keeps the divisor above zero.
            const int look = stages == 1 ? 4 : 1 + (stage - 1) * 3 / (stages - 1);
            picture("tree" + std::to_string(stage) + ".png", [=] { return treePicture(fruit, TreeStage(look)); });
        }
        picture("grown.png", [=] { return treePicture(fruit, TreeStage::Grown); });
        picture("weithered_state.png", [=] { return treePicture(fruit, TreeStage::Withered); });
    } else if (item.art == "building") {
        picture("body.png", [=] { return maker(n); });
        // Number 2 is the windmill, whose sails move apart from its body, and number 7 has a
        // falling drop.
        if (n == 2) picture("sails.png", windmillSails);
        if (n == 7) picture("drop.png", juiceDrop);
    } else if (item.art == "rock" || item.art == "cactus") {
        const bool rock = item.art == "rock";
        picture("body.png", [=] {
            Canvas c(96, 96);
            c.standing(rock ? "🪨" : "🌵", 48, 92, rock ? 70 : 80);
            return c;
        });
    } else if (item.art == "habitat") {
        picture("1.png", [=] { return habitat(type); });
        picture("2.png", habitatFence);
    } else if (item.art == "pethouse") {
        picture("1.png", [=] { return petHouse(type); });
    } else if (item.art == "pet") {
        for (int k = 0; k < PET_STEPS; ++k) {
            // The phases run from 0 to 5/6 and leave out 1, which would repeat the first picture
            // when the walk loops. Without the conversion to double the division would give 0 for
            // every step.
            const double phase = double(k) / PET_STEPS;
            picture("walk" + std::to_string(k) + ".png", [=] { return petPicture(type, Pose::Walk, phase); });
        }
        for (const int k : {0, 1})
            picture("meal" + std::to_string(k) + ".png", [=] { return petPicture(type, Pose::Meal, k == 0 ? 0.25 : 0.75); });
        for (const auto& [name, pose] : {std::pair{"stand", Pose::Stand}, std::pair{"sniff", Pose::Sniff}, std::pair{"sit", Pose::Sit},
            std::pair{"sleep", Pose::Sleep}, std::pair{"eat", Pose::Eat}})
            picture(std::string(name) + ".png", [type, pose = pose] { return petPicture(type, pose, pose == Pose::Eat ? 0.25 : 0.75); });
    } else if (item.art == "barn" || item.art == "silo") {
        // Pictures exist for these four levels, each in a folder named after its level.
        for (const int level : {1, 3, 6, 10})
            picture(std::to_string(level) + "/1.png", [level, isBarn = item.art == "barn"] { return isBarn ? barn(level) : silo(level); });
    } else if (item.art == "shop") {
        picture("1.png", [] { return shopStand(false); });
        picture("2.png", [] { return shopStand(true); });
    } else if (item.art == "animal") {
        // Each sheet is a pair: the picture and the list of its frames. Both take the same type
        // and sheet number and share one name, and they have to stay in step.
        for (int sheet = 1; sheet <= animalSheets(type); ++sheet) {
            const std::string name = item.key + "_" + std::to_string(sheet);
            picture(name + ".png", [=] { return animalSheet(type, sheet); });
            to.file(f + name + ".plist", [=] { return animalFrames(type, sheet); }, input);
        }
    } else if (item.art == "fence") {
        // The file's name is the bit set that fencePiece() takes, so 0.png is a lone post and
        // 3.png has rails both ways.
        for (int piece = 0; piece < 4; ++piece) picture(std::to_string(piece) + ".png", [=] { return fencePiece(piece); });
    } else if (is(item, "award")) {
        // This test has to come before the general branch for decorations below, which would give
        // the award a single picture instead of its three metals.
        for (int k = 1; k <= 3; ++k) picture(std::to_string(k) + ".png", [=] { return awardBoard(k); });
    } else if (item.art == "decoration" || item.art == "board" || item.art == "box" || item.art == "patch") {
        picture("1.png", [item = item] { return objectPicture(item); });
        if (is(item, "wheel")) picture("wheel.png", wheelItself);
        if (is(item, "carousel")) {
            picture("post.png", carouselPost), picture("roof.png", carouselRoof), picture("pole.png", carouselPole);
            for (int k = 0; k < HORSE_PICTURES; ++k) picture("horse" + std::to_string(k) + ".png", [k] { return carouselHorse(k); });
        }
        if (is(item, "fountain")) picture("drop.png", fountainDrop), picture("ring.png", fountainRing);
    }
    // Separate from the chain above: the key's beginning decides here, so such a row gets these
    // pictures in addition to those of its kind.
    if (item.key.starts_with("2_8_")) {
        picture("body.png", [=] { return figure(visitorNumber(n), false); });
        for (const auto& [name, back, step] : STEPS)
            picture(name, [n, back, step] { return figure(visitorNumber(n), back, 1, "", step); });
        picture("portrait.png", [=] { return figure(visitorNumber(n), false, PORTRAIT); });
    }
    if (item.key.starts_with("3_4_")) {
        picture("Collect.png", [=] {
            Canvas c(112, 112);
            // The basket comes first and the product is laid over it, higher up, so that it seems
            // to look out of the basket.
            c.emoji("🧺", 56, 62, 98);
            c.emoji(emoji, 56, 34, 50);
            return c;
        });
    }
}

}

void addItems(const std::vector<Item>& items, Pictures& to) {
    // The board without papers, and the two kinds of page to pin on it. They belong to no row and
    // are added before the loop sets one.
    to.addSharp("order_board.png", [] { return orderBoard(false); });
    to.addSharp("order_page.png", [] { return orderPage(false); });
    to.addSharp("order_page_done.png", [] { return orderPage(true); });
    for (const Item& item : items) {
        // Pictures holds the current row while this item's pictures are added. It is cleared after
        // the loop, so that nothing added later is counted to the last item.
        to.row = item.row;
        const std::string name = item.thumbnail();
        for (const auto& [ending, grain] : {std::pair{".png", 1.0}, std::pair{"_fine.png", fineGrain(item)}}) {
            // The ending replaces the one in the name: "a/b.png" gives "a/b.png" and
            // "a/b_fine.png". A name without a dot is kept whole, since substr() then runs to its
            // end.
            to.add(name.substr(0, name.rfind('.')) + ending, [item, grain = grain] { return standing(thumbnail(item, grain)); },
                inputOf(item));
            // Popups show some tools under their plain key.
            if (item.key.starts_with("3_5_"))
                to.add(
                    item.key + ending, [item, grain = grain] { return thumbnail(item, grain); }, item.emoji);
        }
        addFolder(item, to);
    }
    to.row.clear();
}

}
