/*
 * Draws crops and fruit trees, choosing a plant's shape by its emoji and its growth by a stage.
 * One plant is painted with its foot at a given point, from paths, from the emoji itself or from
 * both. A ripe row holds four of them, a ripe patch lays four such rows on soil, and a patch at a
 * given stage sets sixteen plants straight onto the ground. What stands farther back is painted
 * first, so that nearer plants overlap it. Trees go their own way, with trunk, limbs and a crown
 * that lets fruit in between its rows of leaves.
 */
#include "Plants.h"
#include <cmath>
#include <set>

namespace art {
using namespace look;

namespace {

// Lookups compare bytes: an emoji spelled with an extra variation selector would miss its entry
// here and end as a bush in plant().
const std::set<std::string> IN_THE_GROUND{"🥕", "🥔"}, WHOLE_PLANTS{"🌾", "🌻"};  // signs that show all of the plant

// Drawn in a space of 100 units around (cx, cy) and then scaled, so that `size` is the whole
// width: the outer ribs lie at 30 and reach 19.5 further, to 49.5 on either side.
void pumpkin(Canvas& c, double cx, double cy, double size) {
    c.in(Matrix::move(cx, cy) * Matrix::scale(size / 100), [&] {
        const Color orange = rgb(0xff9226);
        // From the outside in, so that the middle rib ends on top. The outline goes before the
        // fill, which hides its inner half.
        for (const double x : {-30.0, 30.0, -16.0, 16.0, 0.0}) {
            const Path rib = Path::ellipse(x, 8, 21 - std::abs(x) * 0.05, 37 - std::abs(x) * 0.16);
            c.stroke(rib, darker(orange, 0.3), 3);
            c.fill(rib, Paint::linear(lighter(orange, 0.25), darker(orange, 0.12), {x - 20, -20}, {x + 22, 44}));
        }
        c.stroke(Path().move(0, -24).quad(0, -38, 12, -44), rgb(0x4f8a2c), 11);
        c.stroke(Path().move(-6, -26).cubic(-26, -48, -40, -30, -26, -22), rgb(0x6fb53a), 5);
    });
}

// Sugar cane: jointed stalks under long leaves. (x, y) is the foot.
void cane(Canvas& c, double x, double y, double height, bool ripe) {
    c.in(Matrix::move(x, y) * Matrix::scale(height / 100), [&] {
        const Color stalk = ripe ? rgb(0xc9c447) : rgb(0x8fc24a), leaf = ripe ? rgb(0x6cae35) : rgb(0x7cc23c);
        // The middle stalk comes last and stands in front. Its upright leaf starts at -75 and is
        // 38 long, so the plant reaches 113 units: with a height of 52 it is really about 59 high.
        for (const double dx : {-17.0, 17.0, 0.0}) {
            const double top = dx == 0 ? -78 : -64;
            c.fill(
                Path::round(dx - 6, top, 12, -top, 4), Paint::linear(lighter(stalk, 0.25), darker(stalk, 0.2), {dx - 6, 0}, {dx + 6, 0}));
            // Joints are 15 apart and stop short of the top: five on the middle stalk, from -14 to
            // -74, four on the lower ones.
            for (double h = -14; h > top; h -= 15) c.fill(Path::round(dx - 7, h, 14, 3.4, 1.6), darker(stalk, 0.32));
            for (const double turn : {-62.0, 62.0, -32.0, 32.0, 0.0})
                c.in(Matrix::move(dx, top + 3) * Matrix::turn(turn), [&] {
                    c.fill(Path().move(-4, 0).quad(-6, -20, 0, -38).quad(7, -20, 4, 0).close(),
                        turn < 0 ? lighter(leaf, 0.1) : darker(leaf, 0.06));
                });
        }
    });
}

// (x, y) is the foot, and all measures are shares of `size`. The stem ends at 0.55, a little above
// the 0.5 where both leaves begin, so no gap shows between them.
void sprout(Canvas& c, double x, double y, double size, Color green) {
    const double s = size;
    c.stroke(Path::lines({{x, y}, {x, y - s * 0.55}}), darker(green, 0.15), s * 0.13);
    for (const double side : {-1.0, 1.0}) {
        const Path leaf = Path()
                              .move(x, y - s * 0.5)
                              .cubic(x + side * s * 0.1, y - s * 0.95, x + side * s * 0.5, y - s * 0.95, x + side * s * 0.62, y - s * 0.82)
                              .cubic(x + side * s * 0.5, y - s * 0.5, x + side * s * 0.2, y - s * 0.42, x, y - s * 0.5)
                              .close();
        c.fill(leaf, side < 0 ? lighter(green, 0.18) : green);
    }
}

// Five blades fan out from the foot. The ellipses start slightly below the point they turn about,
// so their lower ends merge, and the upright one reaches 0.86 of `size`. It is painted last and
// lightest, the outermost ones darkest.
void greens(Canvas& c, double x, double y, double size, Color green) {
    for (const double turn : {-48.0, 48.0, -24.0, 24.0, 0.0})
        c.in(Matrix::move(x, y) * Matrix::turn(turn), [&] {
            c.fill(Path::ellipse(0, -size * 0.42, size * 0.13, size * 0.44), std::abs(turn) > 40 ? darker(green, 0.16)
                                                                             : turn == 0         ? lighter(green, 0.16)
                                                                                                 : green);
        });
}

// A light bush with yellow flowers, from which two cucumbers hang.
void cucumbers(Canvas& c, double x, double y, bool ripe) {
    bush(c, x, y + 2, ripe ? 38 : 27, rgb(0x8ac93c));
    flower(c, x - (ripe ? 1 : 3), y - (ripe ? 24 : 13), 10, rgb(0xffe04a));
    if (!ripe) return;
    for (const double side : {-1.0, 1.0})
        c.in(Matrix::move(x + side * 7, y - (side < 0 ? 18 : 21)) * Matrix::turn(side * -10), [&] {
            c.stroke(Path::lines({{0, -3}, {0, 2}}), rgb(0x4f8a2c), 2);
            c.outlined(
                Path::round(-4.2, 0, 8.4, 20, 4.2), Paint::linear(rgb(0x4da238), rgb(0x276c2e), {-4, 0}, {4, 0}), rgb(0x1c5423), 1.6);
            for (const double dx : {-1.7, 1.3}) c.stroke(Path::lines({{dx, 5}, {dx, 16}}), rgb(0xc4e89a, 0.85), 1);
        });
}

// A bulb that has pushed itself half out of the soil, under its green.
void onion(Canvas& c, double x, double y, bool ripe) {
    const Color green = rgb(0x5aa53a);
    // A ripe bulb lifts its leaves by 15, so the tallest tip stands 15 + 17 = 32 above the foot,
    // against 19 while the onion still grows.
    const double top = ripe ? y - 15 : y, high = ripe ? 17 : 19;
    for (const auto& [dx, up] : {Point{-12, 0.7}, Point{12, 0.66}, Point{-6, 0.96}, Point{6, 1}})
        c.fill(Path()
                   .move(x - 2.4, top + 2)
                   .quad(x + dx * 0.35 - 2, top - high * up * 0.7, x + dx, top - high * up)
                   .quad(x + dx * 0.35 + 3, top - high * up * 0.5, x + 2.4, top + 2)
                   .close(),
            dx < 0 ? rgb(0x74bd48) : green);
    if (!ripe) return;
    // Painted after the leaves, because it has to cover their lower ends: they start at y - 13,
    // its neck is at y - 19.
    const Path bulb = Path().move(x, y - 19).quad(x + 3, y - 16, x + 8, y - 14).cubic(x + 15, y - 9, x + 11, y + 1, x, y + 1)
        .cubic(x - 11, y + 1, x - 15, y - 9, x - 8, y - 14).quad(x - 3, y - 16, x, y - 19).close();
    c.fill(Path::ellipse(x + 1, y, 13, 3.6), rgb(0x5c3a1c, 0.7));
    c.outlined(bulb, Paint::linear(rgb(0xffd99a), rgb(0xd98a4a), {x - 8, y - 14}, {x + 9, y}), rgb(0xa8612c), 2);
    for (const double dx : {-6.0, 0.0, 6.0})
        c.stroke(Path().move(x, y - 17).quad(x + dx * 1.6, y - 8, x + dx * 0.7, y), rgb(0xb8703a, 0.6), 1);
}

// Wide leaves on the ground, later around a head.
void cabbage(Canvas& c, double x, double y, bool ripe) {
    const Color green = rgb(0x5fa835);
    const double size = ripe ? 16 : 14;
    for (const double turn : {-78.0, 78.0, -44.0, 44.0, 0.0}) {
        // The head takes the place of the upright leaf.
        if (ripe && turn == 0) continue;
        c.in(Matrix::move(x, y - 1) * Matrix::turn(turn), [&] {
            c.fill(Path()
                       .move(0, 0)
                       .cubic(size * 0.7, -size * 0.3, size * 0.55, -size * 1.1, 0, -size * 1.1)
                       .cubic(-size * 0.55, -size * 1.1, -size * 0.7, -size * 0.3, 0, 0)
                       .close(),
                std::abs(turn) > 50 ? darker(green, 0.14) : lighter(green, turn == 0 ? 0.28 : 0.1));
            c.stroke(Path::lines({{0, -1}, {0, -size * 0.8}}), rgb(0xe2f3c0), 1.8);
        });
    }
    if (ripe) c.emoji("🥬", x, y - 15, 36, -42);
}

// (x, y) is the foot, `stage` runs from 1 to 3. The order of the checks counts: all crops share
// the sprout of stage 1, so the branches below it tell only growing (2) from ripe (3). An emoji
// that no branch knows ends as a bush with two of its fruits.
void plant(Canvas& c, const std::string& emoji, double x, double y, int stage) {
    const Color green = rgb(0x62ad2e);
    if (stage == 1) return sprout(c, x, y, 19, rgb(0x8ccf45));
    if (emoji == "🥒") return cucumbers(c, x, y, stage == 3);
    if (emoji == "🧅") return onion(c, x, y, stage == 3);
    if (emoji == "🥬") return cabbage(c, x, y, stage == 3);
    if (IN_THE_GROUND.contains(emoji)) {
        if (stage == 2) return greens(c, x, y, 20, green);
        if (emoji == "🥕") {  // pulled out, for the green of the next one would hide it in the ground
            c.emoji(emoji, x, y - 9, 34, 20);
        } else {
            greens(c, x, y - 8, 14, green);     // low, for the next row must not hide what has been dug up
            c.emoji(emoji, x - 8, y - 4, 20), c.emoji(emoji, x + 8, y - 3, 20, 30);
        }
        return;
    }
    if (emoji == "🎃") {
        // The leaves grow along with the fruit: at 30 they reach almost 28 above the foot, while
        // the ribs of the pumpkin end at about 21, so green still shows over it.
        greens(c, x, y - 2, stage == 2 ? 20 : 30, green);
        if (stage == 3) pumpkin(c, x, y - 12, 32);
        return;
    }
    if (emoji == "🌽") {   // a stalk with long leaves, later with its cob
        const double high = stage == 2 ? 27 : 44;
        c.stroke(Path::lines({{x, y}, {x, y - high}}), rgb(0x5d9c2e), 4);
        // Height on the stalk as a share, and side. Reach and lift follow the stalk's height, so
        // the same four leaves serve both stages: they reach 10.8 on a stalk of 27 and 17.6 on one
        // of 44.
        for (const auto& [h, side] : {std::array{0.2, 1.0}, std::array{0.3, -1.0}, std::array{0.62, 1.0}, std::array{0.74, -1.0}}) {
            const double foot = y - high * h, reach = side * high * 0.4;
            c.fill(Path()
                       .move(x, foot)
                       .quad(x + reach * 0.5, foot - high * 0.42, x + reach, foot - high * 0.16)
                       .quad(x + reach * 0.5, foot - high * 0.2, x, foot + 3)
                       .close(),
                side > 0 ? rgb(0x5fa62e) : rgb(0x7cc23c));
        }
        // Neighbours lean differently. In a row they stand 32 apart, at x = 30, 62, 94 and 126,
        // which gives 0, 1, 2 and 3 here, hence -50, -28, -50, -28.
        if (stage == 3) c.emoji(emoji, x + 1, y - high * 0.62, 29, int(x / 32) % 2 ? -28 : -50);
        return;
    }
    if (emoji == "🎋") return cane(c, x, y, stage == 2 ? 30 : 52, stage == 3);
    if (emoji == "🍍") {
        greens(c, x, y, stage == 2 ? 20 : 24, green);
        if (stage == 3) c.standing(emoji, x, y, 42);
        return;
    }
    if (WHOLE_PLANTS.contains(emoji)) {
        if (stage == 3) return c.standing(emoji, x, y + 1, emoji == "🌻" ? 50 : 45);
        // Before it is ripe, the plant is its own emoji, tinted green and smaller.
        Canvas young = emojiPicture(emoji);
        young.tint(rgb(0x7cc23c), 0.72);
        // The longer side becomes 30, whatever the picture's shape. One of 60 x 120 gets a scale
        // of 0.25 and is drawn at (x - 7.5, y - 30), so its lower middle stands on the foot.
        const double scale = 30.0 / std::max(young.width(), young.height());
        return c.draw(young, Matrix::move(x - young.width() * scale / 2, y - young.height() * scale) * Matrix::scale(scale));
    }
    // All others hang on a bush.
    bush(c, x, y + 2, stage == 2 ? 27 : 35, green);
    if (stage == 2) return flower(c, x - 3, y - 13, 9, WHITE);
    // The angle at which both fruits hang; those not named here stay upright.
    const double hangs = emoji == "🍆" ? 45 : emoji == "🌶" ? -50 : 0;
    c.emoji(emoji, x - 8, y - 13, 18, hangs);
    c.emoji(emoji, x + 8, y - 16, 18, hangs);
}

}

// (cx, cy) is the middle, but a cane is placed by its foot. With 0.84 of `size` as its height and
// leaves that reach 1.13 times that, it runs from 0.46 below the middle to 0.49 above it and just
// fits.
void cropIcon(Canvas& c, const std::string& emoji, double cx, double cy, double size) {
    if (emoji == "🎃") pumpkin(c, cx, cy, size);
    else if (emoji == "🎋") cane(c, cx, cy + size * 0.46, size * 0.84, true);
    else c.emoji(emoji, cx, cy, size);
}

Canvas cropRow(const std::string& emoji) {
    Canvas c(ROW_WIDTH, ROW_HEIGHT);
    // From the far left to the near right: k = 3 stands at (30, 68), k = 0 at (126, 98). These
    // steps of 32 and 10 must match those between the rows in cropRowFoot(), or the field loses
    // its slant.
    for (int k = 3; k >= 0; --k) plant(c, emoji, ROW_WIDTH / 2.0 + (1.5 - k) * 32, ROW_HEIGHT - 6 - k * 10, 3);
    return c;
}

Point cropRowFoot(int row) {
    // `corner` is how high the ground's lower corner lies above the hanging point, which is 5% of
    // the patch's height below the picture. `j` is the row's place on the ground, from 0.25 to
    // 1.75.
    const double j = 0.25 + row * 0.5, corner = PATCH_HEIGHT * 0.05 + PATCH_HEIGHT - patchGround().bottom;
    // The nearest plant of row 0 stands 10 above the corner; 6 go off because cropRow() leaves
    // that much room under its lowest plant. So rows 0 to 3 get x = -48, -16, 16, 48 and heights
    // of 4, 14, 24, 34 over the corner.
    return {(j - 1) * 64, corner + (j + 0.25) * 20 - 6};
}

Canvas ripePatch(const std::string& emoji, int above) {
    Canvas c(PATCH_WIDTH, PATCH_HEIGHT + above);
    // The extra room is at the top, so the soil moves down by `above`, as do the rows below.
    c.in(Matrix::move(0, above), [&] { soil(c, patchGround(), 2); });
    const Canvas row = cropRow(emoji);
    for (int k = 3; k >= 0; --k) {
        const Point foot = cropRowFoot(k);
        // Turns a foot, measured upwards from the hanging point, into a place in this picture,
        // where y runs down. The 1.05 has to agree with the 5% in cropRowFoot(), for the two
        // cancel out.
        c.draw(row, Matrix::move(PATCH_WIDTH * 0.51 + foot.x - ROW_WIDTH / 2.0, above + PATCH_HEIGHT * 1.05 - foot.y - ROW_HEIGHT));
    }
    return c;
}

Canvas cropStage(const std::string& emoji, int stage) {
    Canvas c = patchPicture();
    const Ground g = patchGround();
    for (int row = 3; row >= 0; --row)
        for (int k = 3; k >= 0; --k) {
            // The same sixteen places as in a ripe field, so plants do not jump when the picture
            // changes: four each way, at 0.25, 0.75, 1.25 and 1.75.
            const Point p = g.at(0.25 + k * 0.5, 0.25 + row * 0.5);
            plant(c, emoji, p.x, p.y, stage);
        }
    return c;
}

Canvas treePicture(const std::string& fruit, TreeStage stage) {
    Canvas c(176, 190);
    const Color bark = rgb(0x8b5a34), green = fruit == "🍒"   ? rgb(0x4f9f3c)
                                              : fruit == "🍋" ? rgb(0x74b52f)
                                              : fruit == "🍊" ? rgb(0x58a32c)
                                                             : rgb(0x63ad2f);
    // A dark stroke under a narrower light one that is shifted to the left. At a width of 11 the
    // dark edge is about 0.8 on the left and 3 on the right, so the shade falls on the same side
    // as on the trunk.
    const auto limb = [&](const Path& path, double width, Color color) {
        c.stroke(path, darker(color, 0.3), width);
        c.in(Matrix::move(-width * 0.1, 0), [&] { c.stroke(path, color, width * 0.66); });
    };
    if (stage == TreeStage::Small) {  // also what a picked tree goes back to: still the same tree
        // Shrinks about the trunk's foot at (88, 186): the move adds back what scaling takes away,
        // 88 * 0.76 + 88 * 0.24 = 88, so the tree does not shift when it grows. The call inside
        // asks for Leafy and therefore goes only one level deep.
        constexpr double size = 0.76;
        c.draw(treePicture(fruit, TreeStage::Leafy), Matrix::move(88 * (1 - size), 186 * (1 - size)) * Matrix::scale(size));
        return c;
    }
    const Color wood = stage == TreeStage::Withered ? rgb(0x8d7a6b) : bark;
    c.fill(Path().move(72, 186).quad(80, 168, 78, 120).line(98, 120).quad(97, 168, 106, 186).quad(88, 181, 72, 186).close(),
        Paint::linear(lighter(wood, 0.14), darker(wood, 0.3), {74, 0}, {104, 0}));
    // Limbs come before the crown, whose leaves are painted over them.
    limb(Path().move(86, 138).quad(70, 118, 56, 108), 11, wood);
    limb(Path().move(92, 134).quad(108, 116, 122, 104), 11, wood);
    if (stage == TreeStage::Withered) {
        // Without a crown the bare wood is the whole picture, so it gets a third limb up the
        // middle, and twigs that begin at or near the limbs.
        limb(Path().move(88, 130).quad(84, 86, 90, 46), 12, wood);
        for (const auto& [x0, y0, x1, y1] :
            {std::array{56, 108, 38, 78}, std::array{58, 110, 30, 104}, std::array{122, 104, 142, 74}, std::array{120, 106, 148, 102},
                std::array{87, 80, 64, 52}, std::array{87, 90, 112, 58}, std::array{90, 46, 98, 24}, std::array{89, 52, 76, 30}})
            limb(Path().move(x0, y0).quad((x0 + x1) / 2.0, y0 - 4, x1, y1), 6, wood);
        // The last leaves hang from the ends of four twigs, at or within a point of them.
        for (const auto& [x, y] : std::initializer_list<Point>{{38, 78}, {142, 75}, {112, 58}, {64, 52}}) c.emoji("🍂", x, y + 7, 19);
        return c;
    }
    // Where fruit hangs, by the row of leaves that it hangs from; the row above covers its upper half.
    struct Place { int row; double x, y; };
    constexpr Place places[] = {{0, 70, 124}, {0, 114, 120}, {0, 34, 106}, {0, 144, 102}, {1, 48, 84}, {1, 93, 88}, {1, 134, 76},
        {2, 71, 62}, {2, 112, 54}, {3, 58, 36}};
    crown(c, 88, 74, 82, 74, green, [&](int row) {
        if (stage == TreeStage::Leafy) return;
        for (int k = 0; k < int(std::size(places)); ++k) {
            const auto& [from, x, y] = places[k];
            // Fruit waits for the call of the next row: row 0 is painted in call 1, row 1 in call
            // 2. The cap puts row 3 into call 3 together with row 2, since it has no row above to
            // wait for. Call 0 paints nothing.
            if (std::min(from + 1, 3) != row) continue;
            if (stage == TreeStage::Blossom)
                flower(c, x, y, 18, fruit == "🍒" ? rgb(0xffb6d2) : rgb(0xfff4f6)),
                    flower(c, x + 15, y + 8, 13, fruit == "🍒" ? rgb(0xffcfe0) : WHITE);
            else if (stage == TreeStage::Green) {
                // Unripe fruit looks the same on all trees: a dark disc as outline, a lighter one
                // on it, and a small gleam.
                c.fill(Path::circle(x, y + 3, 7.5), rgb(0x4d8a24)), c.fill(Path::circle(x - 0.6, y + 2.2, 6.4), rgb(0xb9d84a)),
                    c.fill(Path::circle(x - 2.4, y + 0.4, 2), rgb(0xe6f5a0));
            } else {
                // Only Grown gets here, as the other stages have returned or branched off before.
                // The soft shadow sets the fruit off from the leaves behind it, and the angle goes
                // through -14, 0 and 14 so that neighbours differ.
                c.soft(x + 1.5, y + 5, 17, 15, Color{0.1f, 0.2f, 0.04f, 0.5f}, 0.7);
                c.emoji(fruit, x, y + 2, 31, k % 3 * 14 - 14);
            }
            // Painted after the fruit, so that two leaves lie over its top; blossom gets none.
            if (stage == TreeStage::Green || (stage == TreeStage::Grown && fruit != "🍋"))      // without its tips a lemon is a mango
                for (const auto& [dx, turn] : {std::pair{-5.0, -128.0}, std::pair{4.0, 146.0}})
                    leaf(c, x + dx * 0.4, y - 11, stage == TreeStage::Green ? 11 : 15, turn,
                        dx < 0 ? lighter(green, 0.12) : darker(green, 0.08));
        }
    });
    return c;
}

}
