// One advertisement of a marketing kit in a row of the newspaper.
#pragma once

#include "engine/LayoutBinding.h"
#include "engine/Node.h"

#include <string>

class Label;
class Menu;
class MenuItem;
class Sprite;
class WTMap;

class PLNativeAdCell : public Node, public MemberAssigner, public SelectorResolver {
public:
    static PLNativeAdCell* create();
    static PLNativeAdCell* getInstance();
    PLNativeAdCell();
    ~PLNativeAdCell() override;
    void updateCell(int adIndex, WTMap* ad);          // once
    void onClickAdd();                                // a tap anywhere on the row

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void showRating(double rating);
    int adIndex_ = -1;
    std::string landingLink_;
    Ref<Label> title_, action_;
    Ref<Sprite> iconPlace_, icon_;
    Ref<Node> rating_;
    Ref<MenuItem> button_;
    Ref<Menu> menu_;
};
