#include "Landscape.h"

namespace art {

Canvas view(const std::function<void(Canvas&)>& body) {
    return drawn(VIEW_WIDTH, VIEW_HEIGHT, body, 1.5);
}

void sky(Canvas& c, Color top, Color bottom, double end) { c.fill(Path::rect(0, 0, VIEW_WIDTH, end), Paint::down(top, bottom, 0, end)); }

void meadow(Canvas& c, double y, Color top, Color bottom) {
    c.fill(Path::rect(0, y, VIEW_WIDTH, VIEW_HEIGHT - y), Paint::down(top, bottom, y, VIEW_HEIGHT));
}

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

void hills(Canvas& c, double y, double height, double step, double shift, Color green) {
    Path line;
    line.move(0, VIEW_HEIGHT).line(0, y);
    for (double x = -shift; x < VIEW_WIDTH + step; x += step)
        line.cubic(x + step * 0.25, y - height, x + step * 0.75, y - height, x + step, y);
    line.line(VIEW_WIDTH + step * 2, VIEW_HEIGHT).close();
    c.fill(line, Paint::down(lighter(green, 0.16), green, y - height, y + height));
}

void standing(Canvas& c, const Canvas& picture, double cx, double bottom, double width) {
    const double scale = width / picture.width();
    c.draw(picture, Matrix::move(cx - width / 2, bottom - picture.height() * scale) * Matrix::scale(scale));
}

}
