// What the drawing side needs to know of one catalogue row that has pictures.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

struct Item {
    std::string key;             // "1_6_1"; its folder is folder(), its thumbnail thumbnail()
    std::string name;            // English, for messages
    std::string row;             // where it stands in the tables, for complaints
    std::string emoji, emoji2;   // the second stands small on the first; either may be empty
    // How it is drawn: person, good, crop, tool, building, tree, decoration, fence, habitat, patch, rock,
    // cactus, board, box, barn, silo, shop, land, animal, pet, pethouse, currency, ticket, thing.
    std::string art;
    int kind = 0;                // the object kind of the row ("type_"), 0 for goods, tools and people
    int width = 1, height = 1;   // footprint in cells
    int pictureVersion = 1;      // of the thumbnail
    int animalType = 0;          // animals, habitats, pets, pet houses
    int stages = 0;              // crops, trees
    std::vector<std::string> more; // further words of the row's "art" column, e.g. "water" for a fountain

    // The last part of its key, which counts the items of its kind.
    int number() const { return std::stoi(key.substr(key.rfind('_') + 1)); }

    // The item's own folder below the asset root, with a slash at the end.
    std::string folder() const { return base() + "2/"; }
    std::string thumbnail() const { return base() + "1_" + std::to_string(pictureVersion) + ".png"; }

    // Size of the picture on the map: the catalogue states it, and the game hides by it what is off screen.
    // The picture's lower middle stands on the bottom corner of the footprint.
    int pictureWidth() const { return 64 * (width + height); }
    int pictureHeight() const { return 45 * (width + height) + 20; }

private:
    std::string base() const
    {
        std::string path = key;
        std::replace(path.begin(), path.end(), '_', '/');
        return "server_resources/" + path + "/";
    }
};
