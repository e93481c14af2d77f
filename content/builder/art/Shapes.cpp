/*
 * Draws buildings, plants, farm goods and interface signs as layered vector shapes, and registers
 * drawings as PNG files in a plain and a finer size. Shapes that lie on the ground pass tile
 * coordinates and a height through Ground to get canvas points, while the others take canvas
 * coordinates directly, with y growing downwards. Later fills cover earlier ones, so the order of
 * the calls inside a function is its layering and can't be shuffled freely. Transforms and clips
 * last for the lambda handed to the canvas. Irregular edges and scattered details come from sines,
 * remainders and loop indices rather than a random source, so the same arguments give the same
 * picture.
 */
#include "Shapes.h"
#include "Goods.h"
#include <algorithm>
#include <cmath>

namespace art {
using namespace look;

// The wall's own x runs from the i1 corner towards i0 and sinks 0.3125 for each unit, so 64 units
// across go 20 down. Its y stays vertical, with 0 at height top, which lets callers draw doors and
// windows as plain upright rectangles.
Matrix leftWall(const Ground& g, double i1, double j0, double top) {
    const Point p = g.at(i1, j0, top);
    return {1, 0.3125, 0, 1, p.x, p.y};
}
// Mirror of leftWall: it starts at the near corner (i0, j0) and climbs 20 for every 64 units
// across.
Matrix rightWall(const Ground& g, double i0, double j0, double top) {
    const Point p = g.at(i0, j0, top);
    return {1, -0.3125, 0, 1, p.x, p.y};
}

namespace {

// Draws only the joints over a wall that is already filled, and nothing for a pattern other than
// these two. The caller has to clip, since the last brick or course may run past w and h.
void wallPattern(Canvas& c, double w, double h, Color base, int pattern) {
    const Color line = darker(base, 0.16);
    if (pattern == House::Planks)
        for (double x = 11; x < w; x += 11) c.fill(Path::rect(x, 0, 1.3, h), line);
    if (pattern == House::Bricks)
        for (int row = 0; row * 9 < h; ++row) {
            if (row) c.fill(Path::rect(0, row * 9, w, 1.1), line);
            // Odd courses start 9 further right, half of the 18 between upright joints, so joints
            // don't line up from one course to the next.
            for (double x = row % 2 ? 9 : 0; x < w; x += 18) c.fill(Path::rect(x, row * 9, 1.1, 9), line);
        }
}

}

// Paints from back to front: both walls, the roof's far edge, its near slope, then the boards. A
// ridge along the left wall puts the gable on the right wall, and the other way round.
void house(Canvas& c, const Ground& g, const House& h) {
    // wall is the height of the wall's top above the ground. The faces are only h.wall tall and
    // hang from that top, so they end h.base above the ground. One tile is 64 units along a wall.
    const double wall = h.wall + h.base, w = (h.i1 - h.i0) * 64, d = (h.j1 - h.j0) * 64;
    const Color lit = h.walls, dim = darker(h.walls, 0.2);
    const double mid = h.ridgeAlongLeft ? (h.j0 + h.j1) / 2 : (h.i0 + h.i1) / 2;
    const Matrix onLeft = leftWall(g, h.i1, h.j0, wall), onRight = rightWall(g, h.i0, h.j0, wall);

    // Walls, the gable on the side where the ridge ends.
    c.in(onLeft, [&] {
        Path face = Path::rect(0, 0, w, h.wall);
        // The gable reaches to negative y, above the wall's top edge. Its foot lies at 0.5 rather
        // than 0 so that it overlaps the rectangle and no seam shows between them.
        if (!h.ridgeAlongLeft) face.add(Path::polygon({{0, 0.5}, {w / 2, -h.roof}, {w, 0.5}}));
        c.fill(face, Paint::down(lighter(lit, 0.08), lit, 0, h.wall));
        // The pattern starts 72 higher to cover the gable too, and the clip trims it to the face.
        // As 72 is eight courses of 9, a brick joint still falls on the wall's top edge; a gable
        // taller than 72 would stay plain above that.
        c.clipped(face, [&] { c.in(Matrix::move(0, -72), [&] { wallPattern(c, w, h.wall + 72, lit, h.pattern); }); });
        c.fill(Path::rect(0, h.wall - 6, w, 6), darker(lit, 0.25));
        // The callback draws in wall coordinates, from (0, 0) at the top left to (w, h.wall), on
        // top of pattern and foot strip. It isn't clipped to the face.
        if (h.left) h.left(w, h.wall);
    });
    c.in(onRight, [&] {
        Path face = Path::rect(0, 0, d, h.wall);
        if (h.ridgeAlongLeft) face.add(Path::polygon({{0, 0.5}, {d / 2, -h.roof}, {d, 0.5}}));
        c.fill(face, Paint::down(dim, darker(dim, 0.06), 0, h.wall));
        c.clipped(face, [&] { c.in(Matrix::move(0, -72), [&] { wallPattern(c, d, h.wall + 72, dim, h.pattern); }); });
        c.fill(Path::rect(0, h.wall - 6, d, 6), darker(dim, 0.25));
        if (h.right) h.right(d, h.wall);
    });
    // Without a roof height there is no slope to work with, so the boards, the tiles and the cover
    // callback are all skipped.
    if (h.roof <= 0) return;

    // The roof's near side, its far edge behind the gable, and the boards along both.
    const double o = h.eaves, slope = h.roof / ((h.ridgeAlongLeft ? h.j1 - h.j0 : h.i1 - h.i0) / 2), drop = o * slope;
    // Lets the rest of the roof be written once for both directions: along follows the ridge,
    // across goes from eave to eave, and the two swap places as i and j.
    const auto at = [&](double along, double across, double high) {
        return h.ridgeAlongLeft ? g.at(along, across, high) : g.at(across, along, high);
    };
    // The 0 end of along is the gable end, and the 0 side of across is the slope facing the
    // viewer. Both get the overhang on each side, so mid remains the middle.
    const double a0 = (h.ridgeAlongLeft ? h.i0 : h.j0) - o, a1 = (h.ridgeAlongLeft ? h.i1 : h.j1) + o;
    const double b0 = (h.ridgeAlongLeft ? h.j0 : h.i0) - o, b1 = (h.ridgeAlongLeft ? h.j1 : h.i1) + o;
    const Point eave0 = at(a0, b0, wall - drop), eave1 = at(a1, b0, wall - drop), ridge0 = at(a0, mid, wall + h.roof),
                ridge1 = at(a1, mid, wall + h.roof);
    const Point far0 = at(a0, b1, wall - drop);
    const Color tiles = h.ridgeAlongLeft ? h.tiles : darker(h.tiles, 0.1);
    const Path near = Path::polygon({eave0, eave1, ridge1, ridge0});
    // The dark strip between the gable's plane and the overhanging roof edge, on the far slope. It
    // has to come before the near slope, whose tiles and boards meet it at the ridge.
    c.fill(Path::polygon({h.ridgeAlongLeft ? g.at(h.i0, mid, wall + h.roof) : g.at(mid, h.j0, wall + h.roof), ridge0, far0,
        at(h.ridgeAlongLeft ? h.i0 : h.j0, b1, wall - drop)}), darker(h.tiles, 0.5));
    c.stroke(Path::lines({ridge0, far0}), darker(h.trim, 0.34), 6.5);
    c.stroke(Path::lines({ridge0, far0}), darker(h.trim, 0.14), 4);
    // A band 5 high below the eave gives the roof its thickness.
    c.fill(Path::polygon({{eave0.x, eave0.y + 5}, {eave1.x, eave1.y + 5}, eave1, eave0}), darker(tiles, 0.45));
    c.fill(near, Paint::linear(lighter(tiles, 0.14), tiles, ridge1, eave0));
    c.clipped(near, [&] {
        // Rows are at least 11 apart as long as the minimum of 3 isn't in force: a slope of 88
        // gives 8 rows, and one of 20 still gets 3. Columns work the same way with 13 and 4.
        const int rows = std::max(3, int(std::hypot(eave0.x - ridge0.x, eave0.y - ridge0.y) / 11));
        const int columns = std::max(4, int(std::hypot(eave0.x - eave1.x, eave0.y - eave1.y) / 13));
        for (int row = 0; row < rows; ++row) {
            const Point p = between(ridge0, eave0, (row + 1.0) / rows), q = between(ridge1, eave1, (row + 1.0) / rows);
            const Point pu = between(ridge0, eave0, double(row) / rows), qu = between(ridge1, eave1, double(row) / rows);
            c.stroke(Path::lines({p, q}), darker(tiles, 0.24), 1.7);
            for (int k = 0; k < columns; ++k) {
                // Odd rows shift their upright joints by half a tile. The joints join equal shares
                // of the row's lower and upper edges, so they follow the slant of the roof.
                const double t = (k + (row % 2 ? 0.5 : 0)) / columns;
                c.stroke(Path::lines({between(p, q, t), between(pu, qu, t)}), darker(tiles, 0.16), 1.2);
            }
        }
    });
    if (h.cover) {
        const double along = std::hypot(ridge1.x - ridge0.x, ridge1.y - ridge0.y),
                     down = std::hypot(eave0.x - ridge0.x, eave0.y - ridge0.y);
        c.clipped(near, [&] {
            // Unit steps along the ridge and down the slope become the axes, so the callback draws
            // in true lengths from the gable end of the ridge, within along by down. The axes
            // aren't at right angles on the canvas, which lays the drawing flat on the roof.
            c.in({(ridge1.x - ridge0.x) / along, (ridge1.y - ridge0.y) / along, (eave0.x - ridge0.x) / down, (eave0.y - ridge0.y) / down,
                     ridge0.x, ridge0.y},
                [&] { h.cover(along, down); });
        });
    }
    // Ridge and gable boards come last to hide the cut ends of the tiles and whatever the cover
    // drew up to the edge.
    c.stroke(Path::lines({ridge0, ridge1}), lighter(tiles, 0.28), 5);
    c.stroke(Path::lines({eave0, ridge0}), darker(h.trim, 0.3), 7.5);
    c.stroke(Path::lines({eave0, ridge0}), h.trim, 5);
}

// Fills only the side of a thick disc; its upper edge is a straight line at y, so the top face
// belongs over it afterwards.
void discSide(Canvas& c, double x, double y, double r, double thick, Color light, Color shade) {
    // A cubic with both handles at one depth reaches three quarters of it. For r = 64 the handles
    // lie 26 below low and the curve bottoms out at 19.5, close to the 20 of a disc flattened by
    // 0.3125.
    const double low = y + thick, deep = low + r * 0.3125 * 1.3;
    c.fill(Path().move(x - r, y).line(x - r, low).cubic(x - r, deep, x + r, deep, x + r, low).line(x + r, y).close(),
        Paint::linear(light, shade, {x - r, 0}, {x + r, 0}));
}

// The body draws in width by height units whatever the grain; only the pixel count changes. A 100
// by 40 drawing at grain 2.25 becomes 225 by 90 pixels.
Canvas drawn(int width, int height, const std::function<void(Canvas&)>& body, double grain) {
    Canvas c(int(std::lround(width * grain)), int(std::lround(height * grain)));
    c.in(Matrix::scale(grain), [&] { body(c); });
    return c;
}

// As many as an atlas of the game takes of the largest button, and enough for 2560 x 1600.
void Pictures::addFine(const std::string& name, int width, int height, const std::function<void(Canvas&)>& draw) {
    // The ending after the last dot is replaced, so "a.png" gives "a.png" and "a_fine.png". The
    // lambda captures copies of the size, the grain and the draw function, so it doesn't lean on
    // this call's references.
    for (const auto& [ending, grain] : {std::pair{".png", 1.0}, std::pair{"_fine.png", 2.25}})
        file(name.substr(0, name.rfind('.')) + ending, [=, grain = grain] { return drawn(width, height, draw, grain).png(); });
}

// For drawings that make their own canvas and so can't be scaled from outside as in addFine. Both
// files are registered with the same input.
void Pictures::addSharp(const std::string& name, const std::function<Canvas()>& draw, const std::string& input) {
    file(name, [draw] { return draw().png(); }, input);
    if (name.ends_with("portrait.png")) return;       // large as it is
    file(name.substr(0, name.rfind('.')) + "_fine.png", [draw] {
        // This needs a name: it has to stay alive until draw has run and the PNG is made, while an
        // unnamed temporary would be gone at the end of its own statement.
        const Canvas::Grain finer(1.5);
        return draw().png();
    }, input);
}

Canvas emojiSign(const std::string& emoji, int size, double part) {
    return drawn(size, size, [&](Canvas& c) { c.emoji(emoji, size / 2.0, size / 2.0, size * part); });
}

// Strokes are centred on the outline and go from wide to narrow, so each leaves a ring of the one
// before, and the fill hides their inner halves. For size 100 the rings reach 8.5, 5.5 and 2
// beyond the star.
void starSign(Canvas& c, double size, bool earned) {
    const double m = size / 2;
    const Path shape = Path::star(m, m * 1.06, m * 0.8, m * 0.44, 5);
    if (!earned) {
        c.stroke(shape, rgb(0xb99a66), m * 0.34);
        c.fill(shape, Paint::down(rgb(0xd8c096), rgb(0xe6d3ae), 0, size));
        return;
    }
    c.stroke(shape, rgb(0xc98a10), m * 0.34);
    c.stroke(shape, RIM, m * 0.22);
    c.stroke(shape, GOLD, m * 0.08);
    c.fill(shape, Paint::down(rgb(0xffec9a), rgb(0xffc21f), 0, size));
}

// The fill covers the inner half of the stroke, so the visible outline is half of relief.outline.
// limb shows the same margin on each side, which keeps the two matching where they meet.
void part(Canvas& c, const Path& path, Color color, const Relief& relief) {
    c.stroke(path, darker(color, relief.dark), relief.outline);
    c.fill(path, Paint::linear(lighter(color, relief.light), darker(color, relief.shade), relief.lit, relief.dim));
}

void limb(Canvas& c, const Path& path, Color color, double width, const Relief& relief) {
    c.stroke(path, darker(color, relief.dark), width + relief.outline);
    c.stroke(path, color, width);
}

void shadow(Canvas& c, double cx, double cy, double rx, double ry) { c.soft(cx, cy, rx, ry, SHADE, 0.18); }

void shadow(Canvas& c, const Ground& g, double i0, double i1, double j0, double j1) {
    // The two areas overlap, so the middle is darker than the margin that only the larger one
    // covers. The shadow reaches furthest past j1.
    for (const double grow : {0.0, 0.08})
        c.fill(g.area(i0 - 0.1 - grow, i1 + 0.04, j0 - 0.05 - grow, j1 + 0.34 + grow), Color{SHADE.r, SHADE.g, SHADE.b, 0.16f});
}

// Walks once round the rectangle, collecting points for one closed, smooth outline with rounded
// corners and a slightly wavy edge. round, rough and the four bounds are in tiles; h lifts the
// whole outline.
Path plot(const Ground& g, double i0, double i1, double j0, double j1, double round, double rough, double h) {
    std::vector<Point> points;
    const auto add = [&](double i, double j, double ni, double nj) {
        // The wave depends only on the position, so two plots with the same bounds but another h
        // match exactly. It moves a point along its normal by at most 1.6 times rough.
        const double out = rough * (std::sin(i * 9.1 + j * 4.7) + 0.6 * std::sin(i * 17.3 - j * 13.9));
        points.push_back(g.at(i + ni * out, j + nj * out, h));
    };
    // The radius is cut to half the shorter side, so that the straight part of a side can't become
    // negative.
    const double w = i1 - i0, d = j1 - j0, r = std::min({round, w / 2, d / 2});
    const auto side = [&](double i, double j, double di, double dj, double length, double ni, double nj) {
        // Points come about every 0.22 tiles, with at least two steps. A side of 1 with r = 0.2
        // has 0.6 of straight edge, hence 2 steps and 3 points.
        const int steps = std::max(2, int((length - 2 * r) / 0.22));
        for (int k = 0; k <= steps; ++k)
            add(i + di * (r + (length - 2 * r) * k / steps), j + dj * (r + (length - 2 * r) * k / steps), ni, nj);
        const double ci = i + di * length, cj = j + dj * length;   // and round the corner
        // The middle of a quarter circle lies about 0.29 r in from both edges, and 0.7 is close to
        // the length of each part of a unit diagonal. One such point is enough for the smooth
        // outline.
        add(ci - di * r * 0.29 - ni * r * 0.29, cj - dj * r * 0.29 - nj * r * 0.29, (di + ni) * 0.7, (dj + nj) * 0.7);
    };
    // Each side has to start at the corner where the one before ended, or the outline would cross
    // itself.
    side(i0, j0, 1, 0, w, 0, -1), side(i1, j0, 0, 1, d, 1, 0), side(i1, j1, -1, 0, w, 0, 1), side(i0, j1, 0, -1, d, -1, 0);
    return Path::blob(points);
}

void footing(Canvas& c, const Ground& g, double n) { c.fill(g.area(0, n, 0, n), rgb(0x4a7a20, 0.012)); }

// A raised bed: a rim of dry earth, and four moist ridges for the rows of plants.
void soil(Canvas& c, const Ground& g, double n) {
    const double in = 0.055;
    footing(c, g, n);
    c.fill(plot(g, in - 0.03, n - in, in - 0.03, n - in, 0.2, 0.012, -4), rgb(0x3d6a1c, 0.45));
    // The same outline is drawn at -2 and again at 3 in a lighter colour; the strip left showing
    // between them is the side of the raised earth.
    c.fill(plot(g, in, n - in, in, n - in, 0.2, 0.012, -2), rgb(0x6a4220));
    c.fill(plot(g, in, n - in, in, n - in, 0.2, 0.012, 3), rgb(0xa87545));
    c.fill(plot(g, in + 0.035, n - in - 0.02, in + 0.035, n - in - 0.02, 0.18, 0.012, 3), rgb(0x9c6b3c));
    const Path bed = plot(g, in + 0.11, n - in - 0.11, in + 0.11, n - in - 0.11, 0.14, 0.012, 2);
    c.fill(bed, rgb(0x64401f));
    c.clipped(bed, [&] {
        // One ridge for every half tile, from the far side to the near one, so nearer ridges
        // overlap those behind. With n = 2 they lie at 1.75, 1.25, 0.75 and 0.25.
        for (double j = n - 0.25; j > 0; j -= 0.5) {
            c.fill(plot(g, 0.08, n - 0.08, j - 0.2, j + 0.19, 0.12, 0.022, 0), rgb(0x7b4f29));
            c.fill(plot(g, 0.1, n - 0.1, j - 0.13, j + 0.19, 0.12, 0.022, 2), rgb(0x8d5d33));
            c.fill(plot(g, 0.12, n - 0.12, j + 0.02, j + 0.16, 0.07, 0.024, 3), rgb(0x9f6d3f));
        }
        for (int k = 0; k < 46; ++k) {   // clods
            // Fractional parts of these multiples spread the clods evenly without visible rows,
            // and the 0.15 margin keeps their centres off the rim.
            const Point p = g.at(0.15 + std::fmod(k * 0.618, 1.0) * (n - 0.3), 0.15 + std::fmod(k * 0.7548777 + 0.3, 1.0) * (n - 0.3), 2);
            const double r = 1.5 + k % 3 * 0.7;
            c.fill(Path::ellipse(p.x, p.y + 0.8, r, r * 0.6), rgb(0x57371a, 0.7)),
                c.fill(Path::ellipse(p.x - 0.3, p.y, r * 0.85, r * 0.5), k % 3 ? rgb(0xa87646) : rgb(0xbd8a57));
        }
    });
}

// posts counts the gaps: 4 posts stand at 0, 0.25, 0.5 and 0.75 of the way, and endPost adds the
// one at the end. Leave it off where another run starts at that point, so the post isn't drawn
// twice. With endPost, posts must be at least 1.
void fence(Canvas& c, Point from, Point to, int posts, double height, bool endPost) {
    const Color edge = rgb(0x9a6a3c), face = rgb(0xfff4e0), dim = rgb(0xe4cfae);
    const auto rail = [&](double h) {
        c.stroke(Path::lines({{from.x, from.y - h}, {to.x, to.y - h}}), edge, 6);
        c.stroke(Path::lines({{from.x, from.y - h}, {to.x, to.y - h}}), dim, 4);
        c.stroke(Path::lines({{from.x, from.y - h - 0.8}, {to.x, to.y - h - 0.8}}), face, 2.4);
    };
    rail(height * 0.38);
    rail(height * 0.76);
    for (int i = 0; i < posts + (endPost ? 1 : 0); ++i) {
        const double t = double(i) / posts, x = from.x + (to.x - from.x) * t, y = from.y + (to.y - from.y) * t;
        c.fill(Path::round(x - 4, y - height - 3, 8, height + 5, 3), edge);
        c.fill(Path::round(x - 3, y - height - 2, 6, height + 3, 2.2), dim);
        c.fill(Path::round(x - 3, y - height - 2, 4, height + 3, 2), face);
    }
}

void tuft(Canvas& c, double x, double y, double size, Color color) {
    // Three blades, the middle one tallest; all tips lean right by 0.12 of the size.
    for (int i = -1; i <= 1; ++i) c.stroke(Path().move(x + i * size * 0.3, y)
        .quad(x + i * size * 0.36, y - size * 0.5, x + i * size * 0.5 + size * 0.12, y - size * (i ? 0.7 : 0.9)), color, size * 0.14);
}

void flower(Canvas& c, double x, double y, double size, Color petals) {
    for (int i = 0; i < 5; ++i) {
        const double angle = i * 2 * M_PI / 5;
        c.fill(Path::ellipse(x + std::cos(angle) * size * 0.3, y + std::sin(angle) * size * 0.24, size * 0.24, size * 0.2), petals);
    }
    c.fill(Path::ellipse(x, y, size * 0.16, size * 0.14), rgb(0xffc928));
}

void leaf(Canvas& c, double x, double y, double length, double turn, Color green) {
    // The leaf is drawn 10 units long, pointing up from its stem at the origin, so it turns about
    // (x, y) and a length of 15 means a scale of 1.5.
    c.in(Matrix::move(x, y) * Matrix::turn(turn) * Matrix::scale(length / 10), [&] {
        c.fill(Path().move(0, 0).cubic(3.6, -2, 3.4, -7, 0, -10).cubic(-3.4, -7, -3.6, -2, 0, 0).close(), green);
    });
}

// hanging is called once for each row, right after its clumps, so that fruit lies on its own row
// and is partly hidden by the rows above. An empty function is allowed.
void crown(Canvas& c, double cx, double cy, double rx, double ry, Color green, const std::function<void(int row)>& hanging) {
    // Clumps of leaves lie on each other like tiles, the lowest row first; each has its own light and shade.
    struct Clump { int row; double x, y, r; };
    // Positions and radii are shares of rx and ry. The entries must stay grouped by row, because a
    // change of row is what triggers hanging.
    constexpr Clump clumps[] = {{0, 0.52, 0.5, 0.35}, {0, -0.56, 0.46, 0.33}, {0, -0.04, 0.62, 0.39}, {1, 0.69, 0.1, 0.33},
        {1, -0.7, 0.06, 0.32}, {1, 0.28, 0.23, 0.4}, {1, -0.26, 0.2, 0.41}, {2, 0.56, -0.32, 0.36}, {2, -0.5, -0.34, 0.4},
        {2, 0.04, -0.16, 0.39}, {3, 0.28, -0.6, 0.34}, {3, -0.14, -0.6, 0.41}};
    c.fill(Path::ellipse(cx, cy, rx * 0.8, ry * 0.8), darker(green, 0.42));
    int row = 0, number = 0;
    for (const Clump& clump : clumps) {
        if (clump.row != row && hanging) hanging(row);
        row = clump.row;
        const double px = cx + clump.x * rx, py = cy + clump.y * ry, w = clump.r * rx, h = clump.r * ry * 0.96;
        const auto leaves = [&](double size, double dx, double dy) {
            std::vector<Point> points;
            for (int k = 0; k < 14; ++k) {
                // Odd points stick out and even ones draw in, which makes the leafy edge. Turning
                // each clump 17 degrees further than the last keeps them from looking alike.
                const double a = (k * 360 / 14.0 + number * 17) * M_PI / 180, far = size * (k % 2 ? 1.03 + k % 3 * 0.03 : 0.92);
                points.push_back({px + dx * w + std::cos(a) * w * far, py + dy * h + std::sin(a) * h * far});
            }
            return Path::blob(points);
        };
        // Light comes from the upper left: the share of the lighter green runs from about 0.01 for
        // the low right clump to 0.91 for the last one at the top.
        const Color face = mix(darker(green, 0.17), lighter(green, 0.08), std::clamp(0.5 - 0.36 * clump.x - 0.6 * clump.y, 0.0, 1.0));
        c.fill(leaves(1.02, 0.04, 0.11), darker(green, 0.36));
        c.fill(leaves(1, 0, 0), Paint::linear(face, darker(face, 0.2), {px - w * 0.3, py - h * 0.3}, {px + w * 0.5, py + h}));
        c.fill(leaves(0.6, -0.16, -0.24), lighter(face, 0.1));
        c.fill(leaves(0.3, -0.24, -0.4), lighter(face, 0.2));
        ++number;
    }
    if (hanging) hanging(row);
}

void pine(Canvas& c, double cx, double bottom, double height, Color green) {
    // All measures below are for a tree 64 high. The top skirt's tip sits 61.2 above the bottom,
    // which leaves room for its outline.
    const double s = height / 64;
    c.fill(Path::rect(cx - 3 * s, bottom - 10 * s, 6 * s, 11 * s), rgb(0x7a4a24));
    // Branches hang in four skirts with ragged hems, each in the shade of the one above.
    for (int row = 0; row < 4; ++row) {
        const double w = (22 - row * 4.3) * s, y = bottom - (7 + row * 11) * s, top = y - (23 - row * 0.6) * s;
        const auto skirt = [&](double from, double to) {   // shares of the width, 0 left to 1 right
            std::vector<Point> edge{{cx, top}};
            const int steps = 8;
            // Even points hang down, most in the middle, and odd ones are pulled up by 3.4 to make
            // the ragged hem. from and to should be eighths, as other shares are cut down to one;
            // skirt(0, 0.5) ends exactly below the tip and gives the lit half.
            for (int k = int(from * steps); k <= int(to * steps); ++k) {
                const double t = double(k) / steps * 2 - 1;
                edge.push_back({cx + t * w, y + ((1 - t * t) * 4.4 - (k % 2 ? 3.4 : 0)) * s});
            }
            return Path::polygon(edge);
        };
        c.outlined(skirt(0, 1), Paint::down(green, darker(green, 0.16), top, y), darker(green, 0.16), 2 * s);
        c.fill(skirt(0, 0.5), Paint::down(lighter(green, 0.2), lighter(green, 0.07), top, y));
        // Falls about where the next skirt's hem will lie, so it shows as shade beneath it. The
        // top skirt has nothing above and gets none.
        if (row < 3) c.fill(Path::ellipse(cx, top + 12.5 * s, w * 0.5, 3.4 * s), Color{0.03f, 0.14f, 0.06f, 0.2f});
    }
}

void bush(Canvas& c, double cx, double bottom, double size, Color green) {
    // The raised middle clump comes last and covers the seam between the two lower ones.
    for (const auto& [dx, dy, r] : {std::array{0.26, 0.26, 0.27}, std::array{-0.26, 0.27, 0.27}, std::array{0.0, 0.42, 0.33}}) {
        c.fill(Path::circle(cx + dx * size, bottom - dy * size, r * size), darker(green, 0.2));
        c.fill(Path::circle(cx + (dx - 0.03) * size, bottom - (dy + 0.04) * size, r * size * 0.88), green);
        c.fill(Path::circle(cx + (dx - 0.08) * size, bottom - (dy + 0.12) * size, r * size * 0.42), lighter(green, 0.2));
    }
}

void window(Canvas& c, double x, double y, double w, double h, Color frame) {
    // The dark plate reaches 1.5 below the frame but only 0.5 beyond it elsewhere, which reads as
    // a shadow under the sill.
    c.fill(Path::round(x - 3, y - 3, w + 6, h + 7, 3), darker(frame, 0.35));
    c.fill(Path::round(x - 2.5, y - 2.5, w + 5, h + 5, 2.5), frame);
    c.fill(Path::rect(x, y, w, h), Paint::down(rgb(0x8fd4f2), rgb(0x4f9dc9), y, y + h));
    c.fill(Path::polygon({{x, y + h * 0.7}, {x + w * 0.7, y}, {x + w, y}, {x, y + h}}), rgb(0xffffff, 0.3));
    c.fill(Path::rect(x + w / 2 - 1, y, 2, h), frame);
    c.fill(Path::rect(x, y + h / 2 - 1, w, 2), frame);
}

void door(Canvas& c, double x, double bottom, double w, double h, Color wood, bool crossed) {
    const Color trim = rgb(0xfff6e3);
    // The trim ends at bottom, so it frames the sides and top but leaves the threshold free.
    c.fill(Path::round(x - 3.5, bottom - h - 3.5, w + 7, h + 3.5, 4), trim);
    c.fill(Path::round(x, bottom - h, w, h, 2), wood);
    for (double k = 8; k < w; k += 8) c.fill(Path::rect(x + k, bottom - h, 1.1, h), darker(wood, 0.25));
    if (crossed) {
        const Path frame = Path::rect(x + 2, bottom - h + 2, w - 4, h - 4);
        c.stroke(Path::lines({{x + 3, bottom - 3}, {x + w - 3, bottom - h + 3}})
                     .add(Path::lines({{x + 3, bottom - h + 3}, {x + w - 3, bottom - 3}})),
            trim, 3.6);
        c.stroke(frame, trim, 3.6);
    } else {
        c.fill(Path::circle(x + w * 0.8, bottom - h * 0.45, 2.3), GOLD);
    }
}

void awning(Canvas& c, double x, double y, double w, double h, Color stripe) {
    // The count is made even so that the stripes begin with the colour and end with white: w = 100
    // gives 7, rounded down to 6. Narrow awnings still get 4.
    const int count = std::max(4, int(w / 13) & ~1);
    const double each = w / count;
    c.fill(Path::rect(x, y + h, w, 7), rgb(0x3a1d06, 0.18));
    for (int i = 0; i < count; ++i) {
        const Color color = i % 2 ? rgb(0xfffaf0) : stripe;
        // The extra 0.4 of width overlaps the next stripe and hides hairline gaps.
        c.fill(Path::rect(x + i * each, y, each + 0.4, h), Paint::down(color, darker(color, 0.08), y, y + h));
        c.fill(Path::ellipse(x + (i + 0.5) * each, y + h, each / 2, each * 0.42), darker(color, 0.08));
    }
    c.fill(Path::rect(x - 1, y - 2, w + 2, 3.5), darker(stripe, 0.2));
}

void barrel(Canvas& c, double cx, double bottom, double w, double h, Color wood) {
    const Path body = Path().move(cx - w * 0.42, bottom - h).quad(cx - w * 0.6, bottom - h / 2, cx - w * 0.42, bottom)
        .quad(cx, bottom + h * 0.12, cx + w * 0.42, bottom).quad(cx + w * 0.6, bottom - h / 2, cx + w * 0.42, bottom - h).close();
    c.fill(body, Paint::linear(lighter(wood, 0.18), darker(wood, 0.25), {cx - w / 2, 0}, {cx + w / 2, 0}));
    // The hoops are drawn wider than the barrel and cut off by its bulging outline, so they
    // needn't follow its width at each height.
    c.clipped(body, [&] {
        for (const double t : {0.2, 0.72})
            c.stroke(Path().move(cx - w * 0.6, bottom - h * t).quad(cx, bottom - h * t + h * 0.13, cx + w * 0.6, bottom - h * t),
                rgb(0x6b6f78), h * 0.075);
    });
    c.fill(Path::ellipse(cx, bottom - h, w * 0.42, h * 0.12), lighter(wood, 0.3));
    c.fill(Path::ellipse(cx, bottom - h, w * 0.33, h * 0.085), darker(wood, 0.35));
}

void sack(Canvas& c, double cx, double bottom, double size, Color cloth, const std::string& mark) {
    const double s = size;
    const Path body = Path::blob({{cx - s * 0.34, bottom}, {cx - s * 0.42, bottom - s * 0.4}, {cx - s * 0.2, bottom - s * 0.82},
                                  {cx + s * 0.2, bottom - s * 0.82}, {cx + s * 0.42, bottom - s * 0.4}, {cx + s * 0.34, bottom}});
    c.fill(body, Paint::linear(lighter(cloth, 0.15), darker(cloth, 0.2), {cx - s / 2, 0}, {cx + s / 2, 0}));
    c.fill(Path::ellipse(cx, bottom - s * 0.9, s * 0.2, s * 0.13), lighter(cloth, 0.1));
    c.stroke(
        Path().move(cx - s * 0.19, bottom - s * 0.8).quad(cx, bottom - s * 0.73, cx + s * 0.19, bottom - s * 0.8), rgb(0xa8452b), s * 0.07);
    if (!mark.empty()) c.emoji(mark, cx, bottom - s * 0.36, s * 0.45);
}

void hay(Canvas& c, double cx, double bottom, double size) {
    const Color straw = rgb(0xf0c342);
    const Path body = Path::round(cx - size * 0.5, bottom - size * 0.56, size, size * 0.56, size * 0.12);
    c.fill(body, Paint::down(lighter(straw, 0.2), darker(straw, 0.14), bottom - size * 0.56, bottom));
    c.clipped(body, [&] {
        for (int i = 0; i < 14; ++i) {
            // The remainder cycles through 0, 2, 4, 1, 3, scattering the straws between 0.08 and
            // 0.48 of the size above the bottom, inside the bale's 0.56.
            const double x = cx - size * 0.5 + i * size / 13, y = bottom - size * (0.08 + 0.4 * ((i * 7) % 5) / 4.0);
            c.stroke(Path::lines({{x, y}, {x + size * 0.12, y - size * 0.05}}), darker(straw, 0.28), size * 0.025);
        }
        for (const double t : {-0.24, 0.24})
            c.fill(Path::rect(cx + size * t - size * 0.025, bottom - size, size * 0.05, size), rgb(0xb06a2b));
    });
}

// The rims are fixed at 2 and 5 units, whatever the size, so size has to be well above 10 for a
// face to remain.
void board(Canvas& c, double cx, double cy, double size, const std::string& emoji, Color face) {
    c.fill(Path::circle(cx + 1, cy + 2, size / 2), rgb(0x3a1d06, 0.3));
    c.fill(Path::circle(cx, cy, size / 2), WOOD_EDGE);
    c.fill(Path::circle(cx, cy, size / 2 - 2), WOOD_LIGHT);
    c.fill(Path::circle(cx, cy, size / 2 - 5), face);
    goodIcon(c, emoji, cx, cy, size * 0.6);
}

void tyre(Canvas& c, double x, double y, double r) {
    c.fill(Path::circle(x, y, r), rgb(0x2b2d33)), c.fill(Path::circle(x, y, r * 0.56), rgb(0xd5dade)),
        c.fill(Path::circle(x, y, r * 0.22), rgb(0x7c828c));
}

void buttonFace(Canvas& c, double cx, double cy, double r, Color face, Color edge) {
    c.fill(Path::circle(cx, cy, r), rgb(0x8a6534));
    c.fill(Path::circle(cx, cy, r - 1), RIM);
    c.fill(Path::circle(cx, cy, r - 5), edge);
    c.fill(Path::circle(cx, cy, r - 7), face);
    // The gloss ellipse reaches above the button, so it is clipped; stopping at r - 10 leaves 3
    // units of plain face around it. r must therefore be greater than 10.
    c.clipped(Path::circle(cx, cy, r - 10), [&] { c.fill(Path::ellipse(cx, cy - r * 0.62, r * 0.95, r * 0.62), lighter(face, 0.28)); });
}

// The tail's outline goes under the box and its fill over everything, which opens the border where
// the two join; the tail must overlap the box for that. Its stroke is twice line because the fill
// hides the inner half.
void speechBubble(Canvas& c, double x, double y, double w, double h, double radius, double line, const Path& tail) {
    c.stroke(tail, PAPER_EDGE, line * 2);
    c.fill(Path::round(x, y, w, h, radius), PAPER_EDGE);
    c.fill(Path::round(x + line, y + line, w - 2 * line, h - 2 * line, radius - line), PAPER);
    c.fill(tail, PAPER);
}

}
