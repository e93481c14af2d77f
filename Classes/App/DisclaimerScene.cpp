#include "DisclaimerScene.h"

#include "AppDelegate.h"
#include "PLGameLoader.h"
#include "WTLocaleManager.h"
#include "WTLog.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/NineSlice.h"
#include "engine/Scene.h"

#include <cmath>

namespace {

constexpr Color3 OUTLINE{90, 52, 20};
constexpr const char* FONT = "Arial Rounded MT Bold.ttf";

Label* makeLabel(const char* key, float size, Size box, Align horizontal) {
    Label* label = Label::create(WTLocaleManager::sharedInstance()->getValueForKey(key), FONT, std::floor(size), box, horizontal, Align::Center);
    label->setAnchorPoint({0.5f, 0.5f});
    label->enableStroke(OUTLINE, 2);
    return label;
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
    PLGameLoader::loadFirstLanguage();
    const auto [width, height] = Director::shared()->getWindowSize();
    if (Node* background = PLGameLoader::createBackground()) addChild(background);

    Label* title = makeLabel("DISCLAIMER_TITLE", width * 0.05f, {width * 0.8f, height * 0.1f}, Align::Center);
    title->setPosition({width * 0.5f, height * 0.8f});
    Label* text = makeLabel("DISCLAIMER_TEXT", width * 0.03f, {width * 0.8f, height * 0.5f}, Align::Start);
    text->setPosition({width * 0.5f, title->getBoundingBox().minY() - height * 0.25f});

    MenuItem* button = MenuItem::createWithLabel(Label::create("OK", FONT, std::floor(std::floor(width * 0.05f) * 1.1f)), BIND(this, okButtonPressed));
    Menu* menu = Menu::create({button});
    menu->setPosition({title->getPositionX(), text->getBoundingBox().minY() - button->getContentSize().height});
    addChild(title);
    addChild(text);
    addChild(menu);
    return true;
}

void DisclaimerScene::okButtonPressed() {
    WTLog::log("\n LOG: okButtonPressed");
    AppDelegate::loadGameAfterDisclamer();
}
