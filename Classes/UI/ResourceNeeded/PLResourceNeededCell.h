// Three missing things with their numbers.
#pragma once

#include "PLIconPress.h"
#include "engine/LayoutBinding.h"

#include <array>

class Label;
class PLResourceNeededInfo;
class Sprite;

class PLResourceNeededCell : public PLIconCell, public MemberAssigner {
public:
    static PLResourceNeededCell* create();
    static PLResourceNeededCell* getInstance();
    PLResourceNeededCell();
    ~PLResourceNeededCell() override;

    // Null leaves a place empty.
    void updateCell(PLResourceNeededInfo* first, PLResourceNeededInfo* second, PLResourceNeededInfo* third);
    // Belongs to the last picture hit. Before a first hit it is the left place, which is null when
    // a single entry stands in the middle.
    PLResourceNeededInfo* getSelectedResourceInfo() const { return infos_[selected_]; }
    bool cellIconTouched(Point point) override;
    void cellIconScaleDown(bool pressed) override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    // Null where a place is empty; the nodes below stay bound and are only hidden.
    std::array<Ref<PLResourceNeededInfo>, 3> infos_;
    std::array<Ref<Sprite>, 3> pictures_;
    std::array<Ref<Label>, 3> counts_;
    std::array<Ref<Node>, 3> cards_;
    // Stays within 0 to 2, as it is set only from the loop over the pictures.
    std::size_t selected_ = 0;
};
