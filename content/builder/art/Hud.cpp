// The pictures of the HUD alone: its star, its round buttons at their size, the XP bar, and where rewards fly to.
#include "Buildings.h"
#include "Icons.h"

namespace art {
using namespace look;

namespace {

// A button with a cream rim, its sign on it, a soft shadow below.
void addButton(Pictures& to, const std::string& name, int size, Color face, Color edge, const std::function<void(Canvas&, double)>& sign) {
    to.addFine("hud_" + name + ".png", size, size, [=](Canvas& c) {
        const double m = size / 2.0, r = m - 4;
        c.soft(m, m + 4, r, r - 1, rgb(0x2b1503, 0.42), 0.14);
        buttonFace(c, m, m - 1, r, face, edge);
        sign(c, m);
    });
}

void addButton(Pictures& to, const std::string& name, int size, Color face, Color edge, Icon sign, double part = 0.62) {
    addButton(to, name, size, face, edge, [=](Canvas& c, double m) { icon(c, sign, m, m - 1, size * part); });
}

// One part of a bar: its left end, two pixels that the game stretches, its right end.
Canvas barPart(int part) {
    Canvas c(part == 1 ? 2 : 9, 24);
    const double x = part == 0 ? 0 : part == 1 ? -20 : -31;
    c.fill(Path::round(x, 0, 40, 24, 9), rgb(0x4db5ea));
    c.clipped(Path::round(x, 0, 40, 24, 9), [&] { c.fill(Path::rect(0, 3, part == 1 ? 2 : 9, 7), rgb(0x9edcf8)); });
    return c;
}

void badge(Canvas& c) {
    c.fill(Path::round(0, 0, 54, 36, 18), RIM);
    c.fill(Path::round(3, 3, 48, 30, 15), rgb(0xe5432c));
    c.fill(Path::round(9, 5, 36, 10, 5), rgb(0xf58672, 0.7));
}

std::function<void(Canvas&)> reduced(Canvas (*draw)(int, bool), int size) {
    return [=](Canvas& c) {
        const Canvas picture = draw(1, false);
        const double scale = static_cast<double>(size) / std::max(picture.width(), picture.height());
        c.draw(picture, Matrix::move((size - picture.width() * scale) / 2, size - picture.height() * scale) * Matrix::scale(scale));
    };
}

}

void addHud(Pictures& to) {
    to.addFine("hud_star.png", 92, 92, [](Canvas& c) { starSign(c, 92); });
    const Color green = rgb(0x86d04c), pink = rgb(0xf6a6c8);
    addButton(to, "shop", 108, ORANGE, rgb(0xc47a10), cart);
    addButton(to, "home", 108, green, GREEN_EDGE, cottage);
    addButton(to, "news", 80, BLUE, rgb(0x3f93c0), priceTag, 0.68);           // the offers; the newspaper comes by mail
    addButton(to, "settings", 80, SAND, rgb(0xab8a52), gear);
    // They look out of it as out of a window.
    const auto window = [](Canvas& c, double m) {
        c.clipped(Path::circle(m, m - 1, m * 0.76), [&] { icon(c, friends, m * 1.09, m * 1.065, m * 1.91); });
    };
    addButton(to, "friends", 92, green, GREEN_EDGE, window);
    addButton(to, "tickets", 72, pink, rgb(0xc0527f), admission, 0.66);
    addButton(to, "game", 80, rgb(0xc9a2ee), rgb(0x7d4fb0), gamepad);
    addButton(to, "event", 80, rgb(0x5fcfc0), rgb(0x24897c), trophy);
    const Color coral = rgb(0xf2836f), coralEdge = rgb(0x9c2417);              // what is offered for a time
    addButton(to, "offer", 80, coral, coralEdge, present);
    addButton(to, "tools", 80, coral, coralEdge, toolbox);
    addButton(to, "doubled", 80, coral, coralEdge, doubled);
    addButton(to, "discount", 80, coral, coralEdge, cheapGems);
    addButton(to, "like", 64, pink, rgb(0xc0527f), heart, 0.56);   // what a neighbour sees of it at home is a heart, too
    addButton(to, "follow", 64, BLUE, rgb(0x3f93c0), window);
    to.addFine("hud_barn.png", 84, 84, reduced(barn, 84));
    to.addFine("hud_silo.png", 84, 84, reduced(silo, 84));
    // Behind a building where goods fly to: without it the building would seem to stand on the meadow.
    to.addFine("hud_plate.png", 84, 84, [](Canvas& c) {
        c.soft(42, 46, 38, 37, rgb(0x2b1503, 0.42), 0.14);
        buttonFace(c, 42, 41, 38, CREAM, CREAM_EDGE);
    });
    to.addFine("hud_badge.png", 54, 36, badge);
    constexpr const char* PARTS[] = {"hud_xp_start.png", "hud_xp_middle.png", "hud_xp_end.png"};
    for (int part = 0; part < 3; ++part) to.add(PARTS[part], [=] { return barPart(part); });
    to.file("hud_snow.plist", [] {
        return std::string(
            "{\"texture\":\"hud_flake.png\",\"max\":160,\"life\":[9,2],\"rate\":16,\"area\":[520,20],\"angle\":[-90,12],\"speed\":[70,25],\"gravity\":[2,0],"
            "\"startSize\":[12,6],\"endSize\":[12,6],\"startColor\":[255,255,255,230],\"endColor\":[255,255,255,90],\"duration\":-1}\n");
    });
    to.add("hud_flake.png", [] { return drawn(24, 24, [](Canvas& c) { c.soft(12, 12, 11, 11, rgb(0xffffff), 0.6); }); });
}

}
