// The list of everything that the art makes: a name below the asset root and how to make its bytes. Nothing is drawn
// before the builder asks, so that unchanged files cost nothing and the rest can be made on many threads.
#pragma once
#include "Canvas.h"
#include <functional>
#include <string>
#include <vector>

struct Item;

namespace art {

class Pictures {
public:
    struct Work { std::string name, input, row; std::function<std::string()> make; };

    // `input`: whatever of the tables the picture depends on; a change draws it again.
    void add(const std::string& name, std::function<Canvas()> draw, const std::string& input = "") {
        if (allSharp) return addSharp(name, std::move(draw), input);
        file(name, [draw = std::move(draw)] { return draw().png(); }, input);
    }
    // A picture of the interface, its size in points, and the same with more pixels, which large screens show in its place.
    void addFine(const std::string& name, int width, int height, const std::function<void(Canvas&)>& draw);
    // A picture of what stands on the farm or lies under it, and for large screens the same drawing with half as many pixels again each way.
    void addSharp(const std::string& name, const std::function<Canvas()>& draw, const std::string& input = "");
    bool allSharp = false;        // `add` does the same
    std::string row;              // of the tables, to which belongs what is added now; may be empty
    void file(const std::string& name, std::function<std::string()> make, const std::string& input = "") {
        works.push_back({name, input, row, std::move(make)});
    }
    std::vector<Work> works;
};

// The colours that everything shares.
namespace look {
constexpr Color BROWN = rgb(0x5a3414), CREAM = rgb(0xfff3d6), CREAM_EDGE = rgb(0xe3bf83), RIM = rgb(0xfff2cf);
constexpr Color WOOD = rgb(0xa8652b), WOOD_EDGE = rgb(0x7a4316), WOOD_LIGHT = rgb(0xc98545), RED = rgb(0xe2542d);
constexpr Color CARD = rgb(0xfde2ad), CARD_EDGE = rgb(0xe8bf7c), GREEN = rgb(0x6cc02c), GREEN_EDGE = rgb(0x3f8d16);
constexpr Color ORANGE = rgb(0xffb52e), BLUE = rgb(0x7fd0f5), CLOSE = rgb(0xd83a2b), GOLD = rgb(0xffd23e), SAND = rgb(0xe6cb98);
constexpr Color GRASS = rgb(0x8fca43), ROAD = rgb(0xdcb880), SOIL = rgb(0x9a6633);
constexpr Color SHADE = rgb(0x1f4a12, 0.28), WHITE = rgb(0xffffff), PAPER = rgb(0xfffaec), PAPER_EDGE = rgb(0xb98a4a);
}

void addInterface(Pictures& to);                                 // the kit: panels, buttons, bars, small signs
void addHud(Pictures& to);
void addSigns(Pictures& to);                                     // HUD, currencies, and pictures that popups name
void addMap(Pictures& to);                                       // tiles, patch, borders, scenery, mine, signs of the farm
void addScenery(Pictures& to);                                   // the country around the farm
void addLoading(Pictures& to);                                   // what stands behind the loading bar
void addStory(Pictures& to);                                     // the six pages before the first farm
void addLessons(Pictures& to);                                   // what the first lessons show
void addFigures(Pictures& to);                                   // people, the truck, effects
void addTrain(Pictures& to);                                     // cars, engine, station
void addItems(const std::vector<Item>& items, Pictures& to);     // thumbnails, item folders with their layouts
void addSounds(const std::vector<Item>& items, Pictures& to);
bool hasMakerSound(int number);                                  // one without borrows the kitchen's

}
