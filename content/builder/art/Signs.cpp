// Pictures that the game's code names: currencies, the HUD, loading bars, and the backgrounds and people of popups.
#include "Animals.h"
#include "Icons.h"
#include "Map.h"
#include "People.h"

#include <cmath>

namespace art {
using namespace look;

namespace {

// The face is inset by 3 at the top and sides but ends 5 above the bottom, so the edge looks
// thicker below. Each radius shrinks by the inset to keep the corners parallel, hence `radius` has
// to be more than 8. The gloss is a quarter of the height, at most 40: a frame 120 high gets 30,
// one 212 high gets 40.
Canvas framed(int w, int h, Color face, Color edge, double radius = 20) {
    return drawn(w, h, [&](Canvas& c) {
        c.fill(Path::round(0, 0, w, h, radius), edge);
        c.fill(Path::round(3, 3, w - 6, h - 8, radius - 3), face);
        c.fill(Path::round(8, 7, w - 16, std::min(40.0, h * 0.25), radius - 8), lighter(face, 0.35));
    });
}

// A growing bar: rounded ends and a middle of two pixels that the game stretches.
Canvas barPiece(int part, bool boost) {
    // The three pieces are windows onto one bar 40 wide, moved left by 0, 10 or 30, and the canvas
    // cuts off the rest. They show its pixels 0 to 10, 10 to 12 and 30 to 40. The ends are as wide
    // as the corner radius, so the middle is straight and can be stretched.
    const int widths[] = {10, 2, 10};
    Canvas c(widths[part], 20);
    const Color face = boost ? rgb(0xffab24) : rgb(0x7ccb33);
    const double x = part == 2 ? -30 : part == 1 ? -10 : 0;
    c.fill(Path::round(x, 0, 40, 20, 10), darker(face, 0.12));
    // The dark border may show only at the outer ends. The first piece starts its face at 1; in
    // the last one the face runs from -30 to 9 and leaves a pixel at the right; in the middle it
    // passes both sides, or stretching would smear a dark seam.
    c.fill(Path::round(x + (part == 0 ? 1 : 0), 1, 39, 17, 8.5), face);
    // The gloss has to meet at the seams: it fills the last 3 pixels of the first piece, both of
    // the middle one and the first 3 of the end.
    c.fill(Path::rect(part == 0 ? 7 : 0, 3, part == 1 ? 2 : part == 0 ? 3 : 3, 6), lighter(face, 0.38));
    return c;
}

// Everything is laid out on a field of 112 and scaled to `size`, so at 64 the sign of 68 comes out
// about 39 wide. The lambda copies what it uses and does not depend on the arguments living on.
void addRound(Pictures& to, const std::string& name, Color face, Color edge, Icon sign, int size = 112) {
    to.addFine(name, size, size, [=](Canvas& c) {
        c.in(Matrix::scale(size / 112.0), [&] {
            c.fill(Path::circle(56, 59, 52), rgb(0x2b1503, 0.35));
            c.fill(Path::circle(56, 55, 52), RIM);
            c.fill(Path::circle(56, 55, 46), edge);
            c.fill(Path::circle(56, 55, 43), face);
            c.clipped(Path::circle(56, 55, 40), [&] { c.fill(Path::ellipse(56, 28, 40, 24), lighter(face, 0.25)); });
            icon(c, sign, 56, 54, 68);
        });
    });
}

// The daily wheel. Its prizes lie where the wheel can stop, at uneven distances; each field reaches half way to its
// neighbours'.
constexpr double PRIZES[] = {10, 30, 50, 75, 110, 130, 150, 180, 230, 250, 270, 290, 310, 350};

// The upper edge sags from 10 at the ends to 17 in the middle, which is why the middle star sits 4
// lower than its neighbours.
Canvas eventBanner() {
    return drawn(150, 62, [](Canvas& c) {
        c.fill(Path().move(4, 10).quad(75, 24, 146, 10).line(140, 48).quad(75, 62, 10, 48).close(), rgb(0x7a4316));
        c.fill(Path().move(8, 13).quad(75, 27, 142, 13).line(137, 45).quad(75, 58, 13, 45).close(),
            Paint::down(rgb(0xffd65c), rgb(0xffab24), 13, 58));
        for (const double x : {40.0, 75.0, 110.0}) c.fill(Path::star(x, x == 75 ? 38 : 34, 12, 5.5, 5), WHITE);
    });
}

// The hills are ellipses with their centres below the picture, so just their tops show, at 120 and
// 132. The sky's gradient ends at 130, about where they begin. The clip keeps it all inside the
// wooden frame of 7.
Canvas eventPicture() {
    return drawn(300, 180, [](Canvas& c) {
        const Path frame = Path::round(0, 0, 300, 180, 20);
        c.fill(frame, rgb(0xa8652b));
        c.clipped(Path::round(7, 7, 286, 166, 14), [&] {
            c.fill(Path::rect(0, 0, 300, 180), Paint::down(rgb(0x9fe0ff), rgb(0xe6f8ff), 0, 130));
            c.fill(Path::ellipse(80, 190, 190, 70), rgb(0x8fca43)), c.fill(Path::ellipse(250, 196, 170, 64), rgb(0x7fba3c));
            c.emoji("🎪", 150, 92, 116), c.emoji("🎈", 62, 62, 44), c.emoji("🎈", 236, 54, 50), c.emoji("🐔", 74, 140, 40),
                c.emoji("🐮", 232, 136, 44);
        });
    });
}

// Also the ground of eventEnd.png, which puts its emojis around x = 180, the middle of this width.
// Keep the two in step when the size changes.
Canvas eventSummary() {
    return drawn(360, 180,
        [](Canvas& c) { c.fill(Path::round(0, 0, 360, 180, 20), rgb(0xe8bf7c)), c.fill(Path::round(3, 3, 354, 174, 18), rgb(0xfde2ad)); });
}

Canvas wheelDisc() {
    Canvas c(500, 500);
    const Color fields[] = {rgb(0xffd65c), rgb(0x7fd0f5), rgb(0xff9f8a), rgb(0x9ddb6a), rgb(0xd5a8f0)};
    const int count = static_cast<int>(std::size(PRIZES));
    // Degrees count clockwise from the top, since y grows downward: 0 is straight up and 90 is
    // (250 + r, 250).
    const auto at = [](double degrees, double r) {
        return Point{250 + r * std::sin(degrees * M_PI / 180), 250 - r * std::cos(degrees * M_PI / 180)};
    };
    for (int k = 0; k < count; ++k) {
        // The neighbours wrap around the circle, which needs PRIZES in rising order within one
        // turn. The first field sees 350 - 360 = -10 before it and so starts at 0; the last sees
        // 10 + 360 = 370 after it and ends at 360. There is neither a gap nor an overlap.
        const double here = PRIZES[k], before = k ? PRIZES[k - 1] : PRIZES[count - 1] - 360,
                     after = k + 1 < count ? PRIZES[k + 1] : PRIZES[0] + 360;
        // The prize is not always in the middle of its field: 75 lies between 50 and 110, so its
        // field reaches from 62.5 to 92.5.
        const double from = (before + here) / 2, to = (here + after) / 2;
        std::vector<Point> corners{{250, 250}};
        // The arc is made of 12 straight pieces. The widest field, around 180, spans 40 degrees,
        // so a piece covers about 3.3 and strays from the circle by roughly a tenth of a pixel.
        for (int step = 0; step <= 12; ++step) corners.push_back(at(from + (to - from) * step / 12, 244));
        // With 14 fields and 5 colours the last field gets colour 3 and the first colour 0. A
        // count that leaves a remainder of 1, such as 11 or 16, would put two equal colours side
        // by side where the circle closes.
        const Color face = fields[k % 5];
        c.fill(Path::polygon(corners), Paint::radial(lighter(face, 0.35), face, {250, 250}, 244));
        c.stroke(Path::lines({{250, 250}, at(from, 244)}), WHITE, 4);
    }
    // Covers the radii from 239 to 247 and with them the outer ends of the fields at 244.
    c.stroke(Path::circle(250, 250, 243), rgb(0xfff3d6), 8);
    return c;
}

Canvas wheelRim() {
    Canvas c(580, 590);
    c.soft(290, 306, 280, 276, rgb(0x2b1503, 0.5), 0.1);
    c.fill(Path::circle(290, 290, 278), rgb(0x7a4316));
    // Its centre is 3 higher than that of the dark disc, so the dark edge is 3 wide at the top and
    // 9 at the bottom. The lamps share this higher centre.
    c.fill(Path::circle(290, 287, 272), rgb(0xa8652b));
    c.stroke(Path::circle(290, 287, 268), rgb(0xc98442), 5);
    // The lamps stand 15 degrees apart, starting at the top. Their number must stay even, or two
    // of the same colour would meet where the ring closes.
    for (int k = 0; k < 24; ++k) {
        const double turn = k * M_PI / 12;
        const Point lamp{290 + 261 * std::sin(turn), 287 - 261 * std::cos(turn)};
        c.fill(Path::circle(lamp.x, lamp.y, 7), rgb(0x7a4316)),
            c.fill(Path::circle(lamp.x, lamp.y - 0.5, 5), k % 2 ? rgb(0xfff0a8) : rgb(0xffb52e));
    }
    return c;
}

Canvas wheelPointer() {
    return drawn(74, 86, [](Canvas& c) {
        const Path drop = Path()
                              .move(37, 82)
                              .cubic(30, 58, 6, 48, 6, 28)
                              .cubic(6, 12, 20, 4, 37, 4)
                              .cubic(54, 4, 68, 12, 68, 28)
                              .cubic(68, 48, 44, 58, 37, 82)
                              .close();
        // The tip points down, to (37, 82). The fill comes after the line and hides its inner
        // half, so 3 of the 6 pixels remain as an outline.
        c.stroke(drop, rgb(0x8f2118), 6);
        c.fill(drop, Paint::down(rgb(0xff6a4a), rgb(0xd83a2b), 4, 82));
        c.fill(Path::circle(37, 28, 11), rgb(0xfff3d6));
    });
}

Canvas wheelButton(bool down) {
    return drawn(168, 172, [down](Canvas& c) {
        // Pressing moves the button's face down by 5 while the lowest disc stays where it is, so
        // the visible side shrinks from 8 to 3. Both states have the same canvas size and can be
        // swapped without a jump.
        const double y = down ? 5 : 0;
        c.fill(Path::circle(84, 90, 78), rgb(0x3f8d16));
        c.fill(Path::circle(84, 82 + y, 78), rgb(0x3f8d16));
        c.fill(Path::circle(84, 82 + y, 73), rgb(0x6cc02c));
        c.clipped(Path::circle(84, 82 + y, 69), [&] { c.fill(Path::ellipse(84, 42 + y, 66, 38), rgb(0x94d75f)); });
    });
}

// An arrow pointing up whose tip and foot are both `r` away from the centre, so it can be turned
// around (cx, cy) without shifting. For (24, 20) and r = 14 the tip is at y = 6, the foot at 34,
// and the shaft about 11.8 wide.
Path upward(double cx, double cy, double r) {
    return Path::polygon({{cx, cy - r}, {cx + r, cy + r * 0.1}, {cx + r * 0.42, cy + r * 0.1}, {cx + r * 0.42, cy + r},
        {cx - r * 0.42, cy + r}, {cx - r * 0.42, cy + r * 0.1}, {cx - r, cy + r * 0.1}});
}

Canvas loadingArrow(bool filled) {
    return drawn(48, 40, [&](Canvas& c) {
        const Path shape = upward(24, 20, 14);
        // The wide line goes first. The second one covers its middle, which leaves 2.5 pixels of
        // brown outside, and makes the coloured arrow 2 larger on each side than its path.
        c.stroke(shape, BROWN, 9);
        c.stroke(shape, filled ? GOLD : rgb(0xb79a74), 4);
        c.fill(shape, filled ? GOLD : rgb(0xb79a74));
    });
}

Canvas dragArrow() {
    return drawn(56, 56, [&](Canvas& c) {
        // The matrix on the right acts first: the arrow is turned about the origin and then moved
        // to the middle, so it points down. Its gradient is given in the same turned units, with
        // the orange end at the tip.
        c.in(Matrix::move(28, 28) * Matrix::turn(180), [&] {
            const Path shape = upward(0, 0, 17);
            c.stroke(shape, BROWN, 10), c.stroke(shape, RIM, 6);
            c.fill(shape, Paint::down(rgb(0xffab24), rgb(0xffd65c), -16, 16));
        });
    });
}

void burst(Canvas& c, int size, Color face, Color edge) {
    // Nearly everything is a share of half the size, so the badge looks alike at 88 and at 240.
    // The inner disc, at 0.68, stays inside the notches of the star, at 0.74.
    const double m = size / 2.0;
    c.fill(Path::star(m, m, m - 1, m * 0.8, 14), edge);
    c.fill(Path::star(m, m, m * 0.92, m * 0.74, 14), lighter(face, 0.1));
    c.fill(Path::circle(m, m, m * 0.68), face);
}

void offerRibbon(Canvas& c, Color face) {
    // The two tails mirror each other in a width of 180. They come before the band, which reaches
    // from 14 to 166 and so covers their inner ends at 30 and 150.
    for (const auto& [end, notch, inner] : {std::array{0.0, 12.0, 30.0}, std::array{180.0, 168.0, 150.0}})
        c.fill(Path::polygon({{inner, 10}, {end, 10}, {notch, 28}, {end, 47}, {inner, 47}}), darker(face, 0.28));
    c.fill(Path::round(14, 1, 152, 38, 6), darker(face, 0.3));
    c.fill(Path::round(16, 3, 148, 34, 5), face);
    c.fill(Path::round(20, 5, 140, 12, 5), lighter(face, 0.25));
}

Canvas portrait(const Person& person, Color back) {
    return drawn(144, 144, [&](Canvas& c) {
        c.fill(Path::round(0, 0, 144, 144, 27), RIM);
        const Path inner = Path::round(6, 6, 132, 132, 22);
        c.fill(inner, Paint::down(lighter(back, 0.35), back, 0, 144));
        // The clip cuts whatever the bust draws past the inner frame, so the rim of 6 stays free.
        // npc_event.png scales this picture by 60 / 144 and relies on its size.
        c.clipped(inner, [&] { bust(c, person, 72, 144, 78); });
    });
}

Canvas nobody() {
    return drawn(96, 96, [&](Canvas& c) {
        c.fill(Path::round(0, 0, 96, 96, 18), RIM);
        const Path inner = Path::round(4, 4, 88, 88, 15);
        c.fill(inner, rgb(0xbfe3b0));
        // Head and hat overlap, so the order counts: the head spans y from 26 to 66, and brim,
        // crown and band are laid over its upper part. The shoulders are centred below the frame
        // and cut off by the clip.
        c.clipped(inner, [&] {
            c.fill(Path::ellipse(48, 98, 36, 28), rgb(0x6d9f58));
            c.fill(Path::circle(48, 46, 20), rgb(0x6d9f58));
            c.fill(Path::ellipse(48, 34, 33, 8), rgb(0xe0b04a));
            c.fill(Path::round(30, 14, 36, 22, 14), rgb(0xf0c661));
            c.fill(Path::rect(30, 28, 36, 5), rgb(0xc9503b));
        });
    });
}

Canvas logo(const std::string& upper, const std::string& lower) {
    return drawn(520, 260, [&](Canvas& c) {
        c.emoji("🌻", 66, 116, 116, -12);
        c.emoji("🌽", 454, 118, 112, 12);
        // The outlines lie on each other from wide to narrow: of 25, 13 and 4, what stays visible
        // outside the letters is 6 of brown, 4.5 of cream and 2 of dark red. The fill then covers
        // the inner halves. `y` is the baseline, and the gradient spans the 0.75 of `size` above
        // it, from 35 to 104 for the upper word.
        const auto word = [&](const std::string& text, double y, double size, Color top, Color bottom) {
            const Path path = Path::text(text, 260, y, size);
            c.in(Matrix::move(0, 5), [&] { c.stroke(path, rgb(0x3a1d06, 0.45), 26); });
            c.stroke(path, BROWN, 25), c.stroke(path, RIM, 13), c.stroke(path, rgb(0xa33c12), 4);
            c.fill(path, Paint::down(top, bottom, y - size * 0.75, y));
        };
        word(upper, 104, 92, rgb(0xd9f58c), rgb(0x69bb2b));
        word(lower, 208, 100, rgb(0xffe36a), rgb(0xff9a1f));
    });
}

// A flag of 72 x 48, half as large again, in a frame that tells that it can be pressed.
Canvas flag(const std::function<void(Canvas&)>& cloth) {
    return drawn(114, 80, [&](Canvas& c) {
        c.fill(Path::round(0, 2, 114, 78, 15), rgb(0x3a1d06, 0.3));
        c.fill(Path::round(0, 0, 114, 76, 15), BROWN);
        c.fill(Path::round(2, 2, 110, 72, 13), RIM);
        // The scaled cloth is 108 x 72 and reaches from (3, 2) to (111, 74), past the window on
        // every side, so no gap can show at the edge. A cloth only has to fill its own 72 x 48, of
        // which the outermost 2 or 3 units are hidden.
        c.clipped(Path::round(6, 6, 102, 64, 9), [&] { c.in(Matrix::move(3, 2) * Matrix::scale(1.5), [&] { cloth(c); }); });
    });
}

void unionFlag(Canvas& c) {
    c.fill(Path::rect(0, 0, 72, 48), rgb(0x2a4a96));
    // Each colour is drawn along both diagonals before the next one, or the white of the second
    // would cut through the red of the first. The same holds for the upright cross, which comes
    // last because it lies on top.
    for (const auto& [w, color] : {std::pair{10.0, WHITE}, std::pair{4.0, rgb(0xcf2a35)}})
        c.stroke(Path::lines({{0, 0}, {72, 48}}).add(Path::lines({{72, 0}, {0, 48}})), color, w);
    for (const auto& [w, color] : {std::pair{16.0, WHITE}, std::pair{9.0, rgb(0xcf2a35)}})
        c.fill(Path::rect(36 - w / 2, 0, w, 48), color), c.fill(Path::rect(0, 24 - w / 2, 72, w), color);
}

// Inside the flag's frame the seams at 24 and 48 land at 39 and 75, evenly around its middle at
// 57.
void tricolour(Canvas& c) {
    c.fill(Path::rect(0, 0, 24, 48), rgb(0x2f55a8)), c.fill(Path::rect(24, 0, 24, 48), WHITE),
        c.fill(Path::rect(48, 0, 24, 48), rgb(0xe0394a));
}

Canvas newsCell(Color face, Color edge, Icon sign = nullptr) {
    // As wide as a row, with the margin of its panel at both sides
    Canvas c(765, 150);
    // The frame leaves 34 free on the left and, as 34 + 697 = 731, as much on the right; above and
    // below it is 4.
    c.draw(framed(697, 142, face, edge, 22), Matrix::move(34, 4));
    // Without a sign the cell stays empty. With one, the shadow has to come first so that the sign
    // stands on it.
    if (!sign) return c;
    c.soft(104, 118, 48, 11, rgb(0x3a1d06, 0.2), 0.3);
    icon(c, sign, 104, 76, 92);
    return c;
}

Canvas wheelFrame() {
    // Discs from large to small, so the rings that remain are 3 and 6 wide.
    return drawn(92, 92, [&](Canvas& c) {
        c.fill(Path::circle(46, 46, 45), rgb(0xc98a10)), c.fill(Path::circle(46, 46, 42), GOLD), c.fill(Path::circle(46, 46, 36), CREAM);
    });
}

// Turns clockwise while the game is busy: the strongest dot leads.
Canvas busyMark() {
    return drawn(64, 64, [](Canvas& c) {
        constexpr int DOTS = 8;
        for (int i = 0; i < DOTS; ++i)
            c.in(Matrix::move(32, 32) * Matrix::turn(360.0 * i / DOTS), [&] {
                // The strength grows clockwise from 1/8 at the top, with a radius of about 3.8 and
                // an opacity of about 0.26, to 1 at 315 degrees, with a radius of 6 and full
                // opacity. The dots reach 28 from the middle at most, so turning the picture does
                // not cut them off.
                const double strength = (i + 1.0) / DOTS;
                c.fill(Path::circle(0, -22, 3.5 + 2.5 * strength), rgb(0x5a3414, 0.15 + 0.85 * strength));
            });
    });
}

Canvas inputField() {
    return drawn(120, 66, [&](Canvas& c) {
        c.fill(Path::round(0, 0, 120, 66, 18), rgb(0xb98a4a));
        c.fill(Path::round(3, 3, 114, 60, 15), rgb(0xe8d5ac));
        // Starts 4 lower than the layer beneath but ends at the same height, which leaves a shaded
        // strip at the top and makes the field look sunken.
        c.fill(Path::round(3, 7, 114, 56, 14), rgb(0xfffcf2));
    });
}

Canvas shopCell(bool special) {
    Canvas c = framed(172, 212, special ? rgb(0xe2f0b4) : CARD, special ? rgb(0x9cbb52) : CARD_EDGE, 22);
    // The shadow is in the same place as the one in shopBox, so goods can sit at one position in
    // either cell.
    if (special) c.soft(86, 122, 52, 11, rgb(0x8a5a20, 0.22), 0.3);
    return c;
}

// A wooden box for what is on sale: dark, for its texts are white.
Canvas shopBox() {
    Canvas c(172, 212);
    c.fill(Path::round(0, 0, 172, 212, 22), rgb(0x5f3512));
    const Path inside = Path::round(4, 4, 164, 202, 18);
    c.fill(inside, rgb(0x8a572a));
    // The joints cut the inside, from 4 to 206, into four boards of 52 each. A dark line with a
    // light one below makes a joint, and the clip keeps both off the rounded edge.
    c.clipped(inside, [&] {
        for (const double y : {56.0, 108.0, 160.0})
            c.fill(Path::rect(0, y, 172, 2), rgb(0x6d4019, 0.7)), c.fill(Path::rect(0, y + 2, 172, 2), rgb(0x9d6835, 0.6));
    });
    c.soft(86, 122, 52, 11, rgb(0x2b1503, 0.4), 0.3);
    return c;
}

// The farm's newspaper: a sheet with its head and a line around each of its columns, on top of older ones.
Canvas newspaperPage() {
    const Color ink = rgb(0x5a3414);
    return drawn(900, 640, [&](Canvas& c) {
        // The points between the corners lie a little further out than the corners, so the sheet
        // does not look cut with a ruler.
        const Path sheet = Path::polygon({{12, 10}, {450, 7}, {888, 10}, {890, 320}, {887, 628}, {450, 631}, {13, 628}, {10, 320}});
        c.in(Matrix::move(6, 6), [&] { c.fill(sheet, rgb(0x3a2208, 0.35)); });
        // The older sheets turn about the middle of the page: moved to the origin, turned, moved
        // back. There is little room for more: at 1.1 degrees a lower corner goes from 628 to
        // about 636, and the canvas ends at 640.
        for (const double turn : {1.1, -0.7})
            c.in(Matrix::move(450, 320) * Matrix::turn(turn) * Matrix::move(-450, -320),
                [&] { c.outlined(sheet, rgb(0xe6d5b0), rgb(0xb99a68), 2); });
        c.outlined(sheet, Paint::down(rgb(0xfffaec), rgb(0xf6e9cb), 10, 630), rgb(0xb99a68), 2);
        c.clipped(sheet, [&] {
            // The shade grows down to 344 and the light starts there at its strongest, so the one
            // hard edge is the crease. The outer ends fade to nothing and leave no seam.
            c.fill(Path::rect(0, 318, 900, 26), Paint::down(rgb(0x8a5a20, 0.0), rgb(0x8a5a20, 0.07), 318, 344));       // the fold
            c.fill(Path::rect(0, 344, 900, 26), Paint::down(rgb(0xffffff, 0.5), rgb(0xffffff, 0), 344, 370));
        });
        c.fill(Path::rect(44, 88, 812, 4), ink), c.fill(Path::rect(44, 95, 812, 1.4), ink);
        c.fill(Path::rect(44, 28, 812, 1.4), ink);
        c.fill(Path::rect(44, 589, 812, 1.4), ink);
        for (const double side : {-1.0, 1.0})             // ears of wheat beside the name
            c.in(Matrix::move(450 + side * 134, 62) * Matrix::turn(side * 90) * Matrix::scale(1.15), [&] {
                // The ear is drawn upright and then turned by 90 degrees to its own side, so that
                // its tip points away from the name.
                c.stroke(Path::lines({{0, 16}, {0, -14}}), ink, 1.6);
                for (const double y : {-9.0, -2.0, 5.0})
                    for (const int way : {-1, 1})
                        c.in(Matrix::move(way * 4.4, y) * Matrix::turn(way * 32), [&] { c.fill(Path::ellipse(0, 0, 2.3, 4.8), ink); });
                c.fill(Path::ellipse(0, -17, 2.3, 4.8), ink);
            });
    });
}

// One advertisement in it: a printed frame, the head of which names the seller or, in colour, the offer of the day.
Canvas newspaperAd(bool offer) {
    const Color ink = offer ? rgb(0xb03a1c) : rgb(0x8a6a44);
    return drawn(392, 250, [&](Canvas& c) {
        c.outlined(Path::round(3, 3, 386, 244, 6), offer ? rgb(0xfff0c4) : rgb(0xfffdf4), ink, 3);
        c.stroke(Path::round(9, 9, 374, 232, 3), ink, 1.2);
        // The offer's head fills y from 9 to 67 and takes the place of the thin rule at 72 that
        // parts the head of a plain advertisement.
        if (offer) c.fill(Path::rect(9, 9, 374, 58), Paint::down(rgb(0xee6a45), RED, 9, 40));
        else c.fill(Path::rect(20, 72, 352, 1.4), ink);
        for (int row = 0; row < 11; ++row)                // a printed grey behind what is sold
            for (int column = 0; column < 14; ++column) {
                // Odd rows are shifted by half a step of 11. `far` is the distance from (108, 158)
                // measured in an ellipse: 0 at its middle, 1 on its border. The dot at (34, 90)
                // gets about 1.27 and is left out.
                const double x = 34 + column * 11 + row % 2 * 5.5, y = 90 + row * 13, far = std::hypot((x - 108) / 84, (y - 158) / 74);
                // The dots shrink toward the border, from a radius of 3.6 in the middle to about
                // 0.7, so the patch fades out without a hard outline.
                if (far < 1) c.fill(Path::circle(x, y, 3.6 * (1 - far * far * 0.8)), offer ? rgb(0xf0b44c, 0.5) : rgb(0xcbb48c, 0.42));
            }
    });
}

}

// Registers each picture under the file name by which it is asked for, so a name must not be
// changed here alone. `add` takes a function that returns a finished canvas; `addFine` takes a
// size and a function that draws on a canvas given to it.
void addSigns(Pictures& to) {
    // The names stand here without their ending, which is appended when they are registered.
    struct Money { const char* coin; const char* gem; int size; };
    for (const auto& [coinName, gemName, size] : {Money{"coin_icon", "gem_icon", 52}, Money{"coin_icon_small", "gem_icon_small", 28},
             Money{"coin_icon_medium", "gem_icon_medium", 40}, Money{"coin_info_icon", "gem_info_icon", 80},
             Money{"large_coin_icon", "large_gem_icon", 96}, Money{"2_2_1", "2_1_1", 96}}) { // offers show some goods under their plain key
        // `size` is copied into the lambda, because the list it comes from ends with the loop.
        to.addFine(std::string(coinName) + ".png", size, size, [size](Canvas& c) { coin(c, size / 2.0, size / 2.0, size * 0.46); });
        to.addFine(std::string(gemName) + ".png", size, size, [size](Canvas& c) { gem(c, size / 2.0, size * 0.48, size * 0.46); });
    }
    to.add("event_banner.png", eventBanner);
    to.add("event_picture.png", eventPicture);
    to.add("event_summary.png", eventSummary);
    to.add("wheel_disc.png", wheelDisc);
    // Mind the names: this one is the rim with the lamps, while the function wheelFrame makes
    // SO_LB-Frame.png.
    to.add("wheel_frame.png", wheelRim);
    to.add("wheel_pointer.png", wheelPointer);
    to.add("wheel_hub.png", [] {
        return drawn(
            184, 184, [](Canvas& c) { c.fill(Path::circle(92, 92, 90), rgb(0x7a4316)), c.fill(Path::circle(92, 92, 84), rgb(0xfff3d6)); });
    });
    to.add("wheel_button.png", [] { return wheelButton(false); });
    to.add("wheel_button_down.png", [] { return wheelButton(true); });
    to.addFine("xpStar.png", 52, 52, [](Canvas& c) { starSign(c, 52); });
    struct Sign { const char* name; Icon draw; int size; };
    for (const auto& [name, draw, size] : {Sign{"gift_tag_icon", tag, 80}, Sign{"train_icon", locomotive, 56},
             Sign{"truck_event", lorry, 60}, Sign{"like", thumb, 72}, Sign{"fan_page_btn", thumb, 96}, Sign{"trophy_display", trophy, 96}})
        to.addFine(std::string(name) + ".png", size, size, alone(draw, size));
    to.addFine("crop_event.png", 60, 60, [](Canvas& c) { c.emoji("🌾", 30, 30, 55); });
    to.addFine("animal_icon_n.png", 72, 72, [](Canvas& c) { drawAnimal(c, 1, 34, 64, 54, Mood::Idle, 0); });
    // The portrait is always 144 wide, so it is scaled down to fill the 60 of this picture.
    to.addFine("npc_event.png", 60, 60, [](Canvas& c) { c.draw(portrait(visitorNumber(1), rgb(0x9fd6f2)), Matrix::scale(60 / 144.0)); });
    for (const bool boost : {false, true})
        for (int part = 0; part < 3; ++part) {
            const char* names[] = {"growBarStart", "growBarMid", "growBarEnd"};
            // Gives names such as growBarStart.png and growBarStart_boost.png. One side has to be
            // a std::string, as two plain character pointers cannot be added.
            to.add(names[part] + std::string(boost ? "_boost.png" : ".png"), [=] { return barPiece(part, boost); });
        }
    to.add("statBarBG.png", [] {
        return drawn(
            30, 16, [](Canvas& c) { c.fill(Path::round(0, 0, 30, 16, 8), RIM), c.fill(Path::round(1.3, 1.3, 27.4, 13.4, 6.7), BROWN); });
    });
    to.add("dragArrow.png", dragArrow);
    for (const bool on : {false, true})
        to.add(on ? "ui_dot_on.png" : "ui_dot.png", [on] {
            return drawn(20, 20, [on](Canvas& c) {
                c.fill(Path::circle(10, 10, 9), on ? rgb(0xc47a10) : CARD_EDGE), c.fill(Path::circle(10, 10, 7), on ? rgb(0xffb52e) : CARD);
            });
        });
    addRound(to, "inventory_n.png", rgb(0xffc758), rgb(0xc47a10), basket);
    addRound(to, "trash_n.png", rgb(0xf2836f), rgb(0x9c2417), dustbin);
    addRound(to, "rotation_button_simple.png", BLUE, rgb(0x3f93c0), turning);
    // The sign of the rotation button at 64 instead of 112; this and the next two differ in their
    // colours alone.
    addRound(to, "arrow1.png", BLUE, rgb(0x3f93c0), turning, 64);
    addRound(to, "arrow1selected.png", rgb(0x4db5ea), rgb(0x2579ad), turning, 64);
    addRound(to, "More_1.png", rgb(0xbcb3a4), rgb(0x8a8172), turning, 64);
    to.add("whistle.png", [] {
        return drawn(96, 96, [](Canvas& c) {
            // Body and mouthpiece form one path. Filling it after the line hides the parts of the
            // outline that run inside, so no seam shows between them.
            const Path body = Path::circle(40, 56, 26).add(Path::polygon({{40, 30}, {90, 26}, {90, 46}, {60, 50}}));
            c.stroke(body, BROWN, 8), c.fill(body, rgb(0xe5523c));
            c.fill(Path::circle(34, 48, 12), rgb(0xf59280)), c.fill(Path::circle(40, 58, 9), rgb(0x7d1409));
            c.fill(Path::rect(56, 28, 9, 12), rgb(0x7d1409));
            for (const double turn : {-60.0, -30.0, 0.0})
                c.in(Matrix::move(42, 30) * Matrix::turn(turn), [&] { c.stroke(Path::lines({{0, -14}, {0, -24}}), BROWN, 5); });
        });
    });
    to.add("ui_busy.png", busyMark);
    to.add("Loading_Arrow.png", [] { return loadingArrow(false); });
    to.add("Loading_Arrow_F.png", [] { return loadingArrow(true); });

    to.add("game_name.png", [] { return logo("Plum", "Hollow"); });
    to.add("Login-11.png", inputField);
    to.add("guestEmail.png", inputField);
    to.add("userDefaultDP.png", nobody);
    // Bots, and neighbours under the numbers of their accounts: Joe, Rose and Mia.
    struct Known { const char* name; const Person& person; unsigned back; };
    // The colour is copied into the lambda, but the person is held by reference and has to live
    // until the picture is drawn. Each emoji must be one that personCalled knows, as its result is
    // dereferenced at once.
    for (const auto& [name, person, back] :
        {Known{"bot50", *personCalled("👩"), 0x9ad3f0}, Known{"bot55", *personCalled("👴"), 0xf6c87a},
            Known{"bot60", *personCalled("👵"), 0xe5b0dc}, Known{"bot65", *personCalled("👨"), 0xa9d977},
            Known{"friend_901", *personCalled("👦"), 0xc9b6ef}, Known{"friend_902", rose(), 0xf9c3cf}, Known{"friend_903", mia(), 0xa8dfc4}})
        to.add(std::string(name) + ".png", [&person = person, back = back] { return portrait(person, rgb(back)); });
    to.add("generic.png", [] {
        Canvas c(240, 240);
        burst(c, 240, rgb(0xe5432f), rgb(0x8f1d12));
        c.in(Matrix::move(120, 120) * Matrix::turn(-10), [&] { c.text("%", 0, 38, 108, rgb(0xffe36a), rgb(0x7d1409), 5); });
        return c;
    });
    to.add("AddCell.png", [] {
        return drawn(96, 96, [](Canvas& c) {
            const Path mark = Path::lines({{48, 20}, {48, 76}}).add(Path::lines({{20, 48}, {76, 48}}));
            // Each width is drawn for both bars at once, so neither bar's border crosses the
            // other. An edge of 3 and a rim of 4 remain around the green.
            c.stroke(mark, GREEN_EDGE, 30), c.stroke(mark, RIM, 24), c.stroke(mark, GREEN, 16);
        });
    });
    to.addFine("addFriend.png", 96, 96, [](Canvas& c) {
        icon(c, friends, 44, 44, 88);
        const Path mark = Path::lines({{76, 62}, {76, 86}}).add(Path::lines({{64, 74}, {88, 74}}));
        c.stroke(mark, GREEN_EDGE, 14), c.stroke(mark, WHITE, 8);
    });
    // Mind the names here too: shopCell.png comes from shopBox, while the function shopCell makes
    // the empty and the special cell.
    to.add("shopCell.png", shopBox);
    to.add("shopCellEmpty.png", [] { return shopCell(false); });
    to.add("specialCellBg.png", [] { return shopCell(true); });
    to.add("newspaper_page.png", newspaperPage);
    to.add("newspaper_ad.png", [] { return newspaperAd(false); });
    to.add("newspaper_offer.png", [] { return newspaperAd(true); });
    to.add("plain-cell.png", [] { return newsCell(CARD, CARD_EDGE); });
    to.add("anniversaryCell.png", [] { return newsCell(rgb(0xf9d3e3), rgb(0xd58fb0), newspaper); });    // all news without one of their own
    to.add("giftCell.png", [] { return newsCell(rgb(0xffe596), rgb(0xdba935), present); });
    to.add("winterCell.png", [] { return newsCell(rgb(0xdff1fb), rgb(0x8bb8dc), [](Canvas& c) { c.standing("⛄", 0, 48, 96); }); });
    to.add("facebookCell.png", [] { return newsCell(rgb(0xcfe6f8), rgb(0x8bb8dc)); });
    to.add("frame_4.png", [] { return framed(120, 120, CARD, CARD_EDGE); });
    to.add("SO_LB-Frame.png", wheelFrame);
    to.add("inapp_cell_bg.png", [] { return framed(250, 196, rgb(0xdcf1fb), rgb(0x8fc6e2), 24); });
    to.add("inapp_cell_bg_coin.png", [] { return framed(250, 196, rgb(0xffe596), rgb(0xdba935), 24); });
    // The large gem comes last, as it stands in front and overlaps the two beside it.
    to.addFine("gem_pile.png", 120, 96, [](Canvas& c) { gem(c, 30, 58, 29), gem(c, 90, 58, 29), gem(c, 60, 42, 36); });
    to.addFine("saleRateBg.png", 88, 88, [](Canvas& c) { burst(c, 88, rgb(0xe5432f), rgb(0x8f1d12)); });
    to.addFine("bonusRateBg.png", 88, 88, [](Canvas& c) { burst(c, 88, GOLD, rgb(0xc98a10)); });
    to.addFine("offerBg.png", 180, 48, [](Canvas& c) { offerRibbon(c, rgb(0xe5523c)); });
    to.addFine("offerBg_bonus.png", 180, 48, [](Canvas& c) { offerRibbon(c, rgb(0xffc431)); });
    // The rectangle reaches one pixel past each side, so that the border pixels are fully black as
    // well.
    to.add("bg-black-1.png", [] { return drawn(32, 32, [](Canvas& c) { c.fill(Path::rect(-1, -1, 34, 34), rgb(0)); }); });
    to.addFine("nativeAdStar.png", 32, 32, [](Canvas& c) { starSign(c, 32); });
    to.addFine("nativeAdStarDim.png", 32, 32, [](Canvas& c) {
        starSign(c, 32);
        // Has to follow the star, since it recolours what is already drawn.
        c.tint(rgb(0xb9b0a2), 0.85);
    });
    to.add("eventEnd.png", [] {
        Canvas c = eventSummary();                    // in its place
        c.emoji("🎉", 150, 21, 28), c.emoji("🏆", 180, 21, 28), c.emoji("🎉", 210, 21, 28);
        return c;
    });
    to.add("userMessageImageSample.png", [] {
        Canvas c = framed(240, 170, rgb(0xbfe3f7), rgb(0x7fb3d0));
        // The clip lies 2 inside the face of the frame and cuts the hills, which are far wider
        // than the picture.
        c.clipped(Path::round(5, 5, 230, 158, 16), [&] {
            c.fill(Path::ellipse(60, 170, 130, 60), rgb(0x7fbf3f)), c.fill(Path::ellipse(200, 176, 130, 70), GRASS);
            c.emoji("☀", 196, 38, 44), c.standing("🚜", 110, 142, 84);
        });
        return c;
    });
    to.add("PL_cmn_transparent_FullScreen.png", [] { return Canvas(960, 640); });
    to.add("flag_en.png", [] { return flag(unionFlag); });
    to.add("flag_fr.png", [] { return flag(tricolour); });
}

}
