// What stands behind the disclaimer and the loading bar: the farm on a morning. The upper half leaves room for the
// game's name, the lower one for bar and texts.
#include "Animals.h"
#include "Buildings.h"
#include "Landscape.h"
#include "Pictures.h"
#include "Shapes.h"

namespace art {

namespace {

using namespace look;

// Painted from back to front, for each call covers what was painted before it: sky, far hills and
// pines, near hills, meadow, then buildings and animals.
void morning(Canvas& c) {
    sky(c, rgb(0x6cc7f2), rgb(0xe4f6ff), 360);
    sun(c, 836, 218, 46);
    cloud(c, 160, 208, 44);
    cloud(c, 778, 250, 26);
    cloud(c, 98, 262, 22);
    hills(c, 330, 62, 330, 120, rgb(0x9bd06a));
    // The remainders break the even step of 38, so that the row does not look planted: the last
    // tree stands at 8 + 25 * 38 + 9 = 967. The nearer hills come after it and lie over the feet.
    for (int i = 0; i < 26; ++i) pine(c, 8 + i * 38 + i % 3 * 9, 338 + i % 4 * 5, 44 + i % 5 * 7, i % 2 ? rgb(0x4d8f4a) : rgb(0x3f8043));
    hills(c, 356, 30, 480, 260, rgb(0x8fca43));
    meadow(c, 372, rgb(0x93ce46), rgb(0x6fae2b));

    standing(c, silo(2, false), 78, 420, 150);
    standing(c, barn(2, false), 205, 428, 250);
    standing(c, maker(1, false), 800, 424, 210);
    tree(c, 930, 424, 45);
    fence(c, {350, 404}, {690, 404}, 8, 30);
    for (const auto& [x, y, size] : {std::tuple{22, 450, 15}, std::tuple{338, 470, 13}, std::tuple{612, 432, 12}, std::tuple{930, 470, 15},
        std::tuple{120, 560, 17}, std::tuple{846, 586, 17}, std::tuple{54, 616, 15}})
        tuft(c, x, y, size);
    // The entries need one and the same tuple type for the loop to have a type, hence the u on
    // each colour.
    for (const auto& [x, y, petals] : {std::tuple{64, 500, 0xffffffu}, std::tuple{96, 512, 0xffd9ecu}, std::tuple{884, 512, 0xffe27au},
        std::tuple{908, 528, 0xffffffu}, std::tuple{170, 606, 0xffe27au}, std::tuple{800, 622, 0xffd9ecu}, std::tuple{40, 574, 0xffffffu}})
        flower(c, x, y, 11, rgb(petals));
    // The shadow goes first and takes its size from the animal: 84 gives 35.3 by 8.4.
    const auto animal = [&](int type, double x, double y, double size, Mood mood) {
        shadow(c, x, y, size * 0.42, size * 0.1);
        drawAnimal(c, type, x, y, size, mood, 0.2);
    };
    animal(2, 420, 426, 84, Mood::Idle);
    animal(1, 520, 424, 50, Mood::Idle);
    animal(1, 570, 428, 46, Mood::Walk);
    animal(4, 650, 426, 80, Mood::Idle);
}

}

void addLoading(Pictures& to) {
    to.add("loading_bg.png", [] { return view(morning); });
    // A board of dark wood for white texts; a nine-slice.
    to.add("ui_board.png", [] {
        // Shade, then wood and edge by turns, each set further in: the panel for the texts starts
        // 18 from the left and is 114 wide.
        return drawn(150, 150, [](Canvas& c) {
            c.fill(Path::round(2, 6, 146, 142, 34), rgb(0x1f4a12, 0.25));
            c.fill(Path::round(2, 1, 146, 142, 34), WOOD_EDGE), c.fill(Path::round(6, 5, 138, 134, 30), WOOD);
            c.fill(Path::round(15, 14, 120, 116, 22), WOOD_EDGE), c.fill(Path::round(18, 18, 114, 110, 19), rgb(0x6b4220));
        });
    });
}

}
