// Panels, buttons, bars and signs of every screen, and the pictures that popups and the HUD name themselves.
#include "Icons.h"
#include "Shapes.h"
#include <algorithm>

namespace art {
using namespace look;

namespace {

// The name is part of the picture's file name and, for the round buttons, what switchButton
// searches for. Renaming a shade renames pictures.
struct Shade { const char* name; Color face, edge; };
const std::array<Shade, 5> BUTTONS{{{"green", GREEN, GREEN_EDGE}, {"orange", ORANGE, rgb(0xc47a10)}, {"blue", rgb(0x4db5ea), rgb(0x2579ad)},
                                    {"red", rgb(0xe5523c), rgb(0x9c2417)}, {"grey", rgb(0xbcb3a4), rgb(0x8a8172)}}};
// switchButton needs "sand" here for whatever is switched off, besides the shades that its callers
// name.
const std::array<Shade, 5> ROUNDS{{{"green", rgb(0x86d04c), rgb(0x3f8d16)}, {"orange", ORANGE, rgb(0xc47a10)},
    {"blue", BLUE, rgb(0x3f93c0)}, {"sand", SAND, rgb(0xab8a52)}, {"red", CLOSE, rgb(0x8f1d12)}}};

// A rounded plate with a lighter band at its top: the face of buttons, ribbons and bars.
void plate(Canvas& c, double x, double y, double w, double h, double radius, Color face, Color edge, double line, double band = 0.42) {
    // The edge is a full plate with the face laid on it, smaller by `line` on each side. The inner
    // radius shrinks by the same amount, which keeps the edge equally wide around the corners;
    // `radius` must therefore be larger than `line`.
    c.fill(Path::round(x, y, w, h, radius), edge);
    const double inner = radius - line;
    const Path body = Path::round(x + line, y + line, w - 2 * line, h - 2 * line, inner);
    c.fill(body, face);
    c.clipped(body, [&] {
        // The gap around the light band is at most 4 and shrinks on plates lower than 48. The
        // band's radius never falls below 2, however thin the plate.
        const double gap = std::min(4.0, h / 12);
        c.fill(
            Path::round(x + line + gap, y + line + gap, w - 2 * (line + gap), h * band, std::max(2.0, inner - gap)), lighter(face, 0.24));
    });
}

// The panel itself is 232 high; the 8 pixels below it are for the shadow. From outside to inside
// come the wooden frame, a dark groove, the edge of the paper and the paper.
Canvas panel() {
    Canvas c(240, 240);
    c.fill(Path::round(1, 8, 238, 231, 36), rgb(0x3a1d06, 0.35));
    c.fill(Path::round(0, 0, 240, 232, 36), WOOD_EDGE);
    const Path wood = Path::round(4, 4, 232, 223, 32);
    c.fill(wood, WOOD);
    c.clipped(wood, [&] {
        c.fill(Path::rect(0, 4, 240, 3), rgb(0xc98545, 0.9));
        // The grain lies between y = 14 and 38, in the broad upper part of the frame. Further down
        // the paper, which begins at 41, would cover it.
        for (const double y : {14.0, 25.0, 36.0}) c.fill(Path::rect(0, y, 240, 1.6), rgb(0x8b5021, 0.45));
    });
    // Each of these three plates lies 3 or 4 pixels inside the one before, and its radius is
    // smaller by just that: 27, 24, 20. That keeps the corners parallel.
    c.fill(Path::round(13, 41, 214, 177, 27), rgb(0x7a4316, 0.55));
    c.fill(Path::round(16, 44, 208, 172, 24), CREAM_EDGE);
    c.fill(Path::round(20, 48, 200, 164, 20), CREAM);
    return c;
}

Canvas inset() {
    Canvas c(120, 120);
    c.fill(Path::round(0, 0, 120, 120, 24), CREAM_EDGE);
    c.fill(Path::round(3, 3, 114, 114, 21), rgb(0xfff9ea));
    return c;
}

Canvas ribbon() {
    Canvas c(240, 75);
    c.fill(Path::round(3, 8, 234, 66, 22), rgb(0x3a1d06, 0.3));
    // Four pixels lower than the picture, so that the shadow shows beneath it.
    plate(c, 0, 0, 240, 71, 22, RED, rgb(0xad3013), 4, 0.36);
    return c;
}

// Both states have the same size, so one can take the place of the other without moving what lies
// on the card. The chosen one has a wider edge in two greens instead of the light band.
Canvas card(bool chosen) {
    Canvas c(120, 120);
    if (chosen) {
        c.fill(Path::round(0, 0, 120, 120, 24), rgb(0x4f9f1d));
        c.fill(Path::round(4, 4, 112, 112, 20), rgb(0xdff0ae));
        c.fill(Path::round(8, 8, 104, 104, 16), rgb(0xf4f9d2));
    } else {
        c.fill(Path::round(0, 0, 120, 120, 20), CARD_EDGE);
        c.fill(Path::round(3, 3, 114, 114, 17), CARD);
        c.fill(Path::round(6, 6, 108, 34, 14), rgb(0xffedc6, 0.55));
    }
    return c;
}

Canvas row(Color face = CARD, Color edge = CARD_EDGE) {
    Canvas c(150, 90);
    c.fill(Path::round(0, 0, 150, 90, 20), edge);
    // The face leaves 3 pixels of the edge above and 5 below, and that thicker lower edge makes
    // the row look raised.
    c.fill(Path::round(3, 3, 144, 82, 17), face);
    return c;
}

// Light around a button that waits for a tap.
Canvas glow() {
    Canvas c(150, 96);
    // Fourteen plates, each one pixel smaller all round and a little less transparent, from 0.09
    // to 0.22. They add up inwards: the outermost pixel has 0.09, while the middle, under all of
    // them, comes to about 0.91.
    for (int i = 0; i < 14; ++i) c.fill(Path::round(i, i, 150 - 2 * i, 96 - 2 * i, 32 - i), rgb(0xffe23d, 0.09 + 0.01 * i));
    return c;
}

Canvas line(int w, int h, Color face) {
    Canvas c(w, h);
    // Half the height as radius makes the ends round. It is divided by 2.0, since h is an int and
    // an odd height would lose its half.
    c.fill(Path::round(0, 0, w, h, h / 2.0), face);
    return c;
}

// Without the rim, `line` is 0 and the brown plate fills the whole size; the light band is left
// out too.
void plateOfHud(Canvas& c, int w, int h, double radius, bool rim = true) {
    if (rim) c.fill(Path::round(0, 0, w, h, radius), RIM);
    const double line = rim ? 3 : 0;
    c.fill(Path::round(line, line, w - 2 * line, h - 2 * line, radius - line), BROWN);
    if (rim) c.fill(Path::round(line + 4, line + 3, w - 2 * line - 8, h * 0.3, radius / 2), rgb(0x7a4c22, 0.6));
}

void pill(Canvas& c, int w, int h, bool rim) { plateOfHud(c, w, h, h / 2.0, rim); }

Canvas button(const Shade& shade, bool down) {
    Canvas c(150, 66);
    // Pressing moves the plate down by 4, but the base still ends at 66. Of the dark base 6 pixels
    // show below the plate at rest, and 2 when it is down, so the button sinks without its foot
    // moving.
    const double sink = down ? 4 : 0;
    const Color face = down ? darker(shade.face, 0.1) : shade.face;
    c.fill(Path::round(0, sink, 150, 66 - sink, 22), darker(shade.edge, 0.12));
    plate(c, 0, sink, 150, 60, 22, face, shade.edge, 3);
    return c;
}

void roundButton(Canvas& c, const Shade& shade, bool down) {
    c.soft(42, 46, 38, 37, rgb(0x2b1503, 0.4), 0.15);
    // Pressed, the face is 2.5 lower and its radius 2.5 smaller. Its lowest point stays where it
    // was: 40 + 39.5 and 42.5 + 37 are both 79.5.
    buttonFace(c, 42, down ? 42.5 : 40, down ? 37 : 39.5, down ? darker(shade.face, 0.1) : shade.face, shade.edge);
}

// A switch of the settings; struck through when off.
std::function<void(Canvas&)> switchButton(const char* shade, Icon sign, bool off, const std::string& number = "") {
    // The painter runs later and keeps `shade` as a bare pointer, so callers must pass text that
    // lives on, such as a literal. The number is copied.
    return [=](Canvas& c) {
        // When off, the face is sand and `shade` does not matter. Otherwise the shade must be one
        // of ROUNDS, because the result is used without a further look.
        const auto found =
            std::find_if(ROUNDS.begin(), ROUNDS.end(), [&](const Shade& one) { return std::string(one.name) == (off ? "sand" : shade); });
        roundButton(c, *found, false);
        // With a number the sign is a little smaller and moves up and to the left, to make room
        // for the disc at the lower right.
        if (number.empty()) icon(c, sign, 42, 40, 48);
        else icon(c, sign, 39, 38, 46);
        if (!number.empty()) {
            c.fill(Path::circle(64, 62, 16), RIM);
            c.fill(Path::circle(64, 62, 13.5), BROWN);
            c.text(number, 64, 70, 23, WHITE);
        }
        if (!off) return;
        // The tint goes over what is painted so far and dulls the sign. The bar comes after it and
        // so keeps its full colours.
        c.tint(found->face, 0.45);
        // Runs through (42, 40), the middle of the button. The strokes of 11 and 6 leave a light
        // rim of 2.5 on each side.
        const Path bar = Path::lines({{22, 60}, {62, 20}});
        c.stroke(bar, RIM, 11);
        c.stroke(bar, RED, 6);
    };
}

Canvas tab(bool on) {
    Canvas c(120, 60);
    // Open at the lower edge, so that the chosen tab runs into the panel below it.
    const Color face = on ? CREAM : rgb(0xd9a765), edge = on ? CREAM_EDGE : rgb(0x96602c);
    // A tab that is not chosen starts 5 lower, and so the chosen one seems to stand taller.
    const double top = on ? 0 : 5;
    c.clipped(Path::rect(0, 0, 120, 60), [&] {
        // Both plates are 90 high in a picture of 60: their lower round corners fall outside, and
        // the sides run straight down to the edge.
        c.fill(Path::round(0, top, 120, 90, 20), edge);
        c.fill(Path::round(3, top + 3, 114, 90, 17), face);
        if (!on) c.fill(Path::round(8, top + 7, 104, 14, 8), rgb(0xeac28a, 0.7));
    });
    return c;
}

Canvas trough() {
    Canvas c(90, 36);
    c.fill(Path::round(0, 0, 90, 36, 18), BROWN);
    // The lighter floor leaves 3 pixels dark above and 1 below, like a shadow cast by the upper
    // edge; this makes the trough look hollow.
    c.fill(Path::round(2, 3, 86, 32, 16), rgb(0x704822));
    return c;
}

Canvas barFill(Color face) {
    Canvas c(90, 30);
    c.fill(Path::round(0, 0, 90, 30, 15), face);
    c.fill(Path::round(4, 3, 82, 11, 5.5), lighter(face, 0.38));
    return c;
}

Canvas bubble() {
    Canvas c(120, 90);
    // The bubble is 86 high in a picture of 90, which leaves the shadow a strip below it.
    c.fill(Path::round(1, 5, 118, 85, 24), rgb(0x3a1d06, 0.25));
    speechBubble(c, 0, 0, 120, 86, 24, 3);
    return c;
}

// Rings from outside to inside, each a full disc over the last. For 48 the radii are 23, 21.5 and
// 18.
void disc(Canvas& c, double size, Color face, Color edge) {
    const double m = size / 2;
    c.fill(Path::circle(m, m, m - 1), edge);
    c.fill(Path::circle(m, m, m - 2.5), RIM);
    c.fill(Path::circle(m, m, m - 6), face);
    // The gleam is wider than the face and reaches above it; the clip, one pixel inside the face,
    // gives it its round upper edge.
    c.clipped(Path::circle(m, m, m - 7), [&] { c.fill(Path::ellipse(m, m * 0.45, m * 0.8, m * 0.42), lighter(face, 0.25)); });
}

// Both lines in one path, so that a caller can stroke the cross as a whole and lay a wider one
// beneath it.
Path cross(double cx, double cy, double r) {
    return Path::lines({{cx - r, cy - r}, {cx + r, cy + r}}).add(Path::lines({{cx + r, cy - r}, {cx - r, cy + r}}));
}

void closing(Canvas& c, bool down) {
    constexpr double m = 36;
    // The rest of the button is measured from r, so it shrinks as a whole around the same middle:
    // r is 34.56 at rest and 31.68 when pressed.
    const double r = down ? m * 0.88 : m * 0.96;
    c.fill(Path::circle(m, m, r), rgb(0x7d1409));
    c.fill(Path::circle(m, m, r - 1.5), RIM);
    const Color face = down ? darker(CLOSE, 0.15) : CLOSE;
    c.fill(Path::circle(m, m, r - m * 0.14), face);
    c.clipped(Path::circle(m, m, r - m * 0.19), [&] { c.fill(Path::ellipse(m, m * 0.5, r * 0.8, r * 0.45), lighter(face, 0.2)); });
    c.stroke(cross(m, m + 1, r * 0.29), rgb(0x7d1409, 0.5), r * 0.24);
    c.stroke(cross(m, m, r * 0.29), WHITE, r * 0.21);
}

void bin(Canvas& c) {
    const Path can = Path::polygon({{12, 17}, {36, 17}, {33, 43}, {15, 43}}), lid = Path::round(9, 9, 30, 6, 3),
               grip = Path::round(19, 4, 10, 7, 3);
    // The outlines of the parts all come before the fills, so no dark line is left where two parts
    // meet. The lid is filled last and lies over can and grip.
    for (const Path& part : {can, grip, lid}) c.stroke(part, BROWN, 5);
    for (const Path& part : {grip, can, lid}) c.fill(part, WHITE);
    // The grooves lean inwards like the can: the one at x = 19 ends at 20, the one at 29 ends at
    // 28.
    for (const double x : {19.0, 24.0, 29.0}) c.stroke(Path::lines({{x, 22}, {24 + (x - 24) * 0.8, 38}}), rgb(0xc9a27a), 2.4);
}

// A friend less.
void unfriend(Canvas& c) {
    const Path head = Path::circle(19, 15, 7.5), minus = Path::lines({{33.5, 17}, {44, 17}}),
               body = Path().move(5, 42).cubic(5, 30, 11, 26, 19, 26).cubic(27, 26, 33, 30, 33, 42).close();
    for (const Path& part : {head, body}) c.stroke(part, BROWN, 5);
    // The minus is a line without an area, so its outline is a wider stroke beneath it; 9.5 under
    // 5 leaves 2.25 on each side, close to the 2.5 around head and body.
    c.stroke(minus, BROWN, 9.5);
    for (const Path& part : {head, body}) c.fill(part, WHITE);
    c.stroke(minus, WHITE, 5);
}

void tick(Canvas& c) {
    disc(c, 48, GREEN, GREEN_EDGE);
    const Path mark = Path::lines({{15, 25}, {21.5, 31.5}, {33.5, 17.5}});
    // A stroke of 9 under one of 6 leaves 1.5 of edge around the mark; plus does the same.
    c.stroke(mark, GREEN_EDGE, 9);
    c.stroke(mark, WHITE, 6);
}

void plus(Canvas& c) {
    disc(c, 48, GREEN, GREEN_EDGE);
    const Path mark = Path::lines({{24, 15.5}, {24, 32.5}}).add(Path::lines({{15.5, 24}, {32.5, 24}}));
    c.stroke(mark, GREEN_EDGE, 9);
    c.stroke(mark, WHITE, 6);
}

void info(Canvas& c, const char* letter, Color face, Color edge) {
    disc(c, 48, face, edge);
    // The text is set 10 below the middle of the disc, so that the letter itself stands in the
    // middle.
    c.text(letter, 24, 34, 29, WHITE, edge, 1.5);
}

void clock(Canvas& c) {
    c.fill(Path::circle(24, 24, 22), BROWN);
    c.fill(Path::circle(24, 24, 19.5), rgb(0x4db5ea));
    c.fill(Path::circle(24, 24, 15.5), WHITE);
    // Each mark is drawn at the top and turned by 30 degrees per hour. Those at 12, 3, 6 and 9 are
    // longer, 3.6 instead of 2.
    for (int i = 0; i < 12; ++i)
        c.in(Matrix::move(24, 24) * Matrix::turn(i * 30), [&] { c.fill(Path::rect(-0.8, -14, 1.6, i % 3 ? 2 : 3.6), BROWN); });
    // Both hands are one bent line through the middle: the long one points straight up, the short
    // one to about 120 degrees, so the clock shows four.
    c.stroke(Path::lines({{24, 13.5}, {24, 24}, {31, 28}}), BROWN, 3);
}

// A way on, drawn around the middle of a small sign.
void way(Canvas& c, const Path& shape, double turn = 0) {
    const Color face = ORANGE, edge = rgb(0xa9620a);
    // The strokes lie around the shape's edge and half of each shows outside it: the dark edge
    // reaches 5.5, the rim 3.75, the face 1.25. A shape must therefore keep about 6 away from the
    // border of the picture.
    c.in(Matrix::move(24, 24) * Matrix::turn(turn), [&] {
        c.stroke(shape, edge, 11);
        c.stroke(shape, RIM, 7.5);
        c.stroke(shape, face, 2.5);
        c.fill(shape, face);
    });
}

void arrow(Canvas& c, double turn) {
    // Points right when not turned; 180 makes the left arrow. Its tip at 17 and the edge of 5.5
    // come to 22.5, within the 24 that there are.
    way(c, Path::polygon({{17, 0}, {-1, -16}, {-1, -7}, {-16, -7}, {-16, 7}, {-1, 7}, {-1, 16}}), turn);
}

void toTheEnd(Canvas& c) {
    // The heads start 14 apart and are 11 long, which leaves 3 between them; the bar after them
    // stands for the end.
    const auto head = [](double x) { return Path::polygon({{x, -11}, {x + 11, 0}, {x, 11}}); };
    way(c, head(-17).add(head(-3)).add(Path::rect(14, -11, 3, 22)));
}

void newSign(Canvas& c) {
    const Path burst = Path::star(24, 24, 23, 18, 12);
    c.fill(burst, rgb(0x9c2417));
    c.fill(Path::star(24, 24, 21, 16.5, 12), rgb(0xe5432f));
    c.fill(Path::star(24, 24, 12, 5.4, 5), WHITE);
}

void wrong(Canvas& c) {
    c.fill(Path::circle(20, 20, 19), rgb(0x8f1d12));
    c.fill(Path::circle(20, 20, 17), CLOSE);
    c.text("!", 20, 31, 31, WHITE);
}

void helpIcon(Canvas& c) {
    c.text("?", 32, 52, 58, WHITE, BROWN, 3.5);
}

void closeIcon(Canvas& c) {
    c.stroke(cross(32, 32, 15), BROWN, 17);
    c.stroke(cross(32, 32, 15), WHITE, 11);
}

Canvas dim() {
    Canvas c(30, 30);
    // One even colour, black at 0.45, so the picture can be stretched to any size without showing
    // it.
    c.fill(Path::rect(0, 0, 30, 30), rgb(0, 0.45));
    return c;
}

}

// r is the radius of the coin; the darkest disc lies 0.06 of r lower and shows below as its
// thickness. Sizes are parts of r, so the coin looks alike at any scale.
void coin(Canvas& c, double cx, double cy, double r) {
    c.fill(Path::circle(cx, cy + r * 0.06, r), rgb(0x9a5c05));
    c.fill(Path::circle(cx, cy, r * 0.97), rgb(0xe79b12));
    c.fill(Path::circle(cx, cy - r * 0.02, r * 0.88), Paint::linear(rgb(0xffe477), rgb(0xffbe28), {cx - r, cy - r}, {cx + r, cy + r}));
    c.fill(Path::circle(cx, cy, r * 0.68), rgb(0xe79b12));
    // Runs from dark to light, against the gradient of the rim, so the middle looks pressed in.
    c.fill(Path::circle(cx, cy + r * 0.04, r * 0.63), Paint::linear(rgb(0xffc93a), rgb(0xffdf6a), {cx - r, cy - r}, {cx + r, cy + r}));
    // An ear of wheat: the farm's own money.
    c.in(Matrix::move(cx, cy) * Matrix::scale(r / 20), [&] {
        // The ear is measured for a coin of radius 20 and scaled to r.
        const Color ink = rgb(0xb06f08);
        c.stroke(Path::lines({{0, 10}, {0, -5}}), ink, 1.9);
        // Three pairs of grains, mirrored by `side` and leaning away from the stalk; with the one
        // at the tip they are seven.
        for (const double y : {-1.5, 2.5, 6.5})
            for (const int side : {-1, 1})
                c.in(Matrix::move(side * 3.6, y - 1.5) * Matrix::turn(side * 35), [&] { c.fill(Path::ellipse(0, 0, 1.9, 3.6), ink); });
        c.fill(Path::ellipse(0, -7.5, 1.9, 3.6), ink);
    });
    c.stroke(Path().move(cx - r * 0.62, cy - r * 0.48).quad(cx - r * 0.3, cy - r * 0.8, cx + r * 0.1, cy - r * 0.78), rgb(0xffffff, 0.75),
        r * 0.09);
}

// Like the ear on the coin, measured for a radius of 20 and scaled. The stone is 38 wide and 31
// high in these units, so r is a little more than half its width.
void gem(Canvas& c, double cx, double cy, double r) {
    c.in(Matrix::move(cx, cy) * Matrix::scale(r / 20), [&] {
        const Path whole = Path::polygon({{-11, -14}, {11, -14}, {19, -5}, {0, 17}, {-19, -5}});
        c.stroke(whole, rgb(0x1c5c9c), 3.4);
        // Laid under the facets, so that nothing shows through the fine seams between them.
        c.fill(whole, rgb(0x4fb9f2));
        // Three facets below the girdle at y = -5 and five above it fill the outline exactly. They
        // share their corners, so a corner that moves has to move in each facet that uses it. They
        // get darker towards the right, away from the light.
        c.fill(Path::polygon({{-19, -5}, {-8, -5}, {0, 17}}), rgb(0x38a0e0));
        c.fill(Path::polygon({{19, -5}, {8, -5}, {0, 17}}), rgb(0x2380c2));
        c.fill(Path::polygon({{-8, -5}, {8, -5}, {0, 17}}), rgb(0x5cc6f8));
        c.fill(Path::polygon({{-11, -14}, {-19, -5}, {-8, -5}}), rgb(0x8edcff));
        c.fill(Path::polygon({{-11, -14}, {0, -14}, {-8, -5}}), rgb(0xc9f1ff));
        c.fill(Path::polygon({{0, -14}, {-8, -5}, {8, -5}}), rgb(0x9ce2ff));
        c.fill(Path::polygon({{0, -14}, {11, -14}, {8, -5}}), rgb(0x7bd2fb));
        c.fill(Path::polygon({{11, -14}, {19, -5}, {8, -5}}), rgb(0x3fa8e6));
        c.fill(Path::star(-9.5, -9, 5, 1.3, 4), WHITE);
    });
}

// Registers each picture under its file name with the function that draws it: add takes one that
// returns a finished canvas, addFine a size and a painter for it. Sizes given to addFine must
// match the numbers inside the painter, such as 84 for roundButton.
void addInterface(Pictures& to) {
    to.add("ui_panel.png", panel);
    to.add("ui_inset.png", inset);
    to.add("ui_ribbon.png", ribbon);
    to.add("ui_card.png", [] { return card(false); });
    to.add("ui_card_on.png", [] { return card(true); });
    to.add("ui_row.png", [] { return row(); });
    to.add("ui_row_dark.png", [] { return row(rgb(0x8a572a), rgb(0x6d4019)); });
    to.add("ui_row_own.png", [] { return row(rgb(0x6d4019), rgb(0x6cb52f)); });
    to.add("ui_glow.png", glow);
    to.addFine("ui_pill.png", 90, 36, [](Canvas& c) { pill(c, 90, 36, false); });
    to.add("ui_count.png", [] { return line(48, 30, BROWN); });
    to.add("ui_plate.png", [] { return line(48, 30, rgb(0xfff9ea)); });
    to.add("ui_strike.png", [] { return line(30, 4, rgb(0xe8402c)); });
    to.addFine("ui_hud_pill.png", 112, 42, [](Canvas& c) { pill(c, 112, 42, true); });
    to.addFine("ui_hud_panel.png", 66, 66, [](Canvas& c) { plateOfHud(c, 66, 66, 20); });
    for (const bool down : {false, true}) {
        const std::string ending = down ? "_down.png" : ".png";
        // The brackets matter: they join the name to a std::string first, as two C strings cannot
        // be added. The lambda copies the shade and the state, which are gone once the loop moves
        // on. Five shades in two states give ten pictures here and ten more below.
        for (const Shade& shade : BUTTONS) to.add("ui_button_" + (shade.name + ending), [=] { return button(shade, down); });
        for (const Shade& shade : ROUNDS)
            to.addFine("ui_round_" + (shade.name + ending), 84, 84, [=](Canvas& c) { roundButton(c, shade, down); });
    }
    to.add("ui_tab.png", [] { return tab(false); });
    to.add("ui_tab_on.png", [] { return tab(true); });
    to.add("ui_trough.png", trough);
    to.add("ui_fill_green.png", [] { return barFill(rgb(0x7ccb33)); });
    to.add("ui_fill_blue.png", [] { return barFill(rgb(0x4db5ea)); });
    to.add("ui_fill_orange.png", [] { return barFill(rgb(0xffab24)); });
    to.add("ui_shadow.png", [] {
        Canvas c(120, 36);
        c.soft(60, 18, 58, 17, rgb(0x8a5a20, 0.34), 0.3);
        return c;
    });
    to.add("ui_bubble.png", bubble);
    to.addFine("ui_tick.png", 48, 48, tick);
    // The sign takes 0.94 of 48, about 45 pixels.
    to.addFine("ui_lock.png", 48, 48, alone(padlock, 48, 0.94));
    to.addFine("ui_plus.png", 48, 48, plus);
    to.addFine("ui_clock.png", 48, 48, clock);
    to.addFine("ui_info.png", 48, 48, [](Canvas& c) { info(c, "i", rgb(0x4db5ea), rgb(0x2579ad)); });
    to.addFine("ui_arrow_left.png", 48, 48, [](Canvas& c) { arrow(c, 180); });
    to.addFine("ui_arrow_right.png", 48, 48, [](Canvas& c) { arrow(c, 0); });
    to.addFine("ui_to_end.png", 48, 48, toTheEnd);
    to.addFine("ui_star.png", 48, 48, [](Canvas& c) { starSign(c, 48); });
    to.addFine("ui_star_off.png", 48, 48, [](Canvas& c) { starSign(c, 48, false); });
    to.addFine("ui_new.png", 48, 48, newSign);
    to.addFine("ui_wrong.png", 40, 40, wrong);
    to.addFine("ui_unfriend.png", 48, 48, unfriend);
    to.addFine("ui_bin.png", 48, 48, bin);
    to.add("ui_dim.png", dim);
    // Gives switch_music.png and switch_music_off.png, and the same for the sound.
    for (const bool off : {false, true}) {
        const std::string ending = off ? "_off.png" : ".png";
        to.addFine("switch_music" + ending, 84, 84, switchButton("green", note, off));
        to.addFine("switch_sound" + ending, 84, 84, switchButton("green", speaker, off));
    }
    to.addFine("switch_track_1.png", 84, 84, switchButton("blue", notes, false, "1"));
    to.addFine("switch_track_2.png", 84, 84, switchButton("orange", notes, false, "2"));
    // Off, so the face is sand and not blue, and without a number the notes are drawn in their
    // full size.
    to.addFine("switch_track_off.png", 84, 84, switchButton("blue", notes, true));
    // Pairs the name in the file with the sign that is drawn; they need not agree: "news" takes
    // newspaper and becomes icon_news.png.
    struct Sign { const char* name; Icon draw; };
    for (const auto& [name, draw] : {Sign{"shop", cart}, Sign{"friends", friends}, Sign{"settings", gear}, Sign{"news", newspaper},
             Sign{"mail", envelope}, Sign{"gift", present}, Sign{"world", globe}, Sign{"event", tent}, Sign{"visit", cottage}})
        to.addFine(std::string("icon_") + name + ".png", 64, 64, alone(draw, 64));
    to.addFine("icon_help.png", 64, 64, helpIcon);
    to.addFine("icon_close.png", 64, 64, closeIcon);
    for (const bool down : {false, true})
        to.addFine(down ? "PL_cmn_popup_cross_Btn_Pressed.png" : "PL_cmn_popup_cross_Btn_Normal.png", 72, 72,
            [down](Canvas& c) { closing(c, down); });
}

}
