// A panel over the tile map that plays the game's sounds and shows what the engine draws: a layout file
// with labels, a menu, a table and an animation. `./play --demo` opens it.
#pragma once

#include "engine/Layer.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

#include <string>
#include <vector>

class Label;
class Sprite;

class DemoScreen : public Layer, public MemberAssigner, public SelectorResolver, public TableViewDataSource, public TableViewDelegate {
public:
    static DemoScreen* create();
    static DemoScreen* load();
    ~DemoScreen() override;

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

    int numberOfCellsInTableView(TableView* table) override;
    Size cellSizeForTable(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;
    void tableCellTouched(TableView* table, TableViewCell* cell) override;

private:
    void fillTable();
    void jumpClicked();
    void musicClicked();

    Ref<Label> titleLabel_, statusLabel_;
    Ref<Node> tableNode_;
    Ref<Sprite> coin_;
    Ref<TableView> table_;
    std::vector<std::string> sounds_;
    int jumps_ = 0;
};
