// Who makes the game, and a way to its sisters. No screen offers it yet.
#pragma once

#include "MunerisWrapperDelegate.h"
#include "PLWebPagePopUp.h"
#include "engine/LayoutBinding.h"

class Label;
class MenuItem;

class PLAboutusLayer : public PLWebPagePopUp, public MunerisWrapperDelegate, public MemberAssigner, public SelectorResolver {
public:
    static PLAboutusLayer* create();
    // Show it with kPopUpAbout.
    static PLAboutusLayer* getInstance();
    PLAboutusLayer();
    ~PLAboutusLayer() override;
    void munerisProcessStarted() override;
    void munerisProcessEnded() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void checkMoreAppsButtonFeature();
    void moreAppsBtnPressed();
    void closePopUpClicked();
    void enableButtons() { buttonsEnabled_ = true; }
    bool buttonsEnabled_ = true;                      // not while other games are being shown
    Ref<Menu> menu_;
    Ref<MenuItem> moreApps_;
    Ref<Label> title_, moreAppsText_, hint_;
    Ref<Node> background_;
};
