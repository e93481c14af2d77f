// Draws a node into a picture of its own and reads it back; 1 unit is 1 pixel whatever the window. Works
// inside a touch handler and restores what it changed.
#pragma once

#include "engine/Geometry.h"
#include "engine/Object.h"

#include <cstdint>
#include <vector>

class Node;

class RenderTexture : public Object {
public:
    static RenderTexture* create(int width, int height);      // null without a GL context
    ~RenderTexture() override;
    void begin(Color4 clear = {0, 0, 0, 0});
    void visit(Node* node);
    // RGBA, lowest row first; the pixel (0,0) is the first. Call between begin and end.
    std::vector<std::uint8_t> read(int x, int y, int width, int height);
    void end();

private:
    friend RenderTexture* createObject<RenderTexture>(int&, int&);
    RenderTexture(int width, int height) : width_(width), height_(height) {}
    int width_, height_;
    unsigned framebuffer_ = 0, texture_ = 0;
};
