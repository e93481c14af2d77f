// One text of a layout file that code restyles: the file PLLabelStyle.ccbi, nested where it is needed.
#pragma once

#include "engine/LayoutBinding.h"
#include "engine/Node.h"

#include <string>

class Label;

class PLLabelStyle : public Node, public MemberAssigner {
public:
    static PLLabelStyle* create();
    PLLabelStyle();
    ~PLLabelStyle() override;
    void setText(const std::string& text);
    void setFontName(const std::string& font);
    void setFontSize(float size);
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Label> label_;
};
