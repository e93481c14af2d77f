/*
 * Builds the disclaimer screen, whose OK button leads on to the loading scene. init() lays
 * everything out in a space 960 wide and puts it on one stage node that is scaled to the window.
 * The pieces are placed from top to bottom, each measured from the one before, so the order in
 * which they are made matters.
 */
#include "DisclaimerScene.h"

#include "AppDelegate.h"
#include "PLGameLoader.h"
#include "PLText.h"
#include "WTLog.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/NineSlice.h"
#include "engine/Scene.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr Color3 BROWN{90, 52, 20};

Label* makeLabel(const std::string& text, float size, Size box, Align horizontal) {
    Label* label = Label::create(text, "Arial Rounded MT Bold.ttf", std::floor(size), box, horizontal, Align::Center);
    label->setAnchorPoint({0.5f, 0.5f});
    return label;
}

NineSlice* makeFrame(const char* picture, Size size, Point middle) {
    // Without a picture the result is null; the loop at the end of init() leaves such a panel or
    // ribbon out.
    NineSlice* frame = NineSlice::create(picture);
    if (!frame) return nullptr;
    frame->setContentSize(size);
    frame->setAnchorPoint({0.5f, 0.5f});
    frame->setPosition(middle);
    return frame;
}

}

Scene* DisclaimerScene::getScene() {
    Scene* scene = Scene::create();
    if (DisclaimerScene* layer = create()) scene->addChild(layer);
    return scene;
}

DisclaimerScene* DisclaimerScene::create() { return createObject<DisclaimerScene>(); }

bool DisclaimerScene::init() {
    if (!Layer::init()) return false;
    // Comes before the first text() below, so that the words are looked up with a language loaded.
    PLGameLoader::loadFirstLanguage();
    // Drawn at the width of the design and enlarged as a whole, so that the frames grow with the text. On a screen that is
    // flatter than 16 to 9 it stands in the middle, for letters as large as the width asks for would leave no room to press OK.
    const Size window = Director::shared()->getWindowSize();
    constexpr float width = 960, flattest = 540;
    // The smaller ratio wins, so height is never below 540. A window of 2400 by 1080 gives 2.5 and
    // 2: enlarged is 2, height is 540, and the stage starts at x = 240. One of 1024 by 768 is
    // bound by its width and gets a height of 720.
    const float enlarged = std::min(window.width / width, window.height / flattest), height = window.height / enlarged;
    const float titleSize = std::floor(width * 0.05f);

    Label* title = makeLabel(text("DISCLAIMER_TITLE"), titleSize, {width * 0.8f, height * 0.1f}, Align::Center);
    title->setPosition({width * 0.5f, height * 0.8f});
    title->enableStroke(BROWN, 2.5f);
    Label* body = makeLabel(text("DISCLAIMER_TEXT"), width * 0.03f, {width * 0.8f, height * 0.5f}, Align::Start);
    body->setColor(BROWN);
    // The anchor is the middle and the box is half the height tall, so a quarter below the title's
    // lower edge makes the two boxes meet.
    body->setPosition({width * 0.5f, title->getBoundingBox().minY() - height * 0.25f});
    Label* ok = makeLabel("OK", titleSize * 1.1f, {}, Align::Center);
    ok->enableStroke(BROWN, 2.5f);
    // The button takes its size from the finished label, so OK must be made first.
    const Size buttonSize{ok->getContentSize().width * 3, ok->getContentSize().height * 1.3f};
    MenuItem* button = MenuItem::create(buttonSize, BIND(this, okButtonPressed));
    button->setNormalImage(makeFrame("ui_button_green.png", buttonSize, {}));
    button->setSelectedImage(makeFrame("ui_button_green_down.png", buttonSize, {}));
    ok->setPosition({buttonSize.width / 2, buttonSize.height * 0.54f});
    button->addChild(ok, 1);
    Menu* menu = Menu::create({button});
    menu->setPosition({title->getPositionX(), body->getBoundingBox().minY() - ok->getContentSize().height});

    Node* panel = makeFrame("ui_panel.png", {width * 0.92f, height * 0.6f}, {width * 0.5f, height * 0.52f});
    Node* ribbon = makeFrame("ui_ribbon.png", {width * 0.5f, height * 0.12f}, title->getPosition());
    if (Node* background = PLGameLoader::createBackground()) addChild(background);
    Node* stage = Node::create();
    stage->setScale(enlarged);
    stage->setPosition({(window.width - width * enlarged) / 2, 0});
    addChild(stage);
    // The panel and the ribbon are added first, to lie behind the texts and the button.
    for (Node* node : {panel, ribbon, static_cast<Node*>(title), static_cast<Node*>(body), static_cast<Node*>(menu)})
        if (node) stage->addChild(node);
    return true;
}

void DisclaimerScene::okButtonPressed() {
    WTLog::log("\n LOG: okButtonPressed");
    AppDelegate::loadGameAfterDisclamer();
}
