// A text. Glyphs that the font lacks come from other fonts of the system; Arabic and Thai are shaped. In a box the font
// size is a wish: a text that does not fit is drawn smaller, so that whoever sets one need not think of its length.
#pragma once

#include "engine/Node.h"

#include <memory>
#include <string>
#include <string_view>

enum class Align { Start, Center, End };         // left, centre, right; top, centre, bottom

class Label : public Node {
public:
    Label();
    ~Label() override;
    static Label* create(std::string_view text, std::string_view font, float fontSize);
    // Dimensions (0,0): the natural size; else the text wraps and the size is the box.
    static Label* create(std::string_view text, std::string_view font, float fontSize, Size dimensions,
                         Align horizontal = Align::Center, Align vertical = Align::Start);

    void setString(std::string_view text);
    const std::string& getString() const { return text_; }
    void setFontName(std::string_view font);
    const std::string& getFontName() const { return font_; }
    void setFontSize(float size);
    float getFontSize() const { return fontSize_; }
    float getDrawnFontSize() const;
    void setDimensions(Size dimensions);
    void setAlignment(Align horizontal, Align vertical);
    // An outline of 0.5 to 3 points; never part of the measured size.
    void enableStroke(Color3 color, float width);
    void disableStroke();
    bool hasStroke() const { return strokeWidth_ > 0; }
    // Whether part of the text did not fit its dimensions at the smallest size either; for tests of layouts.
    bool isCut() const;
    // The box of the drawn text in the label's space.
    Rect getTextBounds() const;
    void draw() override;

private:
    void layOut();
    std::string text_, font_;
    float fontSize_ = 12, strokeWidth_ = 0;
    Size dimensions_;
    Align horizontal_ = Align::Center, vertical_ = Align::Start;
    Color3 strokeColor_;
    struct Glyphs;
    std::unique_ptr<Glyphs> glyphs_;
};
