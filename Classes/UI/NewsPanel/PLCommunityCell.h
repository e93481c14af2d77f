// The way to the game's page, and the gems for liking it.
#pragma once

#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

class Label;
class PLNewsPanelModel;
class Sprite;

class PLCommunityCell : public TableViewCell, public MemberAssigner {
public:
    static PLCommunityCell* create();
    static PLCommunityCell* getInstance();
    PLCommunityCell();
    ~PLCommunityCell() override;
    void updateCell(PLNewsPanelModel* row);
    void refreshView();
    void setIconScaleEffect();                        // what the like has come to
    int getCellType() const;
    bool cellButtonTapped(Point point) const;
    void onEnter() override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<PLNewsPanelModel> row_;
    Ref<Node> like_;
    Ref<Sprite> icon_, background_;
    Ref<Label> likeText_, description_, help_;
};
