// An isometric map of tiles from a .tmx file with CSV layers.
#pragma once

#include "engine/Node.h"

#include <string_view>

class TileLayer : public Node {
public:
    TileLayer();
    ~TileLayer() override;
    Size getLayerSize() const { return layerSize_; }          // in tiles
    Size getTileSize() const { return tileSize_; }
    const std::string& getLayerName() const { return name_; }
    // The lower-left corner of a tile's box; also for cells off the map.
    Point positionAt(Point cell) const;
    int tileAt(int x, int y) const;                           // 0 beyond the edge
    void draw() override;

private:
    friend class TileMap;
    struct Tiles;
    std::unique_ptr<Tiles> tiles_;
    std::string name_;
    Size layerSize_, tileSize_;
};

class TileMap : public Node {
public:
    static TileMap* create(std::string_view file);            // null, with a log line, when unreadable
    TileLayer* layerNamed(std::string_view name) const;

private:
    Size mapSize_, tileSize_;
};
