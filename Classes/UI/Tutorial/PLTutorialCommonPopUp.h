// A lesson before the whole screen: a title, a picture of what to do, and a button that goes on. It covers the farm like a
// popup, but PLTutorialManager alone shows it and takes it away, when its step is done.
#pragma once

#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"
#include "engine/Menu.h"

#include <string>

class PLTutorialCommonPopUp : public Layer, public MemberAssigner, public SelectorResolver {
public:
    static constexpr int PRIORITY = -132;
    static PLTutorialCommonPopUp* create();
    static PLTutorialCommonPopUp* getInstance(const std::string& layoutFile, const std::string& title);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch*, Event*) override { return true; }
    void confirmButtonPressed();
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

protected:
    void setUp(const std::string& title);
    // Bound from the layout
    Ref<Menu> confirmMenu_;
    Ref<Label> title_;
    Ref<Node> background_;
};
