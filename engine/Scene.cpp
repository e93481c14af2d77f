/*
 * Sizes the node from the director's window once, when it is constructed.
 */
#include "engine/Scene.h"

#include "engine/Director.h"

Scene* Scene::create() { return createObject<Scene>(); }

Scene::Scene() {
    setAnchorPoint({0.5f, 0.5f});
    setIgnoreAnchor(true);
    setContentSize(Director::shared()->getWindowSize());
}
