// The pictures of the HUD alone: its star, its round buttons at their size, the XP bar, and where rewards fly to.
#include "Buildings.h"
#include "Shapes.h"

namespace art {
using namespace look;

namespace {

// A button with a cream rim, its sign on it, a soft shadow below.
Canvas button(int size, Color face, Color edge, const std::function<void(Canvas&, double)>& sign) {
    return drawn(size, size, [&](Canvas& c) {
        const double m = size / 2.0, r = m - 4;
        c.soft(m, m + 4, r, r - 1, rgb(0x2b1503, 0.42), 0.14);
        buttonFace(c, m, m - 1, r, face, edge);
        sign(c, m);
    });
}

std::function<void(Canvas&, double)> emoji(const char* text, double part) {
    return [=](Canvas& c, double m) { c.emoji(text, m, m - 1, m * 2 * part); };
}

// One part of a bar: its left end, two pixels that the game stretches, its right end.
Canvas barPart(int part) {
    Canvas c(part == 1 ? 2 : 9, 24);
    const double x = part == 0 ? 0 : part == 1 ? -20 : -31;
    c.fill(Path::round(x, 0, 40, 24, 9), rgb(0x4db5ea));
    c.clipped(Path::round(x, 0, 40, 24, 9), [&] { c.fill(Path::rect(0, 3, part == 1 ? 2 : 9, 7), rgb(0x9edcf8)); });
    return c;
}

Canvas badge() {
    Canvas c(54, 36);
    c.fill(Path::round(0, 0, 54, 36, 18), RIM);
    c.fill(Path::round(3, 3, 48, 30, 15), rgb(0xe5432c));
    c.fill(Path::round(9, 5, 36, 10, 5), rgb(0xf58672, 0.7));
    return c;
}

Canvas small(const Canvas& picture, int size) {
    Canvas c(size, size);
    const double scale = static_cast<double>(size) / std::max(picture.width(), picture.height());
    c.draw(picture, Matrix::move((size - picture.width() * scale) / 2, size - picture.height() * scale) * Matrix::scale(scale));
    return c;
}

}

void addHud(Pictures& to) {
    to.add("hud_star.png", [] { return starSign(92); });
    to.add("hud_shop.png", [] { return button(108, ORANGE, rgb(0xc47a10), emoji("🛒", 0.62)); });
    to.add("hud_home.png", [] { return button(108, rgb(0x86d04c), rgb(0x3f8d16), emoji("🏡", 0.62)); });
    to.add("hud_news.png", [] { return button(80, BLUE, rgb(0x3f93c0), emoji("📰", 0.56)); });
    to.add("hud_settings.png", [] { return button(80, SAND, rgb(0xab8a52), emoji("⚙", 0.6)); });
    to.add("hud_friends.png", [] { return button(92, rgb(0x86d04c), rgb(0x3f8d16), emoji("👥", 0.62)); });
    to.add("hud_tickets.png", [] { return button(72, rgb(0xf6a6c8), rgb(0xc0527f), emoji("🎟", 0.62)); });
    to.add("hud_game.png", [] { return button(80, rgb(0xc9a2ee), rgb(0x7d4fb0), emoji("🎮", 0.6)); });
    to.add("hud_event.png", [] { return button(80, rgb(0xffd84d), rgb(0xc47a10), emoji("🏆", 0.6)); });
    to.add("hud_offer.png", [] { return button(80, rgb(0xf2836f), rgb(0x9c2417), emoji("🎁", 0.6)); });
    to.add("hud_like.png", [] { return button(64, BLUE, rgb(0x3f93c0), emoji("👍", 0.56)); });
    to.add("hud_follow.png", [] { return button(64, rgb(0xf6a6c8), rgb(0xc0527f), emoji("💗", 0.56)); });
    to.add("hud_barn.png", [] { return small(barn(1, false), 84); });
    to.add("hud_silo.png", [] { return small(silo(1, false), 84); });
    to.add("hud_badge.png", badge);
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
