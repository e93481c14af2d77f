/*
 * Draws the pictures of the coin and gem packs. Each of the two entry functions picks a container
 * by pack number: a purse or a handful for 1, a sack for 2, a chest for any other number. Sack and
 * chest take their contents as a callback and run it midway, after the dark inside and before the
 * front wall, so that the wall hides the lower part of the pieces. What is drawn later covers what
 * came before, so the order of calls is the depth of the picture.
 */
#include "Packs.h"
#include "Shapes.h"

namespace art {
using namespace look;

namespace {

constexpr Color LEATHER = rgb(0xd04a30), BURLAP = rgb(0xe9bd76), VELVET = rgb(0x9b55c8), SKIN = rgb(0xffcb9a), OAK = rgb(0xbf7431);
constexpr Color ROSEWOOD = rgb(0xa8476c), BRASS = rgb(0xf7c22f), SILVER = rgb(0xdfe8ee);
// Shared by cloth, leather, wood and skin, so that all the packs are lit alike.
constexpr Relief LIGHT{4.4, 0.42, {20, 20}, {78, 92}, 0.14, 0.12};

using Piece = void (*)(Canvas& c, double cx, double cy, double r);
struct Lying { double x, y, r; };

// Pieces are drawn in list order and overlap: list the far ones first and the near ones last.
void heap(Canvas& c, Piece piece, std::initializer_list<Lying> pieces) {
    for (const auto& [x, y, r] : pieces) piece(c, x, y, r);
}

void sparkle(Canvas& c, double x, double y, double size) { c.fill(Path::star(x, y, size, size * 0.24, 4), WHITE); }

// A closed purse with a brass clasp, and what did not fit in.
void purse(Canvas& c) {
    const Path body = Path().move(20, 46).cubic(2, 62, 2, 91, 26, 91).line(62, 91).cubic(86, 91, 86, 62, 68, 46).close();
    part(c, body, LEATHER, LIGHT);
    // The creases fan out from the clasp: for dx = 13 one runs from x = 55.7 down to 66.1, while
    // the middle one stays at 44.
    for (const double dx : {-13.0, 0.0, 13.0})
        c.stroke(Path().move(44 + dx * 0.9, 52).quad(44 + dx * 1.5, 60, 44 + dx * 1.7, 68), darker(LEATHER, 0.3), 2.2);
    // The balls stand 9 apart, less than two radii of 4.8, so the dark rim of the second cuts into
    // the brass of the first. The bar comes after them and hides their feet.
    for (const double dx : {-4.5, 4.5}) {
        c.fill(Path::circle(44 + dx, 35, 6.6), rgb(0x9a5c05));
        c.fill(Path::circle(44 + dx, 35, 4.8), BRASS);
    }
    const Path clasp = Path::round(16, 38, 56, 11, 5);
    // The fill covers the inner half of the stroke, so a width of 3.6 shows as a rim of 1.8. The
    // other outlines made of a stroke and then a fill work the same way.
    c.stroke(clasp, rgb(0x9a5c05), 3.6), c.fill(clasp, Paint::down(rgb(0xffe88c), BRASS, 39, 48));
    heap(c, coin, {{77, 68, 14}, {66, 79, 14}});
}

// An open sack: what it holds stands between the far edge of its mouth and the near one.
void openSack(Canvas& c, Color cloth, bool cord, const std::function<void()>& content) {
    const Path mouth = Path::ellipse(48, 43, 30, 9);
    c.stroke(mouth, darker(cloth, 0.42), 4.4), c.fill(mouth, darker(cloth, 0.45));
    content();
    // The top edge sags to about y = 51.8 in the middle, close to the lower rim of the mouth at
    // 52. The dark mouth stays open above it, and whatever hangs lower is covered.
    const Path body = Path().move(18, 42).cubic(22, 55, 74, 55, 78, 42).cubic(76, 58, 93, 66, 90, 84).quad(89, 93, 78, 93)
        .line(18, 93).quad(7, 93, 6, 84).cubic(3, 66, 20, 58, 18, 42).close();
    part(c, body, cloth, LIGHT);
    c.stroke(Path().move(19, 45).cubic(24, 57, 72, 57, 77, 45), lighter(cloth, 0.35), 3.4);
    for (const double side : {-1.0, 1.0})
        c.stroke(Path().move(48 + side * 21, 60).quad(48 + side * 28, 70, 48 + side * 27, 82), darker(cloth, 0.2), 2.4);
    if (!cord) return;
    const Path string = Path().move(20, 56).cubic(30, 65, 66, 65, 76, 56);
    c.stroke(string, rgb(0x9a5c05), 6), c.stroke(string, BRASS, 3.4);
    for (const double side : {-1.0, 1.0}) {
        const Path end = Path().move(48, 63).quad(48 + side * 9, 68, 48 + side * 8, 78);
        c.stroke(end, rgb(0x9a5c05), 5.6), c.stroke(end, BRASS, 3);
        c.fill(Path::circle(48 + side * 8, 79, 4.4), rgb(0x9a5c05)), c.fill(Path::circle(48 + side * 8, 79, 2.8), BRASS);
    }
}

// A chest whose lid stands open behind what lies in it.
void chest(Canvas& c, Color wood, Color metal, const std::function<void()>& content) {
    const Color edge = darker(metal, 0.5);
    // The gradient spans y = 10 to 92 for each band, whatever its own height, so that all the
    // fittings share one fall of light.
    const auto band = [&](const Path& path) { c.stroke(path, edge, 2.6), c.fill(path, Paint::down(lighter(metal, 0.35), metal, 10, 92)); };
    const Path lid = Path().move(9, 48).line(9, 24).cubic(14, -2, 82, -2, 87, 24).line(87, 48).close();
    part(c, lid, wood, LIGHT);
    // Left open at the bottom, unlike the lid itself, so that the metal edging does not run across
    // the hinge side.
    c.stroke(Path().move(9, 46).line(9, 24).cubic(14, -2, 82, -2, 87, 24).line(87, 46), edge, 6.4);
    c.stroke(Path().move(9, 46).line(9, 24).cubic(14, -2, 82, -2, 87, 24).line(87, 46), metal, 3.6);
    c.fill(Path().move(14, 48).line(14, 26).cubic(20, 6, 76, 6, 82, 26).line(82, 48).close(), darker(wood, 0.5));
    content();
    // Must follow content(): a coin at (48, 50) with radius 13 reaches down to 63, and the front,
    // from 53 on, hides its foot.
    const Path front = Path::round(5, 53, 86, 39, 4);
    part(c, front, wood, LIGHT);
    for (const double y : {66.0, 79.0}) c.fill(Path::rect(6, y, 84, 1.8), darker(wood, 0.32));
    band(Path::round(4, 51, 88, 7, 2.5));
    for (const double x : {13.0, 74.0}) band(Path::rect(x, 54, 9, 38));
    band(Path::round(39, 55, 18, 20, 4));
    c.fill(Path::circle(48, 63, 3), rgb(0x3a1d06)), c.fill(Path::polygon({{46.4, 63}, {49.6, 63}, {50.6, 70}, {45.4, 70}}), rgb(0x3a1d06));
}

// A hand held out, with gems on its palm.
void handful(Canvas& c) {
    const auto finger = [&](const Path& path, double width) { limb(c, path, SKIN, width, LIGHT); };
    part(c, Path().move(70, 66).line(93, 61).line(94, 90).line(74, 91).close(), rgb(0x4a90dc), LIGHT);
    c.fill(Path::ellipse(42, 62, 34, 13), darker(SKIN, 0.34));
    heap(c, gem, {{23, 44, 15}, {59, 44, 15}, {41, 39, 20}});
    // The fingers come after the gems and so close over them.
    finger(Path().move(62, 68).quad(24, 74, 9, 55), 11);
    finger(Path().move(62, 74).quad(28, 80, 14, 64), 11);
    finger(Path().move(62, 80).quad(34, 86, 21, 73), 11);
    finger(Path().move(62, 84).quad(42, 91, 31, 82), 10);
    const Path heel = Path().move(50, 65).cubic(58, 58, 72, 58, 79, 65).line(80, 86).cubic(72, 92, 58, 92, 48, 88).close();
    // The outline follows just the wrist side of the heel. On the left it is left out, so that the
    // fingers run into the palm without a line between.
    c.stroke(Path().move(64, 60).cubic(72, 58, 77, 61, 79, 65).line(80, 86).cubic(72, 92, 62, 92, 54, 90), darker(SKIN, 0.42), 4.4);
    c.fill(heel, SKIN);
    finger(Path().move(70, 74).quad(64, 66, 57, 58), 12);
}

}

void coinPack(Canvas& c, int pack) {
    if (pack == 1) purse(c);
    else if (pack == 2) openSack(c, BURLAP, false, [&] {
        heap(c, coin, {{33, 27, 12}, {60, 27, 12}, {47, 20, 13}, {26, 38, 12}, {70, 38, 12}, {40, 36, 13}, {56, 37, 13}});
    });
    else
        chest(c, OAK, BRASS, [&] {
            heap(c, coin,
                {{34, 29, 12}, {62, 29, 12}, {48, 23, 13}, {22, 41, 12}, {74, 41, 12}, {40, 39, 13}, {57, 40, 13}, {30, 49, 12},
                    {66, 49, 12}, {48, 50, 13}});
        });
}

void gemPack(Canvas& c, int pack) {
    if (pack == 1) handful(c);
    else if (pack == 2) openSack(c, VELVET, true, [&] {
        heap(c, gem, {{33, 28, 14}, {62, 28, 14}, {48, 20, 15}, {27, 40, 13}, {69, 40, 13}, {48, 38, 17}});
    });
    else chest(c, ROSEWOOD, SILVER, [&] {
        heap(c, gem, {{32, 29, 14}, {64, 29, 14}, {48, 22, 15}, {22, 43, 13}, {74, 43, 13}, {37, 42, 15}, {59, 42, 15}, {48, 49, 15}});
        // Within the content, after the gems, so the sparkles lie on top of them and still behind
        // the chest's front.
        sparkle(c, 70, 18, 7), sparkle(c, 24, 24, 5);
    });
}

}
