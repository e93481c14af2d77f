// A row of an offer's popup: two of the things that it gives.
#pragma once

#include "AnimationNode.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

#include <array>
#include <string>

class Label;
class Sprite;

class PLInAppCustomCell : public TableViewCell, public AnimationNode, public MemberAssigner {
public:
    static PLInAppCustomCell* create();
    static PLInAppCustomCell* getInstance();
    PLInAppCustomCell();
    ~PLInAppCustomCell() override;
    // An empty key leaves its half empty. Gems and coins have their own amounts.
    void updateCell(const std::string& firstKey, const std::string& secondKey, int itemCount, int gems, int coins);
    void completedAnimationSequenceNamed(const char*) override {}
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    struct Half {
        Ref<Node> background;
        Ref<Sprite> picture;
        Ref<Label> name, count;
    };
    std::array<Half, 2> halves_;
};
