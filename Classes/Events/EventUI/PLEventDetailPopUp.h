// The event's own page on the web, in the player's language.
#pragma once

#include "PLWebPagePopUp.h"
#include "engine/LayoutBinding.h"

class Label;

class PLEventDetailPopUp : public PLWebPagePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLEventDetailPopUp* create();
    static PLEventDetailPopUp* getInstance();         // null without an event
    PLEventDetailPopUp();
    ~PLEventDetailPopUp() override;
    void addWebView(const std::string& url);

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    Ref<Menu> menu_;
    Ref<Label> title_, hint_;
    Ref<Node> background_;
};
