// A farm with every cell in use and all land opened, for tests and measurements of size: about 1,200 objects.
#pragma once

#include "PLTypes.h"
#include "WTArray.h"
#include "WTMap.h"

#include <array>
#include <string>

namespace FullFarm {

// Empties the list of expansions, marks the cells that the saved farm already uses, then fills the
// rest in two passes: blocks of 2 x 2 first, single decorations in the gaps afterwards. The data
// must hold a "grid_objs" map, as the cast is not checked.
inline void fill(WTMap& data) {
    auto* grid = static_cast<WTMap*>(data.getValueForKey("grid_objs"));
    grid->setKeyValue("expansions", makeRef<WTArray>());
    std::array<std::array<bool, kFarmHeight>, kFarmWidth> used{};
    const auto road = [](int x, int y) { return x >= 32 || (y >= 14 && y <= 16 && x >= 18); };
    // A block reaches from its cell towards smaller x and y: size 2 at (5, 7) also covers (4, 7),
    // (5, 6) and (4, 6). Everything is checked before anything is marked, so a refused block
    // leaves no trace. Only the lower bounds are tested; the caller keeps x and y inside the farm.
    const auto take = [&](int x, int y, int size) {
        for (int i = 0; i < size * size; ++i)
            if (const int a = x - i % size, b = y - i / size;
                a < 0 || b < 0 || used[static_cast<std::size_t>(a)][static_cast<std::size_t>(b)] || road(a, b))
                return false;
        for (int i = 0; i < size * size; ++i) used[static_cast<std::size_t>(x - i % size)][static_cast<std::size_t>(y - i / size)] = true;
        return true;
    };
    // Room for what the farm has: buildings take up to 4 x 4 cells.
    for (const auto& [section, objects] : *grid) {
        const int size = section == "obstacles" ? 1 : section == "patches" || section == "trees" ? 2 : 4;
        const auto reserve = [&](const WTMap* object) {
            const int x = WTMap::getIntValueForKey(object, "pos_x", 0), y = WTMap::getIntValueForKey(object, "pos_y", 0);
            // Saved objects may stick out over the edge, so here both bounds are tested.
            for (int i = 0; i < size * size; ++i)
                if (const int a = x - i % size, b = y - i / size; a >= 0 && b >= 0 && a < kFarmWidth && b < kFarmHeight)
                    used[static_cast<std::size_t>(a)][static_cast<std::size_t>(b)] = true;
        };
        // A section is either a list of objects or one single object.
        if (const auto* list = dynamic_cast<const WTArray*>(objects.get()))
            for (std::size_t i = 0; i < list->count(); ++i) reserve(list->getValueAtIndex<WTMap>(i));
        else if (const auto* one = dynamic_cast<const WTMap*>(objects.get())) reserve(one);
    }
    int number = 5000;
    const auto add = [&](const char* section, const std::string& key, int x, int y) {
        const auto object = makeRef<WTMap>();
        object->setString("cid", "1001_" + std::to_string(number++));
        object->setString("meta_id", key);
        object->setInt("pos_x", x);
        object->setInt("pos_y", y);
        object->setInt("started_at", 1);
        if (std::string(section) == "patches") object->setString("crop_id", "3_2_" + std::to_string(1 + number % 4));
        if (!dynamic_cast<WTArray*>(grid->getValueForKey(section))) grid->setKeyValue(section, makeRef<WTArray>());
        static_cast<WTArray*>(grid->getValueForKey(section))->add(object);
    };
    // Squares of 6 x 6 cells alternate like a chessboard. The pattern must be tested before take,
    // which marks the cells it grants. One number in nine becomes a tree; add raises the number,
    // so the choice moves on with each object placed.
    for (int y = 1; y < kFarmHeight; ++y)
        for (int x = 1; x < kFarmWidth; ++x)
            if ((x / 6 + y / 6) % 2 == 0 && take(x, y, 2))
                number % 9 == 0 ? add("trees", "1_5_" + std::to_string(1 + number % 4), x, y) : add("patches", "1_2_1", x, y);
    for (int y = 0; y < kFarmHeight; ++y)
        for (int x = 0; x < kFarmWidth; ++x)
            if (take(x, y, 1))
                add("decorations", std::array{"1_1_1", "1_1_2", "1_1_3", "1_1_6", "1_1_8"}[static_cast<std::size_t>((x / 3 + y / 2) % 5)],
                    x, y);
}

}
