/*
 * Fills one row of the goal list from two sources: the goal itself, which gives texts, targets and
 * rewards for a stage, and the player's record of it, which gives stage, count and status.
 * updateCell sets the goal and has to run before whatever reads goal_; refreshView then sets
 * texts, rewards, bar and button anew, so that a reused row does not go on showing its former
 * goal. A claim goes through the quest manager, redraws the row and then tells the popup. The hint
 * methods work on held_, which a successful cellIconTouched sets.
 */
#include "PLQuestsCell.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLBasePopUp.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLMainController.h"
#include "PLQuestManager.h"
#include "PLQuestsPopUp.h"
#include "PLText.h"
#include "PLUtil.h"
#include "PLVGQuestItem.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLQuestsCell);

static constexpr Size PRIZE{76, 84};
static constexpr int PRIZE_TO_COME = 150;             // its opacity before the last stage
static constexpr int PAID = 110;                      // that of experience and gems after it

PLQuestsCell* PLQuestsCell::create() { return createObject<PLQuestsCell>(); }
PLQuestsCell::PLQuestsCell() = default;
PLQuestsCell::~PLQuestsCell() = default;

PLQuestsCell* PLQuestsCell::getInstance(PLQuestsPopUp* popUp) {
    auto* cell = LayoutReader().read<PLQuestsCell>("PLQuestsCell.ccbi");
    if (!cell) return nullptr;
    cell->popUp_ = popUp;
    cell->claimMenu_->setTouchPriority(PLBasePopUp::PRIORITY - 1);
    cell->marksMenu_->setEnabled(false);              // the popup itself follows the finger on them
    cell->done_->setString(text("ACHIEVEMENT_COMPLETE"));
    cell->claimText_->setString(text("ACHEIVEMENT_CLAIM"));
    // Has to follow setString, since the size is fitted to the text, whose length changes with the
    // language.
    PLUtil::adjustLabelFontSize(cell->claimText_, 10, 30);
    return cell;
}

PLQuestModel* PLQuestsCell::record() const {
    // Looked up by key on each call and not kept, so that a record which comes into being after
    // the row was filled is found at the next refresh.
    return game()->getQuestManager()->getModelForKey(goal_->getKey());
}

void PLQuestsCell::updateCell(PLVGQuestItem* goal) {
    goal_ = goal;
    refreshView();
}

// What counts the last minutes only changes by itself.
void PLQuestsCell::refreshView() {
    const PLQuestModel* record = this->record();
    // Without a record the row looks like a goal just begun: stage 1, count 0, in progress.
    const int stage = record ? record->getStage() : 1, count = record ? record->getCount() : 0;
    const pl_kQuestStatus status = record ? record->getStatus() : kQuestInProgress;
    if (record && record->isTimeBasedQuest() && status == kQuestInProgress) schedule(BIND(this, refreshView), 1);
    else unschedule("refreshView");
    name_->setString(goal_->getName());
    description_->setString(goal_->getDescription(stage));
    showRewards(stage);
    updateProgressBar(count, goal_->getCount(stage));
    setUpClaimButtonsState(stage, status);
}

void PLQuestsCell::showRewards(int stage) {
    PLLevelController::showGain(xp_, goal_->getXP(stage));
    currency_->setString(PLUtil::getAmountText(goal_->getCurrencyValue(stage)));
    currencyIcon_->setPicture(goal_->getCurrencyType(stage) == kPremiumGems ? "gem_icon_medium.png" : "coin_icon_medium.png");
    // The prize belongs to the last stage, so it is asked for with STAGES whatever stage the row
    // is at. Before that stage it shows faintly, at 150 of 255, as something still to come.
    const std::string prize = goal_->getRewardItemMetaKey(PLQuestModel::STAGES);
    prize_->setVisible(!prize.empty());
    // The old picture stays in the hidden sprite; the next goal with a prize replaces it.
    if (prize.empty()) return;
    PLUtil::setPictureWithin(prize_, PLUtil::getThumnailImagePath(prize), PRIZE);
    prize_->setOpacity(stage == PLQuestModel::STAGES ? 255 : PRIZE_TO_COME);
}

void PLQuestsCell::setUpClaimButtonsState(int stage, pl_kQuestStatus status) {
    // Counts the stages already reached, and as many marks are enabled from the left. At stage 2
    // in progress that is 2 - 1 = 1 mark, at stage 2 reached it is 2, and a finished goal has them
    // all.
    const int earned = status == kQuestFinished ? PLQuestModel::STAGES : status == kQuestStageReached ? stage : stage - 1;
    for (std::size_t i = 0; i < marks_.size(); ++i) marks_[i]->setEnabled(static_cast<int>(i) < earned);
    claim_->setVisible(status == kQuestStageReached);
    claimText_->setVisible(status == kQuestStageReached);
    const bool finished = status == kQuestFinished;
    // Button, bar and closing label exclude each other: a reached stage shows the button, a
    // finished goal the label, and one in progress the bar.
    barBackground_->setVisible(status != kQuestStageReached && !finished);
    done_->setVisible(finished);
    // Both values have to be set, because the row may have shown a finished goal before and would
    // otherwise stay faded.
    for (Node* reward : {static_cast<Node*>(xpIcon_), static_cast<Node*>(xp_), static_cast<Node*>(currencyIcon_),
             static_cast<Node*>(currency_)}) reward->setOpacity(finished ? PAID : 255);
}

void PLQuestsCell::updateProgressBar(int count, int target) {
    progress_->setString(PLUtil::getAmountText(count) + " / " + PLUtil::getAmountText(target));
    PLUtil::fillPiecedBar(barStart_, barMiddle_, barEnd_, static_cast<float>(PLQuestManager::getPercent(count, target)));
}

// Hints

bool PLQuestsCell::cellIconTouched(Point point) {
    // The point is compared with the marks' boxes as it comes, so the caller has to convert it to
    // the row's space first. The first mark that contains it wins; a miss leaves held_ as it was.
    for (std::size_t i = 0; i < marks_.size(); ++i) {
        if (!marks_[i]->getBoundingBox().contains(point)) continue;
        held_ = i;
        return true;
    }
    return false;
}

// Marks count from 0 and stages from 1: the mark at index 1 asks for the hint of stage 2.
std::string PLQuestsCell::getQuestHintString() const { return goal_->getHintDescription(static_cast<int>(held_) + 1); }
void PLQuestsCell::imageIconScaleUp(bool up) { marks_[held_]->setScale(up ? 1.2f : 1); }

// Collecting

Point PLQuestsCell::getAnimationStartPoint() const {
    // Goes by way of world space, because the button hangs in the popup and the rewards fly on the
    // farm's main layer.
    return farm()->getMainLayer()->convertToNodeSpace(claim_->convertToWorldSpaceAR({}));
}

void PLQuestsCell::claimButtonPressed() {
    PLQuestModel* reached = record();
    // The status is read again at the tap, so a second tap after the stage was paid does nothing.
    if (!reached || reached->getStatus() != kQuestStageReached) return;
    // Keeps the row until the method ends, even if the claim makes the list let go of it.
    const Ref<PLQuestsCell> alive(this);
    tapSound();
    game()->getQuestManager()->claimRewardsOfQuest(reached, getAnimationStartPoint());
    // Has to come after the claim, to show the record as the claim left it.
    refreshView();
    // popUp_ is a plain pointer that does not keep the popup alive, so it is used only while the
    // row is still in the scene.
    if (isRunning()) popUp_->rewardClaimed();
}

bool PLQuestsCell::assignMember(Object* target, const char* name, Node* node) {
    // The names on the left have to match those in the layout. The stage buttons go into marks_ in
    // order, on which the count of earned marks and the choice of hint both rely.
    return bindMembers(this, target, name, node,
        {{"questCellBgSprite", background_}, {"questNameLabel", name_}, {"questDescLabel", description_}, {"xpLabel", xp_},
            {"xpAwardIcon", xpIcon_}, {"currencyLabel", currency_}, {"currencyAwardIcon", currencyIcon_}, {"subTaskStatusLabel", progress_},
            {"doneLabel", done_}, {"completionStatusGrowbarBg", barBackground_}, {"completionStatusGrowbarStart", barStart_},
            {"completionStatusGrowbarMid", barMiddle_}, {"completionStatusGrowbarEnd", barEnd_}, {"stage1MenuButton", marks_[0]},
            {"stage2MenuButton", marks_[1]}, {"stage3MenuButton", marks_[2]}, {"questStagesMenu", marksMenu_}, {"questButton", claim_},
            {"questButtonLabel", claimText_}, {"questButtonMenu", claimMenu_}, {"questRewardItemImageIcon", prize_}});
}

MenuHandler PLQuestsCell::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"questButtonPressed:", BIND(this, claimButtonPressed)}});
}
