// The train and its station. It runs along the map's x axis, down to the right, so every car is a long box on the slanted
// ground with its front at the lower right. The code couples cars by the width of their pictures: 478, animal cars 582.
#include "Animals.h"
#include <cmath>

namespace art {
using namespace look;

namespace {

// Each car's length in cells is derived from these widths in Car, so walls, wheels and load follow
// a change here. The fixed offsets of the sheet in addTrain do not.
constexpr int CAR_WIDTH = 478, ANIMAL_CAR_WIDTH = 582;
constexpr double DEEP = 1.2;  // cells across the track

struct Livery { Color body, roof, trim; };
// Any number but 2 and 3 gives the red livery, so 1 has no case of its own.
Livery livery(int color) {
    if (color == 2) return {rgb(0x3f8fc4), rgb(0x2b5f8a), rgb(0xfff1cf)};
    if (color == 3) return {rgb(0x5ba84a), rgb(0x3a7434), rgb(0xfff1cf)};
    return {rgb(0xd2503c), rgb(0x8a3226), rgb(0xfff1cf)};
}

// A picture and the ground in it, fitted to each other. On that ground i counts cells from the
// front of the car at the lower right to its back, and j from the near side to the far one. c has
// to be declared before g, because g is built from the height of c and members are initialised in
// the order of their declaration.
struct Car {
    Canvas c;
    Ground g;
    double length;
    // A cell is 64 pixels wide and 20 high on the slant, hence 0.3125. A width of 478 is 7.46875
    // cells; the end of the car takes DEEP of them, which leaves a length of 6.26875, and the
    // height is int(149.375 + 150) = 299. An animal car gets 7.89375 cells and 331 pixels. The
    // value high is the room left above the slant.
    explicit Car(int width, double high = 150)
        : c(width, int(width * 0.3125 + high)), g{width - DEEP * 64, double(c.height()) - 3}, length(width / 64.0 - DEEP) {}
};

void wheel(Canvas& c, double x, double y, double r) {
    c.fill(Path::circle(x + 2, y + 1, r + 1), rgb(0x1f2126));
    c.fill(Path::circle(x, y, r), rgb(0x3b3f48));
    c.fill(Path::circle(x, y, r * 0.72), rgb(0xb0452f));
    // Each bar crosses the whole wheel, so six of them, 30 degrees apart, make twelve spokes.
    for (int k = 0; k < 6; ++k)
        c.in(Matrix::move(x, y) * Matrix::turn(k * 30), [&] { c.fill(Path::rect(-1.3, -r * 0.7, 2.6, r * 1.4), rgb(0x3b3f48)); });
    c.fill(Path::circle(x, y, r * 0.24), GOLD);
}

// Comes before the body in each car, which is then painted over the frame. Wheels are given as
// fractions of the length counted from the back, because the x of leftWall runs from the back to
// the front: 0.14 of a common car is 0.14 * 401.2, about 56 pixels. With the centre at -r the rim
// touches the ground whatever the radius.
void underside(Car& car, const std::vector<double>& wheels, double r = 15) {
    Canvas& c = car.c;
    const Ground& g = car.g;
    c.fill(g.area(0.05, car.length - 0.05, 0.1, DEEP - 0.08, 8), rgb(0x24262c));
    c.in(leftWall(g, car.length - 0.1, 0.12, 26), [&] { c.fill(Path::rect(0, 0, (car.length - 0.2) * 64, 9), rgb(0x41454f)); });
    c.in(leftWall(g, car.length, 0.1, 0), [&] { for (const double at : wheels) wheel(c, at * car.length * 64, -r, r); });
    // The couplings at both ends.
    for (const double i : {0.02, car.length - 0.02}) {
        // Half the depth and a height of 20 are the same for every car and for the engine, so the
        // couplings meet when cars are put in a row.
        const Point p = g.at(i, DEEP / 2, 20);
        c.stroke(Path::lines({{p.x - 9, p.y - 3}, {p.x + 9, p.y + 3}}), rgb(0x2b2d33), 7);
    }
}

// The walls keep 0.2 cells away from both ends, while the frame reaches to 0.1 and the couplings
// to 0.02, so these show between two cars.
void box(Car& car, const Livery& colors, double wall, double roof, const Face& side, const Face& end = {}) {
    house(car.c, car.g,
        {0.2, car.length - 0.2, 0.1, DEEP - 0.1, wall, roof, colors.body, colors.roof, colors.trim, true, 0.06, House::Planks, side, end,
            24});
}

void band(Canvas& c, double w, double h, Color color) {
    c.fill(Path::rect(0, 2, w, 5), color), c.fill(Path::rect(0, h - 12, w, 4), color);
}

Canvas boxCar(int color, bool bakery) {
    Car car(CAR_WIDTH);
    Canvas& c = car.c;
    const Livery colors = livery(color);
    underside(car, {0.14, 0.26, 0.76, 0.88});
    box(car, colors, 66, 20, [&](double w, double h) {
        band(c, w, h, colors.trim);
        door(c, w * 0.39, h - 8, w * 0.22, h - 20, darker(colors.body, 0.2), true);
        // Both lists need the same number of goods, since the two sides of the condition must have
        // one type.
        const std::array goods = bakery ? std::array{"🍞", "🥧", "🍰", "🍳"} : std::array{"🍬", "🧀", "🍯", "🧈"};
        // Two boards on each side of the door, which takes 0.39 to 0.61 of the wall: k from 0 to 3
        // gives 0.1, 0.27, 0.71 and 0.88.
        for (int k = 0; k < 4; ++k) board(c, w * (k < 2 ? 0.1 + 0.17 * k : 0.56 + 0.17 * k - 0.19), h * 0.48, 42, goods[std::size_t(k)]);
    });
    // The canvas is a member of a local object, which a plain return would copy; std::move hands
    // it over instead.
    return std::move(car.c);
}

Canvas cropCar(int color) {
    Car car(CAR_WIDTH);
    Canvas& c = car.c;
    const Ground& g = car.g;
    const Livery colors = livery(color);
    underside(car, {0.14, 0.26, 0.76, 0.88});
    // The far walls, the load, then the near walls.
    c.fill(Path::polygon({g.at(0.2, DEEP - 0.1, 72), g.at(car.length - 0.2, DEEP - 0.1, 72), g.at(car.length - 0.2, DEEP - 0.1, 30),
        g.at(0.2, DEEP - 0.1, 30)}), darker(colors.body, 0.45));
    const std::array load{"🥕", "🌽", "🍎", "🍅", "🥔", "🍊", "🍓", "🍆"};
    // The far row and the back end come first, so that nearer pieces overlap those behind them.
    for (int row = 2; row >= 0; --row)
        for (int k = 14; k >= 0; --k) {
            // From 0.5 to length - 0.5, so the load stays half a cell away from the ends.
            const double i = 0.5 + k * (car.length - 1) / 14;
            // The first sine makes the heap uneven by up to 10 pixels; the second raises it from 0
            // at both ends to 12 in the middle, at k = 7.
            const Point p = g.at(i, 0.3 + row * 0.3, 74 + 10 * std::sin(k * 1.9 + row) + 12 * std::sin(k * M_PI / 14));
            // k / 2 puts the same crop twice in a row and the row number shifts the order, so the
            // rows differ: k = 14 in row 2 gives 9, which wraps around to 1. The last value stays
            // between -30 and 29.
            c.emoji(load[std::size_t(k / 2 + row) % load.size()], p.x, p.y, 36, k * 37 % 60 - 30);
        }
    // A roof of 0 leaves the car open. Painted after the load, the near wall hides the lower part
    // of the heap.
    house(c, g, {0.2, car.length - 0.2, 0.1, DEEP - 0.1, 46, 0, colors.body, colors.roof, colors.trim, true, 0, House::Planks,
        [&](double w, double h) {
            band(c, w, h, colors.trim);
            // Five slats, at the sixths of the wall. The margin of 10 keeps rounding in the
            // repeated sum from adding a sixth one on the corner.
            for (double x = w / 6; x < w - 10; x += w / 6) c.fill(Path::rect(x - 4, 0, 8, h), darker(colors.body, 0.22));
            board(c, w / 2, h / 2, 40, "🌾");
        }, {}, 24});
    return std::move(car.c);
}

Canvas animalCar(int color) {
    Car car(ANIMAL_CAR_WIDTH);
    Canvas& c = car.c;
    const Livery colors = livery(color);
    underside(car, {0.1, 0.2, 0.8, 0.9});
    box(car, colors, 72, 20, [&](double w, double h) {
        const Path opening = Path::rect(12, 12, w - 24, h - 38);
        c.fill(opening, rgb(0x4a2f1c));
        // The clip keeps heads and tails inside the opening; the bars are drawn after it, so the
        // animals stand behind them.
        c.clipped(opening, [&] {
            for (int k = 0; k < 5; ++k)
                drawAnimal(c, std::array{2, 4, 3, 2, 4}[std::size_t(k)], w * (0.13 + k * 0.185), h - 14, 74, Mood::Idle, k * 0.3);
        });
        // Ten bars, from 10 to w - 10 in nine equal steps.
        for (double x = 10; x < w; x += (w - 20) / 9) c.fill(Path::rect(x - 3, 8, 6, h - 12), colors.trim);
        // The opening reaches from 12 to h - 26, and these rails, 9 to 15 and h - 28 to h - 22,
        // cover its upper and lower edges.
        for (const double y : {9.0, h - 28}) c.fill(Path::rect(4, y, w - 8, 6), colors.trim);
    });
    return std::move(car.c);
}

Canvas lastCar() {
    Car car(CAR_WIDTH);
    Canvas& c = car.c;
    const Livery colors{rgb(0xb8392f), rgb(0x5a3a35), rgb(0xffe9a8)};
    underside(car, {0.16, 0.3, 0.72, 0.86});
    box(car, colors, 64, 20, [&](double w, double h) {
        band(c, w, h, colors.trim);
        for (const double t : {0.1, 0.26, 0.66, 0.82}) window(c, w * t, 16, 32, 24, colors.trim);
        door(c, w * 0.46, h - 6, 36, h - 18, darker(colors.body, 0.25));
    });
    // The lookout is a small house on a ground of its own, whose origin is set near the middle of
    // the roof. It has to follow the box, or the roof would be painted over it.
    const Point lookout = car.g.at(car.length * 0.5, DEEP / 2, 112);
    house(c, {lookout.x + 6, lookout.y + 16}, {0, 1.5, 0.1, 0.8, 24, 10, colors.body, colors.roof, colors.trim, true, 0.08, House::Planks,
        [&](double w, double) { window(c, w * 0.14, 7, 24, 12, colors.trim), window(c, w * 0.56, 7, 24, 12, colors.trim); }});
    // Near length, which is the back end: the lamp marks the tail of the train.
    const Point lamp = car.g.at(car.length - 0.15, 0.2, 52);
    c.fill(Path::circle(lamp.x, lamp.y, 7), rgb(0x3a1d06)), c.fill(Path::circle(lamp.x, lamp.y, 5), rgb(0xff5a3a));
    return std::move(car.c);
}

// A round body lying along the track, drawn as many slices from the back to the front.
void boiler(Canvas& c, const Ground& g, double from, double to, double middle, double r, Color color) {
    // One disc standing across the track. The matrix raises it by 0.3125 for each pixel to the
    // right, which is the slant of the axle. The light is computed anew around each centre, so it
    // stays at the upper left along the whole body.
    const auto slice = [&](double i, Color shade) {
        const Point p = g.at(i, DEEP / 2, middle);
        c.fill(Path::ellipse(0, 0, r * 0.86, r).on(Matrix{1, -0.3125, 0, 1, p.x, p.y}),
            Paint::linear(lighter(shade, 0.35), darker(shade, 0.38), {p.x - r * 0.3, p.y - r}, {p.x - r * 0.1, p.y + r}));
    };
    // Steps of 0.025 cells are 1.6 pixels, close enough for the slices to look like one surface.
    // The loop may stop short of the front, so the last slice is drawn exactly there, a little
    // darker, as the end of the body.
    for (double i = to; i > from; i -= 0.025) slice(i, color);
    slice(from, darker(color, 0.12));
}

Canvas engine() {
    // 40 pixels more than the other cars, for the tall cab and the chimney. The ground is measured
    // from the bottom, so this adds room at the top only, and the width stays that of a common car
    // for the coupling.
    Car car(CAR_WIDTH, 190);
    Canvas& c = car.c;
    const Ground& g = car.g;
    const double n = car.length;
    const Color red = rgb(0xd8402f), black = rgb(0x3d424c), trim = rgb(0xffd65c);
    underside(car, {0.12, 0.3, 0.47, 0.66, 0.8}, 19);
    // The plough reaches in front of i = 0. Its tip at i = -0.35 and j = 0.85 lies 1.2 cells to
    // the right of the origin, just as much as DEEP leaves there, so it ends at the edge of the
    // picture; a longer one would be cut off.
    c.fill(Path::polygon({g.at(0.1, 0, 14), g.at(0.1, DEEP, 14), g.at(-0.35, DEEP * 0.5 + 0.25, 0), g.at(-0.35, DEEP * 0.5 - 0.25, 0)}),
        rgb(0x8a2418));
    boiler(c, g, 0.45, n * 0.62, 70, 36, red);
    for (const double t : {0.2, 0.36, 0.52}) {
        const Point p = g.at(n * t, DEEP / 2, 70);
        // Only an arc over the near side and the top, since the rest of the hoop is behind the
        // body. It uses the same slant as the slices of the boiler.
        c.stroke(Path().move(-29, 12).cubic(-32, -16, -14, -37, 4, -36).on(Matrix{1, -0.3125, 0, 1, p.x, p.y}), trim, 5);
    }
    const Point face = g.at(0.45, DEEP / 2, 70);
    // Smaller than the boiler's 31 by 36, so a red rim stays around the black face.
    c.fill(Path::ellipse(0, 0, 24, 28).on(Matrix{1, -0.3125, 0, 1, face.x, face.y}), black);
    c.stroke(Path::ellipse(0, 0, 24, 28).on(Matrix{1, -0.3125, 0, 1, face.x, face.y}), trim, 4);
    c.fill(Path::star(face.x, face.y, 13, 6, 5), trim);
    const Point lamp = g.at(0.5, DEEP / 2, 112);
    c.fill(Path::round(lamp.x - 10, lamp.y - 8, 20, 17, 5), black), c.fill(Path::circle(lamp.x + 3, lamp.y, 6), rgb(0xfff6b8));
    const Point stack = g.at(1.05, DEEP / 2, 100);
    c.fill(Path::polygon({{stack.x - 10, stack.y}, {stack.x + 10, stack.y}, {stack.x + 19, stack.y - 50}, {stack.x - 19, stack.y - 50}}),
        Paint::linear(lighter(black, 0.25), darker(black, 0.3), {stack.x - 18, 0}, {stack.x + 18, 0}));
    c.fill(Path::ellipse(stack.x, stack.y - 50, 21, 7), trim), c.fill(Path::ellipse(stack.x, stack.y - 50, 15, 4.4), rgb(0x1c1410));
    for (const double t : {0.33, 0.47}) {
        const Point p = g.at(n * t, DEEP / 2, 103);
        c.fill(Path().move(p.x - 15, p.y + 3).line(p.x - 13, p.y - 13).cubic(p.x - 11, p.y - 27, p.x + 11, p.y - 27, p.x + 13, p.y - 13)
            .line(p.x + 15, p.y + 3).close(), Paint::linear(rgb(0xffe99a), rgb(0xd99a1c), {p.x - 13, 0}, {p.x + 14, 0}));
    }
    // The cab begins at n * 0.62, where the boiler ends, and is painted last to cover that end.
    house(c, g, {n * 0.62, n - 0.25, 0.02, DEEP - 0.02, 92, 16, red, rgb(0x5a2a24), trim, true, 0.1, House::Plaster,
        [&](double w, double h) {
            c.fill(Path::rect(0, h - 14, w, 5), trim);
            window(c, w * 0.12, 16, w * 0.3, 32, trim), window(c, w * 0.56, 16, w * 0.3, 32, trim);
            c.text("7", w / 2, h - 19, 24, trim, rgb(0x7a1d12), 1.5);
        }, {}, 24});
    return std::move(car.c);
}

Canvas carShadow(int width) {
    Car car(width, 10);
    // The two areas overlap: where both lie the shade is about 0.39, and the strip at the far side
    // that only the second one reaches stays at 0.22, which softens the edge. At its widest the
    // second one ends at the right edge of the picture, as 1.25 - 0.05 is DEEP.
    for (const double grow : {0.0, 0.1}) car.c.fill(car.g.area(0.05, car.length - 0.05, -0.02, DEEP + grow - 0.05), rgb(0x1f2a12, 0.22));
    return std::move(car.c);
}

enum class Station { Ruin = 1, Repairing, Complete, Repaired };

Canvas station(Station state) {
    Canvas c(720, 430);
    const Ground g{720 - 3.6 * 64, 427};
    // Ruin and Repairing share the worn colours, boarded windows, cracks, holes and weeds; the
    // other two share the fresh ones. What tells the two of a pair apart is added at the end.
    const bool old = state == Station::Ruin || state == Station::Repairing;
    const double n = 7.4, d = 3.5;
    const Color stone = old ? rgb(0xb9ad98) : rgb(0xe3cfa6), wall = old ? rgb(0xc9b798) : rgb(0xffe2a8),
                tiles = old ? rgb(0x8f7a6c) : rgb(0xc9503b), trim = old ? rgb(0xd9cdb8) : rgb(0xfff6e3);
    // The platform is a low house without a roof; its top is painted over it at the same height of
    // 14, with joints and a bright edge.
    house(c, g, {0.1, n, 0.1, d, 14, 0, stone, stone, {}, true, 0, House::Bricks});
    c.fill(g.area(0.1, n, 0.1, d, 14), lighter(stone, 0.25));
    for (double i = 0.6; i < n; i += 0.6) c.stroke(Path::lines({g.at(i, 0.1, 14), g.at(i, d, 14)}), darker(stone, 0.06), 2);
    c.stroke(Path::lines({g.at(0.1, 0.3, 14), g.at(n, 0.3, 14)}), old ? rgb(0xcfc3ac) : rgb(0xfff2cf), 6);
    // The same ground raised by the height of the platform, so that what is placed with it stands
    // on top. Both values of 14 have to change together.
    const Ground up{g.cx, g.bottom - 14};
    shadow(c, up, 1.9, 5.9, 1.5, 3.3);
    const auto front = [&](double w, double h) {
        for (const double t : {0.06, 0.22, 0.66, 0.82}) {
            window(c, w * t, h - 64, 30, 34, trim);
            // Two planks crossed over the middle of the window, which is 30 by 34 and starts at h
            // - 64: hence the 15 and h - 47.
            if (old) for (const double turn : {-18.0, 14.0}) c.in(Matrix::move(w * t + 15, h - 47) * Matrix::turn(turn),
                [&] { c.fill(Path::rect(-24, -5, 48, 10), rgb(0xa5794a)); });
        }
        door(c, w * 0.41, h, 46, 64, old ? rgb(0x7a6248) : rgb(0x3f8f83));
        if (old)
            for (const auto& [x, y] : std::initializer_list<Point>{{0.14, 0.25}, {0.6, 0.2}, {0.93, 0.75}})
                c.stroke(Path::lines({{w * x, h * y}, {w * x + 9, h * y + 10}, {w * x + 4, h * y + 19}, {w * x + 14, h * y + 29}}),
                    darker(wall, 0.4), 2.4);
        else awning(c, w * 0.03, h - 86, w * 0.94, 14, rgb(0x3f8f83));
    };
    const auto gable = [&](double w, double h) {
        c.fill(Path::circle(w / 2, 2, 25), darker(trim, 0.45)), c.fill(Path::circle(w / 2, 2, 21), rgb(0xfffdf4));
        for (int k = 0; k < 12; ++k) c.in(Matrix::move(w / 2, 2) * Matrix::turn(k * 30), [&] { c.fill(Path::rect(-1, -19, 2, 4), BROWN); });
        c.stroke(Path::lines({{w / 2, -10}, {w / 2, 2}, {w / 2 + 9, 7}}), BROWN, 3.4);
        window(c, w * 0.34, h - 52, 34, 32, trim);
    };
    house(c, up, {1.9, 5.9, 1.5, 3.3, 100, 62, wall, tiles, trim, true, 0.12, old ? House::Bricks : House::Plaster, front, gable});
    if (old) {
        // Holes in the roof, and weeds.
        for (const auto& [i, h] : std::initializer_list<Point>{{4.9, 118}, {3.4, 134}}) {
            const Point p = up.at(i, 1.8, h);
            c.fill(Path::blob({{p.x - 26, p.y}, {p.x - 8, p.y - 13}, {p.x + 20, p.y - 5}, {p.x + 24, p.y + 12}, {p.x - 4, p.y + 13}}),
                rgb(0x3d2d24));
        }
        for (double i = 0.5; i < n; i += 0.9) tuft(c, g.at(i, 0.5, 14).x, g.at(i, 0.5, 14).y, 17);
    }
    const auto standing = [&](const char* emoji, double i, double j, double size) {
        const Point p = up.at(i, j);
        c.soft(p.x + 4, p.y - 1, size * 0.45, size * 0.12, SHADE, 0.2);
        c.standing(emoji, p.x, p.y + 2, size);
    };
    if (state == Station::Repairing) {
        // The scaffold stands at 1.3, in front of the wall at 1.5, and needs six posts, from 0 to
        // 260, to span it.
        c.in(leftWall(up, 6.0, 1.3, 140), [&] {
            for (double x = 0; x < 270; x += 52) c.fill(Path::rect(x, 0, 7, 140), rgb(0x9c6a35));
            for (const double y : {24.0, 78.0}) c.fill(Path::rect(-8, y, 284, 8), rgb(0xd49a55));
        });
        standing("🚧", 6.6, 0.7, 58), standing("🪣", 1.2, 0.8, 34), standing("🧱", 0.8, 1.6, 40);
    } else if (!old) {
        standing("🧳", 1.2, 0.9, 38), standing("🪴", 6.7, 1.2, 50), standing("🪴", 1.3, 2.9, 50), standing("📦", 6.4, 0.6, 40);
    }
    if (state == Station::Complete) {
        // The ribbon hangs just before the front wall and is as long as the building: from 5.9 to
        // 1.9 are 4 cells, or 256 pixels. The bow sits at 3.9, the middle of it. Without this
        // block Complete equals Repaired.
        c.in(leftWall(up, 5.9, 1.45, 58),
            [&] { c.fill(Path::rect(0, 0, 256, 14), rgb(0xe5324b)), c.fill(Path::rect(0, 3, 256, 3), rgb(0xff8a9a)); });
        const Point p = up.at(3.9, 1.45, 50);
        c.emoji("🎀", p.x, p.y, 104);
    }
    return c;
}

Canvas ranking() {
    Canvas c(190, 190);
    c.soft(100, 178, 76, 10, SHADE, 0.2);
    for (const double x : {34.0, 156.0})
        c.stroke(Path::lines({{x, 178}, {x, 40}}), WOOD_EDGE, 14), c.stroke(Path::lines({{x - 2, 178}, {x - 2, 40}}), WOOD_LIGHT, 7);
    c.fill(Path::round(14, 30, 162, 112, 14), WOOD_EDGE), c.fill(Path::round(18, 34, 154, 104, 11), WOOD),
        c.fill(Path::round(28, 44, 134, 84, 8), CREAM);
    c.emoji("🏆", 95, 26, 50);
    const std::array medals{"🥇", "🥈", "🥉"};
    for (int k = 0; k < 3; ++k) {
        const double y = 66 + k * 23;
        c.emoji(medals[std::size_t(k)], 45, y, 21);
        // The bars get shorter with the rank, 88, 70 and 52 pixels, and the longest still ends
        // inside the cream field.
        c.fill(Path::round(62, y - 6, 88 - k * 18, 12, 6), k == 0 ? GOLD : k == 1 ? rgb(0xc3ccd4) : rgb(0xd9955a));
    }
    return c;
}

}

void addTrain(Pictures& to) {
    struct Kind { const char* name; Canvas (*draw)(int); };
    const Kind kinds[] = {{"maker_carA", [](int color) { return boxCar(color, true); }},
        {"maker_carB", [](int color) { return boxCar(color, false); }}, {"crops_fruit_car", cropCar}, {"animal_car", animalCar}};
    for (const auto& [name, draw] : kinds) {
        // The first colour has no suffix: "maker_carA.png", then "maker_carA_02.png" and
        // "maker_carA_03.png".
        for (int color = 1; color <= 3; ++color)
            to.add(std::string(name) + (color == 1 ? "" : "_0" + std::to_string(color)) + ".png",
                [draw = draw, color] { return draw(color); });
        to.add(std::string(name) + "_ref.png", [draw = draw] { return draw(1); });
    }
    for (const char* name : {"back_car", "back_car_02", "back_car_03", "back_car_ref"}) to.add(std::string(name) + ".png", lastCar);
    for (const char* name : {"engine", "engine_ref", "train"}) to.add(std::string(name) + ".png", engine);
    // The code takes these from the sprite-frame cache; a layout that shows any frame of this sheet brings them in.
    const auto sheet = [] {
        // Four pictures below one another. The shadows are 191 and 159 pixels high and the last
        // car 299, so the offsets 0, 200, 362 and 524 leave small gaps between them and the sheet
        // ends at 824. A taller car needs new offsets.
        Canvas c(ANIMAL_CAR_WIDTH, 200 + 162 + 162 + 300);
        c.draw(carShadow(ANIMAL_CAR_WIDTH), Matrix::move(0, 0)), c.draw(carShadow(CAR_WIDTH), Matrix::move(0, 200));
        c.draw(carShadow(CAR_WIDTH), Matrix::move(0, 362)), c.draw(lastCar(), Matrix::move(0, 524));
        return c;
    };
    to.add("train_sheet.png", sheet);
    to.file("train_sheet.plist", [] {
        // A frame is x, y, width and height, and the pictures are drawn again just to measure
        // them: the first shadow gives [0,0,582,191]. The offsets passed below must equal those in
        // the sheet above, or the frames would cut out the wrong parts.
        const auto size = [](const Canvas& c, int y) {
            return "[0," + std::to_string(y) + "," + std::to_string(c.width()) + "," + std::to_string(c.height()) + "]";
        };
        return "{\"texture\":\"train_sheet.png\",\"frames\":{\n\"shadow.png\":" + size(carShadow(ANIMAL_CAR_WIDTH), 0) +
               ",\n\"shadow_02.png\":" + size(carShadow(CAR_WIDTH), 200) + ",\n\"shadow_03.png\":" + size(carShadow(CAR_WIDTH), 362) +
               ",\n\"back_car.png\":" + size(lastCar(), 524) + "}}\n";
    });
    to.add("shadow.png", [] { return carShadow(ANIMAL_CAR_WIDTH); });
    for (const char* name : {"shadow_02.png", "shadow_03.png"}) to.add(name, [] { return carShadow(CAR_WIDTH); });
    to.addSharp("station.png", [] { return station(Station::Ruin); });
    to.addSharp("station_repairing.png", [] { return station(Station::Repairing); });
    to.addSharp("station_complete.png", [] { return station(Station::Complete); });
    to.addSharp("station_repaired.png", [] { return station(Station::Repaired); });
    to.add("stationLeaderboard.png", ranking);
    to.add("fx_fire.png", [] { return emojiSign("🔥", 64); });
}

}
