// The game's look for the engine's boxes: a message with "OK", which is as large as its text needs, and the question
// whether to leave. It lies over all popups and belongs to no farm.
#pragma once

#include "engine/Box.h"
#include "engine/LayoutBinding.h"

class Label;

class PLMessageBox : public Box, public MemberAssigner, public SelectorResolver {
public:
    static PLMessageBox* create();
    static PLMessageBox* getInstance(const std::string& message, const std::string& title);
    static PLMessageBox* getLeaveQuestion();
    PLMessageBox();
    ~PLMessageBox() override;

    void goOnPressed();
    void stayPressed();
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void fitMessage();
    Ref<Node> panel_, ribbon_;
    Ref<Label> title_, message_, stayText_, goOnText_;
};
