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
class Sprite;
class WTArray;

class PLGoodsPairCell : public TableViewCell, public MemberAssigner, public SelectorResolver {
public:
    PLGoodsPairCell();
    ~PLGoodsPairCell() override;

    // What the tables of these rows ask: how many there are, and one of them, used again or new, that reports to `owner`.
    static int countRows(const WTArray* goods);
    template <class Cell>
    static Cell* getRow(TableView* table, const WTArray* goods, int row, auto* owner) {
        auto* cell = dynamic_cast<Cell*>(table->dequeueCell());
        if (!cell) cell = Cell::getInstance();
        if (!cell) return nullptr;
        cell->setParentRef(owner);
        cell->showRow(goods, row);
        return cell;
    }

protected:
    struct Half {
        Ref<MenuItem> button;
        Ref<Sprite> picture;
        Ref<Label> count;
        std::string key;
    };
    // Once the layout is read: its buttons come before the popup, behind the list.
    void setUp();
    void showRow(const WTArray* goods, int row);
    std::array<Half, 2> halves_;
    Ref<Menu> menu_;
};
