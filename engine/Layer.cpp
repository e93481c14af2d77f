#include "engine/Layer.h"

#include "engine/Director.h"
#include "engine/TouchDispatcher.h"

Layer* Layer::create() { return createObject<Layer>(); }

Layer::Layer() {
    setAnchorPoint({0.5f, 0.5f});
    setIgnoreAnchor(true);
}

bool Layer::init() {
    setContentSize(Director::shared()->getWindowSize());
    return true;
}

void Layer::setTouchEnabled(bool enabled) {
    // Enabled again it keeps its place, or a popup would come before its own menus.
    if (enabled == touchEnabled_) return;
    touchEnabled_ = enabled;
    if (!isRunning()) return;
    if (enabled) registerWithTouchDispatcher();
    else Director::shared()->touches()->remove(this);
}

void Layer::setKeypadEnabled(bool enabled) {
    if (enabled == keypadEnabled_) return;
    keypadEnabled_ = enabled;
    if (!isRunning()) return;
    if (enabled) Director::shared()->keys()->add(this);
    else Director::shared()->keys()->remove(this);
}

void Layer::registerWithTouchDispatcher() { Director::shared()->touches()->addMulti(this); }

void Layer::onEnter() {
    // Before the children, so that among equal priorities they come first.
    if (touchEnabled_) registerWithTouchDispatcher();
    if (keypadEnabled_) Director::shared()->keys()->add(this);
    Node::onEnter();
}

void Layer::onExit() {
    Director::shared()->touches()->remove(this);
    Director::shared()->keys()->remove(this);
    Node::onExit();
}
