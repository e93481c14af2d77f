/*
 * Paints the farm's goods as layered vector shapes and picks the right one by its emoji.
 * goodIcon() looks the emoji up in the table GOODS and calls the painter found there, in a frame
 * moved and scaled to the wanted place and size; any other emoji goes on to cropIcon(). The
 * painters keep no state and get nothing but the canvas, so they rely wholly on that frame. Within
 * a painter later shapes cover earlier ones, which makes the order of calls the order of depth.
 * ticketOf() stands apart: it takes a colour and paints around (0, 0) in whatever frame the caller
 * has set.
 */
#include "Goods.h"
#include "Plants.h"

#include <algorithm>
#include <cmath>

namespace art {
using namespace look;

namespace {

// A golden loaf, cut open: the shape of its cut face, swept from the far end to the near one.
void cornBread(Canvas& c) {
    const Color crust = rgb(0xe9a02c), edge = rgb(0x8a4c10);
    const Path cut = Path()
                         .move(-17, 20)
                         .quad(-22, 20, -22, 14)
                         .line(-21, -4)
                         .cubic(-34, -26, 34, -26, 21, -4)
                         .line(22, 14)
                         .quad(22, 20, 17, 20)
                         .close();
    // Moves the cut face along the loaf's length: share 0 is the far end at (-22, -14), 0.5 gives
    // (-4, -2) and 1 the near end at (14, 10). Whatever is drawn through it sits on the loaf at
    // that depth.
    const auto at = [](double share) { return Matrix::move(-22 + share * 36, -14 + share * 24); };
    constexpr int STEPS = 48;
    c.in(Matrix::scale(92.0 / 88), [&] {
        // All outlines come before all fills. In a single loop each slice's outline would stay
        // visible on the one behind it and stripe the crust; this way only the outer border is
        // left. The 49 copies lie less than one unit apart, so the sweep looks smooth.
        for (int k = 0; k <= STEPS; ++k) c.stroke(cut.on(at(double(k) / STEPS)), edge, 5);
        for (int k = 0; k <= STEPS; ++k) c.fill(cut.on(at(double(k) / STEPS)), Paint::down(rgb(0xffcf5c), crust, -32, 22));
        for (const double share : {0.2, 0.47, 0.74})
            c.in(at(share), [&] {
                c.stroke(Path().move(-14, -16).quad(2, -25, 17, -14), rgb(0xb96f17), 3.4),
                    c.stroke(Path().move(-13, -14).quad(2, -23, 16, -12), rgb(0xffe9a0), 1.8);
            });
        c.in(at(1), [&] {
            c.outlined(cut, rgb(0xd98a1f), edge, 2.4);
            // The crumb is the same face at 0.84, so a rim of crust stays around it: at the sides
            // 22 shrinks to about 18.5.
            c.in(Matrix::move(0, 1) * Matrix::scale(0.84), [&] { c.fill(cut, Paint::down(rgb(0xffe88c), rgb(0xffd45a), -22, 20)); });
            for (const auto& [x, y] : {Point{-10, -6}, Point{3, -10}, Point{12, -2}, Point{-4, 3}, Point{7, 8}, Point{-12, 10}})
                c.fill(Path::ellipse(x, y, 2.3, 1.7), rgb(0xf0a92e));
        });
    });
}

// Cubes of sugar, four and one on top of them, drawn from the far one to the near one.
void sugarCubes(Canvas& c) {
    constexpr double W = 22, Q = 11, H = 21;      // half a cube's width, a quarter of its top's depth, its height
    const Color edge = rgb(0xa1835f);
    // The point (x, y) is the cube's lowest corner, the one nearest to the viewer; the top's far
    // corner lies H + 2 * Q = 43 above it.
    const auto cube = [&](double x, double y) {
        const Path top = Path::polygon({{x, y - H - 2 * Q}, {x + W, y - H - Q}, {x, y - H}, {x - W, y - H - Q}});
        const Path left = Path::polygon({{x - W, y - H - Q}, {x, y - H}, {x, y}, {x - W, y - Q}});
        const Path right = Path::polygon({{x + W, y - H - Q}, {x, y - H}, {x, y}, {x + W, y - Q}});
        // The three outlines are laid down before the faces, which then cover their inner halves.
        // What remains is a border 1.7 wide around the whole cube and no dark line between its
        // faces.
        for (const Path& face : {top, left, right}) c.stroke(face, edge, 3.4);
        c.fill(top, rgb(0xffffff)), c.fill(left, rgb(0xf5ecdd)), c.fill(right, rgb(0xe0cfb6));
        for (const auto& [dx, dy] : {Point{-12, -16}, Point{-6, -9}, Point{-16, -23}, Point{7, -12}, Point{14, -20}})
            c.fill(Path::circle(x + dx, y + dy, 1.3), rgb(0xffffff));
    };
    // Neighbours on the ground differ by W and Q, as 0, 20 and 22, 31 do. The fifth cube would
    // stand at y = 31 if centred among the four, and is lifted by H to 10. It has to come last, as
    // it covers parts of all the others.
    for (const auto& [x, y] : {Point{0, 20}, Point{-W, 31}, Point{W, 31}, Point{0, 42}, Point{0, 31 - H}}) cube(x, y);
}

// A patchwork quilt on its rack; its folds grow deeper downwards.
void quilt(Canvas& c) {
    constexpr int PATCHES = 3;
    // The cloth hangs between posts at -39 and 39, whose inner sides are at 36. At the hem it is 8
    // percent wider, so half of it is 33 * 1.08 = 35.6: more width or flare would run over the
    // posts.
    constexpr double W = 66, H = 72, TOP = -37, RACK = 39;
    const Color edge = rgb(0x6e3a44), seam = rgb(0xfff3da);
    const Color cloths[] = {rgb(0xf0607f), rgb(0xffc34d), rgb(0x45b5a8), rgb(0xa07cd6), rgb(0x63b8ec)};
    // Maps the cloth, u across and v down, both 0 to 1, to the picture. The sine makes two waves
    // over the width and is multiplied by v, so the upper edge is straight and the hem swings by
    // 3.6. For example, (0.5, 1) lies at x = 0 and y = 35 + 2 = 37.
    const auto at = [](double u, double v) {
        return Point{(u - 0.5) * W * (1 + 0.08 * v), TOP + v * H + 3.6 * v * std::sin(u * 4 * M_PI + 0.6)};
    };
    // A piece of the cloth, outlined along its upper edge and back along the lower one. Both are
    // walked in 12 steps through at(), so that patches and strips bend with the folds; four
    // corners alone would give straight sides.
    const auto area = [&](double u0, double u1, double v0, double v1) {
        std::vector<Point> points;
        constexpr int STEPS = 12;
        for (int k = 0; k <= STEPS; ++k) points.push_back(at(u0 + (u1 - u0) * k / STEPS, v0));
        for (int k = STEPS; k >= 0; --k) points.push_back(at(u0 + (u1 - u0) * k / STEPS, v1));
        return Path::polygon(points);
    };
    for (const double side : {-1.0, 1.0}) {
        c.outlined(Path::round(side * RACK - 3, TOP - 1, 6, 81, 3), rgb(0xc98545), rgb(0x6b4224), 3);
        c.outlined(Path::circle(side * RACK, TOP - 2, 5), rgb(0xd9995a), rgb(0x6b4224), 3);
    }
    const Path whole = area(0, 1, 0, 1);
    c.stroke(whole, edge, 6), c.fill(whole, seam);
    for (int row = 0; row < PATCHES; ++row)
        for (int k = 0; k < PATCHES; ++k) {
            constexpr double part = 1.0 / PATCHES, in = 0.018;
            // Each row starts two colours further on: 0 1 2, then 2 3 4, then 4 0 1. No patch
            // therefore touches one of its own colour side by side or above.
            const Color cloth = cloths[(k + row * 2) % 5];
            // The inset of 0.018 on every side lets the seam colour below show through, twice as
            // wide between two patches as at the border.
            c.fill(area(k * part + in, (k + 1) * part - in, row * part + in, (row + 1) * part - in), cloth);
            const Point middle = at((k + 0.5) * part, (row + 0.5) * part);
            if ((k + row) % 2) {
                flower(c, middle.x, middle.y, 17, seam);
                continue;
            }
            for (const auto& [dx, dy] : {Point{-5, -5}, Point{5, -5}, Point{0, 0}, Point{-5, 5}, Point{5, 5}})
                c.fill(Path::circle(middle.x + dx, middle.y + dy, 1.7), seam);
        }
    constexpr int STRIPS = 28;                // light and shade of the folds
    for (int k = 0; k < STRIPS; ++k) {
        // The cosine is the slope of the sine in at() and must keep its 4 * M_PI and 0.6, or light
        // and shade slip off the folds. Where the cloth rises to the right it is lightened, where
        // it falls it is darkened, by 0.34 at most.
        const double u = double(k) / STRIPS, slope = std::cos(u * 4 * M_PI + 0.6);
        const Color tone = slope < 0 ? rgb(0xffffff, -slope * 0.34) : rgb(0x3a1206, slope * 0.34);
        // The strip starts fully clear at the top, where there are no folds yet, and reaches its
        // tone at the hem. Both ends have the same red, green and blue, so only the strength
        // changes.
        c.fill(area(u, u + 1.0 / STRIPS, 0, 1), Paint::down({tone.r, tone.g, tone.b, 0}, tone, TOP, TOP + H));
    }
    c.fill(area(0, 1, 0, 0.05), rgb(0xffffff, 0.5));     // where it lies on the bar
}

// A tall glass of it, with ice, a straw and a slice on the rim.
void lemonade(Canvas& c) {
    const Path glass =
        Path().move(-25, -24).line(25, -24).line(19, 38).quad(18, 43, 13, 43).line(-13, 43).quad(-18, 43, -19, 38).close();
    const Color straw = rgb(0xe5432f);
    c.fill(glass, rgb(0xe8f6f4, 0.9));
    // The drink is a plain rectangle, wider than the glass, and gets its slanting sides only from
    // this clip.
    c.clipped(glass, [&] {
        c.fill(Path::rect(-30, -13, 60, 52), Paint::down(rgb(0xfff08a), rgb(0xffcf2e), -13, 39));
        // The sunken part of the straw is mixed with the drink's yellow. The bright part follows
        // after the glass's outline, so that it passes in front of the rim.
        c.stroke(Path::lines({{-2, 34}, {9, -26}}), mix(straw, rgb(0xffe25a), 0.55), 6);
        for (const auto& [x, y, turn] : {std::array{-9.0, -4.0, 14.0}, std::array{9.0, 3.0, -18.0}, std::array{-7.0, 14.0, -8.0}})
            c.in(Matrix::move(x, y) * Matrix::turn(turn), [&] {
                c.fill(Path::round(-7, -7, 14, 14, 3), rgb(0xffffff, 0.5)), c.fill(Path::round(-5, -5, 5, 4, 2), rgb(0xffffff, 0.8));
            });
        c.fill(Path::ellipse(0, -13, 26, 3), rgb(0xfff9c8));
        c.fill(Path::polygon({{-21, -20}, {-14, -20}, {-10, 36}, {-15, 36}}), rgb(0xffffff, 0.55));
    });
    c.stroke(glass, rgb(0x8fbcc0), 2.6);
    c.stroke(Path::lines({{8, -20}, {12, -40}, {25, -45}}), darker(straw, 0.25), 7),
        c.stroke(Path::lines({{8, -20}, {12, -40}, {25, -45}}), straw, 5);
    c.in(Matrix::move(-22, -25), [&] {
        c.outlined(Path::circle(0, 0, 16), rgb(0xffc91f), rgb(0xd9981a), 2), c.fill(Path::circle(0, 0, 13.4), rgb(0xfffbe0));
        for (int k = 0; k < 8; ++k)
            c.in(Matrix::turn(k * 45),
                [&] { c.fill(Path().move(0, -2).line(4, -10.6).quad(0, -13.4, -4, -10.6).close(), rgb(0xffdf4a)); });
    });
}

void pineappleJuice(Canvas& c) {
    // The carton has to come from emoji() directly: goodIcon() would find this painter again for
    // the same emoji and never end.
    c.emoji("🧃", 0, 0, 90);
    // The matrix slants by 0.2 and moves to (-11.4, 9.6), so the white patch and the pineapple on
    // it lean alike.
    c.in({1, 0.2, 0, 1, -11.4, 9.6}, [&] {
        c.fill(Path::ellipse(0, 0, 14, 16.4), WHITE);  // over the mixed fruit of the carton
        c.emoji("🍍", 0, 0, 28);
    });
}

// A bowl heaped with corn and striped seeds.
void duckFeed(Canvas& c) {
    const Color clay = rgb(0x4f9fdc);
    c.fill(Path::ellipse(0, -4, 41, 11), darker(clay, 0.35));
    for (int row = 0; row < 6; ++row)             // from the far side to the near one
        for (int k = -4; k <= 4; ++k) {
            // Odd rows are shifted by half a grain's distance, 4.3, to fill the gaps of the row
            // before. The square of out bends each row down towards its ends, by up to about 14,
            // which rounds the heap.
            const double x = k * 8.6 + (row % 2 ? 4.3 : 0), out = std::abs(x) / 40, y = -29 + row * 6.4 + out * out * 17;
            // Narrows the heap at the top: the limit is 0.58 in row 0, 0.72 in row 1 and 0.92
            // below. In row 0, k = 2 gives 17.2 / 40 = 0.43 and stays, while k = 3 gives 0.65 and
            // is dropped, so five grains are left.
            if (out > 0.92 - (row < 2 ? 0.34 - row * 0.14 : 0)) continue;
            // The 40 keeps the sum positive for k down to -4, as % gives a negative rest for a
            // negative number. Kind and turn depend on k and row alone, so the picture comes out
            // the same each time.
            const bool seed = (k * 2 + row * 3 + 40) % 5 < 2;
            c.in(Matrix::move(x, y) * Matrix::turn((k * 47 + row * 71) % 90 - 45), [&] {
                const Path grain = seed ? Path().move(0, -7.4).cubic(6, -1, 5, 6, 0, 6).cubic(-5, 6, -6, -1, 0, -7.4).close()
                                        : Path::round(-5, -5, 10, 10.6, 4.4);
                c.outlined(grain, seed ? rgb(0x4c4650) : rgb(0xffc93a), seed ? rgb(0x2c2830) : rgb(0xc98612), 1.8);
                if (seed) for (const double dx : {-2.0, 1.6}) c.stroke(Path::lines({{dx * 0.5, -4}, {dx, 4}}), rgb(0xf3ead8), 1.3);
                else c.fill(Path::ellipse(-1.4, -1.8, 2, 1.6), rgb(0xffeea0));
            });
        }
    const Path bowl =
        Path().move(-43, -4).quad(0, 14, 43, -4).cubic(42, 24, 24, 38, 16, 39).line(-16, 39).cubic(-24, 38, -42, 24, -43, -4).close();
    // The bowl's front comes after the grain and hides the lower part of the nearest row, so the
    // heap seems to lie inside.
    c.outlined(bowl, Paint::linear(lighter(clay, 0.25), darker(clay, 0.22), {-36, 0}, {40, 20}), darker(clay, 0.45), 2.6);
    c.stroke(Path().move(-42, -3).quad(0, 15, 42, -3), lighter(clay, 0.5), 4);
    c.stroke(Path().move(-33, 12).quad(-28, 24, -18, 31), rgb(0xffffff, 0.45), 4);
}

void tomatoSoup(Canvas& c) {
    const Color china = rgb(0xfff3dc), edge = rgb(0xa9814f), soup = rgb(0xe8472b);
    const Path bowl = Path().move(-44, -8).cubic(-43, 22, -24, 39, -17, 40).line(17, 40).cubic(24, 39, 43, 22, 44, -8).close();
    c.outlined(bowl, Paint::linear(china, darker(china, 0.2), {-36, 0}, {42, 20}), edge, 2.6);
    c.clipped(bowl, [&] { c.stroke(Path().move(-46, 3).quad(0, 36, 46, 3), rgb(0xe5523c), 4); });
    c.outlined(Path::ellipse(0, -9, 44, 18), china, edge, 2.6);
    // The dark ellipse reaches from -21.4 to 5.4, the soup over it from -18.6 to 5.4. The 2.8
    // units left over at the far side look like the inner wall above the soup.
    c.fill(Path::ellipse(0, -8, 37, 13.4), darker(soup, 0.3));
    c.fill(Path::ellipse(0, -6.6, 36, 12), Paint::linear(lighter(soup, 0.15), soup, {-30, -16}, {30, 6}));
    c.stroke(Path().move(-22, -8).cubic(-18, -18, 16, -17, 17, -8).cubic(17, 0, -9, 1, -9, -6).cubic(-8, -11, 5, -11, 6, -7), rgb(0xfff3dc),
        3.2);
    leaf(c, 18, -3, 17, -58, rgb(0x4f9a2c)), leaf(c, 18, -3, 15, 38, rgb(0x6cb53a));
    for (const double x : {-16.0, 2.0, 20.0})     // it is hot
        c.stroke(Path().move(x, -29).cubic(x - 7, -35, x + 7, -39, x, -46), rgb(0xffffff, 0.8), 4);
}

void baconAndEggs(Canvas& c) {
    const Color iron = rgb(0x454a52), edge = rgb(0x23262b);
    const Path handle = Path::lines({{22, 20}, {39, 39}});
    c.stroke(handle, edge, 14), c.stroke(handle, iron, 10), c.stroke(Path::lines({{34, 33}, {37, 36.4}}), rgb(0xc9ced4), 4);
    c.outlined(Path::circle(-5, -7, 37), iron, edge, 3);
    c.fill(Path::circle(-5, -7, 31), Paint::linear(rgb(0x6f7680), rgb(0x8b929c), {-26, -28}, {16, 14}));
    for (const double shift : {0.0, 1.0})         // two rashers, wavy from the heat
        c.in(Matrix::move(5 + shift * 12, -7 + shift * 1) * Matrix::turn(6 + shift * 5), [&] {
            // The second rasher lies further right, where the round pan has less room, so its half
            // length is 19 instead of 24.
            const double high = 24 - shift * 5;
            // Edge, meat and streaks all use this one line, shifted by x, and so stay parallel in
            // every bend.
            const auto wave = [&](double x) {
                return Path()
                    .move(x, -high)
                    .cubic(x + 6, -high * 0.6, x - 5, -high * 0.3, x, 0)
                    .cubic(x + 6, high * 0.35, x - 5, high * 0.6, x, high);
            };
            c.stroke(wave(0), rgb(0x7d2a1c), 12), c.stroke(wave(0), rgb(0xc94f38), 9);
            c.stroke(wave(-1.6), rgb(0xffd9b8), 2.6), c.stroke(wave(2.6), rgb(0xf2a78c), 1.5);
        });
    const Path white =
        Path::blob({{-18, -31}, {-4, -27}, {-2, -14}, {-6, -2}, {-3, 10}, {-14, 17}, {-26, 10}, {-33, -2}, {-30, -16}, {-27, -26}});
    c.outlined(white, rgb(0xffffff), rgb(0xc9c4b8), 2);
    for (const auto& [x, y] : {Point{-17, -17}, Point{-17, 3}}) {
        c.fill(Path::circle(x, y + 0.8, 8), rgb(0xe58a10)), c.fill(Path::circle(x, y, 7.4), rgb(0xffb31f));
        c.fill(Path::ellipse(x - 2.4, y - 2.8, 2.8, 2), rgb(0xfff0b8));
    }
}

// A round one under cream, with slices of peach in a ring.
void peachCake(Canvas& c) {
    const Color edge = rgb(0xb0713a), sponge = rgb(0xf6c469), cream = rgb(0xfff8e8), peach = rgb(0xffa646);
    c.outlined(Path::ellipse(0, 30, 45, 13), rgb(0xdfeef2), rgb(0x8fb0ba), 2.4);
    // The cake's wall, with straight sides and a round foot. For top -8 and height 34 the sides
    // end at y = 26, and the curve sinks to about 37 in the middle, three quarters of its 15.
    const auto side = [](double top, double high) {
        return Path()
            .move(-36, top)
            .line(-36, top + high)
            .cubic(-34, top + high + 15, 34, top + high + 15, 36, top + high)
            .line(36, top)
            .close();
    };
    c.stroke(side(-8, 34), edge, 4);
    c.fill(side(-8, 34), Paint::linear(lighter(sponge, 0.15), darker(sponge, 0.14), {-36, 0}, {36, 0}));
    c.clipped(side(-8, 34), [&] {
        c.stroke(Path().move(-39, 10).cubic(-33, 27, 33, 27, 39, 10), cream, 6);
        c.stroke(Path().move(-39, 11).cubic(-33, 28, 33, 28, 39, 11), rgb(0xff9d5c), 2);
    });
    for (int k = 0; k <= 6; ++k) {                // cream runs down
        // The drips start along the front of the cake's round top: about y = 3 in the middle and
        // -1.8 at x = -31. The root needs x within about 37 either way; the last x here is 31.4.
        const double x = -31 + k * 10.4, y = -8 + 11 * std::sqrt(1 - x * x / 1400);
        c.fill(Path::round(x - 5.4, y - 8, 10.8, k % 2 ? 19 : 14, 5.4), cream);
    }
    c.outlined(Path::ellipse(0, -9, 36.5, 14), cream, rgb(0xe3cfa8), 1.6);
    for (int k = 0; k < 10; ++k) {                // the far ones first
        // Slices are placed left and right in turn, from the far side to the near one, so nearer
        // ones overlap those behind. k = 0 stands 9 degrees left of the far point, k = 1 27
        // degrees right of it, k = 2 45 degrees left; together the ten lie 36 degrees apart all
        // round.
        const double a = (k % 2 ? 1 : -1) * (k + 0.5) * M_PI / 10 - M_PI / 2, x = std::cos(a) * 25, y = -12 + std::sin(a) * 9;
        c.outlined(Path::ellipse(x, y, 8.4, 5.6), Paint::down(rgb(0xffc46a), peach, y - 5, y + 5), rgb(0xd9702c), 1.8);
        c.fill(Path::ellipse(x - 1.6, y - 1.8, 3.4, 1.6), rgb(0xfff0c0, 0.8));
    }
    c.emoji("🍑", 0, -24, 31);
}

// Goods whose emoji shows something else, or less. They are drawn around (0, 0), some 90 wide or high.
struct Good { std::string_view emoji; void (*draw)(Canvas&); };
constexpr Good GOODS[] = {{"🥮", cornBread}, {"🧊", sugarCubes}, {"🛏", quilt}, {"🥤", lemonade}, {"🧃", pineappleJuice},
    {"🥣", duckFeed}, {"🍲", tomatoSoup}, {"🍳", baconAndEggs}, {"🎂", peachCake}};

}

void goodIcon(Canvas& c, const std::string& emoji, double cx, double cy, double size) {
    // The texts are compared byte for byte, so an emoji written with a variation selector on one
    // side only is not found.
    const auto drawn = std::ranges::find(GOODS, emoji, &Good::emoji);
    if (drawn == std::end(GOODS)) return cropIcon(c, emoji, cx, cy, size);
    // Size 45 halves the painter's 90 units. The scale stands to the right of the move, so it
    // shrinks the drawing but not its place.
    c.in(Matrix::move(cx, cy) * Matrix::scale(size / 90), [&] { drawn->draw(c); });
}

void ticketOf(Canvas& c, Color color) {
    const Path shape = Path()
                           .move(-40, -24)
                           .line(40, -24)
                           .line(40, -8)
                           .cubic(30, -8, 30, 8, 40, 8)
                           .line(40, 24)
                           .line(-40, 24)
                           .line(-40, 8)
                           .cubic(-30, 8, -30, -8, -40, -8)
                           .close();
    // Half of this stroke stays outside the fill, which makes the 80 by 48 ticket 87 by 55
    // overall; leave room for that.
    c.stroke(shape, darker(color, 0.42), 7);
    c.fill(shape, Paint::down(lighter(color, 0.2), color, -24, 24));
    // Five dots, from -18 to 18, mark the line where the stub would be torn off.
    for (double y = -18; y < 20; y += 9) c.fill(Path::circle(20, y, 2.2), rgb(0xffffff, 0.75));
    c.fill(Path::star(-8, 1, 16, 7.5, 5), rgb(0xfff6d0));
}

}
