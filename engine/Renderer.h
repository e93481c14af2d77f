// Collects textured quads and draws neighbours with the same texture, shader and clip in one call.
#pragma once

#include "engine/Geometry.h"

#include <memory>
#include <span>

class ShaderProgram;
class Texture;

struct Vertex {
    float x, y, u, v;                            // u, v: 0 .. 1 over the texture, v down
    Color4 color;                                // premultiplied by the renderer
};

class Renderer {
public:
    Renderer();
    ~Renderer();

    void begin(Size frame, Size window);         // clears to black
    void end();
    // Corners: lower left, lower right, upper left, upper right, in world points. No texture: plain colour.
    void quad(const Vertex (&corners)[4], const Texture* texture, ShaderProgram* shader = nullptr, bool additive = false);
    // Rectangles in world points; nested clips intersect.
    void pushClip(const Rect& rect);
    void popClip();
    void flush();
    // Forgets what it believes of the GL state, as after a lost context.
    void invalidateState();
    // Draws go elsewhere, 1 unit = 1 pixel, until popTarget.
    void pushTarget(unsigned framebuffer, Size size);
    void popTarget();
    // The world points that can show, and whether any of these can: for nodes that spare themselves the work.
    Rect visible() const;
    bool canSee(const Rect& world) const;
    // Pixels of the surface drawn on for each world point, along x and y.
    Size pixelsPerPoint() const;
    // Draws what waits now, if a frame is being drawn: before a texture or program goes or changes.
    static void finishPending();
    unsigned drawCalls() const;                  // of the last frame

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};
