// Layout files as the game reads them. A node may name a piece of the interface kit, {"kit":"green","on":..}: it takes the
// piece's properties from layouts/kit.json, its own ones win, and its children follow those of the piece.
#pragma once

#include "World.h"

#include <filesystem>
#include <memory>
#include <string>

class Kit {
public:
    explicit Kit(const std::filesystem::path& file);      // a folder without a kit has no pieces
    ~Kit();
    // The layout's text with all pieces filled in. Throws a ContentError that begins with `name`.
    std::string fill(const std::string& name, const std::string& text) const;

private:
    struct Pieces;
    std::unique_ptr<Pieces> pieces_;
};
