// A row of two stored goods with the numbers that the player has, one of which is chosen. The classes below give the
// layout's names to the parts and say what a press does.
#pragma once

#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

#include <array>
#include <string>

class Label;
class Menu;
class MenuItem;
class PLStorageItemModel;
class Sprite;

class PLGoodsPairCell : public TableViewCell, public MemberAssigner, public SelectorResolver {
public:
    PLGoodsPairCell();
    ~PLGoodsPairCell() override;
    void updateCell(const PLStorageItemModel* left, const PLStorageItemModel* right);    // null leaves a place empty

protected:
    struct Half {
        Ref<MenuItem> button;
        Ref<Sprite> picture;
        Ref<Label> count;
        std::string key;
    };
    // Once the layout is read: its buttons come before the popup, behind the list.
    void setUp();
    std::array<Half, 2> halves_;
    Ref<Menu> menu_;
};
