// A piece of news: its title, and the whole text once it is tapped.
#pragma once

#include "AnimationNode.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

#include <string>

class Label;
class PLNewsPanelModel;

class PLNewsPanelCell : public TableViewCell, public AnimationNode, public MemberAssigner {
public:
    static PLNewsPanelCell* create();
    static PLNewsPanelCell* getInstance();
    PLNewsPanelCell();
    ~PLNewsPanelCell() override;
    void updateCell(PLNewsPanelModel* news);
    void refreshView();
    void updateButtonText();
    // Shows or hides the long text alone; expanded_ and the button stay as they are.
    void setLabelStatus(bool shown);

    // Takes a point in the cell's coordinates and accepts the row as well as the slider.
    bool isCellTapped(Point point) const;
    void toggle();
    void completedAnimationSequenceNamed(const char* name) override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<PLNewsPanelModel> news_;
    // Follows the last finished animation, not the last tap; it picks the button's text and the
    // next sequence.
    bool expanded_ = false;
    Ref<Node> arrow_, panel_, slider_, static_;
    Ref<Label> description_, title_, more_;
};
