// The story before the first farm: six pages, each a picture that moves a little and a caption. A page turns when its
// sequence is over or the player taps; after the last one the farm appears, and with it the first lesson.
#pragma once

#include "AnimationNode.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"

#include <array>

class Scene;

class PLStoryLayer : public Layer, public AnimationNode, public MemberAssigner, public SelectorResolver {
public:
    static constexpr int PAGES = 6;
    static PLStoryLayer* create();
    // Starts to play; null without its layout, and the farm comes at once.
    static Scene* getStoryScene();
    static PLStoryLayer* getInstance();

    void onEnter() override;
    void onExit() override;
    void playAnimation() { playNextTimeLineEffect(); }
    void playNextTimeLineEffect();
    void playFadeInEffect();
    void playFadeOutEffect();                         // and turns the page
    void handleSingleTouchEvent();
    void storyPlayDone(bool withSound);

    void completedAnimationSequenceNamed(const char* name) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    enum class Fade { None, In, Out };
    void fadeInEnded() { fade_ = Fade::None; }
    void confirmButtonPressed() { storyPlayDone(true); }
    int page_ = 0;                                    // 0: before the first
    Fade fade_ = Fade::None;
    bool over_ = false;
    // Bound from the layout
    Ref<Sprite> storyImg_;
    std::array<Ref<Label>, PAGES> captions_;
    Ref<MenuItem> confirmButton_;
};
