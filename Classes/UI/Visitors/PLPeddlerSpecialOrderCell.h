// Two goods that can be ordered from the peddler, with the number that the player has.
#pragma once

#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

#include <array>
#include <string>

class Label;
class Menu;
class MenuItem;
class PLPeddlerSpecialOrderPopUp;
class PLStorageItemModel;
class Sprite;

class PLPeddlerSpecialOrderCell : public TableViewCell, public MemberAssigner, public SelectorResolver {
public:
    static PLPeddlerSpecialOrderCell* create();
    static PLPeddlerSpecialOrderCell* getInstance();
    PLPeddlerSpecialOrderCell();
    ~PLPeddlerSpecialOrderCell() override;
    void setParentRef(PLPeddlerSpecialOrderPopUp* popUp) { popUp_ = popUp; }
    void updateCell(const PLStorageItemModel* left, const PLStorageItemModel* right);
    void leftItemPressed() { pressed(halves_[0]); }
    void rightItemPressed() { pressed(halves_[1]); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    struct Half {
        Ref<MenuItem> button;
        Ref<Sprite> picture;
        Ref<Label> count;
        std::string key;
    };
    void pressed(const Half& half);
    std::array<Half, 2> halves_;
    PLPeddlerSpecialOrderPopUp* popUp_ = nullptr;     // borrowed: the list, and with it this row, is its child
    Ref<Menu> menu_;
};
