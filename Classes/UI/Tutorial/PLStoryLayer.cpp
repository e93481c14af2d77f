/*
 * Plays the story as a chain of fades. getStoryScene builds the scene and starts page 1; a tap or
 * the end of a page's sequence fades the page out, and the end of that fade calls
 * playNextTimeLineEffect for the next one. After the last page storyPlayDone marks the step and
 * changes to the farm. The state in fade_ keeps the two triggers from turning a page twice.
 */
#include "PLStoryLayer.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLTutorialManager.h"
#include "PLUtil.h"
#include "VGGameConfig.h"
#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/MainThread.h"
#include "engine/Scene.h"
#include "engine/TextureCache.h"
#include "engine/Window.h"

#include <utility>

LAYOUT_CLASS(PLStoryLayer);

namespace {

constexpr float FADE = 0.7f;
struct Caption { const char* member; const char* key; };
// The order is that of the pages: the same index binds a label, gives it its text and, as page_ -
// 1, finds it for the fades.
constexpr std::array<Caption, PLStoryLayer::PAGES> CAPTIONS{{
    {"firstImageLabel", "STORY_LABEL_ONE%s"}, {"secImageLabel", "STORY_LABEL_TWO%s"}, {"thirdImageLabel", "STORY_LABEL_THREE%s"},
    {"fourthImageLabel", "STORY_LABEL_FOUR%s"}, {"fifthImageLabel", "STORY_LABEL_FIVE%s"}, {"sixthImageLabel", "STORY_LABEL_SIX%s"}}};

// Large ones, that nobody sees a second time.
void preparePicture(int page) {
    // The last page asks for the one after it, 7, which has no picture.
    if (page <= PLStoryLayer::PAGES) TextureCache::prepare({"story_" + std::to_string(page) + ".png"});
}

void log(const std::string& event) { PLAnalyticsManager::sharedPLAnalyticsManager()->logForTutorials(event); }

}

PLStoryLayer* PLStoryLayer::create() { return createObject<PLStoryLayer>(); }

Scene* PLStoryLayer::getStoryScene() {
    PLStoryLayer* story = getInstance();
    if (!story) return nullptr;
    Scene* scene = Scene::create();
    scene->addChild(story);
    log("V145_INTROSTART");
    story->takeAnimationManager();
    story->playAnimation();
    return scene;
}

PLStoryLayer* PLStoryLayer::getInstance() {
    // Later pictures are prepared while the page before them plays; the first has no such page.
    preparePicture(1);
    auto* story = LayoutReader().read<PLStoryLayer>("PLStoryLayer.ccbi");
    if (!story) return nullptr;
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    story->confirmButton_->setVisible(config->isDunmeadowReskin() || config->isDebugBuild());
    PLUtil::exactFitResolution(story->confirmButton_);
    PLUtil::coverScreenWhole(story->storyImg_);
    // Without this a fade would change the picture alone and leave its children fully visible.
    story->storyImg_->setCascadeOpacity(true);
    for (std::size_t i = 0; i < CAPTIONS.size(); ++i) {
        Label* caption = story->captions_[i];
        caption->setString(PLUtil::getLocalizedStringForReskin(CAPTIONS[i].key));
        PLUtil::exactFitResolution(caption);
        caption->setCascadeOpacity(true);
    }
    return story;
}

// It lasts for 40 seconds without a touch: many phones go dark after 30.
void PLStoryLayer::onEnter() {
    Layer::onEnter();
    Window::keepLit(true);
}

void PLStoryLayer::onExit() {
    Window::keepLit(false);
    Layer::onExit();
}

void PLStoryLayer::playNextTimeLineEffect() {
    // The count goes up first: 0 becomes 1 and shows the first page, 6 becomes 7 and ends the
    // story.
    if (++page_ > PAGES) {
        log("V145_INTROEND");
        storyPlayDone(true);
        return;
    }
    AnimationNode::playAnimation("Story" + std::to_string(page_));
    preparePicture(page_ + 1);
    playFadeInEffect();
    // Page 1 has no event of its own, as getStoryScene has already logged the start.
    if (page_ > 1) log("V145_INTROS" + std::to_string(page_));
}

// Stops what still runs on both nodes and sets them invisible before they appear. Only the
// picture's sequence carries the callback, so fade_ is cleared once for each page.
void PLStoryLayer::playFadeInEffect() {
    fade_ = Fade::In;
    Label* caption = captions_[static_cast<std::size_t>(page_ - 1)];
    for (Node* node : {static_cast<Node*>(storyImg_.get()), static_cast<Node*>(caption)}) {
        node->stopAllActions();
        node->setOpacity(0);
    }
    caption->runAction(Act::fadeIn(FADE));
    storyImg_->runAction(Act::sequence({Act::fadeIn(FADE), Act::call(BIND(this, fadeInEnded))}));
}

void PLStoryLayer::playFadeOutEffect() {
    fade_ = Fade::Out;
    Label* caption = captions_[static_cast<std::size_t>(page_ - 1)];
    caption->stopAllActions();
    caption->runAction(Act::fadeOut(FADE));
    // This also drops a fade-in that is still running, with its call of fadeInEnded, which would
    // otherwise clear fade_ in the middle of the fade-out.
    storyImg_->stopAllActions();
    storyImg_->runAction(Act::sequence({Act::fadeOut(FADE), Act::call(BIND(this, playNextTimeLineEffect))}));
}

void PLStoryLayer::handleSingleTouchEvent() {
    // A tap during either fade is ignored, so a quick double tap turns one page.
    if (fade_ == Fade::None) playFadeOutEffect();
}

// While a tap already turns the page, the end of its sequence must not turn another.
void PLStoryLayer::completedAnimationSequenceNamed(const char*) {
    if (fade_ != Fade::Out) playFadeOutEffect();
}

void PLStoryLayer::storyPlayDone(bool withSound) {
    // The button can end the story while a fade is about to end it too; only the first call goes
    // on. The reference keeps the layer alive after removeFromParent, which may let go of the last
    // other one.
    if (std::exchange(over_, true)) return;
    const Ref<PLStoryLayer> alive = this;
    removeFromParent();
    if (withSound) tapSound();
    // This also starts the welcome, which waits 0.7 seconds before it appears, so the change of
    // scene below is asked for first.
    game()->getTutorialManager()->setDone(kStepStory);
    Director::shared()->replaceScene(farm()->getMainScene());
    MainThread::post([] { TextureCache::removeUnused(); });                // once this scene and its large pictures are gone
}

bool PLStoryLayer::assignMember(Object* target, const char* name, Node* node) {
    for (std::size_t i = 0; i < CAPTIONS.size(); ++i)
        if (bindMembers(this, target, name, node, {{CAPTIONS[i].member, captions_[i]}})) return true;
    return bindMembers(this, target, name, node, {{"storyImg_", storyImg_}, {"confirmButton", confirmButton_}});
}

MenuHandler PLStoryLayer::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"confirmButtonPressed:", BIND(this, confirmButtonPressed)}, {"screenTouched:", BIND(this, handleSingleTouchEvent)}});
}
