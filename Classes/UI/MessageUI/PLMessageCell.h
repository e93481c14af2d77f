// A message of the older list (PLMessageScene): who wrote, and what.
#pragma once

#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

class Label;
class PLMessageModel;
class Sprite;

class PLMessageCell : public TableViewCell, public SelectorResolver, public MemberAssigner {
public:
    static PLMessageCell* create();
    static PLMessageCell* getInstance();
    PLMessageCell();
    ~PLMessageCell() override;
    void updateCell(PLMessageModel* message);
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void detailClicked();
    void replyClicked();
    Ref<PLMessageModel> message_;
    // Bound from the layout
    Ref<Sprite> background_;
    Ref<Label> text_, from_;
};
