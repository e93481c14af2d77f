// The busy indicator: a turning mark, or a text while something takes long. Invisible until shown, and gone by itself when
// it was shown for too long: it takes every touch, and the answer that should end it may never come.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

#include <string>

class ColorLayer;
class Label;
class Sprite;

class WTIndicatorView : public PLBasePopUp, public MemberAssigner {
public:
    static WTIndicatorView* create();
    static WTIndicatorView* getInstance();
    WTIndicatorView();
    ~WTIndicatorView() override;
    bool init() override;

    void show(bool withAlert);
    void show1(bool withAlert);                       // without turning
    void showWithStatus(const std::string& text, bool flag);
    void updateStatus(const std::string& text);
    void startAnimation();
    void setIndicatorPosition(Point position);
    void dismiss();
    void removePopUp() override { removeFromParent(); }

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch*, Event*) override { return true; }
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    void rotateIndicator();
    void showWaiting(bool waits) override;
    Ref<Sprite> indicator_, indicatorBackground_, alertBackground_;
    Ref<Label> status_;
    Ref<ColorLayer> colorLayer_;
};
