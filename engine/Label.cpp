/*
 * Turns a text into textured quads in two stages. Setters that change the text's shape run
 * layOut(), which measures in points and asks nothing about the screen. draw() then works out how
 * many pixels a point covers and lets Glyphs::make() fetch pictures for that scale from the shared
 * GlyphCache. The pictures stay from frame to frame; a zero scale or a new cache generation marks
 * them stale, so they are fetched again only when the label is next drawn in sight.
 */
#include "engine/Label.h"

#include "engine/Director.h"
#include "engine/Font.h"
#include "engine/GlyphCache.h"
#include "engine/Renderer.h"
#include "engine/TextLayout.h"

#include <algorithm>
#include <cmath>

namespace {

// Glyphs are drawn up to this font size in pixels, and enlarged beyond.
constexpr float LARGEST = 200;

// A glyph's picture with its upper-left corner, in pixels from the label's lower-left one.
struct Drawn {
    // Borrowed from the cache, so draw() compares generations before it follows the pointer.
    const GlyphCache::Glyph* glyph;
    float x, y;
};

}

struct Label::Glyphs {
    TextLayout layout;
    // Made for one scale; kept while the label grows or shrinks, until it rests.
    std::vector<Drawn> outlines, glyphs;
    // What the pictures were made for, and what the latest frame asked for; they differ while the
    // label is being scaled.
    Size scale, wanted;        // pixels for each point
    unsigned generation = 0;

    void make(float fontSize, float stroke);
};

Label::Label() : glyphs_(std::make_unique<Glyphs>()) { setAnchorPoint({0.5f, 0.5f}); }

// Defaulted here because the unique_ptr can only delete Glyphs where that type is complete.
Label::~Label() = default;

Label* Label::create(std::string_view text, std::string_view font, float fontSize) { return create(text, font, fontSize, {}); }

Label* Label::create(std::string_view text, std::string_view font, float fontSize, Size dimensions, Align horizontal, Align vertical) {
    Label* label = createObject<Label>();
    label->text_ = text;
    label->font_ = font;
    label->fontSize_ = fontSize;
    label->dimensions_ = dimensions;
    label->horizontal_ = horizontal;
    label->vertical_ = vertical;
    label->layOut();
    return label;
}

void Label::setString(std::string_view text) {
    if (text == text_) return;
    text_ = text;
    layOut();
}

void Label::setFontName(std::string_view font) {
    if (font == font_) return;
    font_ = font;
    layOut();
}

void Label::setFontSize(float size) {
    if (size == fontSize_) return;
    fontSize_ = size;
    layOut();
}

void Label::setDimensions(Size dimensions) {
    if (dimensions == dimensions_) return;
    dimensions_ = dimensions;
    layOut();
}

void Label::setAlignment(Align horizontal, Align vertical) {
    if (horizontal == horizontal_ && vertical == vertical_) return;
    horizontal_ = horizontal;
    vertical_ = vertical;
    layOut();
}

void Label::enableStroke(Color3 color, float width) {
    strokeColor_ = color;
    // Only the width changes the pictures; the colour is applied at each draw.
    if (width != strokeWidth_) glyphs_->scale = {};
    strokeWidth_ = width;
}

void Label::disableStroke() { enableStroke(strokeColor_, 0); }

float Label::getDrawnFontSize() const { return glyphs_->layout.fontSize; }

bool Label::isCut() const { return glyphs_->layout.cut; }

Rect Label::getTextBounds() const { return glyphs_->layout.bounds; }

void Label::layOut() {
    glyphs_->layout = TextLayout::make(text_, Font::named(font_), fontSize_, dimensions_, horizontal_, vertical_);
    // With a zero scale the ratio in draw() becomes 0, which forces make() to run for the new
    // glyphs.
    glyphs_->scale = {};
    setContentSize(glyphs_->layout.size);
}

void Label::Glyphs::make(float fontSize, float stroke) {
    // Sizes count sixteenths of a pixel, at least one whole pixel: 12 points at scale 2.5 are 30
    // pixels, so 480. draw() caps the size at 200 pixels, 3200 sixteenths, which fits 16 bits.
    const auto sixteenth = [](float value) { return static_cast<std::uint16_t>(std::max(std::lround(value * 16), 16l)); };
    Font::Look look{sixteenth(fontSize * scale.width), sixteenth(fontSize * scale.height), 0, 0};
    // Comes first, so that the generation noted next already counts what this does to the cache
    // and no pointer gathered below is older.
    GlyphCache::makeRoom();
    generation = GlyphCache::generation();
    outlines.clear();
    glyphs.clear();
    for (const TextLayout::Glyph& glyph : layout.glyphs) {
        // Whole pixels and quarters, so that every glyph is as sharp as it was drawn.
        const float exact = std::floor(glyph.pen.x * scale.width * 4 + 0.5f) / 4, x = std::floor(exact),
                    y = std::round(glyph.pen.y * scale.height);
        // The quarter, 0 to 3, is drawn into the picture and the rest moves the quad: 10.3 becomes
        // 10.25, thus x 10 and shift 1, while 9.9 becomes 10 with shift 0.
        look.shift = static_cast<std::uint8_t>((exact - x) * 4);
        for (const bool outline : {true, false}) {
            if (outline && stroke <= 0) continue;
            // Eighths of a pixel in one byte: 1.5 points at scale 2 give 24. At least 1, because 0
            // stands for the filled glyph.
            look.stroke = outline ? static_cast<std::uint8_t>(std::clamp(std::lround(stroke * scale.height * 8), 1l, 255l)) : 0;
            const GlyphCache::Glyph* picture = GlyphCache::get(glyph.font, glyph.id, look);
            if (picture->texture) (outline ? outlines : glyphs).push_back({picture, x + picture->left, y + picture->top});
        }
    }
}

void Label::draw() {
    const float opacity = getDisplayedOpacity();
    Renderer* renderer = Director::shared()->renderer();
    const Transform t = nodeToWorld();
    const Rect& bounds = glyphs_->layout.bounds;
    const float fontSize = getDrawnFontSize(), rim = strokeWidth_ + fontSize / 2;   // glyphs reach over their line
    // Leaves before the scale is looked at, so that a label out of sight fetches no pictures.
    if (opacity <= 0 || glyphs_->layout.glyphs.empty() ||
        !renderer->canSee(
            t.apply(Rect(bounds.minX() - rim, bounds.minY() - rim, bounds.size.width + 2 * rim, bounds.size.height + 2 * rim))))
        return;

    const Size pixels = renderer->pixelsPerPoint();
    // The lengths of the two transformed axes in pixels, so turning or mirroring does not change
    // them: turned by 90 degrees at scale 2, a is 0 and b is 2, and the width is still twice the
    // pixels of a point.
    Size scale{std::hypot(t.a * pixels.width, t.b * pixels.height), std::hypot(t.c * pixels.width, t.d * pixels.height)};
    // Put this way round so that NaN leaves too; the scale is a divisor further down.
    if (!(scale.width > 0 && scale.height > 0)) return;
    const float tooLarge = fontSize * std::max(scale.width, scale.height) / LARGEST;
    // 100 points at scale 4 would be 400 pixels; tooLarge is 2, so the pictures are made at scale
    // 2 and the quads stretch them.
    if (tooLarge > 1) scale = {scale.width / tooLarge, scale.height / tooLarge};
    Glyphs& drawn = *glyphs_;
    const float ratio = drawn.scale.height > 0 ? scale.height / drawn.scale.height : 0;
    // True when two frames in a row ask for the same scale.
    const bool rests = scale == std::exchange(drawn.wanted, scale);
    // Pictures made at scale 2 are stretched up to 3 and shrunk down to 1, and made anew beyond.
    // Once the scale rests they are made for exactly that size, so an animation does not fill the
    // cache with a size for each frame.
    if (drawn.generation != GlyphCache::generation() || ratio < 0.5f || ratio > 1.5f || (rests && scale != drawn.scale)) {
        drawn.scale = scale;
        drawn.make(fontSize, strokeWidth_);
    }

    // A label that is neither turned nor mirrored lies on whole pixels.
    const bool upright = tooLarge <= 1 && t.b == 0 && t.c == 0 && t.a > 0 && t.d > 0 && scale == drawn.scale;
    // Upright, a picture's pixel is a screen pixel and only the origin is rounded: 10.3 points at
    // 2 pixels each are 20.6, thus 21, thus 10.5 points. Otherwise the pictures' pixels are first
    // turned back into points and then follow the node.
    const Transform place = upright ? Transform{1 / pixels.width, 0, 0, 1 / pixels.height, std::round(t.tx * pixels.width) / pixels.width,
        std::round(t.ty * pixels.height) / pixels.height}
                                    : t * Transform{1 / drawn.scale.width, 0, 0, 1 / drawn.scale.height, 0, 0};
    const auto alpha = static_cast<std::uint8_t>(opacity * 255 + 0.5f);
    const auto show = [&](const Drawn& one, Color4 color) {
        const GlyphCache::Glyph& glyph = *one.glyph;
        // y grows upwards and a glyph hangs down from its upper-left corner, so the low corners
        // take the texture's bottom, v = 1.
        const Point low = place.apply(Point{one.x, one.y - glyph.height}),
                    lowRight = place.apply(Point{one.x + glyph.width, one.y - glyph.height});
        const Point high = place.apply(Point{one.x, one.y}), highRight = place.apply(Point{one.x + glyph.width, one.y});
        renderer->quad({{low.x, low.y, 0, 1, color}, {lowRight.x, lowRight.y, 1, 1, color}, {high.x, high.y, 0, 0, color},
                           {highRight.x, highRight.y, 1, 0, color}},
            glyph.texture);
    };
    // All outlines go before the first glyph, or one letter's rim would cover its neighbour.
    for (const Drawn& one : drawn.outlines) show(one, {strokeColor_.r, strokeColor_.g, strokeColor_.b, alpha});
    const Color3 c = getColor();
    // A coloured glyph is multiplied by white to keep its own colours; only the opacity reaches
    // it.
    for (const Drawn& one : drawn.glyphs) show(one, one.glyph->coloured ? Color4{255, 255, 255, alpha} : Color4{c.r, c.g, c.b, alpha});
}
