// Tells for a second that a stage of an achievement is reached. Lies over the HUD beside the stack of popups and takes
// every touch meanwhile; it goes by itself.
#pragma once

#include "engine/Layer.h"
#include "engine/LayoutBinding.h"

#include <string>

class Label;

class PLAchievementCompletePopUp : public Layer, public MemberAssigner {
public:
    static PLAchievementCompletePopUp* create();
    static PLAchievementCompletePopUp* getInstance(const std::string& text);
    PLAchievementCompletePopUp();
    ~PLAchievementCompletePopUp() override;
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch*, Event*) override { return true; }
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    void runScheduleForRemoval();
    void removeAchievementPopUp(float dt);
    void scaleEffectCallback();
    Ref<Node> background_;
    Ref<Label> name_, status_;
};
