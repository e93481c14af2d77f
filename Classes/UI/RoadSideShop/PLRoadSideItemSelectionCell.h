// Two stored goods that can be put up for sale, with the number that the player has.
#pragma once

#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

#include <array>
#include <string>

class Label;
class Menu;
class MenuItem;
class PLRoadSideItemSelectionPanel;
class PLStorageItemModel;
class Sprite;

class PLRoadSideItemSelectionCell : public TableViewCell, public MemberAssigner, public SelectorResolver {
public:
    static PLRoadSideItemSelectionCell* create();
    static PLRoadSideItemSelectionCell* getInstance();
    PLRoadSideItemSelectionCell();
    ~PLRoadSideItemSelectionCell() override;
    void setPanel(PLRoadSideItemSelectionPanel* panel) { panel_ = panel; }
    void updateCell(const PLStorageItemModel* left, const PLStorageItemModel* right);
    void leftPressed();
    void rightPressed();
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    struct Half {
        Ref<MenuItem> button;
        Ref<Sprite> picture;
        Ref<Label> count;
        std::string key;
    };
    std::array<Half, 2> halves_;
    PLRoadSideItemSelectionPanel* panel_ = nullptr;   // borrowed: the list, and with it this row, is its child
    Ref<Menu> menu_;
};
