// An offer in the list of offers: what it gives, and its button.
#pragma once

#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

class Label;
class PLCustomOfferModel;
class Sprite;

class PLCustomOfferCell : public TableViewCell, public MemberAssigner {
public:
    static PLCustomOfferCell* create();
    static PLCustomOfferCell* getInstance();
    PLCustomOfferCell();
    ~PLCustomOfferCell() override;
    void updateCell(PLCustomOfferModel* offer);
    void refreshView();
    // Null until updateCell has been called.
    PLCustomOfferModel* getCellModel() const { return offer_; }
    // The point must be in the cell's own coordinates, as convertTouchToCellRect gives it.
    bool isBuyBtnClicked(Point point) const;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<PLCustomOfferModel> offer_;
    // The nodes from here on are bound by name in assignMember, and refreshView uses them
    // unchecked.
    Ref<Node> buy_, items_;
    Ref<Sprite> item_, background_;
    Ref<Label> package_, description_, buyText_, count_;
};
