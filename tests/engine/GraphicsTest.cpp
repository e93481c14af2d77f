// Pictures, sheets, maps, particles and texts as far as they work without a window: sizes and places.
#include "TestPictures.h"
#include "TestWorld.h"
#include "engine/Font.h"
#include "engine/Label.h"
#include "engine/Particles.h"
#include "engine/Sprite.h"
#include "engine/SpriteFrame.h"
#include "engine/SpriteFrameCache.h"
#include "engine/TextLayout.h"
#include "engine/Texture.h"
#include "engine/TextureCache.h"
#include "engine/TileMap.h"

namespace {

using TestPictures::plain;
using TestPictures::write;

// Both caches are reached through static calls and outlive a test, so the fixture empties them at
// its end. A later test that uses the same path then reads its own file instead of getting a
// picture kept from before.
class GraphicsTest : public TestWorld {
protected:
    ~GraphicsTest() override {
        SpriteFrameCache::clear();
        TextureCache::clear();
    }
    // Writes an opaque picture of one colour and returns its full path. The check is an EXPECT,
    // since an ASSERT can't stand in a function that returns a value; a failed save therefore
    // shows up again in the test that uses the path.
    std::string picture(const std::string& name, int width, int height) {
        EXPECT_TRUE(plain(width, height, {9, 8, 7, 255}).savePng((folder + name).c_str()));
        return folder + name;
    }
};

TEST_F(GraphicsTest, SpritesTakeTheSizeOfTheirPicture) {
    Sprite* sprite = Sprite::create(picture("a.png", 30, 20));
    ASSERT_TRUE(sprite);
    EXPECT_EQ(sprite->getContentSize(), (Size{30, 20}));
    // The scale is set before the picture changes, so the test sees that a new picture brings a
    // new size but leaves the scale alone. The content size stays that of the picture, 50 by 10,
    // and isn't doubled.
    sprite->setScale(2);
    EXPECT_TRUE(sprite->setPicture(picture("b.png", 50, 10)));
    EXPECT_EQ(sprite->getContentSize(), (Size{50, 10}));
    EXPECT_EQ(sprite->getScale(), 2);
    Texture* texture = sprite->getTexture();
    // A picture that can't be read must leave the sprite as it was, with its old texture, whereas
    // create gives no sprite at all.
    EXPECT_FALSE(sprite->setPicture(folder + "none.png"));
    EXPECT_EQ(sprite->getTexture(), texture);
    EXPECT_EQ(Sprite::create(folder + "none.png"), nullptr);
    EXPECT_EQ(TextureCache::add(folder + "b.png"), texture) << "read once";
}

// The left half is there, within a parent that is moved and enlarged.
TEST_F(GraphicsTest, AFingerHitsWhatIsDrawn) {
    TestPictures::halves(40, 30).savePng((folder + "halves.png").c_str());
    Node* parent = Node::create();
    parent->setPosition({100, 50});
    parent->setScale(2);
    scene->addChild(parent);
    Sprite* sprite = Sprite::create(folder + "halves.png");
    // With its anchor at zero the picture begins at the parent's origin. Moved by (100, 50) and
    // doubled, its 40 by 30 pixels cover x from 100 to 180 and y from 50 to 110. The point at x
    // 120 falls on pixel column 10, in the drawn half, and x 160 on column 30, in the empty one.
    sprite->setAnchorPoint({});
    parent->addChild(sprite);
    const Point left{120, 80}, right{160, 80};
    const auto hits = [&] { return std::pair(parent->isDrawnAt(left), parent->isDrawnAt(right)); };
    EXPECT_EQ(hits(), std::pair(true, false));
    EXPECT_FALSE(parent->isDrawnAt({99, 80})) << "beside it";
    sprite->setFlipX(true);
    EXPECT_EQ(hits(), std::pair(false, true));
    // Only the 20 drawn columns remain, so the sprite now ends at x 140 and the right point lies
    // outside it. The flip is still on but changes nothing here, as the whole part is drawn.
    sprite->setTextureRect({0, 0, 20, 30});
    EXPECT_EQ(hits(), std::pair(true, false)) << "a part of the picture";
    // The 20 columns are stretched to 40, so x 160 is back inside: 30 units from the edge is
    // column 15 of the part.
    sprite->setScaleX(2);
    EXPECT_EQ(hits(), std::pair(true, true));
    sprite->setOpacity(0);
    EXPECT_EQ(hits(), std::pair(false, false));
    // Opacity is raised above zero first, so that the next miss can only come from the node being
    // hidden. It stays at 9 for the loop below.
    sprite->setOpacity(9);
    sprite->setVisible(false);
    EXPECT_EQ(hits(), std::pair(false, false));
    sprite->setVisible(true);
    // The limit lies between 95 and 96 of the picture's own alpha. The sprite's opacity is still 9
    // and yet 96 is hit, so the two aren't multiplied before the comparison. Both points lie
    // inside the stretched part, so they must agree.
    for (const int alpha : {0, 95, 96}) {
        SCOPED_TRACE(alpha);
        // The new picture takes the path of the old one, because reload reads again from where the
        // texture came.
        TestPictures::plain(40, 30, {255, 255, 200, static_cast<std::uint8_t>(alpha)}).savePng((folder + "halves.png").c_str());
        sprite->getTexture()->reload();               // another picture by the time it is read again
        EXPECT_EQ(hits(), std::pair(alpha == 96, alpha == 96)) << "a shadow or a glow is nothing to touch";
    }
}

// Each damaged input is refused on both ways in: by path through the cache, which must give null,
// and as bytes in memory through decode.
TEST_F(GraphicsTest, BrokenPicturesAreRefused) {
    const std::string path = picture("whole.png", 200, 200);
    const std::string whole = *Files::read(path);
    std::string huge = whole, empty = whole;
    // A PNG keeps its width in bytes 16 to 19, highest byte first. 200 is 00 00 00 C8 there; 08 in
    // the third place makes it 0x08C8.
    huge[18] = 0x08;       // 2,248 pixels wide: some phones would show nothing
    // Overwrites the four bytes of the width with zeros and leaves the height at 200.
    empty.replace(16, 4, 4, '\0');
    const std::pair<const char*, std::string> cases[] = {
        {"nothing", ""}, {"text", "this is no picture at all, whatever its name says"}, {"header cut", whole.substr(0, 20)}, {"huge", huge},
        {"no width", empty}, {"JPEG that ends", "\xff\xd8\xff\xe0"},
        {"JPEG of markers", std::string("\xff\xd8") + std::string(50, '\xff')}};
    for (const auto& [name, bytes] : cases) {
        EXPECT_EQ(TextureCache::add(write(folder + name, bytes)), nullptr) << name;
        EXPECT_FALSE(Image::decode({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()})) << name;
    }
    // The first 33 bytes hold the signature and the header, so the size can still be read here. It
    // is the pixel data that breaks off, and load must notice that too.
    EXPECT_FALSE(Image::load(write(folder + "body cut", whole.substr(0, 60))));
}

// A frame is given as x, y, width and height within the sheet. Bad frames are dropped one by one
// while the sheet itself is accepted: out.png would reach from 90 to 120 in a picture 100 wide,
// and odd.png has no rectangle. Adding the same sheet twice is no error.
TEST_F(GraphicsTest, SheetsGiveTheirFrames) {
    picture("sheet.png", 100, 50);
    const std::string file =
        write(folder + "sheet.plist", R"({"texture":"sheet.png","frames":{"one.png":[10,20,30,30],"out.png":[90,0,30,30],"odd.png":"x"}})");
    EXPECT_TRUE(SpriteFrameCache::addSheet(file));
    EXPECT_TRUE(SpriteFrameCache::addSheet(file));
    ASSERT_TRUE(SpriteFrameCache::get("one.png"));
    EXPECT_EQ(SpriteFrameCache::get("one.png")->getRect(), (Rect{10, 20, 30, 30}));
    EXPECT_EQ(Sprite::createWithFrameName("one.png")->getContentSize(), (Size{30, 30}));
    for (const char* missing : {"out.png", "odd.png", "none.png"}) EXPECT_EQ(Sprite::createWithFrameName(missing), nullptr) << missing;
    // Here the sheet as a whole fails: no content, a list instead of an object, no texture named,
    // a texture that doesn't exist, and text that ends too early.
    for (const char* broken :
        {"", "[]", "{\"frames\":{}}", "{\"texture\":\"none.png\",\"frames\":{}}", "{\"texture\":\"sheet.png\",\"frames\":{\"a\""})
        EXPECT_FALSE(SpriteFrameCache::addSheet(write(folder + "broken.plist", broken))) << broken;

    // The order matters. Sprites made above still wait in the pool and use their frames, so the
    // pool goes first, then the frames, and the textures last. Otherwise the sheet could still
    // count as used.
    AutoreleasePool::drain();
    SpriteFrameCache::removeUnused();
    TextureCache::removeUnused();
    EXPECT_EQ(TextureCache::get(folder + "sheet.png"), nullptr) << "nobody shows it";
    ASSERT_TRUE(SpriteFrameCache::get("one.png")) << "who asks for a frame need not know that its sheet is gone";
    EXPECT_EQ(SpriteFrameCache::get("one.png")->getRect(), (Rect{10, 20, 30, 30}));
}

// The helper writes a map whose head varies, while its layer always claims 3 by 2 cells; so a case
// can break the head or the cells alone.
TEST_F(GraphicsTest, TileMapPlacesCellsOffTheGridToo) {
    const auto map = [this](const std::string& head, const std::string& cells) {
        return TileMap::create(
            write(folder + "map.tmx", "<?xml version=\"1.0\"?><map " + head +
                                          " tilewidth=\"128\" tileheight=\"40\"><layer name=\"ground\" width=\"3\" height=\"2\">"
                                          "<data encoding=\"csv\">\n" +
                                          cells + "\n</data></layer></map>"));
    };
    const std::string head = "orientation=\"isometric\" width=\"3\" height=\"2\"";
    TileMap* made = map(head, "1,2,3,\n4,5,6");
    ASSERT_TRUE(made);
    EXPECT_EQ(made->layerNamed("other"), nullptr);
    const TileLayer* layer = made->layerNamed("ground");
    ASSERT_TRUE(layer);
    EXPECT_EQ(layer->getLayerSize(), (Size{3, 2}));
    // Cells are counted by column and row from zero: (1, 1) is entry 1 * 3 + 1 = 4 of the list,
    // which holds 5. Outside the layer the answer is 0.
    EXPECT_EQ(layer->tileAt(1, 1), 5);
    EXPECT_EQ(layer->tileAt(3, 0), 0);
    EXPECT_EQ(layer->tileAt(0, -1), 0);
    // With tiles of 128 by 40, a step in x goes 64 right and 20 down, and a step in y goes 64 left
    // and 20 down. From (128, 40) the cell (5, -3) lies at 128 + 64 * 8 = 640 and 40 - 20 * 2 = 0.
    // Cells outside the map follow the same rule and aren't clamped.
    EXPECT_EQ(layer->positionAt({0, 0}), (Point{128, 40}));
    EXPECT_EQ(layer->positionAt({5, -3}), (Point{640, 0}));
    EXPECT_EQ(layer->positionAt({-2, 9}), (Point{-576, -100}));

    EXPECT_EQ(TileMap::create(folder + "none.tmx"), nullptr);
    EXPECT_EQ(map(head, "1,2,3"), nullptr) << "cells are missing";
    // The layer still has its six matching cells, so it is the width in the map's head that gets
    // this one refused.
    EXPECT_EQ(map("orientation=\"isometric\" width=\"300\" height=\"2\"", "1,2,3,4,5,6"), nullptr) << "beyond the limit";
    EXPECT_EQ(map("orientation=\"orthogonal\" width=\"3\" height=\"2\"", "1,2,3,4,5,6"), nullptr);
    EXPECT_EQ(TileMap::create(write(folder + "empty.tmx", "<map")), nullptr);
}

TEST_F(GraphicsTest, ParticlesEndAndRemoveThemselves) {
    picture("spark.png", 8, 8);
    // The Ref keeps the object alive after the scene has dropped it; otherwise its count couldn't
    // be read at the end. That last count of 1 is the Ref's own.
    Ref<Particles> particles = Particles::create(
        write(folder + "spark.plist", R"({"texture":"spark.png","max":20,"life":[0.5,0.2],"rate":100,"duration":0.3,"speed":[50,10]})"));
    ASSERT_TRUE(particles);
    particles->setAutoRemoveOnFinish(true);
    scene->addChild(particles);
    // At 0.4 s nothing new has been emitted for 0.1 s, but living particles keep the node in the
    // scene. At 1.2 s even a life of 0.5 + 0.2 s begun at 0.3 s is over, and the node has removed
    // itself.
    seconds(0.4f);
    EXPECT_EQ(particles->getParent(), scene);
    seconds(0.8f);
    EXPECT_EQ(particles->getParent(), nullptr);
    EXPECT_EQ(particles->retainCount(), 1) << "the scheduler let go of it";
    EXPECT_EQ(Particles::create(folder + "none.plist"), nullptr);
    EXPECT_EQ(Particles::create(write(folder + "broken.plist", "{\"texture\":\"none.png\"}")), nullptr);
}

TEST_F(GraphicsTest, LabelsMeasureAndWrap) {
    constexpr const char* FONT = "DejaVu Sans";
    Label* line = Label::create("A farm", FONT, 20);
    const Size natural = line->getContentSize();
    EXPECT_GT(natural.width, 40);
    EXPECT_LT(natural.width, 90);
    line->enableStroke({0, 0, 0}, 3);
    EXPECT_EQ(line->getContentSize(), natural) << "the outline is never part of the size";
    line->setString("A farm\nA farm");
    EXPECT_EQ(line->getContentSize().width, natural.width);
    EXPECT_NEAR(line->getContentSize().height, 2 * natural.height, 2);
    line->setString("");
    EXPECT_EQ(line->getContentSize().width, 0);
}

// Expected breaks are written as line feeds into a second text, and both must put the same glyphs
// in the same places. The lines of centred text should be of similar length, rather than one full
// line and a short rest.
TEST_F(GraphicsTest, CentredTextIsBrokenEvenly) {
    const auto lay = [](const std::string& text, Align align) {
        return TextLayout::make(text, Font::named("DejaVu Sans"), 20, {400, 120}, align, Align::Start);
    };
    // Places are compared as whole tenths, so that tiny differences in floating point don't count.
    const auto places = [](const TextLayout& layout) {
        std::vector<std::tuple<unsigned, int, int>> result;
        for (const TextLayout::Glyph& glyph : layout.glyphs)
            result.emplace_back(glyph.id, std::lround(glyph.pen.x * 10), std::lround(glyph.pen.y * 10));
        return result;
    };
    // The cases fix where a break may fall: each paragraph is balanced by itself and empty lines
    // stay, the hyphenated word isn't torn, a no-break space holds the exclamation mark to its
    // word, and Japanese splits without spaces, here into 17 and 17 characters. What fits on one
    // line stays there.
    const struct { const char *text, *broken; } cases[] = {           // as if the text itself had these breaks
        {"Your friends say thank you for your help.", "Your friends say thank\nyou for your help."},
        {"Hello!\n\nYour friends say thank you for your help.", "Hello!\n\nYour friends say thank\nyou for your help."},
        {"Here comes blackberry-blackberry jam today", "Here comes\nblackberry-blackberry jam today"},
        {"Vous n’avez plus rien à semer aujourd’hui\u00a0!", "Vous n’avez plus rien\nà semer aujourd’hui\u00a0!"},
        {"日本語の文章はどこでも改行できます日本語の文章はどこでも改行できます", "日本語の文章はどこでも改行できます\n日本語の文章はどこでも改行できます"},
        {"A farm", "A farm"},
        {"", ""}};
    for (const auto& [text, broken] : cases) {
        SCOPED_TRACE(text);
        EXPECT_EQ(places(lay(text, Align::Center)), places(lay(broken, Align::Center)));
    }
    // For these no exact breaks are expected. They only hold centred text to the limits of text
    // aligned at the start: as many glyphs, the same font size and height, and no greater width.
    for (const char* text : {"Your friends say thank you for your help.", "شكرا لكم على المساعدة في المزرعة اليوم يا أصدقائي الأعزاء جدا",
             "ขอบคุณสำหรับความช่วยเหลือของคุณในฟาร์มของเราวันนี้นะครับเพื่อนรัก", "averyveryverylongwordthatfitsintonolineofthisbox at all", " \n "}) {
        SCOPED_TRACE(text);
        const TextLayout plain = lay(text, Align::Start), even = lay(text, Align::Center);
        EXPECT_EQ(even.glyphs.size(), plain.glyphs.size());
        EXPECT_EQ(even.fontSize, plain.fontSize);
        EXPECT_EQ(even.bounds.size.height, plain.bounds.size.height) << "no line more";
        EXPECT_LE(even.bounds.size.width, plain.bounds.size.width);
    }
}

TEST_F(GraphicsTest, LabelsInABoxShowTheirWholeText) {
    constexpr const char* FONT = "DejaVu Sans";
    const std::string words = "words of a usual length ";
    const auto times = [](int count, const std::string& text) {
        std::string all;
        for (int i = 0; i < count; ++i) all += text;
        return all;
    };
    // The ranges show two limits. To keep a long word whole, text of 20 shrinks to 14 at the
    // lowest, and then the word is broken; at 12 it is broken without shrinking. Too many lines
    // may press the size down to 8, and what doesn't fit even then is cut.
    const struct { std::string text; float wanted, least, most; bool cut; } cases[] = {
        {"short", 20, 20, 20, false},
        {"words that need more than one line", 20, 20, 20, false},
        {"spaces at the end do      \n      not count", 20, 20, 20, false},
        {"日本語の文章はどこでも改行できます", 20, 20, 20, false},
        {"its longestwords", 20, 14, 19, false},                               // are not broken
        {"averyveryverylongwordthatdoesnotfit", 20, 14, 14, false},            // is, for it stays readable
        {"averyveryverylongwordthatdoesnotfit", 12, 12, 12, false},
        {times(3, words), 20, 14, 19, false},
        {times(8, words), 20, 8, 13, false},
        {times(40, words), 20, 8, 8, true},
        {times(8, words), 30, 8, 13, false}};
    for (const auto& example : cases) {
        SCOPED_TRACE(example.text);
        Label* label = Label::create("before", FONT, example.wanted, {110, 120}, Align::Start);
        // The text is set after creation, so the layout must be made anew and not kept from the
        // first string.
        label->setString(example.text);
        EXPECT_EQ(label->getContentSize(), (Size{110, 120}));
        EXPECT_EQ(label->isCut(), example.cut);
        EXPECT_EQ(label->getFontSize(), example.wanted) << "the wish stays";
        EXPECT_GE(label->getDrawnFontSize(), example.least);
        EXPECT_LE(label->getDrawnFontSize(), example.most);
        EXPECT_LE(label->getTextBounds().size.width, 110.5f);
        EXPECT_LE(label->getTextBounds().size.height, 124);
        // The top of the text stays at the top edge of the box, which is 120 high, so what little
        // it may exceed the box goes out below.
        EXPECT_NEAR(label->getTextBounds().maxY(), 120, 0.5);
        label->setString("short");
        EXPECT_EQ(label->getDrawnFontSize(), example.wanted) << "and returns";
    }
}

// Some of these texts aren't valid UTF-8. They must come back byte for byte from getString and
// still have a height, also under a font name that is empty or unknown.
TEST_F(GraphicsTest, LabelsTakeAnyTextAndFont) {
    for (const char* text : {"العربية 123 abc", "ภาษาไทย", "한국어", "👨‍👩‍👧 👍🏽 ❤️", "\xff\xfe broken \xe4\xb8",
             "\xf4\x90\x80\x80", "\t\r\n\x01", "é", "\xef\xb8\x8f", "\u202ereversed"}) {
        for (const char* font : {"Arial", "Arial Rounded MT Bold.ttf", "", "no such font"}) {
            Label* label = Label::create(text, font, 24);
            EXPECT_EQ(label->getString(), text);
            EXPECT_GT(label->getContentSize().height, 0) << text;
            // The result doesn't matter here; the call only has to get through a box too small for
            // the text.
            Label::create(text, font, 24, {10, 10})->isCut();
        }
    }
    // A size of zero or less gives a label without width or height, while an absurdly large one is
    // brought down until the letter fits its box uncut.
    EXPECT_EQ(Label::create("x", "Arial", -3)->getContentSize(), Size{});
    EXPECT_EQ(Label::create("x", "Arial", 0)->getContentSize(), Size{});
    EXPECT_FALSE(Label::create("x", "Arial", 1e9f, {10, 10})->isCut());
}

}
