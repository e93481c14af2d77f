#include "Goods.h"
#include "Plants.h"

namespace art {

namespace {

// A golden loaf, cut open: the shape of its cut face, swept from the far end to the near one.
void cornBread(Canvas& c, double cx, double cy, double size) {
    const Color crust = rgb(0xe9a02c), edge = rgb(0x8a4c10);
    const Path cut = Path()
                         .move(-17, 20)
                         .quad(-22, 20, -22, 14)
                         .line(-21, -4)
                         .cubic(-34, -26, 34, -26, 21, -4)
                         .line(22, 14)
                         .quad(22, 20, 17, 20)
                         .close();
    const auto at = [](double share) { return Matrix::move(-22 + share * 36, -14 + share * 24); };
    constexpr int STEPS = 48;
    c.in(Matrix::move(cx, cy) * Matrix::scale(size / 88), [&] {
        for (int k = 0; k <= STEPS; ++k) c.stroke(cut.on(at(double(k) / STEPS)), edge, 5);
        for (int k = 0; k <= STEPS; ++k) c.fill(cut.on(at(double(k) / STEPS)), Paint::down(rgb(0xffcf5c), crust, -32, 22));
        for (const double share : {0.2, 0.47, 0.74})
            c.in(at(share), [&] {
                c.stroke(Path().move(-14, -16).quad(2, -25, 17, -14), rgb(0xb96f17), 3.4),
                    c.stroke(Path().move(-13, -14).quad(2, -23, 16, -12), rgb(0xffe9a0), 1.8);
            });
        c.in(at(1), [&] {
            c.outlined(cut, rgb(0xd98a1f), edge, 2.4);
            c.in(Matrix::move(0, 1) * Matrix::scale(0.84), [&] { c.fill(cut, Paint::down(rgb(0xffe88c), rgb(0xffd45a), -22, 20)); });
            for (const auto& [x, y] : {Point{-10, -6}, Point{3, -10}, Point{12, -2}, Point{-4, 3}, Point{7, 8}, Point{-12, 10}})
                c.fill(Path::ellipse(x, y, 2.3, 1.7), rgb(0xf0a92e));
        });
    });
}

// Cubes of sugar, four and one on top of them, drawn from the far one to the near one.
void sugarCubes(Canvas& c, double cx, double cy, double size) {
    constexpr double W = 22, Q = 11, H = 21;      // half a cube's width, a quarter of its top's depth, its height
    const Color edge = rgb(0xa1835f);
    const auto cube = [&](double x, double y) {
        const Path top = Path::polygon({{x, y - H - 2 * Q}, {x + W, y - H - Q}, {x, y - H}, {x - W, y - H - Q}});
        const Path left = Path::polygon({{x - W, y - H - Q}, {x, y - H}, {x, y}, {x - W, y - Q}});
        const Path right = Path::polygon({{x + W, y - H - Q}, {x, y - H}, {x, y}, {x + W, y - Q}});
        for (const Path& face : {top, left, right}) c.stroke(face, edge, 3.4);
        c.fill(top, rgb(0xffffff)), c.fill(left, rgb(0xf5ecdd)), c.fill(right, rgb(0xe0cfb6));
        for (const auto& [dx, dy] : {Point{-12, -16}, Point{-6, -9}, Point{-16, -23}, Point{7, -12}, Point{14, -20}})
            c.fill(Path::circle(x + dx, y + dy, 1.3), rgb(0xffffff));
    };
    c.in(Matrix::move(cx, cy) * Matrix::scale(size / 92), [&] {
        for (const auto& [x, y] : {Point{0, 20}, Point{-W, 31}, Point{W, 31}, Point{0, 42}, Point{0, 31 - H}}) cube(x, y);
    });
}

}

void goodIcon(Canvas& c, const std::string& emoji, double cx, double cy, double size) {
    if (emoji == "🥮") cornBread(c, cx, cy, size * 92 / 90);
    else if (emoji == "🧊") sugarCubes(c, cx, cy, size * 92 / 90);
    else cropIcon(c, emoji, cx, cy, size);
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
    c.stroke(shape, darker(color, 0.42), 7);
    c.fill(shape, Paint::down(lighter(color, 0.2), color, -24, 24));
    for (double y = -18; y < 20; y += 9) c.fill(Path::circle(20, y, 2.2), rgb(0xffffff, 0.75));
    c.fill(Path::star(-8, 1, 16, 7.5, 5), rgb(0xfff6d0));
}

}
