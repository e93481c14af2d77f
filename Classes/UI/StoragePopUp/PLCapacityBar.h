// How full a barn or silo is, as the storage popups show it: a bar of three pieces and "48/50". It turns red when hardly
// anything more fits in. The popup binds its parts from the layout.
#pragma once

#include "engine/Label.h"
#include "engine/LayoutBinding.h"
#include "engine/Sprite.h"

class PLCapacityBar {
public:
    void update(int used, int capacity);
    // True when the name is one of the bar's.
    bool assignMember(const Object* owner, const Object* target, const char* name, Node* node);
    Node* getFrame() const { return frame_; }
    Label* getUsedLabel() const { return used_; }
    Label* getCapacityLabel() const { return capacity_; }

private:
    Ref<Sprite> start_, middle_, end_;
    Ref<Node> frame_;
    Ref<Label> used_, capacity_;
};
