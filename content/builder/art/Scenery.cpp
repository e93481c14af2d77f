// The country around the farm's grid: sea below it, hills above it, the railway and the truck's road. One big painting in
// points of the map, cut into pieces at half size, which the layout puts together again.
#include "FarmGround.h"
#include "Landscape.h"
#include "Map.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <sstream>

namespace art {
using namespace look;

namespace {

// All that the map can show at any zoom, on windows up to 2560 x 1440.
constexpr double LEFT = -1150, TOP = 3500, WIDTH = 6600, HEIGHT = 3610;
constexpr int COLUMNS = 6, ROWS = 4;
// Where the farm's first land, its lanes and the bridge lie: these pieces lie under sharp things, and large screens get them finer.
// Each takes 1.25 MB more there.
constexpr const char* FINE[ROWS] = {"..#...", ".####.", "...##.", "......"};
// Where the game hangs the scenery, and how much it enlarges it.
constexpr double HANG_X = -820, HANG_Y = 220, SCALE = 2;
constexpr Point POND{-260, 2330};

// The lower corner of a cell, also of cells off the grid, in the picture: y down from its top.
Point cell(double x, double y) { return {64 * (GRID_X + x - y) - LEFT, TOP - 20 * (2 * GRID_Y - x - y - 2)}; }
Point at(double x, double y) { return {x - LEFT, TOP - y}; }
Point corner(double i, double j) { return cell(i - 1, j - 1); }  // of the grid

// Where waves run out: a line of froth that is now thick, now thin, and here and there the next wave behind it.
void foam(Canvas& c, const std::vector<Point>& shore) {
    struct Strip { std::vector<Point> upper, lower; } froth, veil, next;
    const auto widen = [](Strip& strip, Point p, double half) {
        strip.upper.push_back({p.x, p.y - half}), strip.lower.push_back({p.x, p.y + half});
    };
    const auto end = [&](Strip& strip, Color color) {
        strip.upper.insert(strip.upper.end(), strip.lower.rbegin(), strip.lower.rend());
        if (strip.upper.size() > 4) c.fill(Path::blob(strip.upper), color);
        strip = {};
    };
    for (std::size_t n = 0; n + 4 < shore.size(); ++n) {
        const Point before = shore[n ? n - 1 : shore.size() - 1], a = shore[n], b = shore[n + 1], after = shore[n + 2];
        const int steps = int(std::hypot(b.x - a.x, b.y - a.y) / 12);
        for (int k = 0; k < steps; ++k) {
            const Point p = onCurve(before, a, b, after, double(k) / steps);
            const double wave = std::sin(p.x / 61) + 0.7 * std::sin(p.x / 23 + 1) + 0.5 * std::sin(p.x / 11);
            const Point middle{p.x + 2, p.y + 3 + wave * 2.5};
            widen(froth, middle, 8 + wave * 1.6), widen(veil, {middle.x, middle.y + 3}, 13 + wave * 2);
            const double thick = std::sin(p.x / 97 + 2) + 0.5 * std::sin(p.x / 37);
            if (thick > -0.1) widen(next, {p.x + 12, p.y + 34 + std::sin(p.x / 61) * 5}, 0.3 + (thick + 0.1) * 2.6);
            else end(next, rgb(0xffffff, 0.5));
        }
    }
    end(next, rgb(0xffffff, 0.5)), end(veil, rgb(0xffffff, 0.35)), end(froth, rgb(0xffffff, 0.9));
}

// Crests on the open water, each with its trough before it.
void waves(Canvas& c) {
    for (int k = 0; k < 560; ++k) {
        const Point p{uneven(k, 0.7548777) * WIDTH, HEIGHT * (0.42 + uneven(k, 0.5698403) * 0.58)};
        if (std::sin(p.x / 310 + p.y / 170) + std::sin(p.y / 140 - p.x / 520) < -0.3) continue;     // here the wind does not reach
        const double w = 15 + k * 7 % 5 * 6, h = 4 + k % 3 * 2;
        crest(c, {p.x + 4, p.y + 7}, w, h, rgb(0x1c5f96, 0.16)), crest(c, p, w, h, rgb(0xffffff, 0.42));
        if (k % 3 == 0) crest(c, {p.x + w * 1.1, p.y + 11}, w * 0.6, h, rgb(0xffffff, 0.3));
    }
}

// The bottom rises to the shallows, waves wet the lower sand, and grass begins where they never come.
void island(Canvas& c, double x, double y, double r) {
    const Point p = at(x, y);
    const auto ring = [&](double size, double up = 0) { return roundish({p.x, p.y - up}, r * size, r * 0.4 * size, int(x)); };
    for (int k = 0; k < 14; ++k) c.fill(ring(1.95 - k * 0.062), rgb(0x74dcec, 0.085));
    c.stroke(ring(1.05), rgb(0xffffff, 0.85), 9);
    c.fill(ring(1.03), rgb(0xc2a36b)), c.fill(ring(0.98, 1), rgb(0xdcc18a)), c.fill(ring(0.91, 3), rgb(0xf3e1b0));
    for (int k = 0; k < 5; ++k) c.fill(ring(0.76 - k * 0.025, 5), rgb(0xb9c465, 0.3));
    c.fill(ring(0.63, 6), rgb(0x7fbc3c));
    for (int k = 0; k < 6; ++k) c.fill(ring(0.56 - k * 0.07, 8 + k), rgb(0xa9da5e, 0.16));
    for (int k = 0; k < 9; ++k) {
        const double a = k * 0.7 + x, far = 0.5 + k % 3 * 0.08;
        tuft(c, p.x + std::cos(a) * r * far, p.y - 2 + std::sin(a) * r * 0.4 * far, 15 + k % 3 * 4, k % 2 ? rgb(0x5f9a30) : rgb(0x74ab39));
    }
}

void sea(Canvas& c) {
    const std::vector<Point> shore{at(-420, -300), at(-180, 60), at(160, 250), at(640, 420), at(1250, 660), at(1850, 800), at(2450, 1030),
        at(3050, 1170), at(3700, 1420), at(4300, 1560), at(4950, 1740), at(5700, 1700), at(6200, 1000), at(6200, -500), at(2000, -700)};
    const Path water = Path::blob(shore);
    // The beach is wide in the bays and narrow at the points; grass thins out on it, and waves have wetted its lower part.
    std::vector<Point> dune = shore;
    for (std::size_t k = 0; k < dune.size(); ++k) dune[k].y -= 76 + 28 * std::sin(k * 2.1);
    const Path beach = Path::blob(dune);
    for (const double width : {96.0, 78.0, 61.0, 45.0, 30.0, 16.0}) c.stroke(beach, rgb(0xcfc878, 0.2), width);
    c.fill(beach, rgb(0xf3e1b0));
    c.clipped(beach, [&] {
        for (int k = 0; k < 130; ++k) {
            const double x = -400 + uneven(k, 0.618) * 6300, y = 262 + x * 0.3 + uneven(k, 0.7548777) * 190;
            c.soft(at(x, y).x, at(x, y).y, 70 + k % 4 * 26, 16 + k % 3 * 6, k % 2 ? rgb(0xfdf2cf, 0.6) : rgb(0xe2c88c, 0.4), 0.8);
        }
    });
    for (int k = 0; k < 9; ++k) c.stroke(water, rgb(0xb99a62, 0.105), 74 - k * 6.5);
    // From the shallows to the deep the bottom sinks step by step, too many steps to be seen.
    constexpr int DEPTHS = 44;
    c.fill(water, rgb(0x9fe3ea));
    c.clipped(water, [&] {
        for (int k = 1; k <= DEPTHS; ++k) {
            const double t = double(k) / DEPTHS, far = t * t * 0.75 + t * 0.25;
            const Color shallow = mix(rgb(0x9fe3ea), rgb(0x55bfe4), std::min(1.0, t * 3.2));
            c.in(Matrix::move(far * 300, far * 560),
                [&] { c.fill(water, mix(shallow, rgb(0x2f86bf), std::clamp((t - 0.2) / 0.8, 0.0, 1.0))); });
        }
    });
    c.clipped(water, [&] { waves(c); });
    foam(c, shore);
    island(c, 2950, 560, 170), island(c, 4250, 900, 120), island(c, 1500, 190, 110);
    lighthouse(c, at(2925, 578));
    for (const auto& [x, y, size] : {std::tuple{3035, 552, 120.0}, std::tuple{4215, 912, 130.0}, std::tuple{4275, 896, 112.0},
             std::tuple{1475, 200, 124.0}, std::tuple{1535, 188, 108.0}}) {
        c.soft(at(x, y).x + 18, at(x, y).y, size * 0.3, size * 0.07, SHADE, 0.5);
        c.standing("🌴", at(x, y).x, at(x, y).y, size);
    }
    for (const auto& [x, y, size] : {std::tuple{2150, 520, 130.0}, std::tuple{3650, 900, 120.0}, std::tuple{4700, 1300, 110.0},
             std::tuple{900, 80, 110.0}}) boat(c, at(x, y), size, "⛵", false);
    boat(c, at(3500, 300), 130, "🚤", false);
}

// It rises out of the meadow: its foot has the meadow's own green, and only its back stands out against what lies behind.
void hill(Canvas& c, double x, double y, double w, double h, Color green) {
    const Point p = at(x, y);
    const Path body = Path().move(p.x - w, p.y).cubic(p.x - w * 0.66, p.y - h * 0.3, p.x - w * 0.45, p.y - h, p.x - w * 0.06, p.y - h)
        .cubic(p.x + w * 0.36, p.y - h, p.x + w * 0.6, p.y - h * 0.26, p.x + w, p.y).close();
    const auto faded = [](Color color, float alpha) { return Color{color.r, color.g, color.b, alpha}; };
    c.fill(body, Paint::down(green, faded(green, 0), p.y - h, p.y));
    c.clipped(body, [&] {
        c.soft(p.x + w * 0.42, p.y - h * 0.45, w * 0.44, h * 0.44, faded(darker(green, 0.2), 0.36f), 1);
        c.soft(p.x - w * 0.2, p.y - h * 0.82, w * 0.5, h * 0.5, rgb(0xc9ec7c, 0.6), 1);
    });
}

// How deep in a wood a place lies: 1 in its middle, 0 at its edge, less outside. Woods have bays, glades and outposts.
double depthOfWood(double x, double y) {
    return 0.6 * (std::sin(x / 250 + 0.9 * std::sin(y / 150 + 0.6)) + std::sin(y / 118 + x / 430 + 0.7)) +
           0.22 * std::sin(x / 61 + y / 47) + 0.1;
}

// Trees stand in groups where `allowed` says so, the far ones first. No light falls between them, it lies on the outer ones.
void forest(Canvas& c, int count, double x0, double x1, double y0, double y1, const std::function<bool(double, double)>& allowed) {
    struct Tree { double x, y, depth; };
    std::vector<Tree> trees;
    for (int k = 0; k < count; ++k) {
        const double x = x0 + uneven(k, 0.7548777) * (x1 - x0), y = y0 + uneven(k, 0.5698403) * (y1 - y0);
        if (const double depth = depthOfWood(x, y); depth > 0 && allowed(x, y)) trees.push_back({x, y, std::min(1.0, depth * 1.25)});
    }
    std::sort(trees.begin(), trees.end(), [](const Tree& a, const Tree& b) { return a.y > b.y; });
    for (const auto& [x, y, depth] : trees)
        c.soft(at(x, y).x + 10, at(x, y).y - 6, 70 + depth * 60, 22 + depth * 20, rgb(0x2a5a20, 0.2 + depth * 0.16), 0.8);
    int k = 0;
    for (const auto& [x, y, depth] : trees) {
        const Point p = at(x, y);
        const double size = 104 + (++k * 37) % 44 + depth * 22;
        c.soft(p.x + 12, p.y, size * 0.36, size * 0.1, SHADE, 0.2);
        if (depth < 0.16 && k % 2) {
            bush(c, p.x, p.y + 3, 46 + k % 5 * 5, k % 4 < 2 ? rgb(0x74b63a) : rgb(0x86c244));
        } else if (k % 4 == 0) {
            c.fill(Path::rect(p.x - 7, p.y - size * 0.4, 14, size * 0.42), mix(rgb(0x9a6640), rgb(0x5c3c26), depth));
            crown(c, p.x, p.y - size * 0.66, size * 0.42, size * 0.38, mix(k % 8 ? rgb(0x80bf40) : rgb(0x9acb48), rgb(0x3f8232), depth));
        } else pine(c, p.x, p.y + 2, size, mix(k % 3 ? rgb(0x4c9446) : rgb(0x5fa44a), rgb(0x1f5531), depth));
    }
}

void railway(Canvas& c) {
    constexpr double FROM = -42, TO = 56, NEAR = -3.72, FAR = -2.28;       // gravel on both sides of the row that the train runs in
    const auto strip = [](double x0, double x1, double y0, double y1) {
        return Path::polygon({cell(x0, y0), cell(x1, y0), cell(x1, y1), cell(x0, y1)});
    };
    c.fill(strip(FROM, TO, NEAR - 0.62, FAR - 0.38), rgb(0xb7a58c));
    c.fill(strip(FROM, TO, NEAR - 0.5, FAR - 0.5), rgb(0xcdbb9f));
    for (double x = FROM; x < TO; x += 0.42) c.fill(strip(x, x + 0.17, NEAR - 0.34, FAR - 0.66), rgb(0x7a5434));
    for (double y = NEAR - 0.62; y < FAR - 0.4; y += 0.21)                // boards where the road crosses
        c.fill(strip(31.8, 35.1, y, y + 0.21), rgb(0x7a5434)), c.fill(strip(31.85, 35.05, y, y + 0.17), rgb(0xb98a5a));
    for (const double y : {-3.9, -3.12}) {
        c.stroke(Path::lines({cell(FROM, y), cell(TO, y)}), rgb(0x4d545e), 9);
        c.in(Matrix::move(0, -3), [&] { c.stroke(Path::lines({cell(FROM, y), cell(TO, y)}), rgb(0xa9b2bd), 4); });
    }
}

// The rails cross the brook on a wall of stones with an arch in it.
void railwayBridge(Canvas& c) {
    const Point from = cell(-9.1, -2.68), to = cell(-6.3, -2.68);
    const auto on = [&](double share, double down) {
        return Point{from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share + down};
    };
    const auto stones = [&](double share0, double share1, double top, double bottom, Color color) {
        c.fill(Path::polygon({on(share0, top), on(share1, top), on(share1, bottom), on(share0, bottom)}), color);
    };
    stones(0, 1, -4, 34, rgb(0x8d8478));
    for (int row = 0; row < 3; ++row)
        for (int k = -1; k < 10; ++k) {
            const double x0 = std::max(0.01, (k + row % 2 * 0.5) / 9.0 + 0.008), x1 = std::min(0.99, (k + 1 + row % 2 * 0.5) / 9.0 - 0.008);
            if (x1 > x0) stones(x0, x1, 4 + row * 10, 12 + row * 10, k * 7 % 3 ? rgb(0xb9aea0) : rgb(0xa89d90));
        }
    const Point left = on(0.3, 36), right = on(0.74, 36), top = on(0.52, -6);
    c.fill(Path().move(left.x, left.y).cubic(left.x, top.y, right.x, top.y + 6, right.x, right.y).close(),
        Paint::down(rgb(0x123447), rgb(0x2b7fb4), top.y + 8, left.y + 12));
    stones(-0.02, 1.02, -8, 1, rgb(0x8d8478)), stones(-0.02, 1.02, -10, -3, rgb(0xcfc5b6));
}

// Houses and fields, where no tree may stand.
constexpr Point VILLAGE[] = {
    {4300, 2760}, {4720, 2700}, {3420, 2960}, {5080, 2440}, {4520, 2540}, {3900, 3100}, {4500, 3000}, {5000, 2870}};

void village(Canvas& c) {
    struct Place { double x, y; Color wall, roof; };
    const Place places[] = {{4300, 2760, rgb(0xffe3b0), rgb(0xc4653c)}, {4720, 2700, rgb(0xf3ead6), rgb(0x5f95c4)},
        {3420, 2960, rgb(0xffd773), rgb(0x5f9f52)}, {5080, 2440, rgb(0xffd9e2), rgb(0xa65fb0)}, {4520, 2540, rgb(0xf0e2c8), rgb(0xb0503c)}};
    for (const Place& place : places) {
        const Point p = at(place.x, place.y);
        const Ground g{p.x, p.y};
        shadow(c, g, 0, 2, 0, 1.8);
        house(c, g,
            {0, 2, 0, 1.8, 64, 52, place.wall, place.roof, rgb(0xfff6e3), true, 0.1, House::Plaster,
                [&](double w, double h) {
                    door(c, w * 0.42, h, 22, 42, WOOD), window(c, w * 0.12, h - 44, 22, 20), window(c, w * 0.7, h - 44, 22, 20);
                },
                [&](double w, double h) { window(c, w * 0.4, h - 44, 24, 20); }});
        bush(c, p.x + 80, p.y + 2, 44, rgb(0x62ad2e)), bush(c, p.x - 96, p.y - 12, 38, rgb(0x6db33f));
    }
    // Striped fields beyond the railway.
    for (const auto& [x, y, color] :
        {std::tuple{3900, 3060, rgb(0xe0c04a)}, std::tuple{4500, 2960, rgb(0xb98a4a)}, std::tuple{5000, 2830, rgb(0x9ccf4a)}}) {
        const Point p = at(x, y);
        const Ground g{p.x, p.y};
        for (int k = 0; k < 5; ++k)
            c.fill(plot(g, -0.3 + k * 0.05, 3.3 - k * 0.05, -0.3 + k * 0.05, 3.3 - k * 0.05, 0.6, 0.06), rgb(0xa9a24c, 0.16));
        const Path field = plot(g, 0, 3, 0, 3, 0.35, 0.05);
        c.fill(field, color);
        c.clipped(field, [&] {
            for (double i = 0.2; i < 3; i += 0.4) c.fill(plot(g, i, i + 0.18, 0.12, 2.88, 0.08, 0.025), darker(color, 0.14));
        });
        for (int k = 0; k < 7; ++k) {          // a hedge on the far side
            const Point foot = g.at(3.15, 0.2 + k * 0.43);
            bush(c, foot.x, foot.y + 4, 34 + k * 5 % 3 * 6, k % 2 ? rgb(0x62a032) : rgb(0x74b23c));
        }
    }
}

// Tufts and flowers outside the farm, whose own are sharp tiles.
void meadowFlowers(Canvas& c) {
    for (int k = 0; k < 700; ++k) {
        const double x = LEFT + uneven(k, 0.618) * WIDTH, y = 500 + uneven(k, 0.7548777) * 3000;
        const double across = (x / 64 - 38), down = 2 * GRID_Y - y / 20, i = (down + across) / 2, j = (down - across) / 2;
        const bool farm = i > -4.5 && i < 39 && j > -5.5 && j < 70, beach = y < 720 + (x - 512) * 0.3125;
        if (farm || beach) continue;
        const Point p = at(x, y);
        tuft(c, p.x, p.y, 11 + k % 3 * 3, k % 2 ? rgb(0x74ab39) : rgb(0x7fb642)), tuft(c, p.x + 14, p.y + 4, 10, rgb(0x7fb642));
        if (k % 5 == 0)
            flower(c, p.x - 12, p.y, 11, k % 2 ? WHITE : rgb(0xffe98f)), flower(c, p.x - 1, p.y + 7, 9, k % 2 ? WHITE : rgb(0xffe98f));
    }
}

void pond(Canvas& c, Point p) {
    const auto ring = [&](double size) { return roundish(p, 250 * size, 82 * size, 4); };
    for (int k = 0; k < 6; ++k) c.fill(ring(1.22 - k * 0.03), rgb(0x6f9a3c, 0.13));
    c.fill(ring(1.06), rgb(0xa98d5c)), c.fill(ring(1.04), rgb(0xd9c68e)), c.fill(ring(0.99), rgb(0x8fd9e4));
    for (int k = 1; k <= 24; ++k) c.fill(ring(0.99 - k * 0.027), mix(rgb(0x8fd9e4), rgb(0x3a94c6), k / 24.0));
    for (const auto& [x, y, height] : {std::tuple{-232, 12, 44.0}, std::tuple{-196, 36, 52.0}, std::tuple{-160, 50, 40.0},
             std::tuple{150, 52, 46.0}, std::tuple{190, 40, 54.0}, std::tuple{60, -66, 30.0}}) reeds(c, {p.x + x, p.y + y}, height, x);
}

void painting(Canvas& c) {
    c.fill(Path::rect(-10, -10, WIDTH + 20, HEIGHT + 20), rgb(0x8ec548));
    // Meadows in greens of their own.
    for (int k = 0; k < 60; ++k) {
        const Point p{uneven(k, 0.618) * WIDTH, uneven(k, 0.445) * HEIGHT};
        grassPatch(c, p, 300 + k % 5 * 70, 100 + k % 4 * 24, k % 2 ? rgb(0xb4e063, 0.42) : rgb(0x5f9f2c, 0.36), k);
    }
    sea(c);

    // Hills beyond the upper left edge, the far ones first.
    const auto edge = [](double x) { return 1360 + (x + 1920) * 0.3125; };  // the grid's upper left side
    for (const auto& [x, y, w, h, green] : {std::tuple{900, 3330, 620, 150, rgb(0x86bf4c)}, std::tuple{-200, 3270, 700, 190, rgb(0x7fb848)},
             std::tuple{-800, 3060, 560, 210, rgb(0x7fb848)}, std::tuple{1250, 3030, 430, 110, rgb(0x80b93d)},
             std::tuple{-90, 2830, 520, 190, rgb(0x79b240)}, std::tuple{-560, 2720, 470, 170, rgb(0x7fb843)}})
        hill(c, x, y, w, h, green);
    meadowFlowers(c);
    pond(c, at(POND.x, POND.y));

    paintFarm(c, corner);
    paintBrook(c, corner);
    railway(c);
    railwayBridge(c);
    village(c);

    const auto track = [](double x) { return 20 * (137 - (x / 64 - 41)); };
    const auto clearOfMine = [](double x, double y) { return std::hypot((x - 1790) / 330, (y - 2800) / 210) > 1; };
    const auto clearOfWays = [course = brook()](double x, double y) {       // brook and road
        const double across = x / 64 - GRID_X, down = 2 * GRID_Y - y / 20, i = (down + across) / 2, j = (down - across) / 2;
        return std::abs(i - 34.5) > 2.6 &&
               std::ranges::none_of(course, [&](const Stop& stop) { return std::hypot(i - stop.i, j - stop.j) < 1.3; });
    };
    forest(c, 1150, -1150, 2500, 1500, 3500, [&](double x, double y) {
        const bool lane = x > 500 && x < 1700 && y > 2590 && y < 2800;   // from the mine into the forest
        return !lane && y > edge(x) + 165 && clearOfMine(x, y) && std::hypot((x - POND.x) / 330, (y - POND.y) / 130) > 1 &&
               y < track(x) - 60;
    });
    // Small woods beyond the railway, around the village.
    forest(c, 900, 1300, 5450, 1500, 3500, [&](double x, double y) {
        bool free = y > track(x) + 130 && clearOfWays(x, y);
        for (const Point at : VILLAGE) free &= std::hypot((x - at.x) / 270, (y - at.y) / 200) > 1;
        return free;
    });
    forest(c, 170, -1150, 400, 100, 1300, [](double x, double y) {
        const double grid = 1360 - (x + 1920) * 0.3125, roadTop = 720 + (x - 128) * 0.3125;
        return y < grid - 200 && y > roadTop + 70;   // their crowns stay below the farm
    });
}

// What moves in the country: light on the water, butterflies at the brook, the swan on its pond, smoke over the roofs. One
// sequence plays all of it; each thing hangs on the piece of the painting under it, and is drawn only with that.
class Life {
public:
    Life() {
        const auto line = brook();
        for (std::size_t k = 8; k + 6 < line.size() && line[k].j < 44; k += 5) {
            const double j = line[k].j;
            if (j < -16 || (j > -5.5 && j < -1) || (j > 6.5 && j < 12.5)) continue;   // far away, or under a bridge
            const Point from = corner(line[k].i, line[k].j), to = corner(line[k + 3].i, line[k + 3].j);
            drift("fx_ripple", from, to, 3 + k % 2, k * 0.37, 210, 0.42, 0.5);
        }
        for (int k = 0; k < 26; ++k) {
            const double x = 500 + uneven(k, 0.618) * 4300, y = 300 + (x - 512) * 0.3125 - uneven(k, 0.7548777) * 260;
            drift("fx_ripple", at(x, y), at(x - 40, y + 22), 4, k * 0.61, 170, 0.8, 1);
        }
        for (const auto& [x, y] : std::initializer_list<Point>{
                 {4300 - 30, 2760 + 150}, {4720 - 30, 2700 + 150}, {3420 - 30, 2960 + 150}, {4520 - 30, 2540 + 150}})
            for (int k = 0; k < 2; ++k) drift("fx_smoke", at(x, y), at(x + 34, y + 130), 6, k * 3 + x * 0.01, 190, 0.24, 0.8);
        butterfly(-0.6, 9.3, 0), butterfly(-0.4, 13.6, 3.1), butterfly(-1, 19, 6), butterfly(-0.7, 4, 1.4);
        swan(at(POND.x, POND.y));
    }
    std::string on(int column, int row) const { return nodes_[row * COLUMNS + column]; }
    std::string sequence() const {
        return "\"sequences\":{\"life\":{\"len\":12,\"auto\":true,\"next\":\"life\",\"keys\":{" + keys_ + "}}}";
    }

private:
    static std::string place(Point p) {
        std::ostringstream out;
        out << "[" << std::lround((p.x + LEFT - HANG_X) / SCALE) << "," << std::lround((TOP - p.y - HANG_Y) / SCALE) << "]";
        return out.str();
    }
    std::string add(const std::string& picture, Point p, const std::string& more) {
        const std::string id = "l" + std::to_string(count_++);
        const int column = std::clamp(int(p.x / (WIDTH / COLUMNS)), 0, COLUMNS - 1),
                  row = std::clamp(int(p.y / (HEIGHT / ROWS)), 0, ROWS - 1);
        nodes_[row * COLUMNS + column] +=
            ",{\"type\":\"sprite\",\"id\":\"" + id + "\",\"image\":\"" + picture + ".png\",\"pos\":" + place(p) + more + "}";
        return id;
    }
    void key(const std::string& target, const std::string& values) {
        keys_ += (keys_.empty() ? "\n\"" : ",\n\"") + target + "\":[" + values + "]";
    }

    // Appears, moves from one point to the other and fades; `every` seconds anew, begun `late`.
    void drift(const char* picture, Point from, Point to, int every, double late, int bright, double small, double big) {
        const std::string id = add(picture, from, ",\"opacity\":0,\"scale\":" + std::to_string(small));
        late = std::fmod(late, every);
        std::ostringstream place1, light, size;
        place1 << "[0," << place(from) << "]", light << "[0,0]", size << "[0,[" << small << "," << small << "]]";
        for (double t = late; t + every <= 12.01; t += every) {
            const double end = std::min(12.0, t + every * 0.96);
            place1 << ",[" << t + 0.01 << "," << place(from) << "],[" << end << "," << place(to) << "]";
            light << ",[" << t + 0.01 << ",0],[" << t + every * 0.3 << "," << bright << "],[" << end << ",0]";
            size << ",[" << t + 0.01 << ",[" << small << "," << small << "]],[" << end << ",[" << big << "," << big << "]]";
        }
        key(id + ".pos", place1.str()), key(id + ".opacity", light.str()), key(id + ".scale", size.str());
    }
    void butterfly(double i, double j, double late) {
        const Point home = corner(i, j);
        const std::string id = add("fx_butterfly", home, ",\"scale\":0.34");
        std::ostringstream way, wings;
        for (int k = 0; k <= 12; ++k) {
            const double a = (k % 12) * M_PI / 6 + late;
            way << (k ? "," : "") << "[" << k << ","
                << place({home.x + std::sin(a) * 92 + std::sin(a * 2) * 26, home.y - 46 - std::cos(a * 2 + late) * 24}) << "]";
        }
        for (int k = 0; k <= 48; ++k) wings << (k ? "," : "") << "[" << k * 0.25 << ",[" << (k % 2 ? 0.1 : 0.34) << ",0.34]]";
        key(id + ".pos", way.str()), key(id + ".scale", wings.str());
    }
    // To the left on the near side of the pond, back on the far side, clear of the reeds. Where it turns it is seen from behind
    // or from the front, and narrow.
    void swan(Point pond) {
        constexpr double SIZE = 0.5, NARROW = 0.16, TURN = 0.7;
        const std::string id = add("fx_swan", pond, ",\"scale\":" + std::to_string(SIZE));
        std::ostringstream way, side;
        for (int k = 0; k <= 24; ++k) {
            const double a = k * M_PI / 12;
            way << (k ? "," : "") << "[" << k * 0.5 << "," << place({pond.x - 5 + std::cos(a) * 92, pond.y - 16 + std::sin(a) * 14}) << "]";
        }
        const auto look = [&](double time, double width) {
            side << (time > 0 ? "," : "") << "[" << time << ",[" << width << "," << SIZE << "]]";
        };
        look(0, NARROW), look(TURN, SIZE), look(6 - TURN, SIZE), look(6, NARROW);
        look(6.01, -NARROW), look(6 + TURN, -SIZE), look(12 - TURN, -SIZE), look(12, -NARROW);
        key(id + ".pos", way.str()), key(id + ".scale", side.str());
    }

    std::array<std::string, COLUMNS * ROWS> nodes_;
    std::string keys_;
    int count_ = 0;
};

std::string layout() {
    const Life life;
    std::ostringstream out;
    out << "{\"class\":\"PLEnvironmentNode\",\"children\":[";
    const double w = WIDTH / COLUMNS, h = HEIGHT / ROWS;
    for (int row = 0; row < ROWS; ++row)
        for (int column = 0; column < COLUMNS; ++column) {
            const double x = LEFT + (column + 0.5) * w, y = TOP - (row + 0.5) * h;
            out << (row + column ? "," : "")
                << "\n {\"class\":\"PLEnvironmentSubNode\",\"children\":[{\"type\":\"sprite\",\"tag\":111,\"image\":\"scenery_" << column
                << "_" << row << ".png\",\"pos\":[" << (x - HANG_X) / SCALE << "," << (y - HANG_Y) / SCALE << "]}" << life.on(column, row)
                << "]}";
        }
    out << "],\n" << life.sequence() << "}\n";
    return out.str();
}

}

void addScenery(Pictures& to) {
    for (int row = 0; row < ROWS; ++row)
        for (int column = 0; column < COLUMNS; ++column) {
            const auto piece = [=] {
                // One pixel more on each side: the pieces overlap, and no seam shows.
                const double w = WIDTH / COLUMNS, h = HEIGHT / ROWS;
                Canvas c(int(std::ceil(w / SCALE)) + 2, int(std::ceil(h / SCALE)) + 2);
                c.in(Matrix::move(c.width() / 2.0, c.height() / 2.0) * Matrix::scale(1 / SCALE) *
                         Matrix::move(-(column + 0.5) * w, -(row + 0.5) * h),
                    [&] { painting(c); });
                return c;
            };
            const std::string name = "scenery_" + std::to_string(column) + "_" + std::to_string(row) + ".png";
            FINE[row][column] == '#' ? to.addSharp(name, piece) : to.add(name, piece);
        }
    to.file("PLEnvironment.ccbi", layout);
}

}
