// The full-screen loading view: the game's name, a bar with its text, and a tip. Invisible until shown.
#pragma once

#include "engine/Layer.h"
#include "engine/LayoutBinding.h"

#include <string>

class Label;
class Sprite;

class WTLoadingView : public Layer, public MemberAssigner {
public:
    static WTLoadingView* create();
    static WTLoadingView* getInstance();
    WTLoadingView();
    ~WTLoadingView() override;
    bool init() override;

    void show();
    void hide();
    void loadTip();
    // 0 to 100; the bar follows by itself.
    void setProgressValue(float value);
    void setProgressText(const std::string& text);
    float getProgressValue() const { return value_; }
    void updateBG();

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch*, Event*) override { return true; }
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    void showProgress(float dt);
    Ref<Sprite> loadingBg_, gameName_, progressBar_;
    Ref<Label> progressText_, percentageLabel_, tipsLabel_;
    float target_ = 0, value_ = 0;
};
