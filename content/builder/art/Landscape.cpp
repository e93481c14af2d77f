/*
 * Paints the pieces of a landscape onto a canvas, from sky, hills and meadow to single things such
 * as trees, a lighthouse and boats. view() makes the canvas and runs a body, which calls the
 * others in 960 by 640 units. Each piece paints over what is already there, so the caller has to
 * go from the far things to the near ones. y grows downward: what stands on the ground takes the y
 * of its foot and subtracts its heights from it.
 */
#include "Landscape.h"
#include "Pictures.h"
#include <algorithm>
#include <cmath>
#include <tuple>

namespace art {
using namespace look;

Canvas view(const std::function<void(Canvas&)>& body) {
    return drawn(VIEW_WIDTH, VIEW_HEIGHT, body, 1.5);
}

void sky(Canvas& c, Color top, Color bottom, double end) { c.fill(Path::rect(0, 0, VIEW_WIDTH, end), Paint::down(top, bottom, 0, end)); }

void meadow(Canvas& c, double y, Color top, Color bottom) {
    c.fill(Path::rect(0, y, VIEW_WIDTH, VIEW_HEIGHT - y), Paint::down(top, bottom, y, VIEW_HEIGHT));
}

// The glow fades to nothing at 3.4 radii, so its circle shows no rim; the disc is painted over it.
void sun(Canvas& c, double x, double y, double r) {
    c.fill(Path::circle(x, y, r * 3.4), Paint::radial(rgb(0xfff6c4, 0.9), rgb(0xfff6c4, 0), {x, y}, r * 3.4));
    c.fill(Path::circle(x, y, r), rgb(0xffe26a));
}

void cloud(Canvas& c, double x, double y, double size) {
    for (const auto& [dx, dy, r] :
        {std::tuple{-0.9, 0.1, 0.42}, std::tuple{-0.35, -0.2, 0.6}, std::tuple{0.35, -0.05, 0.52}, std::tuple{0.95, 0.14, 0.36}})
        c.fill(Path::circle(x + dx * size, y + dy * size, r * size), rgb(0xffffff, 0.92));
    c.fill(Path::round(x - size * 1.3, y, size * 2.6, size * 0.5, size * 0.25), rgb(0xffffff, 0.92));
}

// The crests reach only three quarters of `height` above y, since a cubic stays below its control
// points: a height of 40 gives hills of 30.
void hills(Canvas& c, double y, double height, double step, double shift, Color green) {
    Path line;
    line.move(-shift, VIEW_HEIGHT).line(-shift, y);
    // Starts `shift` left of the view and runs past its right edge, so no hill ends in sight. The
    // step must be above zero, or the loop never ends.
    for (double x = -shift; x < VIEW_WIDTH + step; x += step)
        line.cubic(x + step * 0.25, y - height, x + step * 0.75, y - height, x + step, y);
    line.line(VIEW_WIDTH + step * 2, VIEW_HEIGHT).close();
    c.fill(line, Paint::down(lighter(green, 0.16), green, y - height, y + height));
}

void standing(Canvas& c, const Canvas& picture, double cx, double bottom, double width) {
    const double scale = width / picture.width();
    c.draw(picture, Matrix::move(cx - width / 2, bottom - picture.height() * scale) * Matrix::scale(scale));
}

void tree(Canvas& c, double x, double bottom, double r) {
    c.soft(x + r * 0.3, bottom, r, r * 0.2, SHADE, 0.5);
    c.fill(Path().move(x - r * 0.1, bottom - r * 1.4).quad(x - r * 0.1, bottom - r * 0.2, x - r * 0.26, bottom).line(x + r * 0.24, bottom)
               .quad(x + r * 0.12, bottom - r * 0.2, x + r * 0.12, bottom - r * 1.4).close(),
        Paint::linear(rgb(0x9c6840), rgb(0x74482a), {x - r * 0.15, 0}, {x + r * 0.2, 0}));
    crown(c, x, bottom - r * 2, r, r * 0.97, rgb(0x5fa534));
}

void lighthouse(Canvas& c, Point foot) {
    c.soft(foot.x + 40, foot.y - 3, 62, 13, SHADE, 0.5);
    for (const double x : {-30.0, 31.0, -12.0, 16.0})
        c.fill(Path::ellipse(foot.x + x, foot.y - 2 + std::abs(x) * -0.16, 15, 9), x < 0 ? rgb(0xb4b8ba) : rgb(0x969da1));
    // Half the width shrinks by 0.06 per unit of height, from 28 at the foot to 17.8 at 170. The
    // red stripes use the same rule, so they meet the edges of the white tower they are painted
    // on.
    const auto band = [&](double from, double to, const Paint& paint) {     // it tapers
        const double low = 28 - from * 0.06, high = 28 - to * 0.06;
        c.fill(Path().move(foot.x - low, foot.y - from).quad(foot.x, foot.y - from + 9, foot.x + low, foot.y - from)
                   .line(foot.x + high, foot.y - to).quad(foot.x, foot.y - to + 8, foot.x - high, foot.y - to).close(), paint);
    };
    const auto lit = [&](Color color) { return Paint::linear(color, darker(color, 0.24), {foot.x - 16, 0}, {foot.x + 28, 0}); };
    band(0, 170, lit(WHITE)), band(30, 62, lit(rgb(0xe0503c))), band(92, 124, lit(rgb(0xe0503c)));
    c.fill(Path::ellipse(foot.x, foot.y - 168, 25, 7), rgb(0x8f3226)), c.fill(Path::ellipse(foot.x, foot.y - 171, 25, 7), rgb(0xc9493a));
    c.fill(
        Path::round(foot.x - 15, foot.y - 203, 30, 33, 4), Paint::linear(rgb(0xfff2ae), rgb(0xf2c64e), {foot.x - 12, 0}, {foot.x + 15, 0}));
    c.stroke(Path::lines({{foot.x, foot.y - 203}, {foot.x, foot.y - 170}}), rgb(0x8f3226), 3);
    c.fill(Path::polygon({{foot.x - 22, foot.y - 201}, {foot.x + 22, foot.y - 201}, {foot.x, foot.y - 230}}), lit(rgb(0xc9493a)));
}

void boat(Canvas& c, Point p, double size, const char* what, bool sails) {
    const Canvas& picture = emojiPicture(what);
    const double scale = size / std::max(picture.width(), picture.height());
    // The reflection: the negative y scale turns the picture over at half its height. Its lower
    // edge lands on p.y and its top at half the scaled height below, so the boat seems to touch
    // its mirror image.
    c.draw(picture,
        Matrix::move(p.x - picture.width() * scale / 2, p.y + picture.height() * scale * 0.5) * Matrix::scale(scale, -scale * 0.5), 0.16);
    // One streak of the wake, narrowing to a point 2.1 sizes left of the middle, where it has also
    // faded out. A negative `from` starts it right of the middle; the boat, drawn later, covers
    // that part.
    const auto trail = [&](double from, double near, double far, double width, double alpha) {
        const double x = p.x - size * from, end = p.x - size * 2.1;
        c.fill(Path().move(x, p.y + near).quad((x + end) / 2, p.y + (near + far) * 0.42, end, p.y + far)
                   .quad((x + end) / 2, p.y + (near + far) * 0.42 + width, x, p.y + near + width).close(),
            Paint::linear(rgb(0xffffff, alpha), rgb(0xffffff, 0), {x, 0}, {end, 0}));
    };
    if (sails) trail(-0.3, -3, -30, 7, 0.75), trail(-0.3, 1, 34, 8, 0.85), trail(0.3, -2, 2, 9, 0.6);
    c.standing(what, p.x, p.y + 5, size);
    c.soft(p.x, p.y + 5, size * 0.46, 5, rgb(0xeaf8fd, 0.95), 0.6);
}

}
