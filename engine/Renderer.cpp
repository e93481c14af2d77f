/*
 * Collects quads and sends them to OpenGL in as few draw calls as their order allows. quad drops
 * what lies outside the clip, appends four vertices and either extends the last command or starts
 * another; flush uploads the vertices and draws the commands in turn. Targets form a stack, each
 * with its own stack of clips. Commands remember their clip but not their target, so the queue is
 * drawn before the target changes.
 */
#include "engine/Renderer.h"

#include "engine/Atlas.h"
#include "engine/ShaderProgram.h"
#include "engine/Texture.h"
#include "engine/Window.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <vector>

namespace {

// As many as 16-bit indices reach.
constexpr std::size_t MOST_QUADS = 16384;

// The renderer between begin and end, or while it draws into a target.
Renderer* active = nullptr;

// In pixels from the target's lower left corner; the margin beside the target is added only when
// drawing.
struct Clip {
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Clip&) const = default;
};

// Where draws go: a framebuffer of so many pixels that shows so many points.
struct Target {
    unsigned framebuffer = 0;
    Size pixels, points;
    std::vector<Rect> clips;     // each already cut to those below it
    int left = 0, lower = 0;     // pixels beside them
};

// Neighbouring quads that share texture, shader and clip. Only the last command is ever extended,
// so later quads still cover earlier ones.
struct Command {
    unsigned texture = 0;
    ShaderProgram* shader = nullptr;
    Clip clip;
    bool onAtlas = false;
    std::size_t first = 0, count = 0;   // quads
    bool joins(const Command& o) const { return texture == o.texture && shader == o.shader && clip == o.clip; }
};

Color4 premultiplied(Color4 c, bool additive) {
    const unsigned alpha = c.a;
    const auto times = [alpha](std::uint8_t value) { return static_cast<std::uint8_t>((value * alpha + 127) / 255); };
    // (200, 100, 0) at alpha 128 becomes (100, 50, 0). This must precede the additive case, which
    // gives the alpha up.
    if (alpha != 255) c = {times(c.r), times(c.g), times(c.b), c.a};
    // Colour without cover adds to what lies below, so both kinds share one way to blend.
    if (additive) c.a = 0;
    return c;
}

}

struct Renderer::Impl {
    std::vector<Target> targets;
    std::vector<Vertex> vertices;
    std::vector<Command> commands;
    // visible and clip describe the top of the stacks, in points for sorting out quads and in
    // pixels for the scissor. updateClip has to follow whatever changes those stacks.
    Rect visible;                // of the current target and clip, in points
    Clip clip;
    ShaderProgram* plain = nullptr;
    unsigned vertexBuffer = 0, indexBuffer = 0, white = 0;
    unsigned calls = 0, callsOfLastFrame = 0;
    bool ready = false;

    const Target& target() const { return targets.back(); }

    // Runs once, and again after invalidateState; needs a current GL context.
    void prepare() {
        if (ready) return;
        ready = true;
        plain = ShaderProgram::get(ShaderProgram::PLAIN);
        glGenBuffers(1, &vertexBuffer);
        glGenBuffers(1, &indexBuffer);
        std::vector<std::uint16_t> indices;
        indices.reserve(MOST_QUADS * 6);
        // Two triangles a quad, 0 1 2 and 2 1 3, then 4 5 6 and 6 5 7. Corners 0 and 3 must
        // therefore lie opposite each other. The highest index is 65535, the last that fits 16
        // bits.
        for (unsigned i = 0; i < MOST_QUADS * 4; i += 4)
            for (const unsigned corner : {0u, 1u, 2u, 2u, 1u, 3u}) indices.push_back(static_cast<std::uint16_t>(i + corner));
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof indices[0]), indices.data(), GL_STATIC_DRAW);
        // A white texture lets quads without a picture go the same way as the others.
        constexpr std::uint8_t PIXEL[] = {255, 255, 255, 255};
        glGenTextures(1, &white);
        glBindTexture(GL_TEXTURE_2D, white);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, PIXEL);
        vertices.reserve(MOST_QUADS * 4);
    }

    // Sets all state that draws rely on: cheap, and other users of the context cannot disturb it.
    void enter(Target next) {
        targets.push_back(std::move(next));
        bind();
    }

    // Also called when a target comes back to the top, since the one above it has changed the
    // framebuffer and viewport.
    void bind() {
        glBindFramebuffer(GL_FRAMEBUFFER, target().framebuffer);
        glViewport(
            target().left, target().lower, static_cast<GLsizei>(target().pixels.width), static_cast<GLsizei>(target().pixels.height));
        glDisable(GL_DEPTH_TEST);
        glDisable(GL_CULL_FACE);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        updateClip();
    }

    void updateClip() {
        const Target& t = target();
        visible = t.clips.empty() ? Rect({}, t.points) : t.clips.back();
        if (t.clips.empty()) {
            clip = {0, 0, static_cast<int>(t.pixels.width), static_cast<int>(t.pixels.height)};
            return;
        }
        const float x = t.pixels.width / t.points.width, y = t.pixels.height / t.points.height;
        clip.x = static_cast<int>(std::lround(visible.minX() * x));
        clip.y = static_cast<int>(std::lround(visible.minY() * y));
        // Edges are rounded, not lengths, so that neighbouring clips meet. At 1.5 pixels a point,
        // 1 to 2 and 2 to 3 become pixels 2 to 3 and 3 to 5.
        clip.width = static_cast<int>(std::lround(visible.maxX() * x)) - clip.x;
        clip.height = static_cast<int>(std::lround(visible.maxY() * y)) - clip.y;
    }

    void draw() {
        if (commands.empty()) return;
        glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(Vertex)), vertices.data(), GL_STREAM_DRAW);
        const auto offset = [](std::size_t bytes) { return reinterpret_cast<const void*>(bytes); };
        // Shaders have to take the place from attribute 0, the colour from 1 and the texture
        // coordinates from 2.
        for (const GLuint attribute : {0u, 1u, 2u}) glEnableVertexAttribArray(attribute);
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(0));
        glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), offset(offsetof(Vertex, color)));
        glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(offsetof(Vertex, u)));
        glActiveTexture(GL_TEXTURE0);
        glEnable(GL_SCISSOR_TEST);
        const Command* last = nullptr;
        for (const Command& command : commands) {
            if (!last || command.shader != last->shader) {
                command.shader->use();
                // Scale and shift from points to GL's -1 to 1: of 480 points, 240 gives 240 * 2 /
                // 480 - 1 = 0. A program keeps its uniforms, so this is set again for each draw in
                // case the target has changed.
                glUniform4f(command.shader->viewLocation(), 2 / target().points.width, 2 / target().points.height, -1, -1);
            }
            if (!last || command.texture != last->texture) glBindTexture(GL_TEXTURE_2D, command.texture);
            if (!last || command.clip != last->clip)
                glScissor(target().left + command.clip.x, target().lower + command.clip.y, command.clip.width, command.clip.height);
            // The index pattern repeats for each quad, so a command starting at quad 10 begins 10
            // * 6 * 2 = 120 bytes in.
            glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(command.count * 6), GL_UNSIGNED_SHORT,
                offset(command.first * 6 * sizeof(std::uint16_t)));
            last = &command;
        }
        // glClear obeys the scissor, and begin and the render textures clear whole targets.
        glDisable(GL_SCISSOR_TEST);
        calls += static_cast<unsigned>(commands.size());
        commands.clear();
        vertices.clear();
    }
};

Renderer::Renderer() : impl_(std::make_unique<Impl>()) {}

Renderer::~Renderer() {
    if (active == this) active = nullptr;
    // Without a window there is no context left to delete anything in.
    if (!impl_->ready || !Window::shared()) return;
    glDeleteBuffers(1, &impl_->vertexBuffer);
    glDeleteBuffers(1, &impl_->indexBuffer);
    glDeleteTextures(1, &impl_->white);
}

// frame is in pixels and window in points; their ratio sets the scale of the picture.
void Renderer::begin(Size frame, Size window) {
    if (!Window::shared()) return;
    active = this;
    impl_->prepare();
    impl_->targets.clear();
    const Point margin = Window::shared()->getMargin();
    impl_->enter({0, frame, window, {}, static_cast<int>(margin.x), static_cast<int>(margin.y)});
    impl_->calls = 0;
    glClearColor(0, 0, 0, 1);
    // Clearing ignores the viewport, so the margins turn black too.
    glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::end() {
    if (impl_->targets.empty()) return;
    // Has to come before the targets go, as flush does nothing without one.
    flush();
    impl_->targets.clear();
    impl_->callsOfLastFrame = impl_->calls;
    active = nullptr;
}

// The corners' u and v run from 0 to 1 across the picture and are mapped into its region of the
// texture here. Outside begin and end, with no target, the quad is dropped.
void Renderer::quad(const Vertex (&corners)[4], const Texture* texture, ShaderProgram* shader, bool additive) {
    Impl& impl = *impl_;
    if (impl.targets.empty()) return;
    const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [low, high] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    const Rect& visible = impl.visible;
    // A picture whose upload failed has no name and shows nothing.
    if (!(right > visible.minX() && left < visible.maxX() && high > visible.minY() && low < visible.maxY()) ||
        (texture && !texture->getName()))
        return;

    // Must happen before last is taken, because flushing empties the commands it points into.
    if (impl.vertices.size() == MOST_QUADS * 4) flush();
    Command* last = impl.commands.empty() ? nullptr : &impl.commands.back();
    Command command{texture ? texture->getName() : impl.white, shader ? shader : impl.plain, impl.clip, texture && texture->isOnAtlas(),
        impl.vertices.size() / 4, 1};
    Rect region = texture ? texture->getRegion() : Rect();
    // After a picture on the atlas, a quad without one borrows the atlas's white spot, so it can
    // join that command. The region has no size, so its four corners read the same spot.
    if (!texture && last && last->onAtlas) {
        command.texture = last->texture;
        command.onAtlas = true;
        region.origin = {Atlas::WHITE_SPOT, Atlas::WHITE_SPOT};
    }
    if (last && last->joins(command)) ++last->count;
    else impl.commands.push_back(command);
    for (Vertex vertex : corners) {
        // In a region from 0.5 with a width of 0.25, u = 1 becomes 0.75.
        vertex.u = region.origin.x + vertex.u * region.size.width;
        vertex.v = region.origin.y + vertex.v * region.size.height;
        vertex.color = premultiplied(vertex.color, additive);
        impl.vertices.push_back(vertex);
    }
}

// Cuts the new clip to the current one. Within 0 to 100, a clip from 80 to 150 becomes 80 to 100,
// and one from 120 to 150 gets width 0. It is pushed even when empty, so that each popClip takes
// off its own. Queued commands keep their clip and need no flush.
void Renderer::pushClip(const Rect& rect) {
    if (impl_->targets.empty()) return;
    const Rect outer = impl_->visible;
    const float left = std::max(outer.minX(), rect.minX()), low = std::max(outer.minY(), rect.minY());
    impl_->targets.back().clips.emplace_back(left, low, std::max(0.0f, std::min(outer.maxX(), rect.maxX()) - left),
                                             std::max(0.0f, std::min(outer.maxY(), rect.maxY()) - low));
    impl_->updateClip();
}

void Renderer::popClip() {
    if (impl_->targets.empty() || impl_->target().clips.empty()) return;
    impl_->targets.back().clips.pop_back();
    impl_->updateClip();
}

void Renderer::flush() {
    if (!impl_->targets.empty()) impl_->draw();
}

// Forgets the GL names without deleting them; the next begin or pushTarget makes new ones. Queued
// quads are dropped, as they refer to the old names.
void Renderer::invalidateState() {
    impl_->ready = false;
    impl_->commands.clear();
    impl_->vertices.clear();
}

// Works outside a frame as well, which is why it prepares and sets active itself. The size serves
// as both pixels and points.
void Renderer::pushTarget(unsigned framebuffer, Size size) {
    if (!Window::shared()) return;
    impl_->prepare();
    // What is queued belongs to the target below and has to be drawn before the new one is bound.
    flush();
    active = this;
    impl_->enter({framebuffer, size, size, {}, 0, 0});
}

void Renderer::popTarget() {
    if (impl_->targets.empty()) return;
    flush();
    impl_->targets.pop_back();
    if (impl_->targets.empty()) {
        active = nullptr;
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        return;
    }
    // The target below still has its clips, and binding works out the visible part from them
    // again.
    impl_->bind();
}

Rect Renderer::visible() const { return impl_->targets.empty() ? Rect() : impl_->visible; }

bool Renderer::canSee(const Rect& world) const {
    return !impl_->targets.empty() && impl_->visible.intersects(world);
}

// Without a target the answer is 1 by 1, so callers can divide by it.
Size Renderer::pixelsPerPoint() const {
    if (impl_->targets.empty()) return {1, 1};
    const Target& target = impl_->target();
    return {target.pixels.width / target.points.width, target.pixels.height / target.points.height};
}

// For code that is about to change GL state and has no renderer at hand; does nothing when none is
// active.
void Renderer::finishPending() {
    if (active) active->flush();
}

// The count of the last finished frame, as the current one is still growing.
unsigned Renderer::drawCalls() const { return impl_->callsOfLastFrame; }
