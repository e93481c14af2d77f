// Draws all pictures and makes all sounds of the game, on all processors; what is unchanged is left as it is.
#pragma once
#include <string>
#include <vector>

struct Item;
class Output;

// Pictures, fonts, sprite sheets, and the layout files that lie in item folders.
void drawPictures(const std::vector<Item>& items, Output& output);
void makeSounds(const std::vector<Item>& items, Output& output);

// "picture", "sound" or both where the item borrows the kitchen's, for it has none of its own yet; else empty.
std::string borrowedArt(const Item& item);
