/*
 * Paints the buildings, pens and large ornaments of the farm from shapes, a canvas for each
 * picture. A Ground turns places on the footprint, with an optional height, into pixels; low
 * values of i and j lie nearest to the viewer. A picture is built from back to front: ground,
 * shadow, what the house will partly hide, the house, then things before it, so the order of calls
 * is what gives depth. Walls are decorated by callbacks that draw in the wall's own width and
 * height, with h at its foot. Scattered details come from fixed formulas, so a picture is the same
 * each time it is made.
 */
#include "Buildings.h"
#include "Plants.h"
#include <cmath>

namespace art {
using namespace look;

namespace {

// The two add up to the footprint of 4, so the fence keeps the same distance from all edges.
// penGround and habitatFence share these corners, and so their fences meet.
constexpr double PEN = 3.88, GAP = 0.12;  // fences stand a little inside the footprint

void penGround(Canvas& c, const Ground& g, Color earth) {
    footing(c, g, 4);
    // Two translucent rims lie one over the other and under the solid ground, which starts at
    // 0.16, so the edge darkens in steps towards the pen.
    for (const double in : {0.03, 0.1})
        c.fill(plot(g, in, 4 - in, in, 4 - in, 0.4, 0.03), Color{earth.r * 0.8f, earth.g * 0.86f, earth.b * 0.6f, 0.35f});
    const Path ground = plot(g, 0.16, 3.84, 0.16, 3.84, 0.4, 0.03);
    c.fill(ground, earth);
    c.clipped(ground, [&] {
        // The fractional parts of multiples of 0.618 and 0.7548777 spread the spots without clumps
        // and without a random number. Spot 1 lies at 0.6 + 0.618 * 2.8 = 2.33 and 0.6 + 0.755 *
        // 2.8 = 2.71; all stay between 0.6 and 3.4.
        for (int k = 0; k < 9; ++k) {
            const Point p = g.at(0.6 + std::fmod(k * 0.618, 1.0) * 2.8, 0.6 + std::fmod(k * 0.7548777, 1.0) * 2.8);
            c.soft(p.x, p.y, 70 + k % 3 * 20, 19 + k % 3 * 5, k % 2 ? rgb(0xfff3b0, 0.2) : rgb(0x5a5a20, 0.12), 0.8);
        }
        for (int k = 0; k < 16; ++k) {
            const Point p = g.at(std::fmod(k * 0.618 * 4, 3.6) + 0.2, std::fmod(k * 0.377 * 4 + 0.4, 3.6) + 0.2);
            tuft(c, p.x, p.y, 7 + k % 3, rgb(0x83a83a));
        }
    });
    // These are the two far sides. The near ones are a picture of their own, habitatFence, which
    // can be laid over what stands in the pen.
    fence(c, g.at(PEN, GAP), g.at(PEN, PEN), 6);
    fence(c, g.at(PEN, PEN), g.at(GAP, PEN), 6);
}

// bottom is where the trough touches the ground. It is w wide at the rim and narrows to 0.8 w at
// the foot; the filling leaves 3 of the rim free on either side.
void trough(Canvas& c, double cx, double bottom, double w, Color inside) {
    c.fill(Path::ellipse(cx + 4, bottom, w * 0.6, 5), SHADE);
    c.fill(Path::polygon({{cx - w / 2, bottom - 14}, {cx + w / 2, bottom - 14}, {cx + w * 0.4, bottom}, {cx - w * 0.4, bottom}}),
        Paint::down(WOOD_LIGHT, WOOD, bottom - 14, bottom));
    c.fill(Path::ellipse(cx, bottom - 14, w / 2, 5), WOOD_EDGE);
    c.fill(Path::ellipse(cx, bottom - 13.5, w / 2 - 3, 3.4), inside);
}

// The houses of the animals; `furnished` adds what stands in the pen: against the right wall, for the animals walk before it.
void henHouse(Canvas& c, const Ground& g, bool furnished) {
    shadow(c, g, 2.0, 3.4, 2.0, 3.4);
    // The house is raised by 14, the last number in its description below, and stands on posts of
    // 18, so their tops vanish behind it. The fourth corner is at the back and needs no post.
    for (const auto& [i, j] : std::initializer_list<Point>{{2.08, 3.3}, {3.3, 2.08}, {2.08, 2.08}}) {
        const Point p = g.at(i, j);
        c.fill(Path::rect(p.x - 3, p.y - 18, 6, 18), WOOD_EDGE);
    }
    const auto front = [&](double w, double h) {
        c.fill(Path::round(w * 0.2 - 3, h - 33, 28, 33, 13), rgb(0xfff6e3));
        c.fill(Path::round(w * 0.2, h - 30, 22, 32, 11), rgb(0x4a2a14));
        window(c, w * 0.62, h - 32, 20, 16);
    };
    const auto gable = [&](double w, double h) { board(c, w / 2, h * 0.32, 34, "🥚"); };
    house(c, g, {2.0, 3.4, 2.0, 3.4, 50, 40, rgb(0xf0b062), rgb(0xd5583c), rgb(0xfff6e3), true, 0.1, House::Planks, front, gable, 14});
    // The ladder up to the door.
    const Point top = g.at(3.0, 2.0, 14), foot = g.at(2.9, 1.52);
    // Half a rung. Its slope of 3 to 9 is close to that of the wall, so the ladder lies flat
    // against the door.
    const Point across{9, 3};
    const Path ramp = Path::polygon({{top.x - across.x, top.y - across.y}, {top.x + across.x, top.y + across.y},
        {foot.x + across.x, foot.y + across.y}, {foot.x - across.x, foot.y - across.y}});
    c.fill(ramp, WOOD_LIGHT);
    for (double t = 0.12; t < 1; t += 0.2) {
        const Point p{top.x + (foot.x - top.x) * t, top.y + (foot.y - top.y) * t};
        c.stroke(Path::lines({{p.x - across.x, p.y - across.y}, {p.x + across.x, p.y + across.y}}), WOOD_EDGE, 2);
    }
    if (!furnished) return;
    const Point nest = g.at(1.72, 2.62);
    c.fill(Path::ellipse(nest.x, nest.y - 4, 22, 8), rgb(0xb98425));
    c.fill(Path::ellipse(nest.x, nest.y - 6, 20, 6), rgb(0xf0c856));
    // The middle egg comes last and sits 2 lower, so it lies in front of the other two.
    for (const double dx : {-10.0, 10.0, 0.0})
        c.outlined(Path::ellipse(nest.x + dx, nest.y - (dx == 0 ? 10 : 12), 5, 6.6), rgb(0xfffaf0), rgb(0xb9894f), 2);
}

// Higher than a cow, which stands before it most of the time.
void cowShed(Canvas& c, const Ground& g, bool furnished) {
    shadow(c, g, 1.95, 3.6, 2.0, 3.6);
    const auto opening = [&](double w, double h) {
        c.fill(Path::round(w * 0.14, h - 40, w * 0.72, 42, 6), rgb(0x40230f));
        c.fill(Path::rect(w * 0.14, h - 12, w * 0.72, 12), rgb(0xe8bb42));
        // The foot of a straw moves by 0.075 of the width and its tip by 0.078, so the leftmost
        // leans left and the rightmost a little to the right.
        for (int k = 0; k < 9; ++k)
            c.stroke(Path::lines({{w * (0.18 + k * 0.075), h - 12}, {w * (0.16 + k * 0.078), h - 17}}), rgb(0xe8bb42), 2.4);
        // The frame is drawn after straw and floor, whose ends it covers.
        c.stroke(Path::round(w * 0.14, h - 40, w * 0.72, 42, 6), rgb(0xfff6e3), 4);
        for (const double x : {0.2, 0.58}) window(c, w * x, h - 66, w * 0.22, 15);
    };
    const auto gable = [&](double w, double h) {
        board(c, w / 2, 2, 40, "🐄");
        door(c, w * 0.32, h, w * 0.36, 40, rgb(0xa63e2c), true);
    };
    house(c, g, {1.95, 3.6, 2.0, 3.6, 74, 50, rgb(0xc9503b), rgb(0x8a6a55), rgb(0xfff6e3), true, 0.1, House::Planks, opening, gable});
    if (!furnished) return;
    // The hay at 3.2 lies farther back than the trough at 2.4 and is therefore drawn first.
    const Point p = g.at(1.7, 2.4), q = g.at(1.75, 3.2);
    hay(c, q.x, q.y, 34);
    trough(c, p.x, p.y, 46, rgb(0x6cc3ec));
}

void pigSty(Canvas& c, const Ground& g, bool furnished) {
    // The mud is part of the ground, so it comes before the shadow and the sty, and it is there
    // without the furnishing too.
    const Point mud = g.at(1.75, 1.25);
    c.fill(Path::ellipse(mud.x, mud.y, 92, 27), rgb(0x8a5c33));
    c.fill(Path::ellipse(mud.x - 4, mud.y + 2, 81, 22), rgb(0x74482a));
    c.fill(Path::ellipse(mud.x - 28, mud.y - 3, 34, 7), rgb(0x93663c));
    shadow(c, g, 2.2, 3.5, 2.2, 3.5);
    const auto front = [&](double w, double h) {
        c.fill(Path::round(w * 0.26 - 4, h - 34, w * 0.48 + 8, 34, 16), rgb(0xf8d9d6));
        c.fill(Path::round(w * 0.26, h - 30, w * 0.48, 32, 14), rgb(0x472414));
    };
    const auto gable = [&](double w, double h) { board(c, w / 2, h * 0.34, 34, "🐷"); };
    house(c, g, {2.2, 3.5, 2.2, 3.5, 50, 38, rgb(0xe9a5a0), rgb(0xd9a441), rgb(0xfff0d8), true, 0.12, House::Bricks, front, gable});
    if (!furnished) return;
    const Point p = g.at(1.9, 2.85);
    trough(c, p.x, p.y, 50, rgb(0xe0b04a));
}

void sheepFold(Canvas& c, const Ground& g, bool furnished) {
    shadow(c, g, 2.1, 3.5, 2.1, 3.5);
    const auto front = [&](double w, double h) {
        door(c, w * 0.3, h, w * 0.4, 36, rgb(0x4f86b5), true);
    };
    const auto gable = [&](double w, double h) { board(c, w / 2, h * 0.32, 36, "🐑"); };
    house(c, g, {2.1, 3.5, 2.1, 3.5, 56, 40, rgb(0xf3ead6), rgb(0x5f95c4), rgb(0xffffff), true, 0.1, House::Planks, front, gable});
    if (!furnished) return;
    const Point p = g.at(1.85, 2.95), q = g.at(3.66, 1.72);
    hay(c, p.x, p.y, 36);
    // The second bale lies 8 lower, which is nearer, and so overlaps the first.
    hay(c, p.x - 22, p.y + 8, 32);
    bush(c, q.x, q.y, 26, rgb(0x6fae35));
}

// Water with a bank that no ruler drew.
void pool(Canvas& c, Point p, double rx, double ry) {
    // Gives the outline of the pool, wider by out and lower by low. The rings of the bank all come
    // from here, so they share the same bumps and run side by side.
    const auto shore = [&](double out, double low) {
        std::vector<Point> points;
        for (int k = 0; k < 16; ++k) {
            // The two waves change the radius by at most 8.5 percent and repeat after a full turn,
            // so the outline closes. At a = 0 the factor is 1 + 0.039 + 0.035 = 1.074, which makes
            // a radius of 158 about 170.
            const double a = k * M_PI / 8, far = 1 + 0.05 * std::sin(a * 3 + 0.9) + 0.035 * std::cos(a * 5);
            // The widening counts 0.4 as much in height, for the ring is seen at a slant.
            points.push_back({p.x + std::cos(a) * (rx * far + out), p.y + low + std::sin(a) * (ry * far + out * 0.4)});
        }
        return Path::blob(points);
    };
    c.fill(shore(17, 1), rgb(0x86a94a, 0.5));
    c.fill(shore(13, 0), Paint::down(rgb(0xe8d3a0), rgb(0xd2b57c), p.y - ry, p.y + ry));
    // The water lies 2 lower than its bank. The dark ring under it therefore shows 1 + 2 = 3
    // pixels at the far side and is covered at the near side, which makes the pool look sunken.
    const Path water = shore(0, 2);
    c.fill(shore(2.5, 0), rgb(0x9a7c48));
    c.fill(water, Paint::linear(rgb(0x86d6f2), rgb(0x3a90c8), {p.x - rx * 0.6, p.y - ry}, {p.x + rx * 0.7, p.y + ry}));
    c.clipped(water, [&] {
        c.stroke(shore(1, -1), rgb(0x2b6f9c, 0.55), 7);   // in the shade of its bank
        c.soft(p.x - rx * 0.4, p.y - ry * 0.25, rx * 0.42, ry * 0.3, rgb(0xffffff, 0.45), 0.8);
        // x, y and r are shares of the pool's radii, so the ripples keep their places in a pool of
        // another size.
        for (const auto& [x, y, r] : {std::array{0.18, 0.42, 0.19}, std::array{-0.5, 0.36, 0.14}, std::array{0.54, -0.18, 0.12}})
            c.stroke(Path()
                         .move(p.x + (x - r) * rx, p.y + y * ry)
                         .quad(p.x + x * rx, p.y + y * ry + r * rx * 0.28, p.x + (x + r) * rx, p.y + y * ry),
                rgb(0xffffff, 0.55), 2);
    });
}

void duckPond(Canvas& c, const Ground& g) {
    const Point p = g.at(1.8, 1.8);   // nearly all the ground is water: ducks swim wherever they are
    pool(c, p, 158, 38);
    // Leaves on the water, flattened to 0.36 of their width. Just the first, with a radius of 13,
    // is large enough to carry a flower.
    for (const auto& [dx, dy, r] : {std::array{8.0, 26.0, 13.0}, std::array{-16.0, 30.0, 9.0}, std::array{94.0, -9.0, 11.0}}) {
        const double x = p.x + dx, y = p.y + dy;
        c.fill(Path::ellipse(x + 1, y + 1.6, r, r * 0.36), rgb(0x215a7c, 0.5));
        c.fill(Path::ellipse(x, y, r, r * 0.36), rgb(0x5aa53a)),
            c.fill(Path::ellipse(x - r * 0.2, y - r * 0.06, r * 0.6, r * 0.19), rgb(0x7cc04f));
        if (r > 12) flower(c, x - 1, y - 4, 12, rgb(0xffd3e4));
    }
    // The house, and the plank on which the ducks come out of it.
    shadow(c, g, 2.75, 3.66, 2.75, 3.66);
    const auto front = [&](double w, double h) {
        c.fill(Path::round(w * 0.3 - 3, h - 28, w * 0.42 + 6, 28, 12), rgb(0xfff6e3));
        c.fill(Path::round(w * 0.3, h - 25, w * 0.42, 27, 10), rgb(0x4a2a14));
    };
    const auto gable = [&](double w, double h) { board(c, w / 2, h * 0.3, 28, "🦆", rgb(0xcfeaf5)); };
    house(c, g, {2.75, 3.66, 2.75, 3.66, 38, 30, rgb(0xf2d27a), rgb(0x3f8f9c), rgb(0xfff6e3), true, 0.1, House::Planks, front, gable, 3});
    // The plank starts at the height 3 on which the house stands and ends at -2, a little under
    // the bank, where the water is.
    const Point top = g.at(3.2, 2.72, 3), foot = g.at(3.1, 2.2, -2);
    const Path plank = Path::polygon({{top.x - 8, top.y - 2}, {top.x + 8, top.y + 3}, {foot.x + 8, foot.y + 3}, {foot.x - 8, foot.y - 2}});
    c.outlined(plank, WOOD_LIGHT, WOOD_EDGE, 2);
    for (const double t : {0.25, 0.5, 0.75}) {
        const Point at = between(top, foot, t);
        c.stroke(Path::lines({{at.x - 7, at.y - 2}, {at.x + 7, at.y + 2.6}}), WOOD_EDGE, 1.8);
    }
    const Point bank = g.at(1.2, 3.05);
    for (const auto& [dx, high] : std::initializer_list<Point>{{-15, 28}, {-7, 40}, {2, 34}, {10, 43}, {18, 27}}) {
        // The lean grows with the distance from the middle, so the reeds fan out: at -15 a tip
        // leans 4.5 to the left, at 18 it leans 5.4 to the right.
        const double x = bank.x + dx, lean = dx * 0.3;
        c.stroke(Path().move(x, bank.y).quad(x, bank.y - high * 0.6, x + lean, bank.y - high), rgb(0x4f8a34), 2.6);
        c.stroke(Path::lines({{x + lean, bank.y - high + 2}, {x + lean * 1.15, bank.y - high - 9}}), rgb(0x7a4522), 5);
    }
    // The grass comes last and hides the feet of the reeds.
    tuft(c, bank.x - 3, bank.y + 2, 20, rgb(0x5f9e3a)), tuft(c, bank.x + 9, bank.y + 3, 17, rgb(0x6fae2b));
}

// The worn ground around a building: earth that fades into the grass, and a few flat stones.
void yard(Canvas& c, const Ground& g, double n, Color stone) {
    // The earth takes on some of the stone's colour, so the yard of each maker has its own tone.
    const Color earth = mix(stone, rgb(0xd9b880), 0.45);
    footing(c, g, n);
    // Four layers of one fifth opacity overlap more and more towards the middle: they cover 20,
    // 36, 49 and then 59 percent. This is the fade between grass and the solid earth that starts
    // at 0.25.
    for (const double in : {0.02, 0.08, 0.14, 0.2})
        c.fill(plot(g, in, n - in, in, n - in, 0.7, 0.035), Color{earth.r * 0.86f, earth.g * 0.9f, earth.b * 0.74f, 0.2f});
    const Path ground = plot(g, 0.25, n - 0.25, 0.25, n - 0.25, 0.65, 0.045);
    c.fill(ground, earth);
    c.clipped(ground, [&] {
        const Point middle = g.at(n / 2, n / 2);
        c.soft(middle.x - n * 12, middle.y + n * 4, n * 52, n * 15, rgb(0xfff3d6, 0.4), 0.8);
        // Two stones for a square tile: 18 in a yard of 3, 32 in one of 4. They stay 0.3 away from
        // the edges, and the darker ellipse under each stone gives it some thickness.
        for (int k = 0; k < int(n * n) * 2; ++k) {
            const Point p = g.at(0.3 + std::fmod(k * 0.618, 1.0) * (n - 0.6), 0.3 + std::fmod(k * 0.7548777 + 0.4, 1.0) * (n - 0.6));
            const double r = 6 + k % 4 * 2.5;
            c.fill(Path::ellipse(p.x + 0.8, p.y + 1.6, r, r * 0.4), darker(earth, 0.2)),
                c.fill(Path::ellipse(p.x, p.y, r, r * 0.4), lighter(stone, 0.25 + k % 3 * 0.1));
        }
    });
    // Outside the clip, so that the blades can hang over the edge of the earth. k % 4 picks the
    // side, which gives each of the four the same number of tufts.
    for (int k = 0; k < int(n) * 4; ++k) {   // grass grows in from the sides
        const double along = 0.5 + std::fmod(k * 0.618, 1.0) * (n - 1);
        const Point p = k % 4 == 0   ? g.at(0.2, along)
                        : k % 4 == 1 ? g.at(along, 0.2)
                        : k % 4 == 2 ? g.at(n - 0.2, along)
                                     : g.at(along, n - 0.2);
        tuft(c, p.x, p.y + 2, 8 + k % 3 * 2, k % 2 ? rgb(0x74ab39) : rgb(0x86bd46));
    }
}

// top is the upper end, and h runs downwards from it. The houses are drawn after their chimneys,
// so the lower part disappears behind the roof and need not fit its slope.
void chimney(Canvas& c, double cx, double top, double w, double h, Color brick) {
    c.fill(Path::rect(cx - w / 2, top, w * 0.5, h), brick);
    c.fill(Path::rect(cx, top, w / 2, h), darker(brick, 0.2));
    for (double y = top + 7; y < top + h; y += 7) c.fill(Path::rect(cx - w / 2, y, w, 1), darker(brick, 0.3));
    c.fill(Path::round(cx - w / 2 - 3, top - 4, w + 6, 7, 2), darker(brick, 0.12));
    c.fill(Path::ellipse(cx, top - 3.5, w * 0.36, 2), rgb(0x3a2014));
}

// A round tower on the slanted ground.
void tower(Canvas& c, double cx, double base, double r, double h, Color wall, double narrow = 1) {
    // A circle on the ground is seen as an ellipse 0.3125 as high as wide. The wall's foot bulges
    // down by that much; its top is cut straight, and the ellipse added at the end rounds it. With
    // r = 66 and narrow = 0.7 the top radius is 46.2 and the foot bulges by about 20.6.
    const double flat = 0.3125, top = r * narrow;
    Path body;
    body.move(cx - r, base).quad(cx - r * 0.95, base + r * flat, cx, base + r * flat).quad(cx + r * 0.95, base + r * flat, cx + r, base)
        .line(cx + top, base - h).line(cx - top, base - h).close();
    c.fill(body, Paint::linear(lighter(wall, 0.14), darker(wall, 0.3), {cx - r * 0.6, 0}, {cx + r, 0}));
    c.fill(Path::ellipse(cx, base - h, top, top * flat), darker(wall, 0.2));
}

// The front half of a ring; the back would be hidden by the tower. On a tower that narrows the
// caller has to give the radius at that height.
void band(Canvas& c, double cx, double y, double r, Color color, double width) {
    c.stroke(Path().move(cx - r, y).quad(cx - r * 0.92, y + r * 0.3, cx, y + r * 0.3125).quad(cx + r * 0.92, y + r * 0.3, cx + r, y), color,
        width);
}

// base is the height of the eaves, and the tip lies h above it.
void coneRoof(Canvas& c, double cx, double base, double r, double h, Color tiles) {
    const Path cone = Path()
                          .move(cx - r, base)
                          .quad(cx - r * 0.92, base + r * 0.3, cx, base + r * 0.3125)
                          .quad(cx + r * 0.92, base + r * 0.3, cx + r, base)
                          .line(cx, base - h)
                          .close();
    c.fill(cone, Paint::linear(lighter(tiles, 0.2), darker(tiles, 0.3), {cx - r * 0.7, 0}, {cx + r, 0}));
    c.clipped(cone, [&] {
        // t runs from the tip to the eaves: at t the cone is r * t wide and lies h * (1 - t) above
        // its base, so a row of tiles ends on the cone's edge.
        for (double t = 0.2; t < 1; t += 0.2) band(c, cx, base - h * (1 - t), r * t, darker(tiles, 0.25), 1.6);
    });
    band(c, cx, base, r, darker(tiles, 0.3), 3);
}

void bakery(Canvas& c, const Ground& g) {
    shadow(c, g, 0.7, 2.65, 0.75, 2.6);
    const auto front = [&](double w, double h) {
        // The shop window is placed from the foot of the wall, so it keeps its height above the
        // ground if the wall grows. Three loaves stand over the shelf at y + 16, two below it.
        const double y = h - 46;
        c.fill(Path::round(w * 0.08 - 3, y - 3, w * 0.5 + 6, 36, 3), rgb(0xfff6e3));
        c.fill(Path::rect(w * 0.08, y, w * 0.5, 30), rgb(0x6e3d1c));
        c.fill(Path::rect(w * 0.08, y + 16, w * 0.5, 2.4), rgb(0xd9a35e));
        c.emoji("🍞", w * 0.2, y + 9, 15);
        c.emoji("🥐", w * 0.34, y + 9, 15);
        c.emoji("🥖", w * 0.48, y + 9, 15);
        c.emoji("🥧", w * 0.26, y + 23, 14);
        c.emoji("🍰", w * 0.43, y + 23, 13);
        door(c, w * 0.7, h, w * 0.2, 44, rgb(0x3f9a8c));
        // After the window, whose upper edge it hangs over.
        awning(c, w * 0.03, y - 16, w * 0.6, 15, rgb(0xe2542d));
    };
    const auto gable = [&](double w, double h) {
        board(c, w / 2, -4, 46, "🍞");
        window(c, w * 0.2, h - 42, 22, 22);
        window(c, w * 0.62, h - 42, 22, 22);
    };
    const Point flue = g.at(2.2, 1.9, 150);
    // Before the house, whose roof has to hide the lower end.
    chimney(c, flue.x, flue.y - 8, 24, 60, rgb(0xb9603f));
    house(c, g, {0.7, 2.65, 0.75, 2.6, 84, 54, rgb(0xffe3b0), rgb(0xc4653c), rgb(0xfff6e3), true, 0.1, House::Plaster, front, gable, 2});
    const Point p = g.at(0.25, 2.2), q = g.at(2.75, 0.3);
    sack(c, p.x + 8, p.y, 26, rgb(0xe8d5ac), "🌾");
    bush(c, q.x + 4, q.y + 3, 26, rgb(0x6db33f));
}

void feedMill(Canvas& c, const Ground& g) {
    shadow(c, g, 0.8, 2.4, 0.8, 2.4);
    const Point m = g.at(1.55, 1.55);
    tower(c, m.x, m.y, 66, 122, rgb(0xf4ead2), 0.7);
    // The tower narrows by 0.3 over its height, so a band at the share t needs the radius 66 * (1
    // - 0.3 * t): about 60 at 0.3 and 53.7 at 0.62.
    for (const double t : {0.3, 0.62}) band(c, m.x, m.y - 122 * t, 66 * (1 - 0.3 * t), rgb(0xc9a368), 3.5);
    c.fill(Path::round(m.x - 43, m.y - 22, 24, 42, 11), rgb(0xfff6e3));
    c.fill(Path::round(m.x - 40, m.y - 18, 18, 39, 9), rgb(0x9a5b2c));
    window(c, m.x + 12, m.y - 20, 18, 20, rgb(0xc9a368));
    window(c, m.x - 30, m.y - 76, 15, 16, rgb(0xc9a368));
    // The roof starts 2 below the tower's top and is 56 wide against 46.2, so it covers the upper
    // edge and hangs over all around.
    coneRoof(c, m.x, m.y - 120, 56, 52, rgb(0x4f9a5a));
    c.fill(Path::circle(m.x, m.y - 174, 4), GOLD);
    const Point a = g.at(0.4, 2.3), b = g.at(0.2, 1.6), d = g.at(2.5, 0.5);
    sack(c, a.x, a.y, 30, rgb(0xb9d08a), "🌿");
    sack(c, b.x, b.y, 28, rgb(0xe8d5ac), "🌽");
    hay(c, d.x, d.y, 38);
}

void dairy(Canvas& c, const Ground& g) {
    shadow(c, g, 0.7, 2.65, 0.8, 2.6);
    const Point t = g.at(1.2, 2.5);
    // The tower stands behind the corner of the house and is drawn first. The house ends at 2.35
    // for its sake, while the shadow runs on to 2.6 to lie under both.
    tower(c, t.x + 6, t.y - 30, 26, 108, rgb(0xdfe9ef));
    for (const double y : {50.0, 86.0}) band(c, t.x + 6, t.y - 30 - y, 26, rgb(0x8fb2c8), 3);
    coneRoof(c, t.x + 6, t.y - 136, 30, 24, rgb(0x4a90c2));
    const auto front = [&](double w, double h) {
        // Spots like those of the cows.
        for (const auto& [x, y, r] : {std::array{0.1, 0.2, 10.0}, std::array{0.52, 0.14, 8.0}, std::array{0.93, 0.34, 9.0},
            std::array{0.06, 0.78, 8.0}, std::array{0.55, 0.86, 7.0}})
            c.fill(Path::blob({{w * x - r, h * y}, {w * x - r * 0.2, h * y - r * 0.8}, {w * x + r, h * y - r * 0.2},
                {w * x + r * 0.6, h * y + r * 0.8}, {w * x - r * 0.6, h * y + r * 0.7}}), rgb(0x6a5a55));
        // Door and window come after the spots, which would otherwise run across them.
        door(c, w * 0.2, h, w * 0.25, 46, rgb(0x4a90c2), true);
        window(c, w * 0.64, h - 46, 28, 24);
    };
    const auto gable = [&](double w, double h) {
        board(c, w / 2, -2, 46, "🥛", rgb(0xbfe4f7));
        window(c, w * 0.38, h - 42, 26, 24);
    };
    house(c, g, {0.75, 2.65, 0.75, 2.35, 80, 48, rgb(0xfbfbf6), rgb(0x4a90c2), rgb(0xffffff), true, 0.1, House::Plaster, front, gable, 2});
    for (const auto& [i, j] : std::initializer_list<Point>{{0.35, 2.2}, {0.2, 1.85}}) {
        const Point p = g.at(i, j);
        barrel(c, p.x, p.y, 22, 26, rgb(0xc3ccd4));
        c.fill(Path::round(p.x - 5, p.y - 32, 10, 7, 2), rgb(0xa2adb8));
    }
}

void sugarMill(Canvas& c, const Ground& g) {
    shadow(c, g, 0.7, 2.65, 0.75, 2.6);
    // The chimney is a stick of candy.
    const Point s = g.at(2.1, 2.1, 60);
    const Path stick = Path::round(s.x - 14, s.y - 108, 28, 110, 8);
    c.fill(stick, rgb(0xfffafa));
    c.clipped(stick, [&] {
        // The stripes start above the stick and end below it, and the clip trims them to its
        // rounded shape. A stripe is 12 high and returns after 24, so red and white are equally
        // wide.
        for (double y = -20; y < 150; y += 24)
            c.fill(Path::polygon({{s.x - 15, s.y - 108 + y + 14}, {s.x + 15, s.y - 108 + y}, {s.x + 15, s.y - 96 + y},
                       {s.x - 15, s.y - 96 + y + 14}}),
                rgb(0xe8476a));
        // A translucent dark strip over red and white alike makes the right side look turned from
        // the light.
        c.fill(Path::rect(s.x + 4, s.y - 120, 12, 130), rgb(0x7a1f38, 0.18));
    });
    c.fill(Path::ellipse(s.x, s.y - 106, 13, 4), rgb(0xe8476a)), c.fill(Path::ellipse(s.x, s.y - 106, 9, 2.6), rgb(0x7a1f38));
    const auto front = [&](double w, double h) {
        // The wall's width is shared out in fractions, with the awning over the two windows and
        // not over the door.
        door(c, w * 0.12, h, w * 0.22, 46, rgb(0xb2427f));
        window(c, w * 0.48, h - 46, 24, 24);
        window(c, w * 0.74, h - 46, 24, 24);
        awning(c, w * 0.42, h - 66, w * 0.55, 11, rgb(0xf078a0));
    };
    const auto gable = [&](double w, double h) {
        board(c, w / 2, -2, 46, "🧊", rgb(0xf6a9c6));
        c.emoji("🍭", w * 0.3, h - 26, 36);
        c.emoji("🍭", w * 0.72, h - 26, 36);
    };
    house(c, g, {0.7, 2.65, 0.75, 2.6, 84, 52, rgb(0xffd9e2), rgb(0xa65fb0), rgb(0xffffff), true, 0.1, House::Plaster, front, gable, 2});
    const Point p = g.at(0.25, 2.2), q = g.at(2.6, 0.35);
    barrel(c, p.x + 4, p.y, 30, 32, rgb(0xc47a3c));
    cropIcon(c, "🎋", q.x - 4, q.y - 20, 44);
}

void kitchen(Canvas& c, const Ground& g) {
    shadow(c, g, 0.95, 2.7, 0.95, 2.7);
    const Point flue = g.at(2.4, 2.0, 140);
    chimney(c, flue.x, flue.y - 6, 22, 60, rgb(0x9b8f87));
    const auto front = [&](double w, double h) {
        window(c, w * 0.1, h - 48, 34, 26, rgb(0xfff6e3));
        // The flowers come before their box, which then hides their lower ends.
        for (int k = 0; k < 4; ++k) flower(c, w * 0.1 + 4 + k * 9, h - 17, 10, k % 2 ? rgb(0xf2588a) : rgb(0xffffff));
        c.fill(Path::round(w * 0.1 - 3, h - 15, 40, 6, 2), WOOD);
        door(c, w * 0.6, h, w * 0.24, 46, rgb(0x4f8f45));
    };
    const auto gable = [&](double w, double h) {
        board(c, w / 2, -2, 46, "🍲");
        window(c, w * 0.36, h - 44, 28, 24);
    };
    // The house begins at 0.95, farther back than most makers, to leave room for the pot before
    // it.
    house(c, g, {0.95, 2.7, 0.95, 2.7, 76, 52, rgb(0xffd773), rgb(0x5f9f52), rgb(0xfff6e3), true, 0.1, House::Plaster, front, gable, 2});
    // The pot outside on its fire.
    const Point p = g.at(0.45, 2.15);
    c.fill(Path::ellipse(p.x + 4, p.y + 2, 32, 8), SHADE);
    // The fire comes before the stand and the pot, so the pot covers the tips of the flames.
    c.emoji("🔥", p.x, p.y - 7, 24);
    for (const double dx : {-16.0, 16.0}) c.stroke(Path::lines({{p.x + dx, p.y + 2}, {p.x + dx * 0.7, p.y - 16}}), rgb(0x4b4b52), 3);
    const Path pot =
        Path().move(p.x - 25, p.y - 38).quad(p.x - 28, p.y - 10, p.x, p.y - 10).quad(p.x + 28, p.y - 10, p.x + 25, p.y - 38).close();
    c.fill(pot, Paint::linear(rgb(0x7d828c), rgb(0x3d4048), {p.x - 26, 0}, {p.x + 26, 0}));
    c.fill(Path::ellipse(p.x, p.y - 38, 26, 7), rgb(0x5b5f68));
    c.fill(Path::ellipse(p.x, p.y - 37.5, 22, 5), rgb(0xe8663a));
    for (const double dx : {-9.0, 2.0, 11.0}) c.fill(Path::ellipse(p.x + dx, p.y - 38, 4, 2), rgb(0xf7b04a));
    const Point q = g.at(2.7, 0.3);
    barrel(c, q.x + 4, q.y, 28, 30, rgb(0xa8652b));
}

// A reel as high as a man, and the needle that leans on it.
void threadReel(Canvas& c, double cx, double bottom, double size, Color thread) {
    const double r = size * 0.36, h = size;
    // A disc is the same ellipse twice: the darker one, 0.09 of the size lower, is its edge. The
    // lower disc goes before the thread and the upper one after it, for it covers the thread's
    // straight upper end.
    const auto disc = [&](double y) {
        c.fill(Path::ellipse(cx, y + size * 0.09, r * 1.25, r * 0.42), darker(WOOD, 0.25));
        c.fill(Path::ellipse(cx, y, r * 1.25, r * 0.42), Paint::linear(lighter(WOOD_LIGHT, 0.2), WOOD, {cx - r, 0}, {cx + r, 0}));
    };
    c.fill(Path::ellipse(cx + 5, bottom, r * 1.6, r * 0.5), SHADE);
    disc(bottom - size * 0.12);
    const double top = bottom - h * 0.86, low = bottom - h * 0.16;
    const Path wound = Path().move(cx - r, top).line(cx - r, low).quad(cx, low + r * 0.62, cx + r, low).line(cx + r, top).close();
    c.fill(wound, Paint::linear(lighter(thread, 0.2), darker(thread, 0.25), {cx - r, 0}, {cx + r, 0}));
    c.clipped(wound, [&] {
        // The lines start a radius above the thread and end a radius below, because they sag in
        // the middle; without that the corners would stay bare. The clip removes what is too much.
        for (double y = top - r; y < low + r; y += size * 0.085)
            c.stroke(Path().move(cx - r, y).quad(cx, y + r * 0.62, cx + r, y - size * 0.02), darker(thread, 0.22), size * 0.022);
    });
    disc(top);
    c.fill(Path::ellipse(cx, top, r * 0.34, r * 0.12), rgb(0x5a3414));
    const Point eye{cx + r * 1.9, top - size * 0.12}, tip{cx + r * 1.15, bottom + size * 0.02};
    c.stroke(Path::lines({eye, tip}), rgb(0x6d7681), size * 0.075), c.stroke(Path::lines({eye, tip}), rgb(0xe3eaf0), size * 0.04);
    c.stroke(Path::ellipse(eye.x, eye.y - size * 0.05, size * 0.035, size * 0.08), rgb(0x8b95a0), size * 0.04);
    // The thread starts on the reel and ends in the middle of the needle's eye, whose ellipse has
    // the same centre.
    c.stroke(Path().move(cx + r * 0.9, low - size * 0.1).cubic(cx + r * 2.4, low + 2, cx + r * 2.6, top + 6, eye.x, eye.y - size * 0.05),
        darker(thread, 0.1), size * 0.03);
}

// A coat waits on its stand.
void dressForm(Canvas& c, double cx, double bottom, double size, Color cloth) {
    const double s = size / 60;
    const auto at = [&](double x, double y) { return Point{cx + x * s, bottom + y * s}; };
    c.fill(Path::ellipse(cx + 3, bottom, 15 * s, 4.5 * s), SHADE);
    c.stroke(Path::lines({at(0, -20), at(0, -3)}), WOOD_EDGE, 3.4 * s);
    // Three feet: the middle one comes towards the viewer and so ends lower, at 2, than the side
    // ones at -0.5.
    for (const double x : {-9.0, 0.0, 9.0}) c.stroke(Path::lines({at(0, -6), at(x, x == 0 ? 2 : -0.5)}), WOOD_EDGE, 3 * s);
    const Path coat = Path::blob({at(-5, -53), at(5, -53), at(13, -48), at(11, -34), at(15, -14), at(0, -11), at(-15, -14), at(-11, -34),
        at(-13, -48)});
    c.outlined(coat, Paint::linear(lighter(cloth, 0.2), darker(cloth, 0.16), at(-12, 0), at(14, 0)), darker(cloth, 0.42), 2.4 * s);
    c.clipped(coat, [&] { c.fill(Path::polygon({at(-16, -36), at(16, -36), at(16, -32), at(-16, -32)}), darker(cloth, 0.3)); });
    c.stroke(Path::lines({at(0, -50), at(0, -12)}), darker(cloth, 0.32), 1.4 * s);
    for (const double y : {-45.0, -27.0, -20.0}) c.fill(Path::circle(at(3.4, y).x, at(0, y).y, 1.6 * s), GOLD);
    c.fill(Path::ellipse(cx, at(0, -57).y, 4.4 * s, 5.4 * s), Paint::down(WOOD_LIGHT, WOOD, at(0, -62).y, at(0, -51).y));
}

void tailor(Canvas& c, const Ground& g) {
    shadow(c, g, 0.75, 2.65, 0.75, 2.6);
    const auto shop = [&](double w, double h) {
        board(c, w / 2, -6, 46, "🧵", rgb(0xd9f0ee));
        const double x = w * 0.1, y = h - 46;
        c.fill(Path::round(x - 3, y - 3, w * 0.44 + 6, 37, 3), rgb(0xfff6e3));
        c.fill(Path::rect(x, y, w * 0.44, 31), Paint::down(rgb(0x7a4a5c), rgb(0x55303f), y, y + 31));
        c.emoji("👗", x + w * 0.12, y + 16, 24);
        c.emoji("🧣", x + w * 0.32, y + 17, 22);
        door(c, w * 0.68, h, w * 0.2, 45, rgb(0x2f8f8a));
        awning(c, w * 0.05, y - 15, w * 0.54, 13, rgb(0x2fa39b));
    };
    const auto side = [&](double w, double h) {
        for (const double x : {0.16, 0.58}) window(c, w * x, h - 48, 26, 26);
    };
    // The roof is a quilt.
    const auto quilt = [&](double w, double h) {
        constexpr Color cloths[] = {rgb(0xd9566f), rgb(0xf6dfb4), rgb(0x3fa59c), rgb(0xf0ae45), rgb(0x8c78bf)};
        const int columns = 6, rows = 4;
        const double a = w / columns, b = h / rows;
        for (int k = 0; k < columns * rows; ++k) {
            const int row = k / columns, column = k % columns;
            // One column further adds 1 to the index and one row further adds 2, so patches that
            // share a side never have the same cloth. The lower rows are a little darker, from
            // 0.03 in the first to 0.135 in the last.
            const Color cloth = darker(cloths[(column + row * 2) % 5], 0.03 + row * 0.035);
            // Half a pixel more than the patch needs, so that no gap shows between neighbours.
            c.fill(Path::rect(column * a, row * b, a + 0.5, b + 0.5), cloth);
            if ((column + row * 2) % 5 == 1)
                for (const auto& [u, v] : std::initializer_list<Point>{{0.3, 0.34}, {0.7, 0.34}, {0.5, 0.7}})
                    c.fill(Path::circle((column + u) * a, (row + v) * b, 2), rgb(0xd9566f));
            if ((column + row * 2) % 5 == 3)
                for (const double u : {0.28, 0.5, 0.72}) c.fill(Path::rect((column + u) * a - 1, row * b, 2, b), rgb(0xfff0c8, 0.7));
        }
        // A faint dark line with light stitches on it, 3.6 long and 7 apart. The last one is cut
        // at the end of the seam by the minimum.
        const auto seam = [&](Point from, Point to, double length) {
            c.stroke(Path::lines({from, to}), rgb(0x5a2a2a, 0.35), 1.6);
            for (double t = 3; t < length; t += 7)
                c.stroke(Path::lines({between(from, to, t / length), between(from, to, std::min(1.0, (t + 3.6) / length))}),
                    rgb(0xfffaf0, 0.9), 1.5);
        };
        // The seams come after all patches; drawn together with them, they would be half covered
        // by the next patch.
        for (int k = 1; k < columns; ++k) seam({k * a, 0}, {k * a, h}, h);
        for (int k = 1; k < rows; ++k) seam({0, k * b}, {w, k * b}, w);
    };
    const Point flue = g.at(2.0, 2.15, 150);
    chimney(c, flue.x, flue.y - 4, 22, 56, rgb(0xa9707a));
    // The false puts the gable over the first wall here, where the sign hangs, and the last entry
    // lets the quilt paint the roof.
    house(c, g,
        {0.75, 2.65, 0.75, 2.6, 80, 54, rgb(0xe6e9f8), rgb(0xb5485f), rgb(0xffffff), false, 0.1, House::Plaster, shop, side, 2, quilt});
    const Point p = g.at(0.3, 2.15), q = g.at(2.75, 0.35);
    threadReel(c, p.x + 2, p.y + 2, 48, rgb(0xe0506e));
    dressForm(c, q.x + 2, q.y + 4, 56, rgb(0x4a78b8));
}

// A vat with a whole orange for its roof, and a straw in that.
void juicePress(Canvas& c, const Ground& g) {
    shadow(c, g, 0.55, 2.45, 0.55, 2.45);
    const Point m = g.at(1.5, 1.5);
    const double r = 82, h = 66, top = m.y - h;
    const Color wood = rgb(0xd99a55), peel = rgb(0xff9d1f);
    tower(c, m.x, m.y, r, h, wood, 1.04);
    // The joints of the staves are equal steps of a half circle, so they crowd towards the sides
    // as on a round vat. Joint 7 is in the middle, with x = 0, and lies lowest, 0.3125 * 82 = 25.6
    // below the sides. The upper ends are 1.04 as far out, like the tower.
    for (int k = 1; k < 14; ++k) {
        const double a = M_PI * k / 14, x = -std::cos(a), y = std::sin(a) * 0.3125 * r;
        c.stroke(Path::lines({{m.x + x * r, m.y + y}, {m.x + x * r * 1.04, top + y}}), darker(wood, 0.34), 1.5);
    }
    // The hoops follow the widening of the vat: at 0.8 of its height the radius is 82 * 1.032,
    // about 84.6. The thin light band on the dark one is its shine.
    for (const double t : {0.1, 0.8})
        band(c, m.x, m.y - h * t, r * (1 + 0.04 * t), rgb(0x5e656f), 6),
            band(c, m.x, m.y - h * t - 1.4, r * (1 + 0.04 * t), rgb(0x9aa3ad), 1.8);
    // The straw behind the leaf, the orange, its light and its pores.
    const double R = r * 1.12, high = 88;
    const auto straw = [&](double width, Color color) {
        c.stroke(Path::lines({{m.x + 22, top - high + 20}, {m.x + 36, top - high - 34}, {m.x + 66, top - high - 44}}), color, width);
    };
    // The wide green stroke leaves a border around the light one. The straw begins 20 below the
    // top of the orange, which is drawn later and hides that end.
    straw(15, rgb(0x2f7a5c)), straw(11.5, rgb(0xfffaf0));
    // The stripes are placed along the same two straight pieces as the straw, so a change of its
    // points has to be made here as well.
    for (double t = 0.06; t < 1; t += 0.24) {
        const Point p = between({m.x + 22, top - high + 20}, {m.x + 36, top - high - 34}, t);
        c.stroke(Path::lines({{p.x - 5.6, p.y + 2.6}, {p.x + 5.6, p.y - 2.6}}), rgb(0x3fae7a), 5);
    }
    for (const double t : {0.35, 0.8}) {
        const Point p = between({m.x + 36, top - high - 34}, {m.x + 66, top - high - 44}, t);
        c.stroke(Path::lines({{p.x - 2, p.y - 5.6}, {p.x + 2, p.y + 5.6}}), rgb(0x3fae7a), 5);
    }
    // The upper part is a dome, and the last two curves close it with the front of the round rim,
    // so that it sits on the vat without a gap.
    const Path orange = Path().move(m.x - R, top).cubic(m.x - R, top - high * 0.72, m.x - R * 0.6, top - high, m.x, top - high)
        .cubic(m.x + R * 0.6, top - high, m.x + R, top - high * 0.72, m.x + R, top)
        .quad(m.x + R * 0.92, top + R * 0.3, m.x, top + R * 0.3125).quad(m.x - R * 0.92, top + R * 0.3, m.x - R, top).close();
    c.fill(orange, Paint::radial(rgb(0xffc04d), rgb(0xe27a12), {m.x - R * 0.36, top - high * 0.62}, R * 1.6));
    c.clipped(orange, [&] {
        for (int k = 0; k < 70; ++k) {
            // A step of 2.399963 radians is the golden angle, and the square root gives all rings
            // the same density, so the pores neither line up nor crowd in the middle.
            const double a = k * 2.399963, far = std::sqrt((k + 0.5) / 70);
            c.fill(Path::ellipse(m.x + std::cos(a) * far * R, top - high * 0.36 + std::sin(a) * far * high * 0.68, 1.7, 1.3),
                rgb(0xc96a10, 0.7));
        }
        c.soft(m.x - R * 0.42, top - high * 0.66, 30, 17, rgb(0xffffff, 0.5), 0.8);
    });
    band(c, m.x, top, R, darker(peel, 0.36), 3);
    c.fill(Path::ellipse(m.x, top - high + 5, 11, 4), rgb(0x6f9a2c));
    // Both leaves start at the stalk and lie in front of the straw.
    leaf(c, m.x - 2, top - high + 5, 42, -72, rgb(0x4f9a3a)), leaf(c, m.x + 1, top - high + 5, 30, -28, rgb(0x6fb845));
    // Door, sign, and the tap over its bucket.
    c.fill(Path::round(m.x - 52, m.y - 30, 30, 48, 14), rgb(0xfff6e3));
    c.fill(Path::round(m.x - 48.5, m.y - 26, 23, 44, 11), rgb(0x4f8f45));
    c.fill(Path::circle(m.x - 31, m.y - 2, 2.2), GOLD);
    board(c, m.x + 14, m.y - 12, 46, "🧃", rgb(0xfff0b8));
    const Point p = g.at(0.35, 2.3), q = g.at(2.7, 0.35);
    barrel(c, p.x + 2, p.y, 34, 34, rgb(0xb9713a));
    // The last orange lies highest, at -44, on top of the other three.
    for (const auto& [dx, dy] : std::initializer_list<Point>{{-8, -36}, {9, -36}, {0, -33}, {1, -44}})
        c.emoji("🍊", p.x + 2 + dx, p.y + dy, 17);
    barrel(c, q.x, q.y, 30, 30, rgb(0xb9713a));
}

// A hanging flap with a straight upper edge and a round lower one, 0.6 as deep as it is wide. Side
// by side, such flaps make the fringe of an awning.
void spot(Canvas& c, double cx, double top, double w, Color color) {
    c.fill(Path().move(cx - w / 2, top).line(cx + w / 2, top).quad(cx + w * 0.4, top + w * 0.55, cx, top + w * 0.6)
        .quad(cx - w * 0.4, top + w * 0.55, cx - w / 2, top).close(), color);
}

}

namespace {

// Chooses the house by the type of its animal. A type without a case gets the pond, which has
// nothing to furnish.
void house(Canvas& c, const Ground& g, int animalType, bool furnished) {
    switch (animalType) {
    case 1: henHouse(c, g, furnished); break;
    case 2: cowShed(c, g, furnished); break;
    case 3: pigSty(c, g, furnished); break;
    case 4: sheepFold(c, g, furnished); break;
    default: duckPond(c, g);
    }
}

}

// With pen the ground, the far fences and the furnishing are added; without it the house stands
// alone on a transparent picture of the same size, so both can be placed alike.
Canvas habitat(int animalType, bool pen) {
    Canvas c(520, 268);
    const Ground g{260, 268};
    constexpr Color earths[] = {rgb(0xb7c163), rgb(0xb9bb5e), rgb(0x9fcb4d), rgb(0xbd9a63), rgb(0xa5d457), rgb(0xa3cf55)};
    // The first earth is for types outside 1 to 5, so the table is not read beyond its end.
    if (pen) penGround(c, g, earths[animalType >= 1 && animalType <= 5 ? animalType : 0]);
    house(c, g, animalType, pen);
    return c;
}

// As wide as habitat and measured from the middle of the lower edge too, so the two pictures fit
// when their lower edges are aligned. It needs just 116 of the height, as the near fences are low
// in the picture.
Canvas habitatFence() {
    Canvas c(520, 116);
    const Ground g{260, 116};
    fence(c, g.at(PEN, GAP), g.at(GAP, GAP), 6);
    fence(c, g.at(GAP, GAP), g.at(GAP, PEN), 6);
    return c;
}

namespace {

// By their numbers in makers.txt, from 1 on.
struct Maker { Color stones; void (*draw)(Canvas&, const Ground&); };
constexpr Maker MAKERS[] = {
    {rgb(0xe9d3a6), bakery}, {rgb(0xddc99a), feedMill}, {rgb(0xd9dfe0), dairy}, {rgb(0xf2d3d8), sugarMill}, {rgb(0xe3c79a), kitchen},
    {rgb(0xe2d6dc), tailor}, {rgb(0xf0dca0), juicePress}};
// Counts from 1 like the numbers of the makers, so the kitchen must stay fifth in the table.
constexpr int KITCHEN = 5;

}

bool isMakerDrawn(int number) { return number >= 1 && number <= static_cast<int>(std::size(MAKERS)); }

Canvas maker(int number, bool paved) {
    Canvas c(MAKER_WIDTH, MAKER_HEIGHT);
    const Ground g{MAKER_WIDTH / 2.0, MAKER_HEIGHT - 3.0};
    // A number without a picture borrows the kitchen's: with seven makers, 8 becomes 5 and reads
    // entry 4. A new maker added at the end is found without a change here.
    const Maker& look = MAKERS[(isMakerDrawn(number) ? number : KITCHEN) - 1];
    if (paved) yard(c, g, 3, look.stones);
    look.draw(c, g);
    return c;
}

// What a farm saves up for.

Canvas sailingBoat() {
    Canvas c(384, 250);
    const Ground g{192, 247};
    footing(c, g, 3);
    const Point p = g.at(1.5, 1.5);
    pool(c, p, 138, 42);
    // A landing stage, and the boat beside it.
    for (const double i : {1.2, 1.8}) {
        // The posts are drawn before the deck, which covers their upper ends.
        const Point post = g.at(i, 0.5);
        c.fill(Path::rect(post.x - 3, post.y - 12, 6, 20), WOOD_EDGE);
    }
    const Path deck = g.area(1.05, 2.5, 0.4, 0.82, 9);
    c.outlined(deck, WOOD_LIGHT, WOOD_EDGE, 3);
    // The lines between the planks stay 0.02 inside the deck, so they do not touch its outline.
    for (double i = 1.2; i < 2.45; i += 0.15) c.stroke(Path::lines({g.at(i, 0.42, 9), g.at(i, 0.8, 9)}), WOOD, 1.8);
    // The dark ellipse comes before the boat and the white waves after it, so the hull seems to
    // lie in the water.
    c.fill(Path::ellipse(p.x + 22, p.y + 6, 62, 11), rgb(0x1d567c, 0.45));
    c.standing("⛵", p.x + 20, p.y + 9, 136);
    for (const double dx : {-44.0, 62.0})
        c.stroke(
            Path().move(p.x + 20 + dx - 14, p.y + 7).quad(p.x + 20 + dx, p.y + 12, p.x + 20 + dx + 14, p.y + 7), rgb(0xffffff, 0.8), 2.4);
    return c;
}

Canvas hotAirBalloon() {
    Canvas c(256, 300);
    const Ground g{128, 297};
    footing(c, g, 2);
    const double x = 128, y = 98, r = 84, foot = 262;
    c.soft(x + 10, foot, 50, 13, SHADE, 0.2);
    for (const double side : {-1.0, 1.0}) {           // tied down
        const Point peg{x + side * 78, foot - 6};
        c.stroke(Path::lines({{x + side * 18, foot - 24}, peg}), rgb(0x9a7440), 2.4);
        c.stroke(Path::lines({{peg.x, peg.y - 5}, {peg.x + side * 2, peg.y + 4}}), WOOD_EDGE, 5);
    }
    // The ropes run from the rim of the basket to just above the mouth. Balloon and basket are
    // drawn later and hide both ends.
    for (const double dx : {-1.0, -0.35, 0.35, 1.0})
        c.stroke(Path::lines({{x + dx * 19, foot - 36}, {x + dx * 30, y + 82}}), rgb(0x7a5a34), 2.2);
    // All lines begin at the top and reach the mouth at share * 29 from the middle. A share of 1
    // is the right edge, 0 would be the straight middle and -1 is the left edge.
    const auto gore = [&](double share) {             // a line from the top to the mouth
        Path line;
        return line.move(x, y - r).cubic(x + share * r * 1.36, y - r, x + share * r * 1.36, y + r * 0.34, x + share * 29, y + r);
    };
    const Color cloths[] = {rgb(0xe5523c), rgb(0xffc53d), rgb(0x3fa9d8), rgb(0xfff6e3)};
    // These are the edges of the strips from right to left. Five of them show: 1 to 0.72, 0.72 to
    // 0.28, 0.28 to -0.28, and the same again on the other side. The last fill has no width and
    // adds just its line.
    const double shares[] = {1, 0.72, 0.28, -0.28, -0.72, -1};
    const Path whole = Path(gore(-1)).line(x + 29, y + r).cubic(x + r * 1.36, y + r * 0.34, x + r * 1.36, y - r, x, y - r).close();
    c.stroke(whole, rgb(0x7a3414), 4);
    c.clipped(whole, [&] {
        for (int k = 0; k < 6; ++k) {                 // the widest first; the next one covers all but its strip
            const double s = shares[k];
            c.fill(
                Path(gore(s)).line(x - 29, y + r).cubic(x - r * 1.36, y + r * 0.34, x - r * 1.36, y - r, x, y - r).close(), cloths[k % 3]);
            c.stroke(gore(s), rgb(0x7a3414, 0.35), 1.6);
        }
        c.stroke(Path().move(x - 100, y + 6).quad(x, y + 34, x + 100, y + 6), rgb(0xfff6e3, 0.9), 15);
        // Light and shadow lie over the coloured strips and the belt, so the whole balloon is
        // shaded as one round body.
        c.fill(whole, Paint::linear(rgb(0xffffff, 0.28), rgb(0x3a1206, 0.3), {x - r * 0.8, y - r * 0.6}, {x + r, y + r * 0.5}));
        c.soft(x - 34, y - 40, 26, 34, rgb(0xffffff, 0.5), 0.8);
    });
    c.fill(Path::ellipse(x, y + r, 29, 6), rgb(0x6a2a14));
    c.emoji("🔥", x, y + r + 12, 20);
    const Path basket =
        Path().move(x - 24, foot - 38).line(x - 20, foot - 2).quad(x, foot + 6, x + 20, foot - 2).line(x + 24, foot - 38).close();
    c.outlined(basket, Paint::linear(rgb(0xdfa45c), rgb(0x9c6330), {x - 22, 0}, {x + 24, 0}), rgb(0x6e421c), 2.6);
    c.clipped(basket, [&] {
        // Odd rows are shifted by 3.5, half of the step of 7, which makes the weave. The clip cuts
        // what runs over the edges.
        for (int row = 0; row < 5; ++row)
            for (int k = 0; k < 8; ++k)
                c.fill(Path::round(x - 27 + k * 7 + row % 2 * 3.5, foot - 34 + row * 7.5, 5, 4.4, 2), rgb(0x7d4f24, 0.45));
    });
    c.fill(Path::ellipse(x, foot - 38, 25, 6.4), rgb(0x6e421c)), c.fill(Path::ellipse(x, foot - 37, 20, 4), rgb(0x3d2410));
    return c;
}

Canvas castle() {
    Canvas c(512, 400);
    const Ground g{256, 397};
    const Color stone = rgb(0xe3dccb), roof = rgb(0x4a7fc0), trim = rgb(0xfff6e3);
    yard(c, g, 4, rgb(0xd8cfba));
    shadow(c, g, 0.6, 3.5, 0.6, 3.5);
    // i and j are the middle of its foot, r its radius, high the height of the wall and hat that
    // of the roof.
    const auto turret = [&](double i, double j, double r, double high, double hat) {
        const Point p = g.at(i, j);
        tower(c, p.x, p.y, r, high, stone);
        // The rows are 13 apart, so y is even and odd in turn, and the odd rows are shifted by
        // 0.16 of the radius. The stones are set 0.27 of the radius lower because the round front
        // bulges down.
        for (double y = 14; y < high - 8; y += 13)    // a stone here and there
            for (const double dx : {-0.62, -0.1, 0.5})
                c.fill(Path::round(p.x + (dx + (int(y) % 2 ? 0.16 : 0)) * r, p.y - y + r * 0.27, r * 0.26, 4.6, 1.6), rgb(0xa79c84, 0.5));
        c.fill(Path::round(p.x - r * 0.3 - 2, p.y - high * 0.72 - 2, r * 0.5 + 4, 24, 8), trim);
        c.fill(Path::round(p.x - r * 0.3, p.y - high * 0.72, r * 0.5, 20, 7), rgb(0x3f6f9c));
        band(c, p.x, p.y - high + 2, r + 2, darker(stone, 0.25), 7), band(c, p.x, p.y - high, r + 2, lighter(stone, 0.2), 3.4);
        // The roof is 1.22 times as wide as the tower and starts 2 above its top; the light and
        // dark bands below it look like a ledge.
        coneRoof(c, p.x, p.y - high - 2, r * 1.22, hat, roof);
        const double tip = p.y - high - hat;
        c.stroke(Path::lines({{p.x, tip + 4}, {p.x, tip - 20}}), rgb(0x8a6a2a), 3);
        c.outlined(
            Path().move(p.x + 1, tip - 20).quad(p.x + 12, tip - 24, p.x + 24, tip - 16).quad(p.x + 12, tip - 12, p.x + 1, tip - 8).close(),
            rgb(0xe5523c), rgb(0x9c2c1c), 1.8);
    };
    // A wall is a house with a roof of height 0. Its top is painted as a flat area, and the
    // merlons are set on the two near edges.
    const auto wall = [&](double i0, double i1, double j0, double j1, double high, const Face& left, const Face& right) {
        house(c, g, {i0, i1, j0, j1, high, 0, stone, stone, trim, true, 0, House::Bricks, left, right});
        c.fill(g.area(i0, i1, j0, j1, high), darker(stone, 0.12));
        // The top and foot of a merlon are slanted by 3.8 over a width of 12, the slope of the
        // wall under it. lit stands for the left side, which slopes down to the right and gets the
        // lighter stone; the other side is the mirror image.
        const auto merlon = [&](double i, double j, bool lit) {
            const Point p = g.at(i, j, high);
            c.fill(Path::polygon({{p.x - 6, p.y - 12 - (lit ? 1.9 : -1.9)}, {p.x + 6, p.y - 12 + (lit ? 1.9 : -1.9)},
                       {p.x + 6, p.y + (lit ? 1.9 : -1.9)}, {p.x - 6, p.y - (lit ? 1.9 : -1.9)}}),
                lit ? lighter(stone, 0.12) : darker(stone, 0.2));
        };
        for (double i = i1 - 0.15; i > i0; i -= 0.3) merlon(i, j0, true);
        for (double j = j0 + 0.15; j < j1; j += 0.3) merlon(i0, j, false);
    };
    // The castle goes from back to front: three towers, the hall, the two near walls, and at last
    // the tower at the near corner.
    turret(3.3, 3.3, 34, 176, 66);
    turret(3.35, 0.85, 30, 112, 52);
    turret(0.85, 3.35, 30, 112, 52);
    // The hall, higher than the walls before it.
    house(c, g, {1.5, 3.2, 1.5, 3.2, 122, 52, lighter(stone, 0.15), roof, trim, true, 0.08, House::Bricks,
                 [&](double w, double h) { for (const double x : {0.14, 0.42, 0.7}) window(c, w * x, h - 112, 16, 24); }});
    wall(0.85, 3.35, 0.85, 1.25, 66, [&](double w, double h) {
            for (const double x : {0.2, 0.7}) c.fill(Path::round(w * x, h - 46, 8, 22, 4), rgb(0x54483a));
        }, {});
    wall(0.85, 1.25, 0.85, 3.35, 66, {}, [&](double w, double h) {
            const double x = w * 0.5 - 24;
            // The opening of the gate, wider by out on both sides, so one shape serves for the
            // frame with 5 and for the door with 0.
            const auto arch = [&](double out) {
                return Path()
                    .move(x - out, h)
                    .line(x - out, h - 30)
                    .cubic(x - out, h - 58 - out, x + 48 + out, h - 58 - out, x + 48 + out, h - 30)
                    .line(x + 48 + out, h)
                    .close();
            };
            c.fill(arch(5), darker(trim, 0.1)), c.fill(arch(0), rgb(0x6a3f1c));
            for (double k = 8; k < 48; k += 8) c.fill(Path::rect(x + k, h - 40, 1.4, 40), rgb(0x3f240e));
            c.fill(Path::circle(x + 38, h - 20, 3), GOLD);
        });
    // Last, for it stands nearest and hides the seam where the two walls meet.
    turret(0.85, 0.85, 32, 100, 54);
    return c;
}

Canvas juiceDrop() {
    Canvas c(16, 16);
    c.outlined(Path::circle(8, 8, 5.6), Paint::radial(rgb(0xffd774), rgb(0xf59a22), {6, 6}, 9), rgb(0xc9680c), 2);
    return c;
}

Canvas windmillSails() {
    Canvas c(172, 172);
    // The hub is the middle of the square picture, so it can be turned about that point. The
    // farthest corner of a cloth, at 22 and -82, is about 85 from the hub and just fits into the
    // 86 there are.
    for (int k = 0; k < 4; ++k)
        c.in(Matrix::move(86, 86) * Matrix::turn(k * 90 + 20), [&] {
            c.stroke(Path::lines({{0, 0}, {0, -82}}), WOOD_EDGE, 5);
            const Path cloth = Path::polygon({{2, -20}, {22, -24}, {22, -82}, {2, -80}});
            c.fill(cloth, rgb(0xfff8e8));
            c.stroke(cloth, WOOD, 2.4);
            for (double y = -34; y > -80; y -= 12) c.stroke(Path::lines({{2, y}, {22, y - 1}}), rgb(0xc9a368), 1.6);
            c.stroke(Path::lines({{12, -22}, {12, -81}}), rgb(0xc9a368), 1.6);
        });
    c.fill(Path::circle(86, 86, 9), WOOD_EDGE);
    c.fill(Path::circle(85, 85, 6.5), GOLD);
    return c;
}

Canvas buildingSite() {
    Canvas c(MAKER_WIDTH, MAKER_HEIGHT);
    const Ground g{MAKER_WIDTH / 2.0, MAKER_HEIGHT - 3.0};
    yard(c, g, 3, rgb(0xd9b884));
    shadow(c, g, 0.7, 2.65, 0.75, 2.6);
    const auto boards = [&](double w, double h) {
        // The last post would start at w and stick out, so it is held back at w - 6. The posts
        // rise 14 above the boards.
        for (double x = 0; x <= w; x += w / 4) c.fill(Path::rect(std::min(x, w - 6), -14, 6, h + 14), rgb(0x9c6a35));
        for (const double y : {0.0, h * 0.36, h * 0.72}) {
            c.fill(Path::rect(-4, y, w + 8, 6), rgb(0xd49a55));
            c.fill(Path::rect(-4, y + 6, w + 8, 2), rgb(0x5a3414, 0.4));
        }
        c.stroke(Path::lines({{3, h * 0.72}, {w / 4, h * 0.4}}).add(Path::lines({{w * 0.52, h * 0.36}, {w * 0.74, 4}})), rgb(0xb77c3e), 4);
    };
    const auto sign = [&](double w, double h) {
        // The wall with the sign is boarded like the other one, and the sign is put on top.
        boards(w, h);
        c.fill(Path::round(w * 0.2, h * 0.3, w * 0.6, 44, 6), WOOD_EDGE);
        c.fill(Path::round(w * 0.2 + 2, h * 0.3 + 2, w * 0.6 - 4, 40, 5), rgb(0xffcf3e));
        c.emoji("🚧", w * 0.37, h * 0.3 + 22, 30);
        c.emoji("🔨", w * 0.63, h * 0.3 + 22, 28);
    };
    house(c, g, {0.7, 2.65, 0.75, 2.6, 104, 0, rgb(0xe8cf9f), rgb(0xc9a368), rgb(0xfff6e3), true, 0.1, House::Bricks, sign, boards, 2});
    // The walls are 104 high and start at 2, so this flat cover lies at 106 and must move with
    // them.
    c.fill(g.area(0.7, 2.65, 0.75, 2.6, 106), rgb(0xb98d56));
    c.stroke(g.area(0.7, 2.65, 0.75, 2.6, 106), rgb(0xd49a55), 6);
    const Point p = g.at(0.35, 2.2), q = g.at(2.5, 0.45), r = g.at(0.25, 1.2);
    // The middle brick of the pile is 12 higher than the other two.
    for (int k = 0; k < 3; ++k) c.emoji("🧱", p.x - 8 + k * 14, p.y - 10 - (k == 1 ? 12 : 0), 24);
    c.emoji("🪵", q.x, q.y - 12, 38);
    c.standing("🪣", r.x, r.y, 26);
    return c;
}

// The looks change at the levels 3, 6 and 10, the same at which looksNewFrom in World.h says the
// barn looks new; the two have to agree. Between them the barn still grows a little.
Canvas barn(int level, bool paved) {
    Canvas c(524, 360);
    const Ground g{262, 357};
    if (paved) yard(c, g, 4, rgb(0xdfc795));
    shadow(c, g, 0.7, 3.6, 0.8, 3.5);
    const Color red = level >= 10 ? rgb(0xb3262f) : level >= 6 ? rgb(0xc93a34) : level >= 3 ? rgb(0xd2493a) : rgb(0xc9603f);
    const Color trim = level >= 10 ? rgb(0xffe9a0) : rgb(0xfff6e3), roof = level >= 10  ? rgb(0x5b5f7a)
                                                                           : level >= 6 ? rgb(0x6a5a66)
                                                                           : level >= 3 ? rgb(0x7c6355)
                                                                                        : rgb(0x9b7350);
    // Level 1 gives walls of 79.2 and a roof of 75, level 10 gives 90 and 84.
    const double wall = 78 + level * 1.2, high = 74 + level;
    if (level >= 6) {  // a lantern on the ridge
        // The height of the ridge less 6. The lantern is drawn before the house, so the roof hides
        // its foot.
        const Point p = g.at(2.3, 2.2, wall + high - 6);
        tower(c, p.x, p.y + 6, 20, 26, rgb(0xfff6e3));
        coneRoof(c, p.x, p.y - 18, 26, 26, roof);
        if (level >= 10) c.fill(Path::circle(p.x, p.y - 46, 5), GOLD);
    }
    const auto front = [&](double w, double h) {
        door(c, w * 0.25, h, w * 0.5, 64, darker(red, 0.2), true);
        c.stroke(Path::lines({{w / 2, h}, {w / 2, h - 62}}), trim, 3);
        // Negative heights lie above the wall, in the gable, which is over this front because the
        // house is described with false. The opening stands on the upper edge of the wall, and the
        // hay lies on its sill.
        c.fill(Path::round(w / 2 - 19, -34, 38, 34, 4), trim);
        c.fill(Path::round(w / 2 - 15, -30, 30, 30, 2), rgb(0x4a2412));
        hay(c, w / 2, 0, 30);
        if (level >= 3) {
            window(c, w * 0.06, h - 52, 22, 24, trim);
            window(c, w * 0.82, h - 52, 22, 24, trim);
        }
    };
    const auto side = [&](double w, double h) {
        for (int k = 0; k < 3; ++k) window(c, w * (0.14 + 0.29 * k), h - 56, 28, 28, trim);
    };
    house(c, g, {0.7, 3.6, 0.8, 3.5, wall, high, red, roof, trim, false, 0.1, House::Planks, front, side, 2});
    if (level >= 3) {
        const Point p = g.at(0.3, 2.7), q = g.at(0.25, 3.25);
        // The bale at 3.25 is farther away than the one at 2.7 and goes first.
        hay(c, q.x, q.y, 44);
        hay(c, p.x, p.y + 2, 44);
    }
    const Point b = g.at(3.3, 0.35), d = g.at(2.75, 0.3);
    barrel(c, b.x, b.y, 28, 32, rgb(0xa8652b));
    if (level >= 6) sack(c, d.x, d.y, 32, rgb(0xe8d5ac), "🥔");
    return c;
}

// Grows and changes its colours at the same levels as the barn. Here level makes it both wider and
// higher.
Canvas silo(int level, bool paved) {
    Canvas c(MAKER_WIDTH, 336);
    const Ground g{MAKER_WIDTH / 2.0, 333};
    if (paved) yard(c, g, 3, rgb(0xdfc795));
    const Point m = g.at(1.5, 1.5);
    // From radius 63.5 and height 133 at level 1 to 77 and 178 at level 10. Dome, hoops, sign and
    // ladder are measured from these and move along.
    const double r = 62 + level * 1.5, h = 128 + level * 5;
    // The silo is round, so it gets an ellipse of its own for a shadow, shifted to the right, away
    // from the light.
    c.fill(Path::ellipse(m.x + 22, m.y + 3, r + 18, r * 0.36 + 5), SHADE);
    const Color wall = level >= 10 ? rgb(0xf4e3b0) : level >= 6 ? rgb(0xe7eef2) : level >= 3 ? rgb(0xdfe6e8) : rgb(0xe9cfa0);
    const Color roof = level >= 10 ? rgb(0xe0a020) : level >= 6 ? rgb(0xcf4636) : level >= 3 ? rgb(0x4f93bd) : rgb(0xb0683a);
    tower(c, m.x, m.y, r, h, wall);
    for (double y = 24; y < h; y += 26) band(c, m.x, m.y - y, r, darker(wall, 0.25), 3);
    // A dome with ribs, and the hatch.
    const double top = m.y - h;
    // The rim hangs 5 over the wall on both sides. The upper curve reaches three quarters of the
    // height of its control points, 0.75 * 0.95 = 0.71 of the radius, so the knob and the ribs at
    // 0.72 meet its top.
    const Path dome = Path()
                          .move(m.x - r - 5, top)
                          .quad(m.x - r * 0.95, top + r * 0.32, m.x, top + r * 0.33)
                          .quad(m.x + r * 0.95, top + r * 0.32, m.x + r + 5, top)
                          .cubic(m.x + r * 0.9, top - r * 0.95, m.x - r * 0.9, top - r * 0.95, m.x - r - 5, top)
                          .close();
    c.fill(dome, Paint::linear(lighter(roof, 0.3), darker(roof, 0.28), {m.x - r * 0.7, 0}, {m.x + r, 0}));
    c.clipped(dome, [&] {
        for (const double k : {-0.62, -0.1, 0.45})
            c.stroke(Path().move(m.x + r * k * 1.15, top + r * 0.33).quad(m.x + r * k * 1.1, top - r * 0.4, m.x, top - r * 0.72),
                darker(roof, 0.22), 2);
    });
    c.fill(Path::circle(m.x, top - r * 0.72, 6), level >= 3 ? GOLD : rgb(0x8a5a2c));
    c.fill(Path::round(m.x - 23, m.y - 30, 36, 48, 17), rgb(0xfff6e3));
    c.fill(Path::round(m.x - 19, m.y - 26, 28, 45, 13), WOOD);
    c.fill(Path::circle(m.x + 3, m.y - 3, 2.2), GOLD);
    board(c, m.x - 6, m.y - h * 0.62, 48, "🌾");
    // The ladder stands to the right of the middle, clear of the door and the sign.
    const double ladder = m.x + r * 0.62;
    for (const double dx : {0.0, 11.0}) c.stroke(Path::lines({{ladder + dx, m.y + r * 0.18}, {ladder + dx, top + 10}}), rgb(0x6b6f78), 2.4);
    for (double y = m.y + 4; y > top + 12; y -= 10) c.stroke(Path::lines({{ladder, y}, {ladder + 11, y}}), rgb(0x6b6f78), 2);
    const Point p = g.at(0.3, 2.2), q = g.at(2.6, 0.4);
    if (level >= 3) sack(c, p.x, p.y, 30, rgb(0xe8d5ac), "🌽");
    if (level >= 6) sack(c, p.x - 24, p.y + 8, 30, rgb(0xe8d5ac), "🥕");
    bush(c, q.x, q.y, 26, rgb(0x6db33f));
    return c;
}

Canvas circusTent() {
    Canvas c(256, 246);
    // top is the tip of the roof: 200 - 58 - 76 = 66. The eaves reach 95 against a wall of 84, so
    // the roof hangs over by 11.
    const double x = 128, ground = 200, r = 84, wall = 58, eaves = 95, top = ground - wall - 76, flat = 0.3125;
    const Color red = rgb(0xe0483c), white = rgb(0xfff8ec);
    const Ground g{x, 243};
    footing(c, g, 2);
    for (const double in : {0.0, 0.08}) c.fill(plot(g, in, 2 - in, in, 2 - in, 0.7, 0.03), rgb(0xb89a58, 0.4));
    c.fill(plot(g, 0.14, 1.86, 0.14, 1.86, 0.7, 0.03), rgb(0xe6cb98));
    c.soft(x + 18, ground + 8, 102, 33, SHADE, 0.15);
    const int stripes = 12;
    // A point on the front half of a circle: k = 0 is the left end, 12 the right end and 6 the
    // nearest point, 84 * 0.3125 = 26 lower for the wall. Fractions of k are allowed and are used
    // for the entrance.
    const auto on = [&](double k, double radius, double y) {
        const double a = k * M_PI / stripes;
        return Point{x - std::cos(a) * radius, y + std::sin(a) * radius * flat};
    };
    // The light comes from the upper left, so the panels darken towards the right.
    const auto lit = [&](int k) { return darker(k % 2 ? white : red, 0.02 + 0.3 * std::pow(double(k) / stripes, 1.5)); };
    for (int k = 0; k < stripes; ++k)
        c.fill(Path::polygon({on(k, r, ground), on(k + 1, r, ground), on(k + 1, r, ground - wall), on(k, r, ground - wall)}), lit(k));
    // The entrance takes its corners from the same circle, so it follows the curve of the wall
    // instead of lying flat on it.
    c.fill(Path::polygon({on(3, r, ground), on(5.6, r, ground), on(4.3, r, ground - 50)}), rgb(0x4a2030));
    for (const double k : {3.0, 5.6}) c.stroke(Path::lines({on(k, r, ground), on(4.3, r, ground - 50)}), GOLD, 3.4);
    // The roof uses the colour of k + 1, so a red strip stands over a white panel and the other
    // way round. A strip's edges are drawn 9 below the straight line at their control point, which
    // makes the cloth sag.
    for (int k = 0; k < stripes; ++k) {
        const Point a = on(k, eaves, ground - wall), b = on(k + 1, eaves, ground - wall), middle = on(k + 0.5, eaves, ground - wall);
        // The flap is drawn before its roof strip and shows below the eaves, darker as it is in
        // the shade.
        c.fill(Path().move(a.x, a.y).quad(middle.x, middle.y + 22, b.x, b.y).close(), darker(lit(k + 1), 0.16));
        c.fill(Path()
                   .move(a.x, a.y)
                   .quad((a.x + x) / 2, (a.y + top) / 2 + 9, x, top)
                   .quad((b.x + x) / 2, (b.y + top) / 2 + 9, b.x, b.y)
                   .close(),
            lit(k + 1));
    }
    Path rim;
    // The control points lie 1.32 times as deep as the circle's front. A curve like this reaches
    // three quarters of that, 0.99, so the golden rim runs along the ends of the strips.
    rim.move(x - eaves, ground - wall)
        .cubic(x - eaves * 0.95, ground - wall + eaves * flat * 1.32, x + eaves * 0.95, ground - wall + eaves * flat * 1.32, x + eaves,
            ground - wall);
    c.stroke(rim, GOLD, 4);
    c.stroke(Path::lines({{x, top + 3}, {x, top - 34}}), WOOD_EDGE, 4);
    c.fill(Path().move(x + 1, top - 34).quad(x + 16, top - 40, x + 34, top - 26).quad(x + 16, top - 20, x + 1, top - 14).close(),
        rgb(0x7a5bc0));
    c.fill(Path::circle(x, top - 35, 4), GOLD);
    c.fill(Path::star(x - 34, ground - wall - 22, 13, 6, 5), rgb(0xffe27a));
    return c;
}

Canvas shopStand(bool badge) {
    // The badge is a small picture of its own, made without the stand: two stars, the larger one
    // as a border, and a coin.
    if (badge) {  // hangs over the stand while something was sold
        Canvas sign(64, 64);
        sign.fill(Path::star(32, 32, 30, 24, 12), rgb(0xb0370f));
        sign.fill(Path::star(32, 32, 27, 21.5, 12), rgb(0xffcf3e));
        coin(sign, 32, 32, 16);
        return sign;
    }
    Canvas c(MAKER_WIDTH, 250);
    const Ground g{MAKER_WIDTH / 2.0, 247};
    yard(c, g, 3, rgb(0xe9d3a6));
    shadow(c, g, 0.6, 2.5, 0.6, 2.5);
    const auto post = [&](double i, double j, double h) {
        const Point p = g.at(i, j);
        c.fill(Path::rect(p.x - 4, p.y - h, 8, h), WOOD_EDGE);
        c.fill(Path::rect(p.x - 4, p.y - h, 4.5, h), WOOD_LIGHT);
    };
    // Three of the posts stand behind the counter's goods or at its far end and go first; the near
    // one follows after the goods. The far posts are 130 high and the near ones 98, as the roof
    // slopes from 134 down to 96.
    post(2.45, 2.45, 130), post(0.65, 2.45, 130), post(2.45, 0.65, 98);
    const auto front = [&](double w, double h) {
        for (double x = 6; x < w - 10; x += w / 3.1) c.fill(Path::round(x, 8, w / 3.6, h - 16, 4), rgb(0xd49a55));
    };
    house(c, g, {0.7, 2.4, 0.7, 1.7, 36, 0, rgb(0xb87338), rgb(0xb87338), rgb(0xfff6e3), true, 0, House::Planks, front, {}, 2});
    c.fill(g.area(0.62, 2.48, 0.62, 1.78, 38), rgb(0xe5b271));
    // The front edge of the counter top, a strip from 38 down to 33 around the near corner. It has
    // to match the area filled just before.
    c.fill(Path::polygon({g.at(2.48, 0.62, 38), g.at(0.62, 0.62, 38), g.at(0.62, 1.78, 38), g.at(0.62, 1.78, 33), g.at(0.62, 0.62, 33),
               g.at(2.48, 0.62, 33)}),
        WOOD_EDGE);
    const std::array goods{"🍎", "🥕", "🥚", "🍞", "🌽", "🥛", "🍓", "🧀"};
    // Both loops run backwards, from the far row and the far end to the near ones, so a nearer
    // thing overlaps the one behind it. Row 1 shows the goods 4 to 7, row 0 the goods 0 to 3.
    for (int row = 1; row >= 0; --row)
        for (int k = 3; k >= 0; --k) {
            const Point p = g.at(0.95 + k * 0.42, 0.9 + row * 0.5, 40);
            c.standing(goods[std::size_t(row * 4 + k)], p.x, p.y + 3, 27);
        }
    post(0.65, 0.65, 98);
    // The striped roof, falling towards the customer on the left.
    const Point a = g.at(2.6, 0.42, 96), b = g.at(0.45, 0.42, 96), d = g.at(0.45, 2.6, 134), e = g.at(2.6, 2.6, 134);
    const int stripes = 10;
    for (int k = 0; k < stripes; ++k) {
        const double t = double(k) / stripes, u = double(k + 1) / stripes;
        const Color color = k % 2 ? rgb(0xfffaf0) : rgb(0x3fa36b);
        const Point p = between(a, b, t), q = between(a, b, u);
        c.fill(Path::polygon({p, q, between(e, d, u), between(e, d, t)}), Paint::linear(color, darker(color, 0.1), e, a));
        // The matrix lets a level line fall by 0.3125 for each pixel to the right, which is the
        // slope of the roof's lower edge. The strip and its round flap can then be drawn as if the
        // edge were level; the extra 0.4 closes the gap to the next stripe.
        c.in(Matrix{1, 0.3125, 0, 1, p.x, p.y}, [&] { c.fill(Path::rect(0, 0, q.x - p.x + 0.4, 9), darker(color, 0.1)),
            spot(c, (q.x - p.x) / 2, 9, q.x - p.x, darker(color, 0.1)); });
    }
    return c;
}

// Type 11 has the cat's house and 13 the stable; other types get the dog's. Without pen the lawn,
// the fence and the toy are left out, but the picture keeps its size and the house its place.
Canvas petHouse(int animalType, bool pen) {
    Canvas c(MAKER_WIDTH, 236);
    const Ground g{MAKER_WIDTH / 2.0, 233};
    const bool stable = animalType == 13, cat = animalType == 11;
    footing(c, g, 3);
    if (pen) {
        const Color lawn = cat ? rgb(0xa8d65c) : stable ? rgb(0xd2b676) : rgb(0x9fcb4d);
        for (const double in : {0.04, 0.1})
            c.fill(plot(g, in, 3 - in, in, 3 - in, 0.4, 0.03), Color{lawn.r * 0.8f, lawn.g * 0.86f, lawn.b * 0.6f, 0.35f});
        c.fill(plot(g, 0.15, 2.85, 0.15, 2.85, 0.4, 0.03), lawn);
        // Only the two far sides are fenced, so nothing stands between the viewer and the pet.
        fence(c, g.at(2.85, 0.15), g.at(2.85, 2.85), 4, 18);
        fence(c, g.at(2.85, 2.85), g.at(0.15, 2.85), 4, 18);
    }
    // The stable begins nearer to the front and ends at the same 2.6, so it is 1.5 deep against
    // 1.15 for the others.
    const double from = stable ? 1.1 : 1.45;
    shadow(c, g, from, 2.6, from, 2.6);
    const Color wall = cat      ? rgb(0xf7c8dc)
                       : stable ? rgb(0xc98a4f)
                                : rgb(0xbfe0f4),
                roof = cat      ? rgb(0x9b6bc0)
                       : stable ? rgb(0x8d4a35)
                                : rgb(0xd5583c);
    const auto front = [&](double w, double h) {
        const double wide = stable ? 46 : 32, high = stable ? 46 : 34;
        // The corner radius is half the door's width, so its upper end is a half circle. The light
        // shape around it is 4 larger and makes the frame.
        c.fill(Path::round(w / 2 - wide / 2 - 4, h - high - 4, wide + 8, high + 4, wide / 2), rgb(0xfff6e3));
        c.fill(Path::round(w / 2 - wide / 2, h - high, wide, high + 3, wide / 2), rgb(0x45271a));
        board(c, w / 2, -8, stable ? 36 : 30, cat ? "🐱" : stable ? "🐴" : "🐶");
    };
    const auto side = [&](double w, double h) { window(c, w * 0.36, h - 34, w * 0.28, 18); };
    house(c, g,
        {from, 2.6, from, 2.6, stable ? 62.0 : 46.0, stable ? 50.0 : 40.0, wall, roof, rgb(0xfff6e3), false, 0.1, House::Planks, front,
            side});
    if (!pen) return c;
    const Point toy = g.at(1.7, 0.6);
    if (stable) hay(c, toy.x, toy.y, 40);
    else c.emoji(cat ? "🧶" : "🥎", toy.x, toy.y - 8, 22);
    return c;
}

}
