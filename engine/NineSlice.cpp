#include "engine/NineSlice.h"

#include "engine/Director.h"
#include "engine/Renderer.h"
#include "engine/ShaderProgram.h"
#include "engine/Texture.h"
#include "engine/TextureCache.h"

#include <algorithm>
#include <cmath>

namespace {

// Where the four cuts fall along one side: the outer strips keep their size while there is room for them.
void cuts(float (&at)[4], float length, float first, float last) {
    const float shrink = std::min(1.0f, length / std::max(first + last, 1e-6f));
    at[0] = 0;
    at[1] = first * shrink;
    at[2] = length - last * shrink;
    at[3] = length;
}

}

NineSlice* NineSlice::create(std::string_view file) {
    Texture* texture = TextureCache::add(file);
    if (!texture) return nullptr;
    auto* result = createObject<NineSlice>();
    result->setPicture(texture);
    return result;
}

void NineSlice::draw() {
    const float opacity = getDisplayedOpacity();
    Renderer* renderer = Director::shared()->renderer();
    const Transform t = nodeToWorld();
    const Size size = getContentSize();
    if (!texture_ || opacity <= 0 || !renderer->canSee(t.apply(Rect({}, size)))) return;

    const Size part = rect_.size, whole = texture_->getSize();
    const Rect inner(part.width / 3, part.height / 3, part.width / 3, part.height / 3);
    const float left = inner.minX(), right = part.width - inner.maxX(), top = inner.minY(), bottom = part.height - inner.maxY();
    // Columns from the left, rows from below; v runs down.
    float x[4], y[4];
    cuts(x, size.width, flipX_ ? right : left, flipX_ ? left : right);
    cuts(y, size.height, bottom, top);
    // The stretched parts begin and end in the middle of a pixel, or the colours of the edge would run far into them.
    const auto inset = [](float from, float to) { return std::min(0.5f, std::abs(to - from) / 2); };
    const float du = inset(left, part.width - right), dv = inset(top, part.height - bottom);
    float u[6] = {0, left, left + du, part.width - right - du, part.width - right, part.width};
    float v[6] = {part.height, part.height - bottom, part.height - bottom - dv, top + dv, top, 0};
    for (float& value : u) value = (rect_.minX() + value) / whole.width;
    for (float& value : v) value = (rect_.minY() + value) / whole.height;
    if (flipX_) std::reverse(std::begin(u), std::end(u));

    const Color3 c = getColor();
    const Color4 color{c.r, c.g, c.b, static_cast<std::uint8_t>(opacity * 255 + 0.5f)};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            if (x[column + 1] <= x[column] || y[row + 1] <= y[row]) continue;
            const auto corner = [&](int across, int up) {
                const Point p = t.apply(Point{x[column + across], y[row + up]});
                return Vertex{p.x, p.y, u[2 * column + across], v[2 * row + up], color};
            };
            renderer->quad({corner(0, 0), corner(1, 0), corner(0, 1), corner(1, 1)}, texture_, shader_);
        }
}
