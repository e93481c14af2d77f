// The people, the raccoon and the truck that move about on the farm, and small pictures for effects.
// Layout files move and mirror them: all look or drive to the lower right, those named _back away to the upper right.
#include "Figures.h"
#include "Icons.h"
#include "People.h"

namespace art {
using namespace look;

namespace {

// raccoon() passes this relief to each of its part() and limb() calls. raccoonFace() does without
// it and shades the head by paint alone.
constexpr Relief FUR{3.4, 0.42, {20, 50}, {66, 120}};

// 100 units wide around its middle.
void raccoonFace(Canvas& c) {
    // The face is built from back to front around (0, 0). The ears come first, so the head covers
    // their lower ends. The loops over side, -1 and 1, mirror a shape by multiplying its x and its
    // turn; a new feature needs the same factor to stay even.
    const Color grey = rgb(0x9498a3), dark = rgb(0x4c4f58), light = rgb(0xf1f2f5);
    for (const double side : {-1.0, 1.0}) {
        c.outlined(Path::ellipse(side * 35, -33, 15, 16), dark, darker(dark, 0.4), 4);
        c.fill(Path::ellipse(side * 34, -31, 8, 9), rgb(0xc9ccd4));
    }
    const Path head = Path::blob({{0, -42}, {32, -34}, {47, -6}, {50, 16}, {30, 34}, {0, 41}, {-30, 34}, {-50, 16}, {-47, -6}, {-32, -34}});
    c.outlined(head, Paint::down(lighter(grey, 0.12), grey, -40, 20), darker(grey, 0.45), 4.5);
    c.clipped(head, [&] {
        for (const double side : {-1.0, 1.0}) {
            // The dark patch lies on a slightly larger light one, and the difference is the pale
            // brow. Before turning, the light ellipse reaches from -24 to 20 and the dark one from
            // -13 to 19, which leaves 11 units of light above and 1 below. The outer ends run past
            // the cheeks, so this must stay inside the clip.
            c.in(Matrix::move(side * 25, 1) * Matrix::turn(side * 22),
                [&] { c.fill(Path::ellipse(0, -2, 30, 22), light), c.fill(Path::ellipse(side * 1.5, 3, 25, 16), dark); });
            c.fill(Path::ellipse(side * 42, 28, 14, 11), light);
        }
        c.fill(Path::blob({{0, -40}, {6, -26}, {4, 2}, {-4, 2}, {-6, -26}}), dark);
        c.fill(Path::ellipse(0, 25, 20, 17), light);
    });
    for (const double side : {-1.0, 1.0}) {
        c.fill(Path::circle(side * 20, 0, 8), rgb(0x17181c));
        // The glints are shifted by the same -2.4 and +3 in both eyes, not mirrored by side, so
        // that the light seems to fall from one direction.
        c.fill(Path::circle(side * 20 - 2.4, -3, 3), WHITE), c.fill(Path::circle(side * 20 + 3, 3, 1.4), rgb(0xffffff, 0.8));
    }
    c.fill(Path::blob({{-9, 12}, {0, 9}, {9, 12}, {0, 21}}), rgb(0x17181c)), c.fill(Path::ellipse(-2, 12.4, 3, 1.6), rgb(0xffffff, 0.5));
    c.stroke(Path().move(-10, 25).quad(-5, 32, 0, 25).quad(5, 32, 10, 25), rgb(0x3a3d45), 2.6);
}

// The truck that carries orders away. Its box is 1.1 cells wide and 2.3 long.
Canvas truck(bool back) {
    // Both views share this canvas size and the lengths n and d, in cells of 64 units. The walls
    // of house() take one painter for the left and one for the right: the load is painted left in
    // the front view and right in the back view, since the truck's long side changes places.
    Canvas c(232, 176);
    const Color red = rgb(0xe04a3a), cream = rgb(0xfff1d2);
    const double n = 2.3, d = 1.1;
    const auto goods = [&](double w, double h) {
        c.fill(Path::rect(0, h - 12, w, 5), red);
        board(c, w * 0.5, h * 0.44, 46, "🚜"), c.emoji("🌽", w * 0.17, h * 0.46, 26), c.emoji("🍎", w * 0.83, h * 0.46, 26);
    };
    if (!back) {
        // The ground's corner is placed so that the truck just fits: its width takes 1.1 * 64 =
        // 70.4 units to the right, which puts x at 155.6 and leaves 6 at the edge. To the left the
        // length takes 147.2 and leaves 8.4. A longer or wider truck needs a larger canvas.
        const Ground g{232 - d * 64 - 6, 172};
        c.fill(g.area(-0.06, n + 0.02, -0.05, d + 0.16), SHADE);
        c.in(leftWall(g, n, 0, 0), [&] { for (const double t : {0.2, 0.8}) tyre(c, t * n * 64, -9, 15); });
        // Box behind, cab in front.
        house(c, g, {0.85, n, 0, d, 74, 0, cream, cream, {}, true, 0, House::Planks, goods, {}, 14});
        // The lid lies at 88, which is the wall's 74 plus the 14 given last to house(). The cab's
        // 68 is 56 plus 12 in the same way. Change these numbers together, or the lid parts from
        // the walls.
        c.fill(g.area(0.85, n, 0, d, 88), lighter(cream, 0.4)), c.stroke(g.area(0.85, n, 0, d, 88), red, 4);
        house(c, g,
            {0.05, 0.8, 0.02, d - 0.02, 56, 0, red, red, {}, true, 0, House::Plaster,
                [&](double w, double) {
                    c.fill(Path::round(7, 7, w - 15, 20, 4), rgb(0x9fdcf5)), c.fill(Path::rect(w - 14, 34, 7, 3), GOLD);
                },
                [&](double w, double h) {
                    c.fill(Path::round(6, 6, w - 12, 23, 4), rgb(0x8fcfec)),
                        c.fill(Path::polygon({{14, 27}, {30, 8}, {40, 8}, {24, 27}}), rgb(0xffffff, 0.5));
                    c.fill(Path::round(w * 0.3, h - 19, w * 0.4, 9, 3), rgb(0x5b626c));
                    for (const double t : {0.14, 0.86})
                        c.fill(Path::circle(w * t, h - 15, 6), rgb(0x8a2418)), c.fill(Path::circle(w * t, h - 15, 4.4), rgb(0xfff6b8));
                    c.fill(Path::round(0, h - 7, w, 6, 2), rgb(0xc5ccd4));
                },
                12});
        c.fill(g.area(0.05, 0.8, 0.02, d - 0.02, 68), lighter(red, 0.22));
        c.in(leftWall(g, n, 0, 0), [&] { for (const double t : {0.2, 0.8}) tyre(c, t * n * 64, -9, 13); });
    } else {
        // Seen from behind, length and width swap axes, so the corner moves to the left, at 76.4.
        // The cab is now the far part and has to be painted before the box, the reverse of the
        // front view.
        const Ground g{d * 64 + 6, 172};
        c.fill(g.area(-0.12, d + 0.02, -0.02, n + 0.14), SHADE);
        house(c, g, {0.02, d - 0.02, n - 0.8, n - 0.05, 56, 0, red, red, {}, true, 0, House::Plaster, {},
            [&](double w, double) { c.fill(Path::round(7, 7, w - 15, 20, 4), rgb(0x7fbfdc)); }, 12});
        c.fill(g.area(0.02, d - 0.02, n - 0.8, n - 0.05, 68), lighter(red, 0.22));
        house(c, g, {0, d, 0, n - 0.85, 74, 0, cream, cream, {}, true, 0, House::Planks,
            [&](double w, double h) {
                c.stroke(Path::rect(5, 6, w - 10, h - 20), red, 3), c.fill(Path::rect(w / 2 - 1.5, 6, 3, h - 20), red),
                    c.fill(Path::round(w / 2 + 4, h * 0.45, 4, 12, 2), rgb(0x5b626c));
                for (const double t : {0.12, 0.88}) c.fill(Path::round(w * t - 5, h - 11, 10, 6, 2), rgb(0xff5a3a));
            }, goods, 14});
        c.fill(g.area(0, d, 0, n - 0.85, 88), lighter(cream, 0.4)), c.stroke(g.area(0, d, 0, n - 0.85, 88), red, 4);
        c.in(rightWall(g, 0, 0, 0), [&] { for (const double t : {0.2, 0.8}) tyre(c, t * n * 64, -9, 13); });
    }
    return c;
}

Canvas ribbonCloth() {
    Canvas c(384, 236);
    // A cloth over the finished building, tied with a bow: pulled away when the player taps.
    const Ground g{192, 233};
    // The cloth is an ordinary house() in cloth colours whose wall painters add folds and ribbon.
    // What house() puts on the roof is then painted over, so the slope has to come after it.
    const Color cloth = rgb(0xf3e3c0), red = rgb(0xe5324b);
    shadow(c, g, 0.6, 2.7, 0.65, 2.65);
    house(c, g, {0.6, 2.7, 0.65, 2.65, 96, 40, cloth, cloth, cloth, true, 0.02, House::Plaster,
        [&](double w, double h) {
            for (double x = 14; x < w; x += 24) c.stroke(Path().move(x, 0).quad(x + 7, h / 2, x - 2, h), darker(cloth, 0.13), 3.4);
            c.fill(Path::rect(w / 2 - 11, 0, 22, h), red), c.fill(Path::rect(w / 2 - 7, 0, 4, h), lighter(red, 0.4));
        },
        [&](double w, double h) {
            for (double x = 14; x < w; x += 24) c.stroke(Path().move(x, 0).quad(x - 6, h / 2, x + 2, h), darker(cloth, 0.3), 3.4);
            // The band runs up past the wall's top edge, at 0, to the tip of the gable. The roof
            // is 40 high over half a wall of 64 units, so 11 units from the middle it has dropped
            // by about 7: hence -40 in the middle and -33 at the sides.
            c.fill(
                Path::polygon({{w / 2 - 11, h}, {w / 2 - 11, -33}, {w / 2, -40}, {w / 2 + 11, -33}, {w / 2 + 11, h}}), darker(red, 0.16));
        }});
    // It hides the roof's tiles too: the roof's near side once more, with its folds and the ribbon.
    const auto slope = [&](double i0, double i1) {
        // The near slope runs from the eave to the ridge at 1.65, halfway between 0.65 and 2.65.
        // Its heights, 95 and 137, reach one unit past the wall's 96 and the ridge's 136, and i0
        // and i1 can overhang too, so that no tile peeps out.
        return Path::polygon({g.at(i0, 0.63, 95), g.at(i1, 0.63, 95), g.at(i1, 1.65, 137), g.at(i0, 1.65, 137)});
    };
    c.fill(slope(0.56, 2.74), Paint::linear(lighter(cloth, 0.3), cloth, g.at(2.74, 1.65, 137), g.at(0.56, 0.63, 95)));
    for (double i = 0.8; i < 2.7; i += 0.38) c.stroke(Path::lines({g.at(i, 0.7, 98), g.at(i + 0.05, 1.5, 130)}), darker(cloth, 0.1), 3);
    // The ribbon is centred on 1.65, the middle of 0.6 to 2.7, and 0.34 cells make about 22 units,
    // so it meets the band on the wall below. It comes after the folds to hide the one beneath it.
    c.fill(slope(1.48, 1.82), lighter(red, 0.08)), c.fill(slope(1.6, 1.66), lighter(red, 0.4));
    // The bow rests on the slope: at 0.95 the roof has risen from 95 to about 108.
    const Point p = g.at(1.65, 0.95, 108);
    c.emoji("🎀", p.x, p.y, 96);
    return c;
}

}

Canvas raccoon(bool back, double size) {
    return drawn(112, 140, [&](Canvas& c) {
        // The middle lies left of the canvas's own, 56, to make room for the tail on the right.
        // Everything is placed from x.
        const double x = 50;
        const Color grey = rgb(0x8b8f98), dark = rgb(0x4c4f58);
        shadow(c, x + 5, 132, 34, 7);
        // The ringed tail.
        const Path tail = Path().move(x + 20, 118).cubic(x + 52, 126, x + 60, 92, x + 44, 74);
        limb(c, tail, grey, 17, FUR);
        // These rings are set by hand along the tail's curve, each turned to lie across it. They
        // do not follow the path, so a changed tail needs new places and turns.
        for (const auto& [px, py, turn] :
            {std::tuple{x + 37, 117.0, 60.0}, std::tuple{x + 49, 103.0, 14.0}, std::tuple{x + 48, 86.0, -20.0}})
            c.in(Matrix::move(px, py) * Matrix::turn(turn), [&] { c.fill(Path::round(-9, -3.5, 18, 7, 3), dark); });
        for (const double side : {-1.0, 1.0}) part(c, Path::ellipse(x + side * 13, 128, 12, 6.4), dark, FUR);
        part(c, Path::ellipse(x, 102, 27, 29), grey, FUR);
        if (!back) c.fill(Path::ellipse(x, 106, 17, 20), rgb(0xd9dbe0));
        part(c, Path().move(x - 27, 94).quad(x, 84, x + 27, 94).line(x + 27, 108).quad(x, 98, x - 27, 108).close(), rgb(0xd8483a), FUR);
        limb(c, Path().move(x - 22, 92).quad(x - 36, 98, x - 30, 112), grey, 10, FUR),
            limb(c, Path().move(x + 22, 92).quad(x + 38, 86, x + 36, 70), grey, 10, FUR);
        if (back) {
            part(c, Path::ellipse(x, 54, 32, 27), grey, FUR);
            for (const double side : {-1.0, 1.0}) part(c, Path::circle(x + side * 23, 32, 9), dark, FUR);
        } else {
            // The face is 100 units wide, so 0.78 makes it 78 of the canvas's 112. It comes after
            // scarf and arms and covers their upper parts where they meet.
            c.in(Matrix::move(x, 53) * Matrix::scale(0.78), [&] { raccoonFace(c); });
        }
    }, size);
}

void addFigures(Pictures& to) {
    for (const int number : {1, 2, 3, 4})
        to.add("person_" + std::to_string(number) + ".png", [number] { return figure(visitorNumber(number), false); });
    // The person is held by reference, so a copied Walker still points to the same Person, which
    // must live as long as the drawings made from it.
    struct Walker { std::string name; const Person& person; std::string carries, carriesHome; };
    for (const Walker& walker :
        {Walker{"peddler", peddler(), "🧺", "🧺"}, Walker{"postman", postman(), "📦", ""}, Walker{"customer", customer(), "", ""}}) {
        to.add(walker.name + ".png", [walker] { return figure(walker.person, false, 1, walker.carries); });
        for (const auto& [ending, back, step] : STEPS)             // they come seen from behind, and leave to the front
            to.add(walker.name + "_" + ending,
                [walker, back, step] { return figure(walker.person, back, 1, back ? walker.carries : walker.carriesHome, step); });
    }
    to.add("peddler_portrait.png", [] { return figure(peddler(), false, PORTRAIT, "🧺"); });
    to.add("farmer.png", farmer);
    to.add("raccoon.png", [] { return raccoon(false); });
    to.add("raccoon_back.png", [] { return raccoon(true); });
    to.add("truck.png", [] { return truck(false); });
    to.add("truck_back.png", [] { return truck(true); });
    to.add("truck_boxes.png", [] {
        return drawn(96, 62, [](Canvas& c) { c.emoji("📦", 28, 34, 40), c.emoji("📦", 66, 38, 40), c.emoji("🧺", 47, 20, 34); });
    });
    to.add("ribbon_cloth.png", ribbonCloth);

    to.add("fx_glow.png", [] {
        return drawn(160, 160, [](Canvas& c) {
            // Twelve rays, 30 degrees apart, close the circle. Each widens outwards and fades to
            // nothing at 78 of the 80 units available, so no ray is cut off at the picture's edge.
            // The soft disc comes last and covers their inner ends.
            for (int k = 0; k < 12; ++k)
                c.in(Matrix::move(80, 80) * Matrix::turn(k * 30), [&] {
                    c.fill(Path::polygon({{-3, -18}, {3, -18}, {10, -78}, {-10, -78}}),
                        Paint::down(rgb(0xfff3a0, 0), rgb(0xfff3a0, 0.55), -78, -18));
                });
            c.soft(80, 80, 54, 54, rgb(0xfff6c0, 0.85), 0.9);
        });
    });
    to.add("fx_spark.png", [] {
        return drawn(32, 32,
            [](Canvas& c) { c.soft(16, 16, 11, 11, rgb(0xfff3b0, 0.5), 0.9), c.fill(Path::star(16, 16, 15, 3.6, 4), rgb(0xfffbe0)); });
    });
    to.add("fx_butterfly.png", [] { return emojiSign("🦋", 44); });
    to.add("fx_swan.png", [] { return emojiSign("🦢", 68); });
    to.addFine("fx_heart.png", 44, 44, alone(heart, 44));
    to.add("fx_leaf.png", [] { return emojiSign("🍃", 36); });
    to.add("fx_coin_sack.png", [] {                   // full of the farm's own coins
        return drawn(64, 64, [](Canvas& c) { sack(c, 32, 62, 58, rgb(0xe3bd7c)), coin(c, 32, 41, 13); });
    });
    to.add("fx_hand.png", [] { return emojiSign("👆", 84); });
    // The two literals join into one JSON object in spite of the file's ending; the comma that
    // closes the first one must stay.
    to.file("fx_train_smoke.plist", [] {
        return std::string(
            "{\"texture\":\"fx_smoke.png\",\"max\":40,\"life\":[1.6,0.3],\"rate\":12,\"angle\":[90,14],\"speed\":[40,12],\"gravity\":[0,60],"
            "\"startSize\":[34,8],\"endSize\":[110,20],\"startColor\":[255,255,255,210],\"endColor\":[240,240,240,0],\"duration\":-1}\n");
    });
    // A ring of sparks that bursts from what was found or collected.
    to.file("ExplodingRing.plist", [] {
        // The texture is the spark added above and must keep its name. A rate of 600 over 0.08
        // seconds would give 48 sparks, so the burst is held by the maximum of 36.
        return std::string(
            "{\"texture\":\"fx_spark.png\",\"max\":36,\"life\":[0.7,0.15],\"rate\":600,\"angle\":[0,180],\"speed\":[150,18],\"gravity\":[0,-60],"
            "\"startSize\":[30,8],\"endSize\":[6,2],\"startColor\":[255,240,150,255],\"endColor\":[255,170,60,0],\"duration\":0.08}\n");
    });
}

}
