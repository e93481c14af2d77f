// One place of a maker's queue as the action window shows it: empty, or with what is to be made there.
#pragma once

#include "engine/LayoutBinding.h"
#include "engine/Node.h"

#include <string>

class Label;
class Sprite;
class Touch;

class PLOutputSprite : public Node, public MemberAssigner {
public:
    static PLOutputSprite* create();
    static PLOutputSprite* getInstance();             // null without its layout file
    PLOutputSprite();
    ~PLOutputSprite() override;

    void renderOutputItemTexture(const std::string& key);
    // Tells about the item as a maker with this boost makes it; an empty place tells nothing.
    void showOutputSlotItemInfo(int factor) const;
    bool isTouchedBy(const Touch* touch) const;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    void updateLabels();
    std::string key_;
    Ref<Label> outputLabel_;
    Ref<Sprite> outputSprite_, outputItemImage_;
};
