// What a visitor asks for and pays. The answer goes to his PLNpcVisitorUI.
#pragma once

#include "PLBasePopUp.h"
#include "PLShownSum.h"
#include "engine/LayoutBinding.h"

#include <string>

class Label;
class Menu;
class PLNpcVisitorUI;
class Sprite;

class PLVisitorLayer : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    // Leaves view_ empty; a popup for use comes from getInstance.
    static PLVisitorLayer* create();
    // Null when the layout cannot be read or there is no visitor.
    static PLVisitorLayer* getInstance(PLNpcVisitorUI* visitor, const std::string& folder, const std::string& animationFile);
    PLVisitorLayer();
    ~PLVisitorLayer() override;
    void renderUI();

    void noButtonPressed();
    void yesButtonPressed();
    void waitButtonPressed();
    void callSetDone();
    void removePopUp() override { removeFromParent(); }
    // A touch on the popup itself counts as waiting: it closes without an answer. A hasty one is
    // ignored, but a cancelled one closes in any case.
    void ccTouchEnded(Touch* touch, Event*) override { if (!touch->isHasty()) callSetDone(); }
    void ccTouchCancelled(Touch*, Event*) override { callSetDone(); }

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    // Counted, so the view stays alive as long as the popup may still answer it.
    Ref<PLNpcVisitorUI> view_;
    // The sum the player last saw, against which yesButtonPressed checks the current one.
    PLShownSum reward_;

    // Bound from the layout
    Ref<Node> panel_, visitor_, strike_;
    Ref<Menu> menu_;
    Ref<Sprite> picture_, smallPicture_;
    Ref<Label> price_, eventPrice_, status_, words_, quantity_, noText_, yesText_, waitText_;
};
