/*
 * Draws small scenes into a window of 1280 by 800 pixels, reads the frame back and compares
 * colours at points given in design units. Within the fixture, add() puts a sprite into the scene,
 * shot() runs a frame and copies it, and colour() looks up a point in that copy. Several tests
 * draw, disturb the cache, the shared pages or the graphics context, and expect the next picture
 * to be the same. The default pixel format and the choice of fine pictures are shared by the whole
 * process, so a test that changes them puts them back.
 */
#include "TestPictures.h"
#include "TestWorld.h"
#include "engine/Ahead.h"
#include "engine/Application.h"
#include "engine/ColorLayer.h"
#include "engine/Label.h"
#include "engine/Limits.h"
#include "engine/NineSlice.h"
#include "engine/Picture.h"
#include "engine/RenderTexture.h"
#include "engine/Renderer.h"
#include "engine/ShaderProgram.h"
#include "engine/Sprite.h"
#include "engine/Texture.h"
#include "engine/TextureCache.h"
#include "engine/TileMap.h"
#include "engine/Window.h"

#include <GLES2/gl2.h>

#include <random>
#include <set>

namespace {

using TestPictures::halves;
using TestPictures::plain;

// The frame is larger than the design, and by another factor in each direction.
class PictureTest : public TestWorld {
protected:
    // With this frame and design a unit is 4/3 pixels wide and 5/4 pixels high, so a mix-up of the
    // two axes shows in the colours.
    PictureTest() {
        EXPECT_TRUE(Window::open(1280, 800, true));
        Director::shared()->setFrameSize(1280, 800);
        Director::shared()->setDesignSize(960, 640);
    }
    // Runs before the destructor of TestWorld, so the sprites let go of their textures while the
    // window still has its graphics.
    ~PictureTest() override {
        scene->removeAllChildren();
        Window::close();
    }

    // Each call runs one more frame before it reads, so whatever was changed since the last one is
    // in the picture, and anything that needs several frames to settle has to get them beforehand.
    Image shot() {
        frames(1);
        return {1280, 800, Window::shared()->readPixels()};
    }
    // The colour under a point of the design.
    static std::array<int, 3> colour(const Image& image, float x, float y) {
        // Design points count from below and rows of the image from above: {125, 102} gives 125 *
        // 4/3 = 166.7 and 800 - 102 * 5/4 = 672.5, thus the pixel 166, 672.
        const Point pixel = Director::shared()->windowToFrame({x, y});
        const std::uint8_t* p = image.at(static_cast<int>(pixel.x), static_cast<int>(pixel.y));
        return {p[0], p[1], p[2]};
    }
    // The anchor is the lower left corner unless another is given, so a test finds a spot of the
    // picture by adding its offset to the position. The scene keeps the sprite; the returned
    // pointer holds as long as it stays there.
    Sprite* add(Texture* texture, Point position, Point anchor = {}) {
        Sprite* sprite = Sprite::create(texture);
        sprite->setAnchorPoint(anchor);
        sprite->setPosition(position);
        scene->addChild(sprite);
        return sprite;
    }
};

using Rgb = std::array<int, 3>;

// The picture has a blue first row, red below it and a transparent right half. At a height of 10
// units from y = 100, the point y = 109 falls into that first row and y = 102 into the red; x =
// 125 lies in the left half and x = 175 in the right one.
TEST_F(PictureTest, SpriteShowsUprightFlippedTintedAndGrey) {
    Texture* texture = Texture::create(halves(100, 10));
    add(texture, {100, 100});
    add(texture, {100, 200})->setFlipX(true);
    Sprite* tinted = add(texture, {100, 300});
    tinted->setOpacity(128);
    tinted->setColor({128, 255, 255});
    add(texture, {100, 400})->setShader(ShaderProgram::get(ShaderProgram::GREY));
    // Added last but with order -1, so it lies behind the sprites and shows through wherever they
    // are transparent.
    scene->addChild(ColorLayer::create({0, 200, 0, 255}), -1);
    const Image image = shot();
    EXPECT_EQ(colour(image, 125, 102), (Rgb{255, 0, 0}));
    EXPECT_EQ(colour(image, 125, 109), (Rgb{0, 0, 255})) << "the first row is the upper one";
    EXPECT_EQ(colour(image, 175, 102), (Rgb{0, 200, 0})) << "transparent pixels leave what is below";
    // Flipped, the halves change places: the transparent one is now at the left.
    EXPECT_EQ(colour(image, 125, 202), (Rgb{0, 200, 0}));
    EXPECT_EQ(colour(image, 175, 202), (Rgb{255, 0, 0}));
    // The tint makes red 255 * 128/255 = 128, and the opacity halves that to 64. The green behind
    // keeps 127/255 of its 200, which is about 100.
    EXPECT_NEAR(colour(image, 125, 302)[0], 64, 2);
    EXPECT_NEAR(colour(image, 125, 302)[1], 100, 2);
    const Rgb grey = colour(image, 125, 402);
    // Equal channels alone would also be true of black, so the brightness is checked too.
    EXPECT_TRUE(grey[0] == grey[1] && grey[1] == grey[2] && grey[0] > 50) << grey[0];
}

// A map object of half a picture, in a moved and enlarged parent: the test reads the pixel of the picture
// itself, works within a touch, and the next frame shows what the last one did.
TEST_F(PictureTest, PixelTestOfAnObjectInsideATouch) {
    struct Listener : Node, TouchDelegate {
        std::function<void()> act;
        bool ccTouchBegan(Touch*, Event*) override { act(); return true; }
    };
    // Neither the place nor the scale of the parent may enter into the pixel test, which visits
    // the sprite alone; they are chosen so that the result would differ if they did.
    Node* parent = Node::create();
    parent->setPosition({250, 120});
    parent->setScale(3);
    scene->addChild(parent);
    Sprite* sprite = Sprite::create(Texture::create(halves(20, 10)));
    sprite->setAnchorPoint({});
    sprite->setPosition({7, 9});
    parent->addChild(sprite);
    // The target has a single pixel at its origin. Moving the sprite to {-x, -y} brings the point
    // x, y of the picture there, and a pixel that stays all zero means that nothing was drawn. The
    // old position is put back before returning, since the sprite is still part of the scene.
    const auto isTransparent = [sprite](float x, float y) {
        const Point position = sprite->getPosition();
        RenderTexture* target = RenderTexture::create(1, 1);
        target->begin();
        sprite->setPosition({-x, -y});
        target->visit(sprite);
        const std::vector<std::uint8_t> pixel = target->read(0, 0, 1, 1);
        target->end();
        sprite->setPosition(position);
        return pixel == std::vector<std::uint8_t>{0, 0, 0, 0};
    };
    const Image before = shot();
    std::vector<bool> answers;
    const auto listener = makeRef<Listener>();
    listener->act = [&] { answers = {isTransparent(5, 5), isTransparent(15, 5)}; };
    Director::shared()->touches()->add(listener.get(), 0, true);
    press(10, 10);
    // The picture is 20 wide: 5 lies in its filled half, 15 in the transparent one.
    EXPECT_EQ(answers, (std::vector<bool>{false, true}));
    EXPECT_EQ(shot().pixels, before.pixels);
    // Its act refers to variables of this test, so it must be gone from the dispatcher before they
    // are.
    Director::shared()->touches()->remove(listener.get());
}

// One that was decoded ahead looks like one that was not, also after the graphics were lost; the next session prepares
// what this one used, but nothing that a download may have changed meanwhile.
TEST_F(PictureTest, PreparedPicturesAreTheSame) {
    Files::setAssetRoot(folder);
    halves(100, 60).savePng((folder + "small.png").c_str());
    halves(400, 300).savePng((folder + "large.png").c_str());
    std::filesystem::create_directory(folder + "assets");
    std::filesystem::copy(folder + "small.png", folder + "assets/small.png");
    // Two names relative to the asset root and two full paths. The third is a byte for byte copy
    // of the first, the fourth the same file as the second.
    const std::vector<std::string> files = {"small.png", "large.png", folder + "assets/small.png", folder + "large.png"};
    const auto look = [&] {
        scene->removeAllChildren();
        for (std::size_t i = 0; i < files.size(); ++i) add(TextureCache::add(files[i]), {static_cast<float>(i) * 150, 100});
        return shot().pixels;
    };
    // The sprites go first, then the cache, so that the next look() has to get each picture anew
    // instead of finding it still loaded.
    const auto forget = [&] {
        scene->removeAllChildren();
        TextureCache::clear();
    };
    const std::vector<std::uint8_t> usual = look();
    EXPECT_EQ(TextureCache::add(files[0]), TextureCache::add(files[2])) << "the copy is the same picture";
    TextureCache::noteSession();
    // Only the names relative to the asset root are noted, each once and in the order of their
    // first use; the two full paths are left out.
    EXPECT_EQ(Files::read(folder + "pictures.txt"), "small.png\nlarge.png\n");
    // The first round takes pictures that had time to be decoded, the second asks for them at
    // once, when the work may be in any state. Both have to give the usual pixels.
    for (const bool wait : {true, false}) {
        forget();
        TextureCache::prepareLastSession();
        if (wait) TextureCache::waitForPrepared(10);
        EXPECT_EQ(look(), usual);
        // What was decoded ahead has been used up by look(), so the new context must get the
        // pictures in another way.
        Window::shared()->renewContext();
        EXPECT_EQ(shot().pixels, usual);
    }
    forget();
    TextureCache::endPreparing();
}

// It takes the place and the size of the usual one, also for a finger, and after the graphics were lost.
TEST_F(PictureTest, LargeScreensShowTheFinePicture) {
    // The usual picture is one red and the fine one has a transparent half, so a colour tells
    // which of them was drawn. The fine one has about 2.25 times the size: 36 * 2.25 = 81, and 54
    // * 2.25 = 121.5, rounded up to 122.
    ASSERT_TRUE(plain(54, 36, {200, 0, 0, 255}).savePng((folder + "sign.png").c_str()));
    ASSERT_TRUE(halves(122, 81).savePng((folder + "sign_fine.png").c_str()));
    // The cache is emptied before the choice changes, as a texture that is already loaded would be
    // handed out again under the same name.
    const auto show = [&](bool fine) {
        scene->removeAllChildren();
        TextureCache::clear();
        Image::preferFine(fine);
        return add(TextureCache::add(folder + "sign.png"), {100, 100});
    };
    // The comma runs show() before shot(), so the frame already holds the new sprite.
    EXPECT_EQ(colour((show(false), shot()), 140, 110), (Rgb{200, 0, 0}));
    const Sprite* sprite = show(true);
    EXPECT_EQ(sprite->getContentSize(), (Size{54, 36}));
    // Points for covers() count in the usual size, not in pixels of the fine picture. The filled
    // half ends at 54 / 2 = 27, between the 26 here and the 28 below.
    EXPECT_TRUE(sprite->getTexture()->covers({26, 18}));
    EXPECT_FALSE(sprite->getTexture()->covers({28, 18}));
    const Image seen = shot();
    // 124 is 24 units into the sprite and filled; 140 is 40 units in, past the middle, where the
    // empty scene shows.
    EXPECT_EQ(colour(seen, 124, 110), (Rgb{255, 0, 0}));
    EXPECT_EQ(colour(seen, 140, 110), (Rgb{0, 0, 0}));
    Window::shared()->renewContext();
    EXPECT_EQ(shot().pixels, seen.pixels);
    Image::preferFine(false);
}

// Runs of one pixel, of two and of more, with what differs between them.
std::optional<Picture> makePicture(const std::string& file) {
    Image image;
    image.width = 30;
    image.height = 20;
    // The name of the file is the length of a run: red goes up by one after that many pixels, and
    // wraps round at 256. Green changes with each pixel in the first 20 of every 50 and stays at 7
    // in the other 30, so every picture mixes parts that pack well with parts that do not.
    const std::size_t run = std::stoul(file);
    for (std::size_t i = 0; i < 600; ++i)
        image.pixels.insert(image.pixels.end(), {std::uint8_t(i / run), std::uint8_t(i % 50 < 20 ? i : 7), 0, 255});
    return Picture(image);
}

TEST_F(PictureTest, WhatWaitsForLongTakesLessAndStaysWhatItWas) {
    Ahead<Picture> ahead(makePicture, 1 << 20);
    ahead.prepare({"1", "2", "3", "50", "600"});
    ahead.wait(10);
    ahead.pack();
    // Asked for after pack(), and still expected to come out packed like those that were waiting
    // then.
    ahead.prepare({"700"});
    ahead.wait(10);
    for (const char* file : {"1", "2", "3", "50", "600", "700"}) {
        SCOPED_TRACE(file);
        std::optional<Picture> picture = ahead.take(file);
        ASSERT_TRUE(picture && picture->isPacked());
        // An empty vector could still hold its memory, so it is the capacity that has to be zero.
        EXPECT_EQ(picture->pixels.capacity(), 0u);
        // The raw picture has 30 * 20 * 4 = 2400 bytes. With runs of up to 3 there is little to
        // gain, so it may even grow a little, but by less than 100 bytes; longer runs have to save
        // more than a quarter.
        EXPECT_LT(picture->bytes(), std::stoi(file) > 3 ? 1700u : 2500u) << "of 2400";
        picture->unpack();
        EXPECT_EQ(picture->pixels, makePicture(file)->pixels);
    }
}

// The shader as the graphics card got it.
std::string sourceOf(ShaderProgram* program, GLint kind) {
    // The program does not tell its GL name, so it is made current and GL is asked for it. The
    // kind must be that of an attached shader, and the source shorter than the 4096 characters of
    // the buffer, since GL also writes a closing zero.
    program->use();
    GLint name = 0;
    glGetIntegerv(GL_CURRENT_PROGRAM, &name);
    GLuint shaders[2] = {};
    glGetAttachedShaders(static_cast<GLuint>(name), 2, nullptr, shaders);
    std::string source(4096, '\0');
    for (const GLuint shader : shaders) {
        GLint is = 0;
        GLsizei length = 0;
        glGetShaderiv(shader, GL_SHADER_TYPE, &is);
        if (is != kind) continue;
        glGetShaderSource(shader, static_cast<GLsizei>(source.size()), &length, source.data());
        source.resize(static_cast<std::size_t>(length));
        break;
    }
    return source;
}

// A desktop computes all with 32 bits. This rounds the coordinates that are not declared as highp to the 16 bits of a phone;
// one without highp takes the other way at each #ifdef.
ShaderProgram* asOnAPhone(ShaderProgram* program, bool hasHigh) {
    // Replaces the first occurrence, and leaves the source alone if there is none. That is what
    // lets the caller try both forms of the declaration.
    const auto replace = [](std::string& source, std::string_view part, std::string_view by) {
        if (const std::size_t at = source.find(part); at != source.npos) source.replace(at, part.size(), by);
    };
    std::string vertex = sourceOf(program, GL_VERTEX_SHADER), fragment = sourceOf(program, GL_FRAGMENT_SHADER);
    // The define has to follow the declaration, which it would otherwise rewrite. From there on
    // each use of the coordinate is rounded; the name inside the macro's own body is not expanded
    // again and still means the varying. A declaration with highp matches neither form and keeps
    // its full precision.
    for (const std::string coarse : {"varying mediump vec2 v_texCoord;", "varying vec2 v_texCoord;"})
        replace(fragment, coarse, coarse + "\n#define v_texCoord rounded(v_texCoord)\n");
    // The new name is defined nowhere, so the #ifdef takes its other branch.
    if (!hasHigh) for (std::string* source : {&vertex, &fragment}) replace(*source, "GL_FRAGMENT_PRECISION_HIGH", "NO");
    // A 16 bit float keeps 10 bits after the leading one, so the step is 2 to the power of the
    // exponent less 10. For 0.75 the exponent is -1 and the step 1/2048. The lower bound of 0.0001
    // keeps log2 away from zero.
    return ShaderProgram::create(vertex, "highp vec2 rounded(highp vec2 at) {"
        "highp vec2 step = exp2(floor(log2(max(at, 0.0001))) - 10.0); return floor(at / step + 0.5) * step; }\n" + fragment);
}

TEST_F(PictureTest, APhoneFindsEachPixelOfTheLargestPicture) {
    Image stripes = plain(Limits::PICTURE, 8, {255, 255, 255, 255});
    // Eight bytes are two pixels, so every second one loses red and green and turns blue between
    // white ones. A coordinate that slips by one pixel thus gives the other colour.
    for (std::size_t i = 0; i < stripes.pixels.size(); i += 8) stripes.pixels[i] = stripes.pixels[i + 1] = 0;
    Sprite* sprite = add(Texture::create(stripes), {});
    // The last 1000 pixels, where the coordinates are largest and a 16 bit float is at its
    // coarsest.
    sprite->setTextureRect({Limits::PICTURE - 1000.0f, 0, 1000, 8});
    // 0.75 units times 4/3 pixels a unit is exactly one pixel of the frame for each of the
    // picture.
    sprite->setScaleX(0.75f);                          // pixel upon pixel
    for (const char* key : {ShaderProgram::PLAIN, ShaderProgram::GREY}) {
        ShaderProgram* shader = ShaderProgram::get(key);
        const auto look = [&](ShaderProgram* other) {
            sprite->setShader(other);
            return shot().pixels;
        };
        const auto usual = look(shader);
        EXPECT_EQ(look(asOnAPhone(shader, true)), usual) << key;
        // Shows that the rounding does have an effect; without this the equality above would prove
        // nothing.
        EXPECT_NE(look(asOnAPhone(shader, false)), usual) << key << ": a phone without highp shows it as well as it can";
    }
}

// Pictures come and go for hours: those that are there at a time need no more pages than in the beginning.
TEST_F(PictureTest, SharedTexturesLoseNoRoom) {
    // A fixed seed gives the same sequence of numbers in each run.
    std::mt19937 chance(5);
    std::vector<Ref<Texture>> shown(400);
    // Textures that share a page have the same GL name, so the number of different names is the
    // number of pages in use.
    const auto pages = [&] {
        std::set<unsigned> names;
        for (const Ref<Texture>& texture : shown) names.insert(texture->getName());
        return names.size();
    };
    const auto next = [&] { return static_cast<int>(10 + chance() % 90); };
    for (int round = 0; round < 12000; ++round) {
        // The first 400 rounds fill the slots one by one; after that a random slot is replaced
        // each time. With sides of 10 to 99 pixels, some 1.2 million pixels are in use at a time.
        Ref<Texture>& one = shown[round < 400 ? static_cast<std::size_t>(round) : chance() % shown.size()];
        // The old texture goes before the new one is made, so that its room can be taken at once.
        // Assigning directly would hold both for a moment.
        one = nullptr;
        // The buffer is large enough for the largest size, 99 by 99.
        one = Texture::createPremultiplied(next(), next(), std::vector<std::uint8_t>(100 * 100 * 4, 255));
        // The pool may still hold a reference to what was just made, which would keep its room
        // taken after the slot is changed.
        AutoreleasePool::drain();
    }
    EXPECT_EQ(pages(), 1u);
}

// Letters have filled a page on which a picture stays.
TEST_F(PictureTest, WhereManySmallPicturesWereLargeOnesFit) {
    const Ref<Texture> stays = Texture::create(plain(20, 20, {255, 0, 0, 255}));
    std::vector<Ref<Texture>> pictures;
    // A page is full once the newest picture had to go to another page than the one that stays.
    // The check for an empty list comes first because back() needs an element, and it lets the
    // second filling start afresh after clear().
    const auto isFull = [&] { return !pictures.empty() && pictures.back()->getName() != stays->getName(); };
    while (!isFull()) pictures.emplace_back(Texture::create(plain(20, 20, {0, 0, 255, 255})));
    pictures.clear();
    AutoreleasePool::drain();
    while (!isFull()) pictures.emplace_back(Texture::create(plain(254, 254, {0, 255, 0, 255})));
    // The last picture is the one that went elsewhere, so more than 40 in the list means that at
    // least 40 of 254 by 254 found room beside the small one that stayed.
    EXPECT_GT(pictures.size(), 40u);
}

// Also in the midst of a frame that shows what goes, and when the graphics are lost afterwards.
TEST_F(PictureTest, AMemoryWarningGivesEmptyPagesBack) {
    // Its children are visited first, so the sprite has been handed to the renderer before it is
    // removed, its texture released and the cache purged, all before the frame ends. With last
    // empty, later frames do nothing more.
    struct Warned : Node {
        Ref<Sprite> last;
        void visit() override {
            Node::visit();
            if (!last) return;
            last->removeFromParent();
            last = nullptr;
            AutoreleasePool::drain();
            Director::shared()->purgeCachedData();
        }
    };
    const auto node = makeRef<Warned>();
    scene->addChild(node);
    std::vector<Ref<Texture>> first;
    // Fills pages until a picture lands on a second one. That picture is then alone there, and the
    // first page holds all the others.
    do first.emplace_back(Texture::create(plain(260, 260, {0, 0, 200, 255})));
    while (first.back()->getName() == first.front()->getName());
    const unsigned left = first.front()->getName(), given = first.back()->getName();
    node->last = Sprite::create(first.back());
    node->last->setPosition({300, 300});
    node->addChild(node->last);
    ColorLayer* plot = ColorLayer::create({0, 200, 0, 255}, {50, 50});     // takes its white from the same page
    plot->setPosition({100, 100});
    node->addChild(plot);
    add(first.front(), {600, 300});
    // From here on only the two sprites hold pictures: the one in the scene keeps the first page,
    // and the one in the node keeps the second until it goes during the frame.
    first.clear();
    AutoreleasePool::drain();
    const Image image = shot();
    EXPECT_EQ(colour(image, 300, 300), (Rgb{0, 0, 200})) << "drawn before it went";
    EXPECT_EQ(colour(image, 110, 110), (Rgb{0, 200, 0}));
    // Asked before the context is renewed, as the names mean something only in the context that
    // gave them.
    EXPECT_FALSE(glIsTexture(given));
    EXPECT_TRUE(glIsTexture(left));
    Window::shared()->renewContext();
    // A picture made after the loss and one from the page that remained have to show side by side.
    add(Texture::create(plain(260, 260, {200, 0, 0, 255})), {100, 300});
    const Image later = shot();
    EXPECT_EQ(colour(later, 110, 310), (Rgb{200, 0, 0}));
    EXPECT_EQ(colour(later, 610, 310), (Rgb{0, 0, 200}));
}

TEST_F(PictureTest, NoPageIsKeptForLettersAlone) {
    // Nothing keeps this picture; just the name of its page is remembered. The label's letters are
    // then all that could hold the page.
    const unsigned page = Texture::create(plain(10, 10, {255, 0, 0, 255}))->getName();
    Label* label = Label::create("Hello", "Quicksand", 40);
    label->setPosition({300, 300});
    scene->addChild(label);
    const Image before = shot();
    Director::shared()->purgeCachedData();
    EXPECT_FALSE(glIsTexture(page));
    // The letters went with the page and have to be drawn again for this frame, with the same
    // result.
    EXPECT_EQ(shot().pixels, before.pixels);
}

TEST_F(PictureTest, NeighboursJoinAndWhatIsOutsideIsLeftOut) {
    // A hundred widths from 20 to 119, each 5 units to the right of the last, so that they overlap
    // and their order counts.
    for (int i = 0; i < 100; ++i) add(Texture::create(plain(20 + i, 30, {200, 100, 50, 255})), {static_cast<float>(i * 5), 100});
    Label* label = Label::create("one call", "Quicksand", 30);
    label->setPosition({300, 300});
    scene->addChild(label);
    scene->addChild(ColorLayer::create({1, 2, 3, 128}));
    frames(3);
    // Pictures, letters and a half transparent layer differ in kind, yet have to be joined into a
    // single call.
    EXPECT_EQ(Director::shared()->renderer()->drawCalls(), 1u);
    // Far beyond the design of 960 by 640, so nothing is left to draw.
    for (const Ref<Node>& child : scene->getChildren()) child->setPosition({2000, 2000});
    frames(1);
    EXPECT_EQ(Director::shared()->renderer()->drawCalls(), 0u);
}

TEST_F(PictureTest, ClipsAreCutToThoseAroundThem) {
    struct Clipped : Node {
        void visit() override {
            Renderer* renderer = Director::shared()->renderer();
            // The clips are x, y, width and height: 100 to 300 both ways, then x from 200 to 600
            // over the full height. What remains is x from 200 to 300 and y from 100 to 300. Each
            // push needs its own pop, or the clip would stay for what is drawn later.
            renderer->pushClip({100, 100, 200, 200});
            renderer->pushClip({200, 0, 400, 640});
            Node::visit();
            renderer->popClip();
            renderer->popClip();
        }
    };
    const auto node = makeRef<Clipped>();
    node->addChild(ColorLayer::create({255, 0, 0, 255}));
    scene->addChild(node);
    const Image image = shot();
    EXPECT_EQ(colour(image, 250, 200), (Rgb{255, 0, 0}));
    // The first point lies in the outer clip alone and the other three in the inner one alone, so
    // none may be red.
    for (const Point outside : {Point{150, 200}, Point{350, 200}, Point{250, 50}, Point{250, 350}})
        EXPECT_EQ(colour(image, outside.x, outside.y), (Rgb{0, 0, 0})) << outside.x << ", " << outside.y;
}

TEST_F(PictureTest, EverythingReturnsWithANewContext) {
    ASSERT_TRUE(plain(40, 40, {10, 200, 30, 255}).savePng((folder + "small.png").c_str()));
    ASSERT_TRUE(halves(400, 300).savePng((folder + "large.png").c_str()));
    add(TextureCache::add(folder + "small.png"), {500, 100});
    add(TextureCache::add(folder + "large.png"), {500, 200});
    // This one has no file from which it could be read again, unlike the two above.
    add(Texture::create(halves(50, 50)), {100, 100});
    Label* label = Label::create("still here 🌽", "Quicksand", 40);
    label->setPosition({300, 500});
    scene->addChild(label);
    frames(2);
    const Image before = shot();
    EXPECT_EQ(colour(before, 520, 120), (Rgb{10, 200, 30}));
    Window::shared()->renewContext();
    frames(2);
    EXPECT_EQ(shot().pixels, before.pixels);
}

TEST_F(PictureTest, SmallFormatKeepsThePicture) {
    // Each channel gets 4 bits, and a step is worth 17: 250 becomes 15 and returns as 255, 130
    // becomes 8 and returns as 136, and 5 becomes 0.
    Texture::setDefaultFormat(PixelFormat::Rgba4444);
    Texture* small = Texture::create(plain(30, 30, {250, 130, 5, 255}));
    Texture* large = Texture::create(plain(300, 30, {250, 130, 5, 255}));
    // The format applies to textures made from now on, so it is set back as soon as both exist.
    Texture::setDefaultFormat(PixelFormat::Rgba8888);
    add(small, {100, 100});
    add(large, {100, 200});
    const Image image = shot();
    for (const float y : {110.0f, 210.0f}) {
        const Rgb seen = colour(image, 110, y);
        EXPECT_EQ(seen, (Rgb{255, 136, 0})) << y;
    }
}

TEST_F(PictureTest, NineSliceKeepsItsCorners) {
    // A blue frame of 10 pixels around red.
    Image image = plain(30, 30, {0, 0, 255, 255});
    for (int y = 10; y < 20; ++y)
        for (int x = 10; x < 20; ++x)
            std::copy_n(
                std::initializer_list<std::uint8_t>{255, 0, 0, 255}.begin(), 4, &image.pixels[static_cast<std::size_t>(y * 30 + x) * 4]);
    ASSERT_TRUE(image.savePng((folder + "frame.png").c_str()));
    NineSlice* slice = NineSlice::create(folder + "frame.png");
    // Centred on 400, 300 it reaches from 250 to 550 and from 200 to 400. The frame must stay 10
    // wide, so 255 is blue and 265 red; simply stretched, it would be 100 wide at the sides.
    slice->setContentSize({300, 200});
    slice->setPosition({400, 300});
    scene->addChild(slice);
    const Image seen = shot();
    EXPECT_EQ(colour(seen, 255, 300), (Rgb{0, 0, 255}));
    EXPECT_EQ(colour(seen, 265, 300), (Rgb{255, 0, 0}));
    EXPECT_EQ(colour(seen, 400, 385), (Rgb{255, 0, 0}));
    EXPECT_EQ(colour(seen, 400, 395), (Rgb{0, 0, 255}));
}

TEST_F(PictureTest, TileLayerShowsEachCellInItsPlaceWhereverTheMapStands) {
    // Two rows of tiles filled to the edge: green ones, and the last one, red, that marks a cell.
    Image tiles = plain(40, 20, {0, 255, 0, 255});
    // The lower right quarter of the picture is the fourth tile, counted row by row from 1.
    for (int y = 10; y < 20; ++y) for (int x = 20; x < 40; ++x) std::copy_n(std::initializer_list<std::uint8_t>{255, 0, 0, 255}.begin(), 4,
        &tiles.pixels[static_cast<std::size_t>(y * 40 + x) * 4]);
    ASSERT_TRUE(tiles.savePng((folder + "tiles.png").c_str()));
    std::string cells;
    for (int y = 0; y < 60; ++y) for (int x = 0; x < 50; ++x) cells += (x == 20 && y == 30 ? "4," : "1,");
    TestPictures::write(folder + "map.tmx", "<map orientation=\"isometric\" width=\"50\" height=\"60\" tilewidth=\"20\" tileheight=\"10\">"
        "<tileset firstgid=\"1\" tilewidth=\"20\" tileheight=\"10\"><image source=\"tiles.png\"/></tileset>"
        "<layer name=\"ground\" width=\"50\" height=\"60\"><data encoding=\"csv\">" + cells + "</data></layer></map>");
    TileMap* map = TileMap::create(folder + "map.tmx");
    ASSERT_TRUE(map);
    scene->addChild(map);
    // Half of the tile's width of 20, and 8 of its height of 10.
    const Point middle = map->layerNamed("ground")->positionAt({20, 30}) + Point{10, 8};   // the rows before it lie over its lower half
    for (const Point target : {Point{480, 320}, Point{3, 3}, Point{957, 637}})
        for (const float scale : {0.5f, 1.0f, 3.0f}) {
            map->setScale(scale);
            // The scale works from the map's origin, so the scaled offset is subtracted to bring
            // the marked cell under the target. Two of the targets lie 3 units from a corner of
            // the screen, where a cell that is left out too early would be missed.
            map->setPosition(target - middle * scale);
            const Image image = shot();
            EXPECT_EQ(colour(image, target.x, target.y), (Rgb{255, 0, 0})) << scale;
            // The points around belong to the middle target. At scale 3 the marked tile is 60 wide
            // and reaches from 450 to 510, up to the first of them, so that case is left out.
            if (target.x != 480 || scale == 3) continue;
            for (const Point around : {Point{450, 300}, Point{520, 360}})
                EXPECT_EQ(colour(image, around.x, around.y), (Rgb{0, 255, 0})) << scale;
        }
}

TEST_F(PictureTest, LabelIsSharpAtTheFramesScaleAndShowsEmojiInColour) {
    // Letters of upright and level strokes have few soft pixels of their own; most come from
    // stretching.
    Label* label = Label::create("HIHI", "DejaVu Sans", 40);
    label->setPosition({480, 320});
    scene->addChild(label);
    const auto inside = [&](auto&& counts) {
        int found = 0;
        const Image image = shot();
        for (std::size_t i = 0; i < image.pixels.size(); i += 4) found += counts(&image.pixels[i]);
        return found;
    };
    const auto isSoft = [](const std::uint8_t* p) { return p[0] > 5 && p[0] <= 250; };
    frames(2);
    scene->setScale(1.4f);
    // Counted in the first frame after the change, while the letters are still those made for the
    // old scale.
    const int stretched = inside(isSoft);
    frames(2);
    EXPECT_LT(inside(isSoft), stretched * 3 / 4) << "drawn anew for the new scale once it rests";

    label->setString("🌽");
    // Strong red with little blue is the yellow of the picture; white letters would have as much
    // blue as red and not be counted.
    EXPECT_GT(inside([](const std::uint8_t* p) { return p[0] > 150 && p[2] < 80; }), 500);
}

TEST_F(PictureTest, WindowTellsTheGameOfTheBackgroundOnce) {
    struct Game : Application {
        std::string heard;
        bool applicationDidFinishLaunching() override { return true; }
        void applicationDidEnterBackground() override { heard += 'b'; Director::shared()->pause(); }
        void applicationWillEnterForeground() override { heard += 'f'; Director::shared()->resume(); }
        void applicationDidReceiveMemoryWarning() override {}
    } game;
    // The game is already in front, so this must not be heard, nor the second of the two calls
    // that follow.
    Window::shared()->enterForeground();
    Window::shared()->enterBackground();
    Window::shared()->enterBackground();
    Window::shared()->enterForeground();
    EXPECT_EQ(game.heard, "bf");
    Window::shared()->enterBackground();
    Window::requestClose(false);
    frames(1);   // served although the game is paused
    EXPECT_TRUE(Director::shared()->isEnding());
    EXPECT_EQ(game.heard, "bfb") << "closing counts as the background, but only once";
}

}
