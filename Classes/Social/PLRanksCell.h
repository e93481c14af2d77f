// One player's row on a leaderboard. A tap on it shows the button that leads to his farm.
#pragma once

#include "PLPlayerRankModel.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

class Label;
class Menu;
class MenuItem;
class PLRanksPopUp;

class PLRanksCell : public TableViewCell, public MemberAssigner, public SelectorResolver {
public:
    PLRanksCell();
    ~PLRanksCell() override;
    virtual void updateCell(int index, PLPlayerRankModel* row);
    PLPlayerRankModel* getRow() const { return row_; }
    void setFarmVisit(bool visible);
    void visitFarmPressed();
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

protected:
    void setUpCell(PLRanksPopUp* popUp);

private:
    PLRanksPopUp* popUp_ = nullptr;                   // borrowed: the list, and with it this row, is its child
    Ref<PLPlayerRankModel> row_;
    // Bound from the layout
    Ref<Menu> menu_;
    Ref<MenuItem> visit_;
    Ref<Node> card_;
    Ref<Label> rank_, level_, name_, points_;
};
