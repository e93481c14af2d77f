/*
 * Paints a carousel and its separate parts, with horses modelled as balls in space instead of flat
 * outlines. For a heading, horse() takes the limbs from body(), sorts them by depth through Turned
 * and paints them far to near as rows of circles. Floor, post and roof share one set of
 * coordinates, those of the whole 384 x 300 picture; piece() cuts the post and the roof out of it,
 * so each must be laid back at the corner it was cut at. carousel() stacks the parts in that order
 * of depth, since later ones simply cover earlier ones.
 */
#include "Carousel.h"

#include <algorithm>
#include <cmath>

namespace art {
using namespace look;

namespace {

constexpr int WIDTH = 76, HEIGHT = 74, SADDLE = 40, POLE_HEIGHT = 130;

// From the middle of the horse: forwards, to its left, up.
struct Spot { double ahead, left, up; };
// The radius is in picture units and is not turned, as a ball looks the same from each side.
struct Ball { Spot at; double r; };
// Balls in a row, and all that lies between them.
struct Limb { std::vector<Ball> balls; Color color; bool saddled = false; };

// Turns a spot about the upright axis, then looks down on it at a slant. At heading 0 a spot 10
// ahead lands at x = 10, y = 0; at 90 it lands at x = 0, y = 3.125, lower and so nearer. FLAT and
// HIGH are sine and cosine of one slant (their squares add up to about 1), so depth() runs along
// the line of sight; change them together.
class Turned {
public:
    explicit Turned(double heading) : cos_(std::cos(heading * M_PI / 180)), sin_(std::sin(heading * M_PI / 180)) {}
    Point at(const Spot& s) const { return {s.ahead * cos_ + s.left * sin_, near(s) * FLAT - s.up * HIGH}; }
    double depth(const Spot& s) const { return near(s) * HIGH + s.up * FLAT; }     // larger is nearer

private:
    static constexpr double FLAT = 0.3125, HIGH = 0.95;                            // of tiles of 128 x 40
    double near(const Spot& s) const { return s.ahead * sin_ - s.left * cos_; }
    double cos_, sin_;
};

std::vector<Limb> body() {
    const Color coat = rgb(0xfbf7ff), hoof = rgb(0x8a7f98), hair = rgb(0x9a5fc4), leather = rgb(0xe5486f);
    // Order matters little here, as horse() sorts the limbs, but those of equal depth keep it.
    // Only the trunk is marked as saddled, so the blanket is painted once.
    std::vector<Limb> limbs{
        {{{{-11, 0, 0}, 9.4}, {{0, 0, -0.6}, 8.6}, {{11, 0, 1}, 9}}, coat, true},
        {{{{13, 0, 5}, 7.4}, {{20, 0, 17}, 5.2}}, coat},
        {{{{20.5, 0, 18.5}, 5.4}, {{27, 0, 15.5}, 4.4}, {{32, 0, 11.5}, 3.6}}, coat},
        {{{{19.5, 0, 24}, 3.2}, {{13.5, 0, 19.5}, 4.2}, {{8.5, 0, 12.5}, 3.6}}, hair},
        {{{{24, 0, 23}, 2.4}, {{27, 0, 20}, 1.6}}, hair},
        {{{{-19, 0, 5}, 3}, {{-26, 0, 3}, 4.2}, {{-29.5, 0, -6}, 3.6}, {{-28, 0, -14}, 1.4}}, hair},
        {{{{-5.5, 0, 12}, 2.6}, {{0, 0, 10}, 3.2}, {{5.5, 0, 11.5}, 2.2}}, leather}};
    // Side 1 is the horse's left. The legs differ from side to side, which gives the gallop.
    for (const double side : {-1.0, 1.0}) {
        const double s = side * 5;
        const auto leg = [&](Ball hip, Ball knee, Ball foot, Spot tip) {
            limbs.push_back({{hip, knee, foot}, coat}), limbs.push_back({{{foot.at, foot.r + 0.2}, {tip, foot.r + 0.3}}, hoof});
        };
        if (side > 0) {
            leg({{11, s, -5}, 4.2}, {{20, s, -8}, 3.1}, {{19, s, -16}, 2.4}, {18, s, -19});
            leg({{-11, s, -4}, 5}, {{-14, s, -13}, 3.2}, {{-21, s, -17}, 2.4}, {-24, s, -18});
        } else {
            leg({{11, s, -5}, 4.2}, {{17, s, -12}, 3}, {{24, s, -15}, 2.4}, {27, s, -16});
            leg({{-11, s, -4}, 5}, {{-18, s, -11}, 3.2}, {{-17, s, -18}, 2.4}, {-18.5, s, -21});
        }
        limbs.push_back({{{{19.5, side * 2.8, 24}, 1.9}, {{20.5, side * 3.2, 28}, 0.7}}, coat});
    }
    return limbs;
}

// Paints nine circles from each ball to the next, with place and radius blended evenly; a limb of
// a single ball would paint nothing. With an outline above 0 it paints just the widened dark
// shape, otherwise just the body.
void drawLimb(Canvas& c, const Turned& turned, const Limb& limb, double outline) {
    constexpr int STEPS = 8;
    const auto balls = [&](const auto& draw) {
        for (std::size_t k = 1; k < limb.balls.size(); ++k)
            for (int step = 0; step <= STEPS; ++step) {
                const auto& [a, ra] = limb.balls[k - 1];
                const auto& [b, rb] = limb.balls[k];
                const double t = double(step) / STEPS;
                draw(turned.at({a.ahead + (b.ahead - a.ahead) * t, a.left + (b.left - a.left) * t, a.up + (b.up - a.up) * t}),
                    ra + (rb - ra) * t);
            }
    };
    if (outline > 0) return balls([&](Point p, double r) { c.fill(Path::circle(p.x, p.y, r + outline), rgb(0x6a5a80)); });
    // The shade of the whole limb goes down before its light; ball by ball, the shade of one would
    // cover the light of the one before.
    balls([&](Point p, double r) { c.fill(Path::circle(p.x, p.y, r), mix(limb.color, rgb(0x6f5f9c), 0.32)); });
    balls([&](Point p, double r) { c.fill(Path::circle(p.x - r * 0.1, p.y - r * 0.16, r * 0.84), limb.color); });
}

// A cloth around the back, stitch by stitch: only those on this side of the horse show.
void blanket(Canvas& c, const Turned& turned) {
    // R is half a unit more than the trunk's middle ball, whose centre is also 0.6 low, so the
    // cloth lies just outside the coat there.
    constexpr double R = 9.1, LONG = 6.5, WIDE = 100;
    for (double ahead = -LONG; ahead <= LONG; ahead += 0.8)
        for (double turn = -WIDE; turn <= WIDE; turn += 5) {
            const double a = turn * M_PI / 180;
            // The direction outwards from the back serves as a test of which way a stitch faces.
            // At heading 0 the stitches from -100 to 15 degrees stay, and those from 20 on are
            // turned away.
            if (turned.depth({0, std::sin(a), std::cos(a)}) < 0) continue;
            const Point p = turned.at({ahead, R * std::sin(a), R * std::cos(a) - 0.6});
            const bool hem = std::abs(ahead) > LONG - 1.5 || std::abs(turn) > WIDE - 12;
            c.fill(Path::circle(p.x, p.y, 1.1), darker(hem ? GOLD : rgb(0x3fb0e0), 0.16 * std::abs(turn) / WIDE));
        }
}

void pole(Canvas& c, double x, double from, double to) {
    // The wider dark stroke must come first; 1 unit of it stays visible on either side of the
    // gold.
    c.stroke(Path::lines({{x, from}, {x, to}}), rgb(0xb07a1c), 4.6);
    c.stroke(Path::lines({{x, from}, {x, to}}), GOLD, 2.6);
}

// Its head points to the right at 0 degrees, towards the viewer at 90, to the left at 180. It stands around the middle of the
// picture, SADDLE below the upper edge, with the piece of the pole above it.
Canvas horse(double heading) {
    const Turned turned(heading);
    std::vector<Limb> limbs = body();
    const auto depth = [&](const Limb& limb) {
        double sum = 0;
        for (const Ball& ball : limb.balls) sum += turned.depth(ball.at);
        return sum / double(limb.balls.size());
    };
    // Farthest first, by the mean depth of a limb's balls.
    std::ranges::stable_sort(limbs, {}, depth);
    Canvas c(WIDTH, HEIGHT);
    c.in(Matrix::move(WIDTH / 2.0, SADDLE), [&] {
        // All outlines come before any fill, so a dark line remains around the figure as a whole
        // but not where limbs meet.
        for (const Limb& limb : limbs) drawLimb(c, turned, limb, 1.2);
        bool poled = false;
        for (const Limb& limb : limbs) {
            // The pole goes in before the first limb nearer than a spot 22 above the middle, so a
            // head turned to the viewer covers it and one turned away is covered by it.
            if (!poled && depth(limb) > turned.depth({0, 0, 22})) pole(c, 0, -SADDLE, -10), poled = true;
            drawLimb(c, turned, limb, 0);
            if (limb.saddled) blanket(c, turned);
        }
        if (!poled) pole(c, 0, -SADDLE, -10);
        // Eyes are painted last and nothing can hide them, hence the test. The 0.35 tilts each
        // eye's direction forwards: at 90 degrees both show, at 270 neither, at 0 just the one on
        // the right side.
        for (const double side : {-1.0, 1.0})
            if (turned.depth({0.35, side, 0}) > 0.1) {
                const Point eye = turned.at({25, side * 4.4, 17.5});
                c.fill(Path::circle(eye.x, eye.y, 1.5), rgb(0x2f2038));
            }
    });
    return c;
}

// Measures of the whole picture: the floor's centre and radius, and the height of the eaves above
// it. This HIGH is not the one inside Turned.
constexpr double MIDDLE = 192, FLOOR = 232, RADIUS = 128, HIGH = 140;

// A part whose upper left corner lies at (left, top) of the whole, in whose places it is drawn.
Canvas piece(int left, int top, int width, int height, const std::function<void(Canvas&)>& body) {
    Canvas c(width, height);
    c.in(Matrix::move(-left, -top), [&] { body(c); });
    return c;
}

}

Canvas carouselPole() {
    Canvas c(WIDTH, POLE_HEIGHT);
    c.fill(Path::ellipse(WIDTH / 2.0 + 2, POLE_HEIGHT - 6, 21, 5.4), rgb(0x5a3414, 0.32));
    pole(c, WIDTH / 2.0, 3, POLE_HEIGHT - 6);
    return c;
}

// Pictures are 2.5 degrees apart, from 91.25 to 268.75. The half step keeps 90 and 270 out, so the
// mirror images continue at 88.75 with the same spacing and none appears twice.
Canvas carouselHorse(int picture) { return horse(90 + (picture + 0.5) * 180 / HORSE_PICTURES); }

Canvas carouselFloor() {
    Canvas c(384, 300);
    const double x = MIDDLE, y = FLOOR, r = RADIUS;
    footing(c, {192, 297}, 3);
    c.soft(x + 12, y + 10, r * 1.16, 48, SHADE, 0.15);
    discSide(c, x, y, r, 15, lighter(rgb(0xc23f5c), 0.2), darker(rgb(0xc23f5c), 0.25));
    c.fill(Path::ellipse(x, y, r, r * 0.3125), rgb(0xfff0cc));
    c.fill(Path::ellipse(x, y, r - 9, (r - 9) * 0.3125), Paint::linear(rgb(0xf3cd8a), rgb(0xdba95f), {x - r, 0}, {x + r, 0}));
    return c;
}

Canvas carouselPost() {
    return piece(160, 80, 64, 164, [](Canvas& c) {
        constexpr double r = 21;
        discSide(c, MIDDLE, FLOOR - HIGH, r, HIGH, rgb(0xfff6e3), rgb(0xc9ab84));
        for (const double t : {0.16, 0.5, 0.84}) {
            const double y = FLOOR - HIGH * t;
            // The front half of a ring around the post, sagging by the same 0.3125 that flattens
            // the floor.
            c.stroke(Path().move(MIDDLE - r, y).quad(MIDDLE - r * 0.92, y + r * 0.3, MIDDLE, y + r * 0.3125)
                         .quad(MIDDLE + r * 0.92, y + r * 0.3, MIDDLE + r, y), rgb(0xe9b83f), 4);
        }
    });
}

// Strips of cloth, and a hem that hangs down.
Canvas carouselRoof() {
    return piece(48, 0, 288, 160, [](Canvas& c) {
        const double x = MIDDLE, eaves = FLOOR - HIGH, top = eaves - 64, wide = RADIUS * 1.06;
        const int strips = 14;
        const Color cloths[] = {rgb(0xe5526d), rgb(0xfff6e3)};
        // Seams along the front half of the eaves: 0 is the left end, 7 the middle nearest the
        // viewer, 14 the right end.
        const auto edge = [&](double k) {
            return Point{x - std::cos(k * M_PI / strips) * wide, eaves + std::sin(k * M_PI / strips) * wide * 0.3125};
        };
        for (int k = 0; k < strips; ++k) {
            // Each strip reaches half a unit under the next one, so that no gap shows between
            // their soft edges. The shade deepens from left to right.
            const Point a = edge(k), b = edge(k + 1);
            const Color cloth = darker(cloths[k % 2], 0.2 * k / strips);
            c.fill(
                Path::polygon({{a.x, a.y - 1}, {b.x + 0.5, b.y - 1}, {x, top}}), Paint::down(lighter(cloth, 0.12), cloth, top, eaves + 30));
            // The hem has the other cloth's colour. It hangs 10 below the eaves at its seams and
            // 15 in the middle, as the curve goes halfway to its control point.
            c.fill(Path()
                       .move(a.x, a.y - 2)
                       .line(b.x + 0.4, b.y - 2)
                       .line(b.x + 0.4, b.y + 10)
                       .quad((a.x + b.x) / 2, (a.y + b.y) / 2 + 20, a.x, a.y + 10)
                       .close(),
                darker(cloths[(k + 1) % 2], 0.06 + 0.2 * k / strips));
        }
        for (int k = 0; k <= strips; ++k)
            c.fill(Path::circle(edge(k).x, edge(k).y, 3.6), rgb(0xb07a1c)),
                c.fill(Path::circle(edge(k).x, edge(k).y - 0.6, 2.6), rgb(0xffe07a));
        c.stroke(Path::lines({{x, top + 2}, {x, top - 22}}), rgb(0xb07a1c), 3.6);
        c.outlined(Path::polygon({{x + 1, top - 22}, {x + 24, top - 15}, {x + 1, top - 8}}), rgb(0x3fa59c), rgb(0x24716b), 2);
    });
}

Canvas carousel() {
    Canvas c = carouselFloor();
    const auto place = [&c](double angle) {       // as the layout file has them
        // Horses at the back are smaller: 0.92 at 270 degrees, 1.16 at 90.
        const double a = angle * M_PI / 180, size = 1.04 + 0.12 * std::sin(a), ring = RADIUS * 0.76;
        // Scaling comes first, about the pole's foot, which then moves to its place on the ring.
        c.in(Matrix::move(MIDDLE + std::cos(a) * ring, FLOOR + std::sin(a) * ring * 0.3125) * Matrix::scale(size), [&] {
            c.draw(carouselPole(), Matrix::move(-WIDTH / 2.0, 6 - POLE_HEIGHT));
            // Painted over the long pole, with its middle 32 above the foot; the short piece in
            // its own picture falls in line with that pole. The heading is a quarter turn ahead of
            // the angle, along the ring.
            c.draw(horse(angle + 90), Matrix::move(-WIDTH / 2.0, -32 - SADDLE));
        });
    };
    // The back half goes behind the post, the front half before it, each from far to near.
    for (const double angle : {270.0, 210.0, 330.0}) place(angle);
    c.draw(carouselPost(), Matrix::move(160, 80));
    for (const double angle : {30.0, 150.0, 90.0}) place(angle);
    c.draw(carouselRoof(), Matrix::move(48, 0));
    return c;
}

}
