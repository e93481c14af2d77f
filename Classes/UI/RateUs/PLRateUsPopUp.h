// Asks for a rating in the store, at the start of the game.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

class Label;

class PLRateUsPopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLRateUsPopUp* create();
    static PLRateUsPopUp* getInstance();
    PLRateUsPopUp();
    ~PLRateUsPopUp() override;
    void onEnter() override;
    void removePopUp() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void setText();
    void rateNowButtonPressed();
    void rateLaterButtonPressed();
    void closeButtonPressed();
    void later();
    // Both turn true once and are not reset: shown_ at the first onEnter(), adFollows_ in later().
    bool shown_ = false, adFollows_ = false;
    // Filled by name through assignMember() as the layout is read. setText() uses the labels
    // without a check, so it must not run before that.
    Ref<Menu> menu_;
    Ref<Label> body_, title_, rateNow_, rateLater_;
    Ref<Node> background_;
};
