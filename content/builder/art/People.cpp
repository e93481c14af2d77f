// Heads are drawn in units of their own, 112 wide around (0, 0), so that a face is the same on a stamp and in a popup.
#include "People.h"

#include <map>

namespace art {
using namespace look;

// All that tells one person from another; the drawing functions below read nothing else about
// them. The tables fill it by position, so a new field belongs at the end, with a default, or the
// existing entries shift. Some fields do double duty: `top` also colours the ties of plaits,
// `bottom` the braces, and a Cap brings a uniform's buttons instead of braces.
struct Person {
    enum Hair { Short, Long, Bun, Fringe, Tousled, Plaits, Bald, Parted };
    enum Beard { None, Moustache, Full };
    enum Hat { Bare, Straw, Felt, Cap, Scarf, Rose };
    Color hair, top, bottom;
    Hair style = Short;
    Beard beard = None;
    Hat hat = Bare;
    Color hatColor = {};
    // `child` changes the face alone: larger eyes, a smaller nose, freckles and, without a beard,
    // an open mouth. The body keeps its size.
    bool skirt = false, glasses = false, child = false;
    Color skin = rgb(0xf6c199);
};

namespace {

constexpr double HEAD = 112;              // width of a head in the units in which all heads are drawn, its middle at (0, 0)
constexpr int PERSON_WIDTH = 84, PERSON_HEIGHT = 132;

// Of a head, of a figure as it walks on the farm, and of the farmer, who is drawn larger.
constexpr Relief HEAD_RELIEF{5, 0.35, {-60, -80}, {60, 90}, 0.12, 0.1};
constexpr Relief BODY{2.6, 0.35, {20, 50}, {66, 120}}, FARMER{5, 0.35, {60, 60}, {220, 320}, 0.12, 0.1};

// The relief is copied so that one shape can have its own outline; the feather on the felt hat
// uses this for a thinner line.
void shaded(Canvas& c, const Path& path, Color color, double outline = HEAD_RELIEF.outline) {
    Relief relief = HEAD_RELIEF;
    relief.outline = outline;
    part(c, path, color, relief);
}

// Hair, or a cap of it, from ear to ear; its lower edge runs along the forehead.
Path crownOfHair(double low, const std::function<void(Path&)>& forehead) {
    // The arc peaks at a quarter of `low` plus three quarters of -92: with low = 4 that is y =
    // -68, ten above the top of the skull at -58.
    Path path;
    path.move(-58, low).cubic(-74, -92, 74, -92, 58, low);
    // The callback takes over at (58, low) and has to end at (-58, low); elsewhere, close() would
    // draw a straight line across the face.
    forehead(path);
    return path.close();
}

// Each line is a start, a control point and an end, in a darker shade of the hair.
void strands(Canvas& c, Color hair, std::initializer_list<std::array<double, 6>> lines) {
    for (const auto& [x0, y0, cx, cy, x, y] : lines) c.stroke(Path().move(x0, y0).quad(cx, cy, x, y), darker(hair, 0.2), 3.4);
}

// Seen from the front, this goes under the face, so just what sticks out past it is visible. From
// behind, it is drawn on top of the head instead. Styles without a case have nothing to show here.
void hairBehind(Canvas& c, const Person& p) {
    switch (p.style) {
    // The notch between x = -32 and 32, up to y = 40, parts the hair into two locks and leaves the
    // neck free.
    case Person::Long:
        return shaded(c,
            Path()
                .move(-62, -10)
                .cubic(-70, -90, 70, -90, 62, -10)
                .cubic(64, 30, 80, 52, 66, 84)
                .cubic(56, 94, 34, 84, 32, 62)
                .line(32, 40)
                .line(-32, 40)
                .line(-32, 62)
                .cubic(-34, 84, -56, 94, -66, 84)
                .cubic(-80, 52, -64, 30, -62, -10)
                .close(),
            darker(p.hair, 0.1));
    case Person::Fringe:
        return shaded(c,
            Path()
                .move(-63, -10)
                .cubic(-72, -90, 72, -90, 63, -10)
                .cubic(66, 20, 72, 34, 64, 54)
                .quad(0, 66, -64, 54)
                .cubic(-72, 34, -66, 20, -63, -10)
                .close(),
            darker(p.hair, 0.1));
    case Person::Bun:
        return shaded(c, Path::ellipse(0, -74, 27, 23), p.hair);
    case Person::Plaits:
        for (const double side : {-1.0, 1.0}) {
            // From the bottom up, so that each upper knot overlaps the one below. They taper
            // downwards: 15 wide at y = 30, about 12.5 at y = 66.
            for (const double y : {66.0, 48.0, 30.0})
                shaded(c, Path::ellipse(side * (66 - (y - 30) * 0.06), y, 15 - (y - 30) * 0.07, 14), p.hair);
            // The tie comes last, over the lowest knot.
            c.outlined(Path::ellipse(side * 64, 80, 11, 7), p.top, darker(p.top, 0.35), 5);
        }
        return;
    default:
        return;
    }
}

// Drawn after the face, so that it lies on the forehead. In the styles built on crownOfHair, the
// callback's end point repeats `low`; change both together.
void hairBefore(Canvas& c, const Person& p) {
    const Color hair = p.hair;
    switch (p.style) {
    case Person::Short:
        shaded(c,
            crownOfHair(
                4, [](Path& path) { path.quad(52, -8, 48, -24).quad(10, -24, -12, -42).quad(-26, -26, -48, -22).quad(-52, -8, -58, 4); }),
            hair);
        return strands(c, hair, {{-8, -62, -14, -54, -14, -46}, {14, -62, 12, -50, 22, -38}});
    case Person::Parted:
        shaded(c,
            crownOfHair(
                0, [](Path& path) { path.quad(54, -16, 46, -30).quad(-6, -28, -34, -48).quad(-42, -30, -50, -24).quad(-54, -10, -58, 0); }),
            hair);
        return strands(c, hair, {{-26, -56, 0, -46, 34, -42}, {-16, -64, 12, -58, 40, -50}});
    case Person::Long:
        shaded(c, crownOfHair(28, [](Path& path) { path.cubic(54, 0, 44, -30, -16, -48).cubic(-34, -32, -52, -10, -58, 28); }), hair);
        return strands(c, hair, {{-12, -58, 24, -46, 48, -14}, {-22, -56, -42, -40, -50, -12}});
    case Person::Bun:
        shaded(c, crownOfHair(2, [](Path& path) { path.cubic(54, -24, 24, -34, 0, -44).cubic(-24, -34, -54, -24, -58, 2); }), hair);
        return strands(c, hair, {{0, -58, 30, -50, 50, -20}, {0, -58, -30, -50, -50, -20}, {-16, -78, 0, -66, 16, -78}});
    case Person::Fringe:
        shaded(c, crownOfHair(20, [](Path& path) { path.quad(50, 0, 48, -24).quad(0, -34, -48, -24).quad(-50, 0, -58, 20); }), hair);
        return strands(c, hair, {{-18, -58, -22, -44, -20, -32}, {2, -62, 2, -44, 2, -34}, {22, -58, 24, -44, 22, -32}});
    case Person::Tousled:
        // Has its own outline instead of crownOfHair, because here the upper edge is ragged as
        // well as the fringe.
        return shaded(c,
            Path()
                .move(-58, 2)
                .quad(-72, -26, -56, -40)
                .quad(-60, -62, -38, -60)
                .quad(-32, -82, -10, -70)
                .quad(6, -88, 22, -70)
                .quad(46, -78, 44, -56)
                .quad(66, -48, 56, -30)
                .quad(66, -14, 58, 2)
                .quad(50, -8, 47, -26)
                .line(30, -30)
                .line(22, -42)
                .line(8, -28)
                .line(-4, -40)
                .line(-18, -26)
                .line(-30, -38)
                .line(-47, -22)
                .quad(-50, -8, -58, 2)
                .close(),
            hair);
    case Person::Plaits:
        shaded(c, crownOfHair(8, [](Path& path) { path.cubic(54, -16, 34, -32, 0, -46).cubic(-34, -32, -54, -16, -58, 8); }), hair);
        return strands(c, hair, {{0, -66, 0, -56, 0, -47}, {10, -60, 36, -48, 50, -16}, {-10, -60, -36, -48, -50, -16}});
    case Person::Bald:
        // Two tufts above the ears, mirrored by `side`; the stroke after them is a shine on the
        // bare skull.
        for (const double side : {-1.0, 1.0})
            shaded(c, Path::blob({{side * 50, -24}, {side * 64, -16}, {side * 68, 4}, {side * 60, 20}, {side * 50, 8}}), hair);
        c.stroke(Path().move(-26, -46).quad(-14, -54, 0, -55), rgb(0xffffff, 0.5), 5);
        return;
    }
}

// Comes last on a head, over hair and face. `back` leaves out what sits on the front, such as the
// feather, the peak and the badge, and for the scarf and the rose it changes shape or side.
void hat(Canvas& c, const Person& p, bool back) {
    const Color color = p.hatColor;
    switch (p.hat) {
    case Person::Bare:
        return;
    case Person::Straw:
        shaded(c, Path::ellipse(0, -34, 102, 22), color);
        // The crown follows the brim and covers its middle; the ribbon then hides the seam between
        // them.
        shaded(c, Path().move(-52, -36).cubic(-50, -96, -22, -96, 0, -92).cubic(22, -96, 50, -96, 52, -36).quad(0, -22, -52, -36).close(),
            color);
        c.stroke(Path().move(-51, -44).quad(0, -28, 51, -44), rgb(0xc9503b), 12);
        for (int k = 0; k < 8; ++k)
            c.stroke(Path().move(-82 + k * 22, -30).quad(-70 + k * 20, -26, -66 + k * 20, -30), darker(color, 0.2), 2);
        if (!back) c.emoji("🌾", 38, -56, 40, 20);
        return;
    case Person::Felt:
        shaded(c, Path().move(-92, -42).cubic(-60, -20, 60, -20, 92, -42).cubic(70, -8, -70, -8, -92, -42).close(), color);
        shaded(c,
            Path().move(-54, -30).cubic(-58, -84, -34, -102, -4, -88).cubic(26, -106, 56, -86, 54, -30).quad(0, -14, -54, -30).close(),
            color);
        c.stroke(Path().move(-54, -38).quad(0, -22, 54, -38), rgb(0xe8bd55), 11);
        if (back) return;
        // The feather is laid out upright near (0, 0), then shrunk, tilted and moved to the hat
        // band.
        return c.in(Matrix::move(40, -44) * Matrix::turn(30) * Matrix::scale(0.82), [&] {
            shaded(c, Path().move(0, 14).cubic(-18, -12, -10, -44, 8, -60).cubic(18, -34, 16, -8, 0, 14).close(), rgb(0xe2542d), 4);
            c.stroke(Path().move(0, 12).quad(0, -20, 6, -46), rgb(0xffe9c2), 2.6);
        });
    case Person::Cap:
        shaded(c, Path().move(-60, -18).cubic(-76, -98, 76, -98, 60, -18).quad(0, -40, -60, -18).close(), color);
        c.stroke(Path().move(-58, -28).quad(0, -50, 58, -28), darker(color, 0.25), 8);
        if (back) return;
        // The peak overlaps the band, and the badge follows so that nothing hides it.
        shaded(c, Path().move(-50, -26).quad(0, -50, 50, -26).quad(64, -8, 46, -8).quad(0, -26, -46, -8).quad(-64, -8, -50, -26).close(),
            darker(color, 0.3));
        return c.outlined(Path::circle(0, -57, 11), GOLD, rgb(0xa87410), 4);
    case Person::Scarf:
        // From behind, the cloth is one sheet that ends in a point at y = 74. From the front it is
        // open around the face.
        if (back)
            shaded(c, Path().move(-64, 12).cubic(-82, -92, 82, -92, 64, 12).quad(34, 46, 0, 74).quad(-34, 46, -64, 12).close(), color);
        else
            shaded(c,
                Path()
                    .move(-62, 26)
                    .cubic(-82, -96, 82, -96, 62, 26)
                    .cubic(58, -14, 34, -36, 0, -40)
                    .cubic(-34, -36, -58, -14, -62, 26)
                    .close(),
                color);
        // The same dots serve both views, so they have to stay on the strip of cloth above and
        // beside the face.
        for (const auto& [x, y] : {Point{-44, -32}, Point{-20, -54}, Point{12, -58}, Point{40, -38}, Point{56, -6}, Point{-57, -4}})
            c.fill(Path::circle(x, y, 5), WHITE);
        return;
    case Person::Rose:                    // in the hair, over one ear
        // The rose changes sides when seen from behind, so that it stays over the same ear.
        c.in(Matrix::move(back ? -48 : 48, -42), [&] {
            leaf(c, -10, -8, 34, -66, rgb(0x5da632)), leaf(c, 10, 10, 34, 148, rgb(0x4d9228));
            shaded(c, Path::blob({{0, -23}, {17, -17}, {23, 0}, {16, 17}, {0, 22}, {-17, 17}, {-23, 0}, {-16, -17}}), color);
            c.stroke(Path().move(-16, 3).cubic(-12, 20, 15, 18, 15, -1), darker(color, 0.3), 3.4);
            c.stroke(Path().move(13, -3).cubic(10, -18, -12, -15, -10, 0).cubic(-8, 9, 6, 9, 6, 0).quad(4, -6, -2, -3), darker(color, 0.3),
                3.4);
        });
        return;
    }
}

// A full beard includes the moustache, which is lightened by 0.2 there to stand out against the
// beard, and by 0.05 when worn alone. face() calls this after the skin and before the mouth, which
// would otherwise be covered.
void beard(Canvas& c, const Person& p) {
    if (p.beard == Person::Full)
        c.fill(Path::blob({{-56, 0}, {-48, 48}, {0, 86}, {48, 48}, {56, 0}, {38, 22}, {0, 28}, {-38, 22}}), p.hair);
    if (p.beard != Person::None)
        c.fill(Path::blob({{-34, 28}, {0, 18}, {34, 28}, {20, 40}, {0, 34}, {-20, 40}}),
            lighter(p.hair, p.beard == Person::Full ? 0.2 : 0.05));
}

// From here on a head's middle is (0, 0), its width 112.
void face(Canvas& c, const Person& p) {
    const Color ink = rgb(0x3a2417);
    // The ears go first, so that the face covers their inner halves.
    for (const double side : {-1.0, 1.0}) shaded(c, Path::ellipse(side * 56, 8, 10, 13), p.skin);
    // With a full beard a simpler outline will do: its chin at 68 disappears under the beard,
    // which reaches 86.
    shaded(c,
        p.beard == Person::Full
            ? Path::blob({{-56, -10}, {-48, 38}, {0, 68}, {48, 38}, {56, -10}, {0, -58}})
            : Path::blob({{-56, -8}, {-50, 32}, {-26, 57}, {0, 63}, {26, 57}, {50, 32}, {56, -8}, {38, -46}, {0, -58}, {-38, -46}}),
        p.skin);
    beard(c, p);
    // Three mouths: an open smile within a full beard, an open one with teeth for a child without
    // a beard, and otherwise a line. Under a moustache, which hangs down to 40, the line's ends
    // drop from 34 to 42 to stay visible.
    if (p.beard == Person::Full) c.fill(Path().move(-16, 42).quad(0, 58, 16, 42).quad(0, 47, -16, 42).close(), rgb(0x8b2b22));
    else if (p.beard == Person::None && p.child)
        c.fill(Path().move(-17, 30).quad(0, 37, 17, 30).quad(13, 50, 0, 50).quad(-13, 50, -17, 30).close(), rgb(0x8b2b22)),
            c.fill(Path::round(-10, 32.5, 20, 5, 2), WHITE);
    else
        c.stroke(Path()
                     .move(-15, p.beard == Person::None ? 34 : 42)
                     .quad(0, p.beard == Person::None ? 48 : 52, 15, p.beard == Person::None ? 34 : 42),
            rgb(0x8b2b22), 5);
    const double eye = p.child ? 1.2 : 1;
    // Lashes follow from the hair style, not from a field of their own; they also thin the brows
    // and shrink the nose. A new style has to be added here if it is to have them.
    const bool lashes = p.style == Person::Long || p.style == Person::Plaits || p.style == Person::Bun;
    for (const double side : {-1.0, 1.0}) {
        const double x = side * 24;
        // The glint is shifted to the left in both eyes, not mirrored, as the light comes from one
        // side.
        c.fill(Path::ellipse(x, -4, 7 * eye, 9 * eye), ink), c.fill(Path::circle(x - 2, -7, 2.8 * eye), WHITE);
        c.fill(Path::ellipse(x + side * 9, 15, 9, 6), rgb(0xf08a78, 0.6));
        if (lashes) c.stroke(Path().move(x + side * 5, -10).quad(x + side * 11, -11, x + side * 13, -16), ink, 3);
        // Bun and Bald belong to the two grey-haired people of the table, whose brows need the
        // darker shade to show on skin.
        c.stroke(Path().move(x - 10, -20).quad(x, -27, x + 10, -20),
            darker(p.hair, p.style == Person::Bun || p.style == Person::Bald ? 0.2 : 0.1), lashes || p.child ? 3.6 : 5);
        if (p.glasses) c.stroke(Path::circle(x, -2, 17), rgb(0x9a6a2a), 4);
        // Three freckles on each cheek, the middle one set lower. The group's centre is mirrored
        // by `side`, its spacing is not.
        if (p.child)
            for (const double dx : {-5.0, 1.0, 7.0}) c.fill(Path::circle(x + side * 8 + dx, dx == 1 ? 19 : 16, 1.6), darker(p.skin, 0.3));
    }
    if (p.glasses) c.stroke(Path().move(-7, -4).quad(0, -9, 7, -4), rgb(0x9a6a2a), 4);
    const double nose = p.child || lashes ? 0.72 : 1;
    // The lighter ellipse sits up and to the left on the darker one, which is left showing as a
    // shadow below and to the right.
    c.fill(Path::ellipse(0, 12, 12 * nose, 10 * nose), darker(p.skin, 0.12)),
        c.fill(Path::ellipse(-3 * nose, 12 - 3 * nose, 8 * nose, 6 * nose), lighter(p.skin, 0.3));
}

// The back of a head has no face to draw, so hair goes straight over the ears and the hat over all
// of it.
void fromBehind(Canvas& c, const Person& p) {
    // Starts with the same curve over the top as the hair of hairBehind, so a head keeps its
    // outline when the person turns round. `low` is where the sides end; the middle hangs 7 lower.
    const auto falling = [&](double low) {
        shaded(c,
            Path()
                .move(-62, -10)
                .cubic(-70, -90, 70, -90, 62, -10)
                .cubic(64, 20, 72, low - 30, 62, low)
                .quad(0, low + 14, -62, low)
                .cubic(-72, low - 30, -64, 20, -62, -10)
                .close(),
            p.hair);
    };
    for (const double side : {-1.0, 1.0}) shaded(c, Path::ellipse(side * 56, 8, 9, 12), p.skin);
    if (p.style == Person::Bald) {
        shaded(c, Path::ellipse(0, 2, 57, 60), p.skin);
        // A ring of hair below the bare crown, its upper edge sagging to y = 5 in the middle.
        shaded(c, Path().move(-58, -6).quad(0, 16, 58, -6).cubic(60, 40, 36, 62, 0, 62).cubic(-36, 62, -60, 40, -58, -6).close(), p.hair);
    } else {
        // Long and Fringe are one falling sheet. For the others, hairBehind comes after the round
        // head, because from here a bun or plaits lie in front of it.
        if (p.style == Person::Long || p.style == Person::Fringe) falling(p.style == Person::Long ? 82 : 54);
        else shaded(c, Path::ellipse(0, 0, 61, 63), p.hair), hairBehind(c, p);
        strands(c, p.hair, {{-24, -40, -34, 0, -24, 44}, {0, -46, 4, 0, 0, 50}, {24, -40, 34, 0, 24, 44}});
    }
    hat(c, p, true);
}

// The order is the depth: hair behind, face, hair in front, hat. It works around (0, 0), and
// callers set place and size with a matrix.
void headAtOrigin(Canvas& c, const Person& p) {
    hairBehind(c, p);
    face(c, p);
    // Straw, Felt and Cap sit where the front hair would be, so two patches at the temples stand
    // in for it. Long hair and Bald tufts are drawn in full under a hat, too. A Rose covers
    // nothing, so it should go with Long, or the forehead stays bare.
    if (p.hat == Person::Bare || p.hat == Person::Scarf || p.style == Person::Long || p.style == Person::Bald) hairBefore(c, p);
    else  // what a hat leaves of it, before the ears
        for (const double side : {-1.0, 1.0})
            c.fill(Path::blob({{side * 46, -30}, {side * 59, -26}, {side * 59, 2}, {side * 52, 10}}), p.hair);
    hat(c, p, false);
}

// Draws on an area of 84 x 132, centred on x = 42, from back to front: shadow, legs, one arm,
// trunk, the other arm, head. `load` is an emoji, and an empty one means that nothing is carried.
void drawFigure(Canvas& c, const Person& d, bool back, const std::string& load, Step step) {
    const double x = 42;
    shadow(c, x + 3, 125, 25, 6);
    // 1 for the side whose foot is off the ground; any Step but Left and Right keeps both feet
    // down. Side -1 is the left of the picture, from the front and from behind alike.
    const auto lift = [step](double side) { return step == (side < 0 ? Step::Left : Step::Right) ? 1 : 0; };
    for (const double side : {-1.0, 1.0}) {
        // A raised foot ends at 108 instead of 117, and the leg moves 1.5 towards the middle: on
        // the left from x = 34 to 35.5.
        const double foot = 117 - lift(side) * 9, leg = x + side * (8 - lift(side) * 1.5);
        limb(c, Path::lines({{x + side * 8, 98}, {leg, foot}}), d.skirt ? d.skin : d.bottom, d.skirt ? 7.5 : 11, BODY);
        // Seen from the front, the shoes point outwards by 1.
        part(c, Path::round(leg - 8 + (back ? 0 : side), foot - 1, 16, 10, 5), rgb(0x6b4224), BODY);
    }
    // The arm swings with the other side's leg, unless it carries something.
    const auto arm = [&](double side, Color sleeve) {
        // lift(-side) takes the opposite leg, so with the left foot up the right hand rises by 6,
        // from 101 to 95. With a load in front that hand stays down, because the load is drawn at
        // a fixed place beside it.
        const double up = side > 0 && !back && !load.empty() ? 0 : lift(-side) * 6, hand = x + side * (23 - up * 0.4);
        limb(c, Path().move(x + side * 16, 74).quad(x + side * (27 + up * 0.3), 82 - up * 0.3, hand, 97 - up), sleeve, 9, BODY);
        part(c, Path::circle(hand, 101 - up, 4.8), d.skin, BODY);
    };
    // This arm goes under the trunk and is a little darker, while the other one is drawn over the
    // trunk further down.
    arm(-1, darker(d.top, 0.06));
    // Trousers go under the shirt, which covers their waistband; a skirt is drawn after the shirt
    // and covers its hem.
    if (!d.skirt) part(c, Path::round(x - 16, 84, 32, 22, 8), d.bottom, BODY);
    part(c, Path::round(x - 19, 62, 38, 34, 14), d.top, BODY);
    if (d.skirt)
        part(c,
            Path()
                .move(x - 16, 88)
                .quad(x, 92, x + 16, 88)
                .quad(x + 19, 96, x + 22, 106)
                .quad(x, 112, x - 22, 106)
                .quad(x - 19, 96, x - 16, 88)
                .close(),
            d.bottom, BODY);
    if (!back) {
        if (d.skirt) {                    // an apron
            part(c, Path().move(x - 10, 90).quad(x, 93, x + 10, 90).line(x + 11, 103).quad(x, 107, x - 11, 103).close(), rgb(0xfff3df),
                BODY);
            c.fill(Path::circle(x, 80, 1.7), WHITE), c.fill(Path::circle(x, 86, 1.7), WHITE);
        } else {                          // braces, or a postman's buttons
            for (const double side : {-1.0, 1.0})
                if (d.hat != Person::Cap)
                    c.stroke(Path::lines({{x + side * 11, 66}, {x + side * 9, 90}}), d.bottom, 4.4),
                        c.fill(Path::circle(x + side * 9, 89, 2.2), GOLD);
            // The Cap marks a uniform: three buttons in place of braces and the shirt's seam.
            if (d.hat == Person::Cap) for (const double y : {76.0, 83.0, 90.0}) c.fill(Path::circle(x, y, 1.8), GOLD);
            else c.stroke(Path::lines({{x, 74}, {x, 92}}), darker(d.top, 0.2), 1.2);
        }
    } else if (!d.skirt && d.hat != Person::Cap)
        c.stroke(Path::lines({{x - 11, 66}, {x + 9, 94}}), d.bottom, 4.4),
            c.stroke(Path::lines({{x + 11, 66}, {x - 9, 94}}), d.bottom, 4.4);
    // From behind, the load lies on the back, so it comes after the braces and before the arm and
    // head that overlap it. From the front it comes last, in the hand.
    if (back && !load.empty()) c.emoji(load, x, 82, 36);
    arm(1, d.top);
    // Scales the 112 units of a head to 47, a factor of about 0.42, so outlines of 5 come out
    // about 2 wide.
    c.in(Matrix::move(x, 42) * Matrix::scale(47 / HEAD), [&] { back ? fromBehind(c, d) : headAtOrigin(c, d); });
    if (!back && !load.empty()) c.emoji(load, x + 22, 101, 32);
}

}

// Looks up the whole string and gives nullptr for an emoji that is not in the table, so callers
// with free input have to test the result. The table is built on the first call and not changed
// afterwards, so the pointer can be kept.
const Person* personCalled(const std::string& emoji) {
    const Color grey = rgb(0xd5d8dc), brown = rgb(0x7a4a2c), dark = rgb(0x4a3024);
    // The fields stand in the order of Person, and whatever is left off at the end takes its
    // default. An empty {} fills the hat colour of a bare head, just to reach the fields after it.
    static const std::map<std::string, Person> everybody{
        {"👵", {grey, rgb(0xb07cc6), rgb(0x7a5bb0), Person::Bun, Person::None, Person::Bare, {}, true, true}},
        {"👴", {rgb(0xe6e8ea), rgb(0x8fb36a), rgb(0x7a6248), Person::Bald, Person::Moustache}},
        {"👩", {brown, rgb(0xf2846b), rgb(0x4377b0), Person::Long, Person::None, Person::Bare, {}, true}},
        {"👨", {dark, rgb(0x4a9dc9), rgb(0x5a5f78), Person::Short}},
        {"🧑", {rgb(0xc0622e), rgb(0x58a65a), rgb(0x4377b0), Person::Fringe}},
        {"👦", {brown, rgb(0xf0a93a), rgb(0x4377b0), Person::Tousled, Person::None, Person::Bare, {}, false, false, true}},
        {"👧", {rgb(0xd98a3a), rgb(0xe2605a), rgb(0x5f7fc0), Person::Plaits, Person::None, Person::Bare, {}, true, false, true}},
        {"🧒", {rgb(0x3f2c22), rgb(0x6cb6dc), rgb(0x7a6248), Person::Parted, Person::None, Person::Bare, {}, false, false, true,
                     rgb(0xc98a5c)}},
        {"👱", {rgb(0xe9bd5a), rgb(0x6a8fd0), rgb(0x6b5a44), Person::Parted, Person::Moustache}},
        {"🧕", {rgb(0x2f2420), rgb(0xc94f8a), rgb(0x4377b0), Person::Long, Person::None, Person::Scarf, rgb(0xf2b233), true, false, false,
                     rgb(0xa8704a)}},
        {"🧔", {rgb(0x6b3d22), rgb(0xc9503b), rgb(0x5a5f78), Person::Short, Person::Full, Person::Bare, {}, false, false, false,
                     rgb(0xe9ae82)}},
        {"🤓", {rgb(0x2f2420), rgb(0xf2c14e), rgb(0x7a5bb0), Person::Fringe, Person::None, Person::Bare, {}, true, true, false,
                     rgb(0xd99a68)}},
    };
    const auto found = everybody.find(emoji);
    return found == everybody.end() ? nullptr : &found->second;
}

// Numbers start at 1 and go round: 4 gives the last visitor and 5 the first again. They must not
// be below 1, since 0 would give the index -1.
const Person& visitorNumber(int number) {
    static constexpr const char* VISITORS[] = {"👵", "👴", "👩", "👨"};
    // The result is used without a test, so each emoji in VISITORS has to stay a key of the table
    // in personCalled.
    return *personCalled(VISITORS[(number - 1) % 4]);
}

// Like the single people below, a static object, so that the returned reference outlives the call.
const Person& peddler() {
    static const Person him{rgb(0x5a3a28), rgb(0xc98a3c), rgb(0x6b4a34), Person::Short, Person::Full, Person::Felt, rgb(0x5f8a4a), false,
        false, false, rgb(0xe9ae82)};
    return him;
}

const Person& postman() {
    static const Person him{rgb(0x5a3a28), rgb(0x3f6fb5), rgb(0x2f4a7a), Person::Short, Person::None, Person::Cap, rgb(0x3f6fb5)};
    return him;
}

// Long hair shows under the scarf, and gives her lashes as well.
const Person& customer() {
    static const Person her{rgb(0x8a5a34), rgb(0xfff6e8), rgb(0xd8483a), Person::Long, Person::None, Person::Scarf, rgb(0xd8483a), true};
    return her;
}

const Person& neighbour() {
    static const Person him{rgb(0x7a4a2c), rgb(0x4a9dc9), rgb(0x4377b0), Person::Short, Person::None, Person::Straw, rgb(0xf0c65a)};
    return him;
}

// The Long style matters here: it keeps the hair over her forehead, which headAtOrigin leaves out
// for a Rose on other styles.
const Person& rose() {
    static const Person her{rgb(0xb4522c), rgb(0x5fae9a), rgb(0x4377b0), Person::Long, Person::None, Person::Rose, rgb(0xe84a72), true};
    return her;
}

// The three flags are skirt, glasses and child, in that order.
const Person& mia() {
    static const Person her{rgb(0x3d2a24), rgb(0xf2b233), rgb(0x5f7fc0), Person::Plaits, Person::None, Person::Bare, {}, true, true, true,
        rgb(0xd99a68)};
    return her;
}

// `size` is the width of the bare face, 112 units. Leave room around it: the ears reach 66 to each
// side, and a straw brim 102, which makes it about 1.8 times `size`.
void head(Canvas& c, const Person& person, double cx, double cy, double size) {
    c.in(Matrix::move(cx, cy) * Matrix::scale(size / HEAD), [&] { headAtOrigin(c, person); });
}

// `y` is the lower edge, not the middle: the head's centre comes to lie 98 units above it, which
// is 0.875 of `size`.
void bust(Canvas& c, const Person& person, double cx, double y, double size) {
    c.in(Matrix::move(cx, y) * Matrix::scale(size / HEAD), [&] {
        // The shoulders are drawn down to 20 below the edge and cut off at 0, so that the bust
        // ends flat, without an outline along the bottom. The clip also limits the picture to 140
        // units each side and 260 upwards.
        c.clipped(Path::rect(-140, -260, 280, 260), [&] {
            shaded(c, Path().move(-80, 20).cubic(-82, -34, -50, -46, -20, -48).line(20, -48).cubic(50, -46, 82, -34, 80, 20).close(),
                person.top);
            c.in(Matrix::move(0, -98), [&] { headAtOrigin(c, person); });
        });
    });
}

Canvas figure(const Person& person, bool back, double size, const std::string& carries, Step step) {
    return drawn(PERSON_WIDTH, PERSON_HEIGHT, [&](Canvas& c) { drawFigure(c, person, back, carries, step); }, size);
}

// Has a drawing of his own instead of drawFigure, with a fixed pose and more detail for the larger
// size.
Canvas farmer() {
    static const Person him{rgb(0xb9622b), rgb(0xd8483a), rgb(0x4377b0), Person::Short, Person::Full, Person::Straw, rgb(0xf0c65a)};
    return drawn(280, 380, [&](Canvas& c) {
        c.soft(140, 366, 104, 13, SHADE, 0.2);
        const Color skin = him.skin, shirt = him.top, denim = him.bottom;
        // Hides the function of the same name to use the relief of the large figure; the head
        // still gets HEAD_RELIEF through head().
        const auto shaded = [&](const Path& path, Color color) { part(c, path, color, FARMER); };
        for (const double x : {104.0, 176.0}) shaded(Path::round(x - 30, 338, 62, 30, 14), rgb(0x6b4224));
        shaded(Path::round(82, 250, 52, 102, 14), denim), shaded(Path::round(146, 250, 52, 102, 14), denim);
        // One arm waves, the other rests on the hip.
        const Path wave = Path::lines({{196, 202}, {236, 170}, {246, 122}}), rest = Path::lines({{84, 202}, {46, 236}, {78, 262}});
        // Before the shirt, so that the shoulders disappear under it.
        for (const Path& arm : {wave, rest}) limb(c, arm, shirt, 32, FARMER);
        shaded(Path::circle(247, 104, 17), skin);
        shaded(Path::circle(84, 264, 15), skin);
        // Shirt, trousers and bib overlap in this order; the straps and the pocket then go on top.
        shaded(Path::round(78, 178, 124, 110, 40), shirt);
        shaded(Path::round(84, 222, 112, 78, 20), denim);
        shaded(Path::round(102, 202, 76, 50, 10), denim);
        // The straps lean inwards by 6, towards the middle at 140: from 104 to 110 and from 176 to
        // 170.
        for (const double x : {104.0, 176.0})
            c.stroke(Path::lines({{x, 182}, {x + (x < 140 ? 6 : -6), 210}}), denim, 13),
                c.fill(Path::circle(x + (x < 140 ? 6 : -6), 211, 6), GOLD);
        c.stroke(Path::round(120, 222, 40, 26, 6), darker(denim, 0.25), 3);
        // Drawn at its full 112 units, so without scaling. It comes last because the beard hangs
        // down to about 118 + 86 = 204, over the straps that start at 182.
        head(c, him, 140, 118, HEAD);
    });
}

}
