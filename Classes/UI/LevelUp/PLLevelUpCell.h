// Three things that a new level brings.
#pragma once

#include "AnimationNode.h"
#include "PLIconPress.h"
#include "engine/LayoutBinding.h"

#include <array>
#include <string>

class Label;
class PLLevelUpCellInfo;
class Sprite;

class PLLevelUpCell : public PLIconCell, public AnimationNode, public MemberAssigner {
public:
    static PLLevelUpCell* create();
    static PLLevelUpCell* getInstance();
    PLLevelUpCell();
    ~PLLevelUpCell() override;

    // Null leaves a place empty.
    void updateCell(const PLLevelUpCellInfo* first, const PLLevelUpCellInfo* second, const PLLevelUpCellInfo* third);
    // Refers into the slot, whose key the next updateCell may overwrite. Copy it to keep it
    // longer.
    const std::string& getMetaKey() const { return slots_[selected_].key; }
    bool cellIconTouched(Point point) override;
    void cellIconScaleDown(bool pressed) override;
    void completedAnimationSequenceNamed(const char*) override {}
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    // The parts of one place. Hiding card takes the place out of play; the key stays behind until
    // another entry replaces it.
    struct Slot {
        Ref<Node> card, glow, badge, shop;
        Ref<Sprite> picture;
        Ref<Label> newText, title, value;
        std::string key;
    };
    std::array<Slot, 3> slots_;
    // The slot hit last, 0 before the first hit. updateCell does not reset it.
    std::size_t selected_ = 0;
};
