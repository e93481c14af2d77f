#include "FarmGround.h"
#include <algorithm>
#include <cmath>

namespace art {
using namespace look;

namespace {

// As uneven() but without its even spacing, for what lies in a row.
double chance(int k, int kind) { return std::abs(std::fmod(std::sin(k * 12.9898 + kind * 78.233) * 43758.5453, 1.0)); }

// A smooth line through the stops, in steps of about half a cell.
std::vector<Stop> smooth(const std::vector<Stop>& stops) {
    std::vector<Stop> all;
    const auto stop = [&](std::size_t k) { return stops[std::min(k, stops.size() - 1)]; };
    for (std::size_t k = 0; k + 1 < stops.size(); ++k) {
        const Stop a = stop(k ? k - 1 : 0), b = stop(k), c = stop(k + 1), d = stop(k + 2);
        const int steps = std::max(2, int(std::hypot(c.i - b.i, c.j - b.j) * 2));
        for (int s = 0; s < steps; ++s) {
            const double t = double(s) / steps;
            const Point place = onCurve({a.i, a.j}, {b.i, b.j}, {c.i, c.j}, {d.i, d.j}, t);
            all.push_back({place.x, place.y, b.half + (c.half - b.half) * t});
        }
    }
    all.push_back(stops.back());
    return all;
}

// Both roads are as wide as the truck that drives on them; the rest of their cells is grass. From the lane's end a path
// goes on past the first fields to the mine and into the forest.
constexpr double ROAD_MIDDLE = 34.45, LANE_MIDDLE = 14.65;
const std::vector<Stop> ROAD_LINE{{ROAD_MIDDLE, -20, 1.5}, {ROAD_MIDDLE, 8, 1.55}, {ROAD_MIDDLE, 15, 1.62}, {ROAD_MIDDLE, 24, 1.55},
    {ROAD_MIDDLE, 50, 1.55}, {ROAD_MIDDLE, 102, 1.55}};
const std::vector<Stop> LANE_LINE{{33.5, LANE_MIDDLE, 3.6}, {32.7, LANE_MIDDLE, 2.25}, {31.7, LANE_MIDDLE, 1.46}, {30, LANE_MIDDLE, 1.14},
    {22, LANE_MIDDLE, 1.14}, {19.6, 14.7, 1.12}, {17.6, 15.1, 0.86}, {15.6, 15.8, 0.66}, {12, 16.5, 0.56}, {8, 16.5, 0.55},
    {4.8, 16.2, 0.52}, {2.4, 15.3, 0.5}, {0.7, 13.4, 0.5}, {-0.7, 11.4, 0.5}, {-2.8, 8.4, 0.5}, {-4.6, 5.8, 0.55}, {-5.7, 5.2, 0.55},
    {-7, 6.6, 0.45}, {-8.8, 8.3, 0.42}, {-11.5, 10.3, 0.36}, {-15, 12.5, 0.26}, {-17.5, 14.6, 0.1}};
const std::vector<std::vector<Stop>> ROADS{ROAD_LINE, LANE_LINE};
constexpr std::size_t TONGUE = 4;              // steps of half a cell from one tongue of grass to the next

// The brook comes from the hills and passes the farm.
const std::vector<Stop> COURSE{{-19, -32, 0.28}, {-14, -20, 0.3}, {-10.4, -11, 0.32}, {-7.6, -4.4, 0.34}, {-5.6, -0.6, 0.36},
    {-3.4, 2.2, 0.42}, {-2.2, 6.4, 0.5}, {-1.7, 11, 0.5}, {-2.2, 16, 0.55}, {-1.6, 21, 0.6}, {-2.3, 27, 0.6}, {-1.7, 34, 0.65},
    {-2.4, 42, 0.7}, {-1.8, 52, 0.75}, {-2.4, 62, 0.8}, {-2, 74, 0.9}};

// The place beside the middle of a line, `off` cells to its left or, below 0, to its right.
Stop beside(const std::vector<Stop>& line, std::size_t n, double off) {
    const Stop& a = line[n ? n - 1 : 0], &b = line[std::min(n + 1, line.size() - 1)];
    const double di = b.i - a.i, dj = b.j - a.j, length = std::max(0.001, std::hypot(di, dj));
    return {line[n].i - dj / length * off, line[n].j + di / length * off, line[n].half};
}

// Where lane and road meet, wheels turn and nothing grows.
bool joins(const Stop& place, double room) {
    return std::abs(place.j - LANE_MIDDLE) < room + 1.2 && place.i > ROAD_MIDDLE - room - 1.6 && place.i < ROAD_MIDDLE + 1;
}

// The earth of both roads, whose edge is firm: grass grows over it from both sides, here in a tongue, there only a little. It is shaped
// on the ground and not on the picture, and so lies flat wherever a road turns.
Path earthen(double grow, const OnMap& at) {
    Path path;
    for (const auto& road : ROADS) {
        const std::vector<Stop> line = smooth(road);
        std::vector<Point> edges[2];
        for (std::size_t n = 0; n < line.size(); ++n)
            for (const int side : {0, 1}) {
                const auto tongue = [&](std::size_t k) { return std::pow(chance(int(k) * 2 + side, 1), 2); };
                const std::size_t k = n / TONGUE;
                const double t = double(n % TONGUE) / TONGUE, reach = tongue(k) + (tongue(k + 1) - tongue(k)) * t * t * (3 - 2 * t);
                const double grass = (0.42 * reach + 0.08 * chance(int(n) * 2 + side, 2)) * std::min(1.0, line[n].half);
                const double wide = line[n].half + 0.06 + grow, to = side ? 1 : -1;
                Stop edge = beside(line, n, to * wide);
                if (!joins(edge, 0.6)) edge = beside(line, n, to * std::max(0.01, wide - grass));
                edges[side].push_back(at(edge.i, edge.j));
            }
        edges[0].insert(edges[0].end(), edges[1].rbegin(), edges[1].rend());
        path.add(Path::blob(edges[0]));
    }
    return path;
}

// The meadow lies in broad patches: fresh grass, deep grass, and dry grass that feet have worn.
void meadow(Canvas& c, const OnMap& at) {
    // A hardly visible pattern of cells helps to place things.
    Path cells;
    for (int i = 0; i < 38; ++i)
        for (int j = i % 2; j < 68; j += 2) cells.add(Path::polygon({at(i, j), at(i + 1, j), at(i + 1, j + 1), at(i, j + 1)}));
    c.fill(cells, rgb(0x6da32f, 0.07));
    for (int k = 0; k < 84; ++k) {
        const Point p = at(uneven(k, 0.618) * GRID_X, uneven(k, 0.7548777) * GRID_Y);
        if (k % 7 == 3) grassPatch(c, p, 150 + k % 5 * 20, 46 + k % 3 * 8, rgb(0xc9cf68, 0.42), k);
        else if (k % 2) grassPatch(c, p, 250 + k % 5 * 50, 84 + k % 4 * 16, rgb(0xb4e063, 0.42), k);
        else grassPatch(c, p, 230 + k % 5 * 44, 74 + k % 4 * 15, rgb(0x5f9f2c, 0.36), k);
    }
    // Short grass stands in small brushes; seen from the height of the map they are a grain in the green.
    for (int k = 0; k < 1500; ++k) {
        const Point p = at(uneven(k, 0.618034) * GRID_X, uneven(k, 0.7548777) * GRID_Y);
        c.fill(Path::ellipse(p.x, p.y, 9 + k % 5 * 3, 3 + k % 3), k % 3 ? rgb(0x5c9a2a, 0.1) : rgb(0xd3f08a, 0.15));
    }
}

void earth(Canvas& c, const OnMap& at) {
    c.fill(earthen(0.07, at), rgb(0x6f9c34, 0.55));
    // It lies a little lower than the grass, which shades its far edge.
    const Path ground = earthen(0, at);
    c.fill(ground, rgb(0xbb955c));
    c.clipped(ground, [&] { c.in(Matrix::move(2, 5), [&] { c.fill(ground, ROAD); }); });
    // Tufts beside the lane where it has left the farm, whose tiles bring their own.
    const std::vector<Stop> lane = smooth(LANE_LINE);
    for (std::size_t n = 0; n < lane.size(); ++n)
        for (const int side : {-1, 1})
            if (const int k = int(n) * 2 + side; lane[n].i < 1 && chance(k, 7) < 0.4) {
                const Stop foot = beside(lane, n, side * (lane[n].half + 0.2 + chance(k, 8) * 0.3));
                const Point p = at(foot.i, foot.j);
                tuft(c, p.x, p.y, 12, rgb(0x74ab39)), tuft(c, p.x + 12, p.y + 3, 9, rgb(0x83ba43));
            }
}

}

double uneven(int k, double step) { return std::fmod(k * step + 0.37, 1.0); }

Point onCurve(Point before, Point from, Point to, Point after, double t) {
    const auto on = [t](double p, double q, double r, double u) {
        return 0.5 * (2 * q + (r - p) * t + (2 * p - 5 * q + 4 * r - u) * t * t + (3 * q - p - 3 * r + u) * t * t * t);
    };
    return {on(before.x, from.x, to.x, after.x), on(before.y, from.y, to.y, after.y)};
}

Path roundish(Point middle, double rx, double ry, int kind) {
    std::vector<Point> edge;
    for (int n = 0; n < 14; ++n) {
        const double a = n * M_PI / 7,
                     r = 1 + 0.17 * std::sin(a * 2 + kind) + 0.12 * std::sin(a * 3 + kind * 2.3) + 0.07 * std::sin(a * 5 + kind * 1.7);
        edge.push_back({middle.x + std::cos(a) * rx * r, middle.y + std::sin(a) * ry * r});
    }
    return Path::blob(edge);
}

void grassPatch(Canvas& c, Point middle, double rx, double ry, Color color, int kind) {
    // Rings one upon the other, each with the same uneven edge, as water colours dry.
    constexpr int RINGS = 7;
    for (int ring = 0; ring < RINGS; ++ring)
        c.fill(roundish(middle, rx * (1 - 0.1 * ring), ry * (1 - 0.1 * ring), kind),
            Color{color.r, color.g, color.b, float(1 - std::pow(1 - color.a, 1.0 / RINGS))});
}

Path trail(const std::vector<Stop>& stops, double grow, const OnMap& at) {
    const std::vector<Stop> line = smooth(stops);
    std::vector<Point> left, right;
    for (std::size_t k = 0; k < line.size(); ++k) {
        const Stop& a = line[k ? k - 1 : 0], &b = line[std::min(k + 1, line.size() - 1)], &here = line[k];
        const double di = b.i - a.i, dj = b.j - a.j, length = std::max(0.001, std::hypot(di, dj));
        const double sway = here.i * 1.3 + here.j * 1.7;
        const auto side = [&](double s) {
            const double half =
                here.half + grow + std::min(1.0, here.half * 2) * (0.05 * std::sin(sway * 1.1 + s) + 0.03 * std::sin(sway * 2.6 + s * 2));
            return at(here.i - s * dj / length * half, here.j + s * di / length * half);
        };
        left.push_back(side(1)), right.push_back(side(-1));
    }
    left.insert(left.end(), right.rbegin(), right.rend());
    return Path::blob(left);
}

std::vector<Stop> brook() { return smooth(COURSE); }

void crest(Canvas& c, Point p, double half, double height, Color color) {
    c.fill(Path().move(p.x - half, p.y).quad(p.x - half * 0.1, p.y - height * 2, p.x + half, p.y - 1)
               .quad(p.x, p.y - height * 0.9, p.x - half, p.y).close(), color);
}

void reeds(Canvas& c, Point p, double height, int kind) {
    for (int n = -2; n <= 2; ++n)
        c.stroke(
            Path().move(p.x + n * 5, p.y).quad(p.x + n * 6, p.y - height * 0.6, p.x + n * 10 + 3, p.y - height * (1 - std::abs(n) * 0.14)),
            n % 2 ? rgb(0x4f8f30) : rgb(0x76ae3e), 4.4);
    for (const int n : {-1, 1}) {
        if (kind % 3 == 0 && n > 0) continue;
        const Point top{p.x + n * 9 + 2, p.y - height * (n > 0 ? 1.2 : 1.05)};
        c.stroke(Path::lines({{p.x + n * 4, p.y}, top}), rgb(0x6a9a3a), 2.6);
        c.stroke(Path::lines({top, {top.x, top.y + height * 0.24}}), rgb(0x7a4a26), 7);
    }
}

void paintBrook(Canvas& c, const OnMap& at) {
    // An earthen bank, and water that is clear at its edge and deep in its middle.
    c.fill(trail(COURSE, 0.26, at), rgb(0x8a8a48, 0.75));
    c.fill(trail(COURSE, 0.19, at), rgb(0xcdb67c));
    c.fill(trail(COURSE, 0.1, at), rgb(0xa98d5c));
    c.fill(trail(COURSE, 0.02, at), rgb(0x8fd9e4));
    constexpr int DEPTHS = 7;
    for (int k = 1; k <= DEPTHS; ++k) {
        std::vector<Stop> deep = COURSE;
        for (Stop& stop : deep) stop.half *= 1 - 0.1 * k;
        c.in(Matrix::move(0, 3), [&] { c.fill(trail(deep, 0, at), mix(rgb(0x7bd0e4), rgb(0x2b7fb4), double(k) / DEPTHS)); });
    }
    const std::vector<Stop> line = smooth(COURSE);
    const auto pebble = [&](Point p, double r, Color color) {
        c.fill(Path::ellipse(p.x + 2, p.y + r * 0.32, r * 1.1, r * 0.55), rgb(0x2c5a4a, 0.4));
        c.fill(Path::ellipse(p.x, p.y, r, r * 0.62), darker(color, 0.25));
        c.fill(Path::ellipse(p.x - r * 0.12, p.y - r * 0.14, r * 0.84, r * 0.46), color),
            c.fill(Path::ellipse(p.x - r * 0.3, p.y - r * 0.26, r * 0.4, r * 0.18), lighter(color, 0.4));
    };
    for (std::size_t n = 1; n + 1 < line.size(); ++n) {
        const int k = int(n);
        if (line[n].j > 6.8 && line[n].j < 12.8) continue;   // the bridge
        for (const double side : {1.0, -1.0}) {
            const double what = chance(k, side > 0 ? 11 : 12), half = line[n].half;
            const auto on = [&](double off) { const Stop place = beside(line, n, side * off); return at(place.i, place.j); };
            const double group = std::sin(k * 0.29 + side * 2.2) + 0.4 * std::sin(k * 0.113);   // stones lie, and reeds stand, in groups
            if (group < -0.5 && what < 0.4)
                for (int m = 0; m < 1 + k % 3; ++m) {
                    const Point p = on(half * 0.92 + m * 0.09);
                    pebble({p.x + m * 19 - 12, p.y + m % 2 * 6}, 8 + chance(k, m) * 8, m % 2 ? rgb(0xb9b2a6) : rgb(0xa3a7a8));
                }
            else if (group > 0.75 && what < 0.6) reeds(c, on(half * 1.02), 26 + what * 26, k);
            else if (what > 0.86)
                tuft(c, on(half + 0.3).x, on(half + 0.3).y, 26, rgb(0x5f9a30)),
                    tuft(c, on(half + 0.3).x + 18, on(half + 0.3).y + 3, 20, rgb(0x74ab39));
        }
    }
    // A bridge where the lane to the mine crosses.
    const OnMap planks = [&](double i, double j) { const Point p = at(i, j); return Point{p.x, p.y - 9}; };
    const auto beam = [&](double i0, double j0, double i1, double j1, double half) {
        return std::array{Point{i0, j0}, Point{i1, j1}, Point{half, half}};
    };
    const auto [from, to, wide] = beam(-0.75, 11.45, -2.75, 8.55, 0.62);
    const double di = to.x - from.x, dj = to.y - from.y, length = std::hypot(di, dj), ni = -dj / length * wide.x, nj = di / length * wide.x;
    const auto slab = [&](double t0, double t1, const OnMap& on) {
        return Path::polygon({on(from.x + di * t0 + ni, from.y + dj * t0 + nj), on(from.x + di * t1 + ni, from.y + dj * t1 + nj),
                              on(from.x + di * t1 - ni, from.y + dj * t1 - nj), on(from.x + di * t0 - ni, from.y + dj * t0 - nj)});
    };
    c.fill(slab(0, 1, at), rgb(0x1f4a12, 0.3));
    c.fill(slab(0, 1, planks), WOOD_EDGE);
    for (double t = 0; t < 0.99; t += 0.1)
        c.fill(slab(t + 0.008, t + 0.088, planks), int(t * 10 + 0.5) % 2 ? rgb(0xc98a4c) : rgb(0xd69a5c));
    for (const double s : {1.0, -1.0})
        for (const double h : {24.0, 13.0}) {
            const Point p = planks(from.x + ni * s, from.y + nj * s), q = planks(to.x + ni * s, to.y + nj * s);
            c.stroke(Path::lines({{p.x, p.y - h}, {q.x, q.y - h}}), rgb(0x8a5a2c), 5),
                c.stroke(Path::lines({{p.x, p.y - h - 1}, {q.x, q.y - h - 1}}), rgb(0xe0ad70), 2.4);
            for (const double t : {0.0, 0.5, 1.0})
                c.stroke(Path::lines({{p.x + (q.x - p.x) * t, p.y + (q.y - p.y) * t}, {p.x + (q.x - p.x) * t, p.y + (q.y - p.y) * t - 29}}),
                    rgb(0x8a5a2c), 7);
        }
}

void paintFarm(Canvas& c, const OnMap& at) {
    meadow(c, at);
    for (const double grow : {0.75, 0.6, 0.46}) c.fill(trail(COURSE, grow, at), rgb(0x5f9a30, 0.2));     // the grass at the brook is moist
    earth(c, at);
    // The light lies unevenly on the earth, wheels have pressed two ruts into it, and grass grows between them.
    c.clipped(earthen(-0.04, at), [&] {
        for (int k = 0; k < 120; ++k) {
            const Point p = k % 4 ? at(ROAD_MIDDLE + (uneven(k, 0.7548777) - 0.5) * 3, uneven(k, 0.618) * 100 - 2)
                                  : at(17 + uneven(k, 0.618) * 17, LANE_MIDDLE + (uneven(k, 0.7548777) - 0.5) * 2);
            c.soft(p.x, p.y, 70 + k % 5 * 22, 16 + k % 3 * 6, k % 2 ? rgb(0xf2d8a8, 0.42) : rgb(0xc0955a, 0.24), 0.7);
        }
        for (const auto& road : ROADS) {
            const std::vector<Stop> line = smooth(road);
            for (const double side : {-1.0, 1.0})
                for (const auto& [part, color] :
                    {std::pair{0.2, rgb(0xb48a52, 0.17)}, std::pair{0.14, rgb(0xb48a52, 0.2)}, std::pair{0.08, rgb(0xa67c48, 0.22)}}) {
                    std::vector<Stop> rut;
                    for (std::size_t n = 0; n < line.size(); n += 4) {
                        const double half = std::min(line[n].half, 1.62);      // the lane's end is wide because wheels turn there
                        rut.push_back(beside(line, n, side * half * 0.54)), rut.back().half = part * half;
                    }
                    rut.front().half = 0.02;
                    c.fill(trail(rut, 0, at), color);
                }
            std::vector<Stop> grass;
            for (std::size_t n = 0; n < line.size(); ++n) {
                const double thick = 0.5 + 0.5 * std::sin(n * 0.23) + 0.5 * std::sin(n * 0.071 + 1);
                const bool grows = line[n].half > 0.8 && thick > 0.3 && !joins(line[n], 2);
                if (grows) {
                    grass.push_back(beside(line, n, (chance(int(n), 3) - 0.5) * 0.1));
                    grass.back().half = 0.18 * std::min(1.2, thick) * (0.75 + 0.5 * chance(int(n), 4));
                }
                if (grass.empty() || (grows && n + 1 < line.size())) continue;
                grass.front().half = grass.back().half = 0.01;
                if (grass.size() > 2) c.fill(trail(grass, 0.04, at), rgb(0xa9a450, 0.5)), c.fill(trail(grass, 0, at), rgb(0x8fbe46));
                grass.clear();
            }
        }
    });
}

}
