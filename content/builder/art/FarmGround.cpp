#include "FarmGround.h"
#include <algorithm>
#include <cmath>

namespace art {
using namespace look;

namespace {

constexpr double GRID_X = 38, GRID_Y = 68;

double uneven(int k, double step) { return std::fmod(k * step + 0.37, 1.0); }

// A smooth line through the stops, in steps of about half a cell.
std::vector<Stop> smooth(const std::vector<Stop>& stops) {
    std::vector<Stop> all;
    const auto stop = [&](std::size_t k) { return stops[std::min(k, stops.size() - 1)]; };
    for (std::size_t k = 0; k + 1 < stops.size(); ++k) {
        const Stop a = stop(k ? k - 1 : 0), b = stop(k), c = stop(k + 1), d = stop(k + 2);
        const int steps = std::max(2, int(std::hypot(c.i - b.i, c.j - b.j) * 2));
        for (int s = 0; s < steps; ++s) {
            const double t = double(s) / steps;
            const auto on = [t](double p, double q, double r, double u) {
                return 0.5 * (2 * q + (r - p) * t + (2 * p - 5 * q + 4 * r - u) * t * t + (3 * q - p - 3 * r + u) * t * t * t);
            };
            all.push_back({on(a.i, b.i, c.i, d.i), on(a.j, b.j, c.j, d.j), b.half + (c.half - b.half) * t});
        }
    }
    all.push_back(stops.back());
    return all;
}

// The truck's road keeps its cells. From its end a lane goes on past the first fields to the mine and into the
// forest.
const std::vector<std::vector<Stop>> ROADS{
    {{35, -2.2, 2.9}, {35, 8, 2.95}, {35, 20, 2.95}, {35, 50, 2.95}, {35, 102, 2.95}},
    {{34, 15.5, 1.45}, {28, 15.5, 1.45}, {22, 15.5, 1.42}, {19.6, 15.5, 1.4}, {17.6, 15.7, 1.05}, {15.6, 16, 0.72}, {12, 16.5, 0.56}, {8, 16.5, 0.55}, {4.8, 16.2, 0.52},
     {2.4, 15.3, 0.5}, {0.7, 13.4, 0.5}, {-0.7, 11.4, 0.5}, {-2.8, 8.4, 0.5}, {-4.6, 5.8, 0.55}, {-5.7, 5.2, 0.55},
     {-7, 6.6, 0.45}, {-8.8, 8.3, 0.42}, {-11.5, 10.3, 0.36}, {-15, 12.5, 0.26}, {-17.5, 14.6, 0.1}}};

Path all(const std::vector<std::vector<Stop>>& trails, double grow, const OnMap& at) {
    Path path;
    for (const auto& stops : trails) path.add(trail(stops, grow, at));
    return path;
}

void meadow(Canvas& c, const OnMap& at) {
    // A hardly visible pattern of cells helps to place things; wide, soft lights keep it from looking like a floor.
    Path cells;
    for (int i = 0; i < 38; ++i)
        for (int j = i % 2; j < 68; j += 2) cells.add(Path::polygon({at(i, j), at(i + 1, j), at(i + 1, j + 1), at(i, j + 1)}));
    c.fill(cells, rgb(0x6da32f, 0.085));
    for (int k = 0; k < 110; ++k) {
        const Point p = at(uneven(k, 0.618) * GRID_X, uneven(k, 0.7548777) * GRID_Y);
        c.soft(p.x, p.y, 190 + k % 5 * 46, 52 + k % 4 * 14, k % 2 ? rgb(0xa9d861, 0.2) : rgb(0x74ad36, 0.16), 0.8);
    }
}

void earth(Canvas& c, const OnMap& at) {
    // Grass thins out towards the earth.
    for (const double grow : {0.62, 0.48, 0.36, 0.25}) c.fill(all(ROADS, grow, at), rgb(0xa6a94e, 0.13));
    c.fill(all(ROADS, 0.13, at), rgb(0xb59a5a, 0.5));
    c.fill(all(ROADS, 0.06, at), rgb(0xc6a268, 0.8));
    c.fill(all(ROADS, 0, at), ROAD);
}

}

Path trail(const std::vector<Stop>& stops, double grow, const OnMap& at) {
    const std::vector<Stop> line = smooth(stops);
    std::vector<Point> left, right;
    for (std::size_t k = 0; k < line.size(); ++k) {
        const Stop& a = line[k ? k - 1 : 0], &b = line[std::min(k + 1, line.size() - 1)], &here = line[k];
        const double di = b.i - a.i, dj = b.j - a.j, length = std::max(0.001, std::hypot(di, dj));
        const double sway = here.i * 1.3 + here.j * 1.7;
        const auto side = [&](double s) {
            const double half = here.half + grow + std::min(1.0, here.half * 2) * (0.05 * std::sin(sway * 1.1 + s) + 0.03 * std::sin(sway * 2.6 + s * 2));
            return at(here.i - s * dj / length * half, here.j + s * di / length * half);
        };
        left.push_back(side(1)), right.push_back(side(-1));
    }
    left.insert(left.end(), right.rbegin(), right.rend());
    return Path::blob(left);
}

static const std::vector<Stop> COURSE{{-14, -20, 0.3}, {-10.4, -11, 0.32}, {-7.6, -4.4, 0.34}, {-5.6, -0.6, 0.36}, {-3.4, 2.2, 0.42}, {-2.2, 6.4, 0.5}, {-1.7, 11, 0.5}, {-2.2, 16, 0.55}, {-1.6, 21, 0.6},
        {-2.3, 27, 0.6}, {-1.7, 34, 0.65}, {-2.4, 42, 0.7}, {-1.8, 52, 0.75}, {-2.4, 62, 0.8}, {-2, 74, 0.9}};

std::vector<Stop> brook() { return smooth(COURSE); }

void paintBrook(Canvas& c, const OnMap& at) {
    c.fill(trail(COURSE, 0.55, at), rgb(0x79ad3a, 0.5));
    c.fill(trail(COURSE, 0.3, at), rgb(0x9a9a52, 0.7));
    c.fill(trail(COURSE, 0.2, at), rgb(0xd9c78e));
    c.fill(trail(COURSE, 0, at), rgb(0x3f9fcd));
    c.in(Matrix::move(0, 5), [&] { c.fill(trail(COURSE, -0.1, at), rgb(0x5cc3e8)); });
    // A bridge where the lane to the mine crosses.
    const OnMap planks = [&](double i, double j) { const Point p = at(i, j); return Point{p.x, p.y - 9}; };
    const auto beam = [&](double i0, double j0, double i1, double j1, double half) { return std::array{Point{i0, j0}, Point{i1, j1}, Point{half, half}}; };
    const auto [from, to, wide] = beam(-0.75, 11.45, -2.75, 8.55, 0.62);
    const double di = to.x - from.x, dj = to.y - from.y, length = std::hypot(di, dj), ni = -dj / length * wide.x, nj = di / length * wide.x;
    const auto slab = [&](double t0, double t1, const OnMap& on) {
        return Path::polygon({on(from.x + di * t0 + ni, from.y + dj * t0 + nj), on(from.x + di * t1 + ni, from.y + dj * t1 + nj),
                              on(from.x + di * t1 - ni, from.y + dj * t1 - nj), on(from.x + di * t0 - ni, from.y + dj * t0 - nj)});
    };
    c.fill(slab(0, 1, at), rgb(0x1f4a12, 0.3));
    c.fill(slab(0, 1, planks), WOOD_EDGE);
    for (double t = 0; t < 0.99; t += 0.1) c.fill(slab(t + 0.008, t + 0.088, planks), int(t * 10 + 0.5) % 2 ? rgb(0xc98a4c) : rgb(0xd69a5c));
    for (const double s : {1.0, -1.0})
        for (const double h : {24.0, 13.0}) {
            const Point p = planks(from.x + ni * s, from.y + nj * s), q = planks(to.x + ni * s, to.y + nj * s);
            c.stroke(Path::lines({{p.x, p.y - h}, {q.x, q.y - h}}), rgb(0x8a5a2c), 5), c.stroke(Path::lines({{p.x, p.y - h - 1}, {q.x, q.y - h - 1}}), rgb(0xe0ad70), 2.4);
            for (const double t : {0.0, 0.5, 1.0}) c.stroke(Path::lines({{p.x + (q.x - p.x) * t, p.y + (q.y - p.y) * t}, {p.x + (q.x - p.x) * t, p.y + (q.y - p.y) * t - 29}}), rgb(0x8a5a2c), 7);
        }
}

void paintFarm(Canvas& c, const OnMap& at) {
    meadow(c, at);
    earth(c, at);
    // Wheels have pressed two tracks into the road, and the light lies on it unevenly.
    c.clipped(all(ROADS, -0.1, at), [&] {
        for (int k = 0; k < 90; ++k) {
            const double along = uneven(k, 0.618) * 100 - 2, across = 32.4 + uneven(k, 0.7548777) * 5.2;
            const Point p = k % 4 ? at(across, along) : at(18 + uneven(k, 0.618) * 14, 14.4 + uneven(k, 0.7548777) * 2.2);
            c.soft(p.x, p.y, 80 + k % 5 * 22, 20 + k % 3 * 7, k % 2 ? rgb(0xf0d3a0, 0.4) : rgb(0xc79f63, 0.28), 0.7);
        }
    });
    const auto track = [&](double i0, double j0, double i1, double j1) { return std::vector<Stop>{{i0, j0, 0.16}, {(i0 + i1) / 2, (j0 + j1) / 2, 0.17}, {i1, j1, 0.15}}; };
    for (const double side : {-0.62, 0.62}) {
        c.fill(trail(track(35 + side * 1.5, -1, 35 + side * 1.5, 101), 0, at), rgb(0xc39c62, 0.34));
        c.fill(trail(track(34 + side, 15.5 + side, 18.6, 15.5 + side), 0, at), rgb(0xc39c62, 0.34));
    }
}

}
