/*
 * Scales and crops nodes to suit the window and the device frame, and styles labels, bars and
 * struck-out prices. The three scale factors are shared by the whole file and stay at 1 until
 * calculateScalingFactors has run, so it must come before the helpers that read them. Some helpers
 * also compare the window with the frame, because the two may differ in shape and a node is then
 * stretched on its way to the screen. The remaining helpers answer questions about device,
 * visibility, grid position and sequence names.
 */
#include "PLUtil.h"

#include "PLMainController.h"
#include "Settings.h"
#include "WTUtil.h"
#include "engine/Application.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/Particles.h"
#include "engine/ShaderProgram.h"
#include "engine/Sprite.h"
#include "engine/Texture.h"
#include "engine/TileMap.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float DESIGN_WIDTH = 960, DESIGN_HEIGHT = 640;
constexpr int ANDROID_DEVICE = 3, IPHONE = 4, IPAD = 5;     // ANDROID alone is a word of the phone's compiler
constexpr float ABOVE = 0.7f;                         // the share of the cut that the sky loses: what stands below keeps clear of the texts
float scaleFactorX = 1, scaleFactorY = 1, scaleFactor = 1;

}

// The smaller ratio keeps an evenly scaled node inside the window: 1920 by 960 gives 2 and 1.5, so
// 1.5 is used. The factors do not follow a later change of window size unless this runs again.
void PLUtil::calculateScalingFactors() {
    const Size window = Director::shared()->getWindowSize();
    scaleFactorX = window.width / DESIGN_WIDTH;
    scaleFactorY = window.height / DESIGN_HEIGHT;
    scaleFactor = std::min(scaleFactorX, scaleFactorY);
}

float PLUtil::getScaleFactor() { return scaleFactor; }
float PLUtil::getScaleFactorX() { return scaleFactorX; }
float PLUtil::getScaleFactorY() { return scaleFactorY; }

// The axes are scaled separately, so the node fills the window but may lose its proportions;
// exactFitResolution keeps them instead.
void PLUtil::fullScreenResolution(Node* node) {
    if (!node) return;
    node->setScaleX(scaleFactorX);
    node->setScaleY(scaleFactorY);
}

// Fills the screen by cutting the texture to the frame's shape, so nothing extends past the window
// and the picture is not distorted on the device.
void PLUtil::coverScreen(Sprite* picture) {
    if (!picture || !picture->getTexture()) return;
    const Size whole = picture->getTexture()->getSize(), screen = Director::shared()->getFrameSize();
    // Above 1 the screen is wider in shape than the picture and height is cut; below 1 width is
    // cut. A 960 by 640 picture on a 2:1 screen gives 1.33, which keeps 960 by 480.
    const float wider = screen.width / screen.height * whole.height / whole.width;
    const Size kept{whole.width * std::min(1.0f, wider), whole.height / std::max(1.0f, wider)};
    // Width is cut equally on both sides, height unevenly: of 160 cut rows, 112 go on one side and
    // 48 on the other.
    picture->setTextureRect({{(whole.width - kept.width) / 2, (whole.height - kept.height) * ABOVE}, kept});
    // At design size the two scale factors bring the picture to exactly the window's width and
    // height.
    picture->setContentSize({DESIGN_WIDTH, DESIGN_HEIGHT});
    fullScreenResolution(picture);
}

// Covers the screen without cutting the texture, so the picture overhangs the window in one
// direction. The node must not be null, and its content size must not be zero, as it is divided
// by.
void PLUtil::coverScreenWhole(Node* picture) {
    const Size whole = picture->getContentSize(), window = Director::shared()->getWindowSize(), screen = Director::shared()->getFrameSize();
    const float wider = screen.width / screen.height * whole.height / whole.width;
    picture->setScaleX(window.width / whole.width * std::max(1.0f, 1 / wider));
    picture->setScaleY(window.height / whole.height * std::max(1.0f, wider));
    // Shifts a picture anchored at its centre so that the overhang is shared 70 to 30: with wider
    // at 1.33 the centre moves from 0.5 to about 0.567 of the window height.
    picture->setPositionY(window.height * (0.5f + std::max(0.0f, wider - 1) * (ABOVE - 0.5f)));
}

void PLUtil::exactFitResolution(Node* node) {
    if (node) node->setScale(scaleFactor);
}

// Undoes the uneven stretch between window and frame by shrinking the axis that is stretched more.
// It multiplies the scale the node already has, so set that first and call this once; a second
// call would shrink the node again.
void PLUtil::keepRound(Node* node) {
    const Size window = Director::shared()->getWindowSize(), screen = Director::shared()->getFrameSize();
    if (!node || screen.width <= 0 || screen.height <= 0) return;
    const float wider = screen.width / window.width / (screen.height / window.height);
    node->setScaleX(node->getScaleX() * std::min(1.0f, 1 / wider));
    node->setScaleY(node->getScaleY() * std::min(1.0f, wider));
}

// 0 asks the map layer for its smallest zoom.
void PLUtil::setMainLayerScale(Node* layer) {
    if (!layer) return;
    const int platform = Application::getTargetPlatform();
    const Size window = Director::shared()->getWindowSize();
    // On Android the widths are thresholds, so 1200 gives 0.6, while on Apple devices only the
    // exact widths 1024 and 2048 count. Other platforms keep the scale they have.
    if (platform == ANDROID_DEVICE) layer->setScale(window.width >= 1800 ? 1.15f : window.width >= 1000 ? 0.6f : 0.0f);
    else if (platform == IPHONE || platform == IPAD) layer->setScale(window.width == 1024 ? 0.6f : window.width == 2048 ? 1.15f : 0.0f);
}

// The margin is in the node's own units and so is scaled along with it. Taking the minimum and
// maximum of both corners keeps the test right for mirrored nodes. Touching the window's edge
// counts as on screen.
bool PLUtil::isOnScreen(const Node* node, float margin) {
    const Size size = node->getContentSize(), window = Director::shared()->getWindowSize();
    const Point a = node->convertToWorldSpace({-margin, -margin}),
                b = node->convertToWorldSpace({size.width + margin, size.height + margin});
    return std::max(a.x, b.x) >= 0 && std::min(a.x, b.x) <= window.width && std::max(a.y, b.y) >= 0 && std::min(a.y, b.y) <= window.height;
}

// Rounding up makes any Android screen over 6 inches a tablet: 6.0 is not one, 6.1 is.
bool PLUtil::isTablet() {
    const int platform = Application::getTargetPlatform();
    return platform == ANDROID_DEVICE ? std::ceil(WTUtil::getScreenSizeInches()) > 6 : platform == IPAD;
}

// The smaller ratio keeps the whole sprite in the box, and small sprites are enlarged too: 50 by
// 100 in a box of 200 by 200 is scaled by 2. An empty size is left alone to avoid dividing by
// zero.
static void fitInto(Node* sprite, Size box) {
    const Size size = sprite->getContentSize();
    if (size.width > 0 && size.height > 0) sprite->setScale(std::min(box.width / size.width, box.height / size.height));
}

void PLUtil::setVisible(std::initializer_list<Node*> nodes, bool visible) {
    for (Node* node : nodes) node->setVisible(visible);
}

// When the file gives no picture, the sprite keeps its former scale.
void PLUtil::setPictureWithin(Sprite* sprite, const std::string& file, Size box) {
    if (sprite && sprite->setPicture(file)) fitInto(sprite, box);
}

void PLUtil::setPictureWithin(Sprite* sprite, Texture* picture, Size box) {
    if (!sprite || !picture) return;
    sprite->setPicture(picture);
    fitInto(sprite, box);
}

static void drawThrough(const Label* text, Node* line, float scale) {
    constexpr float BEYOND_TEXT = 8;
    line->setContentSize({text->getTextBounds().size.width * scale + BEYOND_TEXT, line->getContentSize().height});
}

// White letters get a brown outline; for other colours it is removed, so a label can be recoloured
// repeatedly.
void PLUtil::colorLetters(Label* label, Color3 color) {
    label->setColor(color);
    if (color == WHITE) label->enableStroke({90, 52, 20}, 2.5f);
    else label->disableStroke();
}

// Treats every child of the label as a strike line. Children inherit the label's scale, hence the
// factor of 1.
void PLUtil::strikeOut(const Label* text) {
    for (const Ref<Node>& line : text->getChildren()) drawThrough(text, line, 1);
}

// Here the line is a sibling of the label, so the label's scale and transform have to be applied
// to its length and position by hand.
void PLUtil::strikeOut(const Label* text, Node* line) {
    drawThrough(text, line, text->getScale());
    const Rect drawn = text->getTextBounds();
    const float middle = text->nodeToParent().apply({(drawn.minX() + drawn.maxX()) / 2, 0}).x;
    // Makes up for the line's anchor: with an anchor of 0 and a width of 100 the line is placed 50
    // left of the middle.
    line->setPosition({middle + (line->getAnchorPoint().x - 0.5f) * line->getContentSize().width, text->getPositionY()});
}

// The fill's x position is taken as the inset on both sides: at x = 5 in a trough 200 wide, a full
// bar is 190. A visible fill is at least as wide as it is high, and amounts beyond the whole stop
// at full width.
void PLUtil::fillBar(Node* fill, double amount, double whole) {
    const Node* trough = fill ? fill->getParent() : nullptr;
    if (!trough) return;
    const float width = trough->getContentSize().width - 2 * fill->getPositionX(), height = fill->getContentSize().height;
    fill->setVisible(amount > 0 && whole > 0);
    if (fill->isVisible()) fill->setContentSize({std::max(height, width * static_cast<float>(std::min(1.0, amount / whole))), height});
}

// The end piece appears only at 100 percent. The middle is stretched in proportion, so 50 percent
// makes it 80 times its own width.
void PLUtil::fillPiecedBar(Node* start, Node* middle, Node* end, float percent) {
    constexpr float LENGTH = 160;                     // in widths of the middle piece
    start->setVisible(percent > 0);
    end->setVisible(percent >= 100);
    middle->setScaleX(std::clamp(percent, 0.0f, 100.0f) / 100 * LENGTH);
}

// Measures on a scratch label, so the visible one changes only once a size fits its present width.
// Sizes run from startSize down to minimumSize + 1; if none fits, the label stays as it was.
void PLUtil::adjustLabelFontSize(Label* label, int minimumSize, int startSize) {
    if (!label) return;
    const float target = label->getContentSize().width;
    const Ref<Label> scratch = Label::create(label->getString(), "Arial Rounded MT Bold.ttf", static_cast<float>(startSize));
    for (int size = startSize; size > minimumSize; --size) {
        scratch->setFontSize(static_cast<float>(size));
        if (scratch->getContentSize().width > target) continue;
        label->setFontSize(static_cast<float>(size));
        return;
    }
}

void PLUtil::applyGrayScaleEffectOnSprite(Sprite* sprite) {
    ShaderProgram* grey = ShaderProgram::get(ShaderProgram::GREY);
    if (sprite && grey) sprite->setShader(grey);
}

// The extra retain gives the caller a reference to release, even when the effect removes itself on
// finishing. Null means that the effect could not be created.
Particles* PLUtil::getConfettiEffectR(const std::string& file, Point point, bool autoRemove) {
    Particles* particles = Particles::create(file);
    if (!particles) return nullptr;
    particles->setPosition(point);
    particles->setAutoRemoveOnFinish(autoRemove);
    particles->retain();
    return particles;
}

GridPoint PLUtil::convertLayerPointToGridPoint(Point point) {
    const TileLayer* layer = PLMainController::getTiles();
    return layer ? Settings::getPointAt(point, layer->getTileSize(), layer->getLayerSize()) : GridPoint{-1, -1};
}

// The first entry with the name wins when there are duplicates, and -1 means there is none.
int PLUtil::getSequenceId(std::string_view name, const std::vector<std::pair<std::string, int>>& sequences) {
    const auto found = std::find_if(sequences.begin(), sequences.end(), [name](const auto& sequence) { return sequence.first == name; });
    return found == sequences.end() ? -1 : found->second;
}
