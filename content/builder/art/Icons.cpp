/*
 * Draws the signs from simple shapes, laid one over another in a field of 100 units around (0, 0).
 * A sign knows nothing of its place or size: icon() moves and scales the canvas, then calls it,
 * and alone() wraps that for a square picture. Shapes with light on them go through piece, bar and
 * castor, which share one relief; signs of plain lines stroke a dark path and then a narrower
 * light one. What is drawn later covers what came before, so the order of calls inside a sign
 * decides what stands in front and which loose ends are hidden.
 */
#include "Icons.h"
#include "Goods.h"
#include "People.h"

#include <cmath>

namespace art {
using namespace look;

namespace {

// The relief that piece and bar copy. They change the outline alone, so shapes drawn through them
// keep the same light and shade.
constexpr Relief SIGN{6, 0.55, {-30, -40}, {30, 42}, 0.22, 0.12};
const Color METAL = rgb(0xb4c4d2), INK = rgb(0x7d5a38), STRAW = rgb(0xe9b65a);

// Fills a closed path with the shared relief. Small parts pass a thinner outline, since the usual
// one would swallow them.
void piece(Canvas& c, const Path& path, Color color, double outline = SIGN.outline) {
    Relief relief = SIGN;
    relief.outline = outline;
    part(c, path, color, relief);
}

// Does for a line what piece does for an area: the path is a centre line, and `width` is how thick
// it becomes.
void bar(Canvas& c, const Path& path, Color color, double width, double outline = SIGN.outline) {
    Relief relief = SIGN;
    relief.outline = outline;
    limb(c, path, color, width, relief);
}

void castor(Canvas& c, double x, double y, double r) {
    piece(c, Path::circle(x, y, r), rgb(0x7a4b26));
    c.fill(Path::circle(x, y, r * 0.62), rgb(0xf0c078));
    c.fill(Path::circle(x, y, r * 0.24), rgb(0x6b4224));
}

}

// `size` is what the whole field of 100 units becomes: with 50 the scale is 0.5, and a point 40
// from the middle lands 20 from (cx, cy). The scale stands right of the move so that it does not
// stretch cx and cy as well.
void icon(Canvas& c, Icon sign, double cx, double cy, double size) {
    c.in(Matrix::move(cx, cy) * Matrix::scale(size / 100), [&] { sign(c); });
}

// Captures by value, because the painter may run long after this call has returned. For 64 and
// 0.94 the sign is 60.16 wide around (32, 32), which leaves a margin of 1.92 on each side.
std::function<void(Canvas&)> alone(Icon sign, double size, double part) {
    return [=](Canvas& c) { icon(c, sign, size / 2, size / 2, size * part); };
}

// A basket on wheels; a carrot, milk and an apple look out of it.
void cart(Canvas& c) {
    // The carrot in its own tilted field. Leaves come first, so that the root drawn after them
    // hides where they start.
    c.in(Matrix::move(-24, -14) * Matrix::turn(-16), [&] {
        for (const double turn : {-30.0, 0.0, 28.0})
            c.in(Matrix::turn(turn), [&] {
                // One leaf, turned about the carrot's origin. Its foot is 10 away from that
                // origin, still under the top of the root at any of the three angles.
                piece(c, Path().move(0, -10).cubic(-9, -18, -6, -30, 0, -36).cubic(6, -30, 9, -18, 0, -10).close(), rgb(0x63b02f), 5);
            });
        piece(c, Path().move(-11, -12).cubic(-8, -18, 8, -18, 11, -12).quad(8, 10, 0, 24).quad(-8, 10, -11, -12).close(), rgb(0xff8f2a));
    });
    // Apple and bottle both end at y = -8, below the basket's upper edge at -14. They have to be
    // painted before the basket, or their lower ends would show in front of it.
    piece(c, Path::circle(17, -21, 13), rgb(0xe5432f));
    c.fill(Path::ellipse(12, -26, 4.5, 3.2), rgb(0xffffff, 0.6));
    bar(c, Path().move(17, -33).quad(18, -39, 22, -42), rgb(0x7a4b26), 2.5, 3);
    piece(c,
        Path()
            .move(-7, -38)
            .line(1, -38)
            .line(1, -32)
            .quad(7, -28, 7, -22)
            .line(7, -8)
            .line(-13, -8)
            .line(-13, -22)
            .quad(-13, -28, -7, -32)
            .close(),
        rgb(0xfffaf0));
    // The cap reaches down to y = -36 and so overlaps the neck, which begins at -38; no gap opens
    // between them.
    piece(c, Path::round(-9, -43, 12, 7, 2), rgb(0x4db5ea), 5);

    // Handle and undercarriage in a single line, from the grip at the upper right down and along
    // under the basket. The body is painted over it.
    const Path frame = Path().move(48, -34).quad(39, -34, 37, -26).line(28, 22).quad(27, 27, 21, 27).line(-28, 27);
    bar(c, frame, rgb(0xfff2cf), 6);
    const Path body = Path().move(-45, -14).line(34, -14).line(27, 15).quad(26, 19, 21, 19).line(-31, 19).quad(-36, 19, -37, 15).close();
    piece(c, body, STRAW);
    c.clipped(body, [&] {
        // The bars lean inwards as the basket narrows: for t = 0.68 the upper end is at x = 23.56
        // and the lower at 17.44. They run to y = 20, past the floor at 19, and the clip cuts them
        // off.
        for (const double t : {-0.68, -0.34, 0.0, 0.34, 0.68})
            c.stroke(Path::lines({{-5 + t * 42, -14}, {-5 + t * 33, 20}}), rgb(0xa8652b), 2.6);
        c.stroke(Path::lines({{-45, 4}, {40, 4}}), rgb(0xa8652b), 2.6);
    });
    // The rim comes after the bars, so that it covers their upper ends and the edge of the body.
    bar(c, Path::lines({{-45, -14}, {34, -14}}), rgb(0xd98f3c), 7, 5);
    castor(c, -23, 39, 8.5), castor(c, 19, 39, 8.5);
}

void cottage(Canvas& c) {
    // The chimney goes first and has no neat foot: it stops at y = -14, where the thick line of
    // the roof later covers it.
    piece(c, Path::rect(15, -40, 12, 26), rgb(0xd9825a));
    const Path walls = Path::polygon({{-32, 40}, {-32, -4}, {0, -34}, {32, -4}, {32, 40}});
    piece(c, walls, rgb(0xffedc8));
    piece(c, Path().move(-10, 40).line(-10, 18).cubic(-10, 4, 10, 4, 10, 18).line(10, 40).close(), rgb(0xa8652b), 5);
    c.fill(Path::circle(5.5, 25, 2), GOLD);
    piece(c, Path::circle(0, -11, 7), rgb(0x8fd4f2), 5);
    for (const double x : {-21.0, 21.0}) piece(c, Path::round(x - 5, 12, 10, 12, 2), rgb(0x8fd4f2), 4);
    // An open line, not an area: the roof is a bent bar whose eaves reach 43 to each side, 11
    // beyond the walls. The lighter line is the same bend 3 units higher.
    const Path roof = Path::lines({{-43, 4}, {0, -36}, {43, 4}});
    bar(c, roof, RED, 12), c.stroke(Path::lines({{-43, 1}, {0, -39}}), lighter(RED, 0.3), 3);
    // The bushes come last, to stand before the lower corners of the walls: the right one spans x
    // = 22 to 46, and the wall ends at 32.
    for (const double x : {-34.0, 34.0})
        piece(c, Path::blob({{x - 12, 42}, {x - 9, 32}, {x, 28}, {x + 9, 32}, {x + 12, 42}}), rgb(0x6cb52f), 5);
}

void newspaper(Canvas& c) {
    c.in(Matrix::turn(-7), [&] {
        // As wide as the sheet above it but 10 further right, so a strip of it stays visible
        // there. Both end at y = 40.
        piece(c, Path::round(-32, -38, 74, 78, 5), rgb(0xe6d2a8));            // the pages below
        const Path sheet = Path::round(-42, -40, 74, 80, 4);
        piece(c, sheet, rgb(0xfffaec));
        c.fill(Path::round(-34, -32, 58, 13, 3), RED);
        const Path picture = Path::round(-34, -12, 30, 26, 2);
        c.fill(picture, rgb(0x8fd4f2));
        // The hill is an ellipse much larger than the picture, 44 wide against 30; the clip leaves
        // just its top within the frame.
        c.clipped(picture, [&] { c.fill(Path::circle(-13, -5, 5), GOLD), c.fill(Path::ellipse(-24, 16, 22, 12), rgb(0x6cb52f)); });
        for (const double y : {-9.0, 0.0, 9.0}) c.stroke(Path::lines({{3, y}, {22, y}}), INK, 4);
        // Two lines under the picture, the last one shorter, as at the end of a paragraph.
        for (const double y : {22.0, 31.0}) c.stroke(Path::lines({{-32, y}, {y == 31 ? 8.0 : 22.0, y}}), INK, 4);
    });
}

// Builds one outline of eight teeth, then lays discs on it for the ring and the hub.
void gear(Canvas& c) {
    constexpr int TEETH = 8;
    std::vector<Point> rim;
    for (int k = 0; k < TEETH; ++k)
        for (const auto& [turn, r] : {Point{-15, 31}, Point{-10, 42}, Point{10, 42}, Point{15, 31}}) {
            // Angles count clockwise from the top, hence sine for x and minus cosine for y. For
            // the first tooth, -10 degrees at radius 42 gives about (-7.3, -41.4).
            const double angle = (k * 360.0 / TEETH + turn) * M_PI / 180;
            rim.push_back({r * std::sin(angle), -r * std::cos(angle)});
        }
    const Path wheel = Path::polygon(rim);
    const Color steel = rgb(0x86aecb);
    // The dark stroke reaches 5.5 beyond the wheel, the steel one 2, which leaves a dark edge of
    // 3.5. At the tips that makes 47.5, still within the field of 50.
    c.stroke(wheel, darker(steel, 0.6), 11);
    c.stroke(wheel, steel, 4);
    c.fill(wheel, Paint::linear(lighter(steel, 0.5), darker(steel, 0.1), {-28, -32}, {28, 32}));
    // The gradient runs from dark to light, against that of the wheel, and so this disc looks sunk
    // into it.
    c.fill(Path::circle(0, 0, 25), Paint::linear(darker(steel, 0.2), lighter(steel, 0.35), {-20, -22}, {20, 22}));
    piece(c, Path::circle(0, 0, 14), rgb(0xffc62e), 5);
    c.fill(Path::circle(0, 0, 6), rgb(0x7a4b16));
}

// Both stand on the same line, y = 37, which gives the straight lower edge. The second is painted
// over the first where they meet.
void friends(Canvas& c) {
    bust(c, neighbour(), 14.5, 37, 38);
    bust(c, *personCalled("👧"), -24, 37, 38);
}

// Two tickets to a journey, one behind the other.
void admission(Canvas& c) {
    // ticketOf draws 80 wide; at 0.88 that is about 70, which leaves room for the tilt. The red
    // ticket comes second and lies in front.
    for (const auto& [x, y, turn, color] : {std::tuple{4, -13, 6, 0x4db5eau}, std::tuple{-3, 11, -16, 0xe2542du}})
        c.in(Matrix::move(x, y) * Matrix::turn(turn) * Matrix::scale(0.88), [&] { ticketOf(c, rgb(color)); });
}

void gamepad(Canvas& c) {
    piece(c, Path().move(-22, -22).line(22, -22).cubic(40, -22, 48, 10, 45, 24).cubic(42, 38, 28, 30, 18, 15).line(-18, 15)
                 .cubic(-28, 30, -42, 38, -45, 24).cubic(-48, 10, -40, -22, -22, -22).close(), rgb(0xfff3d6));
    // Both strokes are one path around (-22, -4). The four coloured buttons mirror it, each 9 away
    // from (22, -4).
    const Path cross = Path::lines({{-31, -4}, {-13, -4}}).add(Path::lines({{-22, -13}, {-22, 5}}));
    c.stroke(cross, BROWN, 7);
    for (const auto& [x, y, color] : {std::tuple{22.0, -13.0, 0xffc431u}, std::tuple{22.0, 5.0, 0x6cc02cu},
             std::tuple{13.0, -4.0, 0x4db5eau}, std::tuple{31.0, -4.0, 0xe5432fu}})
        c.outlined(Path::circle(x, y, 4.6), rgb(color), darker(rgb(color), 0.4), 2);
}

void trophy(Canvas& c) {
    const Color gold = rgb(0xffc62e);
    // `side` mirrors the handle. Handles and stem are drawn before the cup, which then covers the
    // ends that run into it; the foot and the base hide the lower end of the stem.
    for (const int side : {-1, 1}) bar(c, Path().move(side * 24, -28).cubic(side * 50, -32, side * 46, 2, side * 15, 6), gold, 6);
    bar(c, Path::lines({{0, 8}, {0, 24}}), gold, 8);
    piece(c, Path().move(-15, 29).quad(-14, 20, 0, 20).quad(14, 20, 15, 29).close(), gold);
    piece(c, Path::round(-21, 28, 42, 14, 3), rgb(0x9a5a2b));
    piece(c, Path().move(-27, -40).line(27, -40).cubic(29, -8, 18, 13, 0, 13).cubic(-18, 13, -29, -8, -27, -40).close(), gold);
    c.fill(Path::star(1, -15, 13, 6, 5), rgb(0xfff4c4));
    c.stroke(Path().move(-20, -33).quad(-20, -12, -12, -1), rgb(0xffffff, 0.75), 4);
}

void present(Canvas& c) {
    const Color ribbon = rgb(0xe5432f), paper = rgb(0xffd65c);
    piece(c, Path::round(-32, -6, 64, 46, 5), paper);
    piece(c, Path::rect(-8, -6, 16, 46), ribbon, 4);
    // The lid is 7 wider than the box on each side and overlaps its top by 5. It covers the ribbon
    // there, so the ribbon has to be drawn once more on the lid.
    piece(c, Path::round(-39, -19, 78, 18, 5), lighter(paper, 0.15));
    piece(c, Path::rect(-9, -19, 18, 18), ribbon, 4);
    // The two loops of the bow are mirror images that start and end at (0, -21). The knot comes
    // afterwards and hides that point.
    for (const int side : {-1, 1})
        piece(c,
            Path().move(0, -21).cubic(side * 8, -46, side * 34, -48, side * 31, -31).cubic(side * 29, -22, side * 12, -20, 0, -21).close(),
            ribbon);
    piece(c, Path::round(-7, -29, 14, 12, 5), lighter(ribbon, 0.15), 5);
}

// A hammer and a wrench look out of it.
void toolbox(Canvas& c) {
    // The tools are painted before the box. At a size of 70 around y = -13 they would reach down
    // to about 22, and the box, which begins at 10, hides their lower ends.
    for (const auto& [sign, x, turn] : {std::tuple{"🔨", -17.0, -14.0}, std::tuple{"🔧", 11.0, 2.0}})
        c.in(Matrix::move(x, -13) * Matrix::turn(turn), [&] { goodIcon(c, sign, 0, 0, 70); });
    const Path body = Path().move(-42, 10).line(42, 10).line(37, 38).quad(36, 42, 32, 42).line(-32, 42).quad(-36, 42, -37, 38).close();
    piece(c, body, STRAW);
    bar(c, Path::lines({{-42, 10}, {42, 10}}), rgb(0xd98f3c), 8, 5);
}

void doubled(Canvas& c) {
    // starSign paints from the upper left corner of its square, not around the middle. Moving by
    // 58, half of 116, brings the star's middle to (0, 0); the two numbers must change together.
    c.in(Matrix::move(-58, -58), [&] { starSign(c, 116); });
    c.text("x2", 0, 17, 42, WHITE, BROWN, 4.5);
}

void cheapGems(Canvas& c) {
    // gem spans 0.95 of its radius to each side, here 34.2, so it covers x from about -42 to 26.
    // The badge with the percent sign then overlaps its lower right.
    gem(c, -8, -7, 36);
    c.in(Matrix::move(21, 20), [&] {
        piece(c, Path::star(0, 0, 30, 25, 12), RIM);
        c.text("%", 0, 14, 41, CLOSE);
    });
}

void thumb(Canvas& c) {
    const Color skin = rgb(0xffcfa3);
    piece(c,
        Path()
            .move(-17, -2)
            .cubic(-6, -12, -4, -22, -5, -34)
            .cubic(-5, -46, 14, -44, 13, -26)
            .quad(13, -16, 9, -8)
            .line(28, -8)
            .line(28, 36)
            .line(-6, 36)
            .quad(-14, 36, -17, 30)
            .close(),
        skin);
    // Four fingers over the straight edge of the hand. They start 12.2 apart and are 13 high, so
    // each overlaps the one above by 0.8. Their right ends step back from 39 for the first to 29.4
    // for the last.
    for (int k = 0; k < 4; ++k) piece(c, Path::round(10.0 - k, -11 + k * 12.2, 29 - k * 2.2, 13, 6.5), skin, 4.5);
    // The cuff comes last and covers the outline along the left edge of the hand.
    piece(c, Path::round(-40, -8, 23, 48, 5), RED);
    c.fill(Path::circle(-28, 30, 3), GOLD);
}

// Also drawn by tag and envelope at 0.38 and 0.32 of its size; its outline shrinks along with it.
// A change here shows in those signs too.
void heart(Canvas& c) {
    piece(c, Path().move(0, 40).cubic(-20, 24, -44, 8, -43, -14).cubic(-42, -40, -10, -42, 0, -18).cubic(10, -42, 42, -40, 43, -14)
                 .cubic(44, 8, 20, 24, 0, 40).close(), rgb(0xec3f5c));
    c.stroke(Path().move(-32, -13).quad(-31, -26, -20, -27), rgb(0xffffff, 0.8), 7);
}

void basket(Canvas& c) {
    // The handle ends at y = -4, behind the rim that is drawn last: that one is 8 thick around -1.
    bar(c, Path().move(-30, -4).cubic(-30, -52, 30, -52, 30, -4), rgb(0xb87535), 6);
    const Path body = Path().move(-39, 0).line(39, 0).quad(36, 38, 24, 38).line(-24, 38).quad(-36, 38, -39, 0).close();
    piece(c, body, rgb(0xd08b43));
    c.clipped(body, [&] {
        // Strips 10 wide every 13 units, with odd rows shifted by 6.5, half a step, which makes
        // the weave. The rows run beyond the body on both sides, and the clip trims them to its
        // slanting edges.
        for (int row = 0; row < 4; ++row)
            for (int k = -4; k <= 4; ++k)
                c.fill(Path::round(k * 13 - 5 + row % 2 * 6.5, 5 + row * 9, 10, 6.5, 3), rgb(0xf0bd74, 0.9));
    });
    bar(c, Path::lines({{-38, -1}, {38, -1}}), rgb(0xe0a050), 8);
}

void dustbin(Canvas& c) {
    piece(c, Path().move(-27, -17).line(27, -17).line(22, 37).quad(21, 41, 17, 41).line(-17, 41).quad(-21, 41, -22, 37).close(), METAL);
    // The grooves follow the can, which narrows downwards: the outer ones go from 13.2 at the top
    // to 10.8 at the bottom.
    for (const double x : {-12.0, 0.0, 12.0}) c.stroke(Path::lines({{x * 1.1, -6}, {x * 0.9, 31}}), darker(METAL, 0.3), 4.5);
    // The handle goes before the lid, which covers its ends and the upper edge of the can.
    bar(c, Path().move(-9, -27).cubic(-9, -40, 9, -40, 9, -27), METAL, 5);
    piece(c, Path::round(-35, -29, 70, 14, 6), lighter(METAL, 0.1));
}

// Two arrows that follow each other in a circle.
void turning(Canvas& c) {
    constexpr double R = 31;
    Path arcs, heads;
    // Each arc runs from `begin` over 12 steps of 9 degrees, 108 in all: 20 to 128 and 200 to 308.
    // The 72 degrees left between them are the room for the arrow heads.
    for (const double begin : {20.0, 200.0}) {
        std::vector<Point> points;
        for (int k = 0; k <= 12; ++k) {
            const double angle = (begin + k * 9) * M_PI / 180;
            points.push_back({R * std::sin(angle), -R * std::cos(angle)});
        }
        arcs.add(Path::lines(points));
        // Read from right to left: the head, which points down, is turned to point right, lifted
        // to the top of the circle, and swung round to the end of its arc. So it points along the
        // circle. Its tip is 19 beyond the end, about 31 degrees at this radius, well within the
        // gap.
        heads.add(Path::polygon({{-14, 0}, {14, 0}, {0, 19}}).on(Matrix::turn(begin + 108) * Matrix::move(0, -R) * Matrix::turn(-90)));
    }
    // The dark strokes of arcs and heads come before the light ones. Drawn arc by arc, the dark
    // edge of a head would cut across its own arc.
    c.stroke(arcs, BROWN, 17), c.stroke(heads, BROWN, 9);
    c.stroke(arcs, RIM, 9), c.stroke(heads, RIM, 2), c.fill(heads, RIM);
}

// A label on a string; the mark on it stands upright.
static void hangingTag(Canvas& c, Color color, const std::function<void()>& mark) {
    // `mark` draws around (0, 0) and is called before this returns, so callers may capture by
    // reference.
    c.in(Matrix::turn(-38), [&] {
        const Path label = Path()
                               .move(-40, 0)
                               .line(-22, -22)
                               .quad(-20, -24, -16, -24)
                               .line(38, -24)
                               .quad(42, -24, 42, -20)
                               .line(42, 20)
                               .quad(42, 24, 38, 24)
                               .line(-16, 24)
                               .quad(-20, 24, -22, 22)
                               .close();
        piece(c, label, color);
        c.outlined(Path::circle(-21, 0, 6), rgb(0xfffaec), rgb(0x9a6410), 4);
        // Turning by 38 undoes the tilt of the label, so the mark stands upright; the move before
        // it still runs along the tilted label. Whoever changes one angle must change the other.
        c.in(Matrix::move(14, 0) * Matrix::turn(38), mark);
    });
    // The string is drawn outside the tilted field, so its start is given in the sign's own units.
    // The hole at (-21, 0) lands near (-16.5, 12.9) after the tilt, and the string begins beside
    // it at (-18, 13).
    c.stroke(Path().move(-18, 13).cubic(-34, 26, -42, 26, -43, 42), rgb(0x8a3b22), 7),
        c.stroke(Path().move(-18, 13).cubic(-34, 26, -42, 26, -43, 42), RED, 3.4);
}

void tag(Canvas& c) {
    hangingTag(c, rgb(0xffd65c), [&] { c.in(Matrix::scale(0.38), [&] { heart(c); }); });
}

void priceTag(Canvas& c) {
    hangingTag(c, rgb(0xffd65c), [&] { gem(c, 0, 0, 19); });
}

void locomotive(Canvas& c) {
    const Color iron = rgb(0x5b6674);
    for (const auto& [x, y, r] : {std::tuple{-20.0, -42.0, 8.0}, std::tuple{-8.0, -47.0, 6.0}})
        c.fill(Path::circle(x, y, r), rgb(0xffffff, 0.85));
    piece(c, Path().move(-32, -16).line(-35, -34).line(-15, -34).line(-18, -16).close(), iron);
    piece(c, Path::round(-42, -17, 56, 32, 9), iron);
    for (const double x : {-26.0, -6.0}) c.fill(Path::rect(x, -16, 4.5, 30), GOLD);
    piece(c, Path::rect(8, -30, 30, 46), RED);
    piece(c, Path::round(14, -23, 18, 17, 3), rgb(0xa6def5), 4);
    piece(c, Path::round(3, -38, 40, 10, 4), rgb(0x7a4b26));
    piece(c, Path::rect(-40, 12, 80, 9), rgb(0x7a4b26));
    piece(c, Path::polygon({{-38, 18}, {-48, 36}, {-34, 36}}), rgb(0xd9a441), 5);
    // The wheels differ in size but stand on the same ground: 28 + 10 and 25 + 13 both give 38.
    castor(c, -22, 28, 10), castor(c, 1, 28, 10), castor(c, 26, 25, 13);
}

void lorry(Canvas& c) {
    // The load is painted before the bed. The fruits reach down to -3 and -6, and the side of the
    // bed, from -8 on, hides their lower parts.
    for (const auto& [x, y, color] :
        {std::tuple{-30.0, -14.0, 0xff8f2au}, std::tuple{-12.0, -17.0, 0xe5432fu}, std::tuple{4.0, -14.0, 0x76c23au}})
        piece(c, Path::circle(x, y, 11), rgb(color));
    piece(c, Path::rect(-45, -8, 60, 30), WOOD_LIGHT);
    for (const double y : {2.0, 12.0}) c.stroke(Path::lines({{-43, y}, {13, y}}), WOOD_EDGE, 3);
    piece(c, Path().move(17, 22).line(17, -26).line(30, -26).quad(35, -26, 37, -21).line(42, -4).quad(47, -2, 47, 4).line(47, 22).close(),
        rgb(0x5aa83a));
    piece(c, Path().move(24, -18).line(30, -18).line(35, -3).line(24, -3).close(), rgb(0xa6def5), 4);
    // One beam from x = -45 to 47 under both bed and cab; it covers their lower edges at 22 and
    // joins them.
    piece(c, Path::rect(-45, 20, 92, 7), rgb(0x5a3a20));
    castor(c, -25, 28, 12), castor(c, 29, 28, 12);
}

void envelope(Canvas& c) {
    const Color paper = rgb(0xfffaec);
    piece(c, Path::round(-42, -28, 84, 58, 6), paper);
    // The folds end at (8, 2) and (-8, 2), just inside the flap that is painted next, so they seem
    // to run on beneath it.
    c.stroke(Path::lines({{-38, 26}, {-8, 2}}).add(Path::lines({{38, 26}, {8, 2}})), rgb(0xd2b98c), 4);
    piece(c, Path().move(-41, -25).line(41, -25).line(5, 6).quad(0, 10, -5, 6).close(), lighter(paper, 0.4), 5);
    c.in(Matrix::move(0, 5) * Matrix::scale(0.32), [&] { heart(c); });
}

void globe(Canvas& c) {
    const Path ball = Path::circle(0, 0, 40);
    piece(c, ball, rgb(0x53b7ee));
    c.clipped(ball, [&] {
        const Color land = rgb(0x76c23a);
        // The land is drawn larger than the ball where it meets the edge, up to x = 44 against a
        // radius of 40, and the clip rounds it off. Of each coast line, 4 wide, the fill leaves
        // the outer half.
        for (const Path& one : {Path::blob({{-36, -18}, {-20, -36}, {2, -34}, {-2, -18}, {-14, -12}, {-12, 0}, {-26, -2}}),
                 Path::blob({{-14, 6}, {2, 4}, {10, 16}, {0, 34}, {-8, 36}, {-10, 20}}),
                 Path::blob({{14, -22}, {28, -30}, {44, -12}, {42, 14}, {30, 20}, {26, 4}, {14, -4}})})
            c.stroke(one, darker(land, 0.3), 4), c.fill(one, land);
        c.fill(Path::ellipse(-14, -24, 20, 12), rgb(0xffffff, 0.28));
    });
}

void tent(Canvas& c) {
    bar(c, Path::lines({{0, -46}, {0, -30}}), rgb(0x7a4b26), 3, 3);
    piece(c, Path().move(2, -47).line(21, -41).line(2, -34).close(), rgb(0x4db5ea), 4);
    const Path walls = Path::polygon({{-33, 4}, {33, 4}, {36, 39}, {-36, 39}}), roof = Path()
                                                                                           .move(0, -32)
                                                                                           .quad(14, -10, 45, 2)
                                                                                           .quad(40, 12, 30, 8)
                                                                                           .quad(20, 16, 10, 9)
                                                                                           .quad(0, 16, -10, 9)
                                                                                           .quad(-20, 16, -30, 8)
                                                                                           .quad(-40, 12, -45, 2)
                                                                                           .quad(-14, -10, 0, -32)
                                                                                           .close();
    // Stripes 10 wide, every 20 units. `narrow` draws their upper ends towards x = 0: with 1 they
    // stay upright, with 0.05 the stripe around 40 goes from 35..45 below to 1.75..2.25 above, so
    // the roof's stripes meet at its peak.
    const auto striped = [&](const Path& shape, double y0, double y1, double narrow) {
        piece(c, shape, rgb(0xfffaec));
        c.clipped(shape, [&] {
            for (const double x : {-40.0, -20.0, 0.0, 20.0, 40.0})
                c.fill(Path::polygon({{(x - 5) * narrow, y0}, {(x + 5) * narrow, y0}, {x + 5, y1}, {x - 5, y1}}), rgb(0xe5432f));
        });
    };
    striped(walls, 4, 40, 1);
    piece(c, Path().move(-12, 39).quad(-4, 26, 0, 10).quad(4, 26, 12, 39).close(), rgb(0x6b2b1c), 4);
    // The roof has to follow the walls and the entrance, as its scalloped edge covers the top of
    // both.
    striped(roof, -32, 16, 0.05);
}

void note(Canvas& c) {
    const Path stem = Path().move(4, 24).line(4, -36).cubic(8, -20, 32, -20, 25, 6), head = Path::ellipse(-9, 26, 15, 12);
    // Strokes of 18 under 8 and of 10 under a bare fill both leave a dark edge of 5, so stem and
    // head look like one shape. Both dark strokes come first, or one would cut into the other.
    c.stroke(stem, BROWN, 18), c.stroke(head, BROWN, 10);
    c.stroke(stem, PAPER, 8), c.fill(head, PAPER);
}

void notes(Canvas& c) {
    // The second note sits 8 higher than the first, in its stem, its head and its end of the beam
    // alike; moving one note means changing all three.
    const Path stems = Path::lines({{-13, 26}, {-13, -26}}).add(Path::lines({{31, 18}, {31, -34}}));
    const Path beam = Path::polygon({{-13, -28}, {31, -36}, {31, -22}, {-13, -14}});
    const Path heads = Path::ellipse(-25, 27, 15, 12).add(Path::ellipse(19, 19, 15, 12));
    for (const Path& part : {beam, heads}) c.stroke(part, BROWN, 12);
    c.stroke(stems, BROWN, 18), c.stroke(stems, PAPER, 8);
    c.outlined(beam, PAPER, PAPER, 3), c.fill(heads, PAPER);
}

void speaker(Canvas& c) {
    piece(c, Path::round(-42, -14, 22, 28, 4), METAL);
    piece(c, Path().move(-24, -14).line(0, -33).quad(6, -37, 6, -30).line(6, 30).quad(6, 37, 0, 33).line(-24, 14).close(), rgb(0xfffaec));
    // These points hold the x of a wave and half its height. The bulge grows with the height, so
    // the outer wave is a larger arc, not a shifted copy.
    for (const auto& [x, high] : {Point{17, 13}, Point{29, 25}}) {
        const Path wave = Path().move(x, -high).quad(x + high * 0.62, 0, x, high);
        c.stroke(wave, BROWN, 13), c.stroke(wave, GOLD, 6.5);
    }
}

void padlock(Canvas& c) {
    // The bow ends at y = 0, and the body, which starts at -6, is painted over its ends.
    bar(c, Path().move(-19, 0).line(-19, -16).cubic(-19, -42, 19, -42, 19, -16).line(19, 0), METAL, 9);
    piece(c, Path::round(-32, -6, 64, 48, 9), rgb(0xffc02e));
    c.fill(Path::circle(0, 13, 7), BROWN), c.fill(Path::polygon({{-3, 14}, {3, 14}, {5, 30}, {-5, 30}}), BROWN);
    c.stroke(Path().move(-24, 2).line(14, 2), rgb(0xffffff, 0.6), 4);
}

}
