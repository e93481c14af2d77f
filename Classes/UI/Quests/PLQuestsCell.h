// A row of the list of goals: how far the player is, what the next stage brings, and the button that collects it.
#pragma once

#include "PLQuestModel.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

#include <array>
#include <string>

class Label;
class Menu;
class MenuItem;
class PLQuestsPopUp;
class PLVGQuestItem;
class Sprite;

class PLQuestsCell : public TableViewCell, public MemberAssigner, public SelectorResolver {
public:
    static PLQuestsCell* create();
    static PLQuestsCell* getInstance(PLQuestsPopUp* popUp);            // which owns the row
    PLQuestsCell();
    ~PLQuestsCell() override;
    void updateCell(PLVGQuestItem* goal);
    void refreshView();

    // A stage's mark under a finger grows and has a hint to give.
    bool cellIconTouched(Point point);
    std::string getQuestHintString() const;
    void imageIconScaleUp(bool up);

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    PLQuestModel* record() const;                     // null: nothing was counted yet
    void showRewards(int stage);
    void setUpClaimButtonsState(int stage, pl_kQuestStatus status);
    void updateProgressBar(int count, int target);
    void claimButtonPressed();
    Point getAnimationStartPoint() const;
    PLQuestsPopUp* popUp_ = nullptr;
    Ref<PLVGQuestItem> goal_;
    std::size_t held_ = 0;                            // the mark that was touched last
    Ref<Node> background_, barBackground_, barStart_, barMiddle_, barEnd_;
    Ref<Sprite> xpIcon_, currencyIcon_, prize_;
    Ref<Label> name_, description_, xp_, currency_, progress_, claimText_, done_;
    Ref<Menu> marksMenu_, claimMenu_;
    Ref<MenuItem> claim_;
    std::array<Ref<MenuItem>, PLQuestModel::STAGES> marks_;
};
