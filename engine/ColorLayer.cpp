#include "engine/ColorLayer.h"

#include "engine/Director.h"
#include "engine/Renderer.h"

#include <cmath>

ColorLayer* ColorLayer::create(Color4 color) { return create(color, Director::shared()->getWindowSize()); }

ColorLayer* ColorLayer::create(Color4 color, Size size) {
    auto* layer = createObject<ColorLayer>();
    layer->setColor({color.r, color.g, color.b});
    layer->setOpacity(color.a);
    layer->setContentSize(size);
    return layer;
}

void ColorLayer::draw() {
    const Color3 color = getColor();
    const Color4 shown{color.r, color.g, color.b, static_cast<std::uint8_t>(std::lround(getDisplayedOpacity() * 255))};
    if (shown.a == 0) return;
    const Transform world = nodeToWorld();
    const Size size = getContentSize();
    const auto corner = [&](float x, float y) {
        const Point p = world.apply(Point{x, y});
        return Vertex{p.x, p.y, 0, 0, shown};
    };
    Director::shared()->renderer()->quad(
        {corner(0, 0), corner(size.width, 0), corner(0, size.height), corner(size.width, size.height)}, nullptr);
}
