/*
 * Shows the goals as a table of PLQuestsCell rows and a hint while a finger rests on a stage's
 * mark. getInstance reads the layout before it touches a member, and initView builds the table
 * before it scrolls to a goal that can be claimed. The table fetches its rows through the data
 * source methods, and a row reports back through rewardClaimed. held_ and finger_ are set and
 * cleared together; while they are set, a hint is open.
 */
#include "PLQuestsPopUp.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLCustomTableView.h"
#include "PLGameState.h"
#include "PLQuestManager.h"
#include "PLQuestsCell.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "PLVGQuestItem.h"
#include "SoundManager.h"
#include "engine/Label.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLQuestsPopUp);

namespace {

constexpr int ROWS_SHOWN = 3;

PLQuestManager* quests() { return game()->getQuestManager(); }

}

PLQuestsPopUp* PLQuestsPopUp::create() { return createObject<PLQuestsPopUp>(); }
PLQuestsPopUp::PLQuestsPopUp() = default;
PLQuestsPopUp::~PLQuestsPopUp() = default;

PLQuestsPopUp* PLQuestsPopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLQuestsPopUp>("PLQuestsPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->title_->setString(text("ACHIEVEMENTS"));
    popUp->setUp(popUp->background_, {popUp->menu_});
    popUp->initView();
    PLTutorialManager* tutorial = game()->getTutorialManager();
    if (tutorial && !tutorial->isDone(kStepAchievements)) tutorial->playTutorial(kStepAchievements);
    return popUp;
}

void PLQuestsPopUp::initView() {
    status_->setString(quests()->getQuestsStatusString());
    createTableView();
    scrollToClaimableIndex();
    quests()->loadGameCircleAchievement();
}

void PLQuestsPopUp::createTableView() {
    // An empty list gets no table, so table_ may stay null and is tested before each use.
    if (numberOfCellsInTableView(nullptr) > 0) table_ = PLCustomTableView::createInPopUp(this, tableNode_);
}

void PLQuestsPopUp::scrollToClaimableIndex() {
    if (table_) table_->scrollToIndex(quests()->getFirstClaimableQuestIndex(), ROWS_SHOWN);
}

void PLQuestsPopUp::rewardClaimed() {
    status_->setString(quests()->getQuestsStatusString());
    scrollToClaimableIndex();
}

int PLQuestsPopUp::numberOfCellsInTableView(TableView*) { return static_cast<int>(quests()->getOrderedVGItems()->count()); }

TableViewCell* PLQuestsPopUp::tableCellAtIndex(TableView* table, int index) {
    // A row that scrolled out is used again if there is one, else a new one is read from the
    // layout. Both go through updateCell, which replaces the former goal. The result is null if
    // the layout gives no row.
    auto* cell = dynamic_cast<PLQuestsCell*>(table->dequeueCell());
    if (!cell) cell = PLQuestsCell::getInstance(this);
    if (cell) cell->updateCell(quests()->getOrderedVGItems()->getValueAtIndex<PLVGQuestItem>(static_cast<std::size_t>(index)));
    return cell;
}

// Hints: the first finger on a mark shows one until it leaves or scrolls

bool PLQuestsPopUp::ccTouchBegan(Touch* touch, Event* event) {
    if (!PLBasePopUp::ccTouchBegan(touch, event)) return false;
    // While one finger holds a hint, a second finds no row here. Otherwise held_ would be replaced
    // and the first mark would stay enlarged.
    auto* cell = finger_ || !table_ ? nullptr : dynamic_cast<PLQuestsCell*>(table_->getCellForTouch(touch));
    // A touch beside the marks is still accepted, as the base class has already taken it.
    if (!cell || !cell->cellIconTouched(table_->convertTouchToCellRect(touch))) return true;
    held_ = cell;
    finger_ = touch;
    SoundManager::sharedSoundManager()->playGrabEffect();
    enableQuestHintPanel(true);
    return true;
}

void PLQuestsPopUp::ccTouchEnded(Touch* touch, Event*) {
    // Only the touch that opened the hint closes it; other fingers may come and go.
    if (!finger_ || finger_.get() != touch) return;
    // The panel has to be closed before held_ is cleared, because closing it shrinks the mark
    // through held_.
    enableQuestHintPanel(false);
    held_ = nullptr;
    finger_ = nullptr;
}

void PLQuestsPopUp::enableQuestHintPanel(bool shown) {
    hintPanel_->setVisible(shown);
    // Relies on held_ being set, both on opening and on closing.
    held_->imageIconScaleUp(shown);
    if (shown) hint_->setString(held_->getQuestHintString());
}

// Leaving

void PLQuestsPopUp::removePopUp() {
    // An index of -1 means that no goal waits to be claimed. If one still does, the sign stays on
    // after the popup has gone.
    if (quests()->getFirstClaimableQuestIndex() == -1) PLQuestManager::showClaimSign(false);
    removeFromParent();
}

bool PLQuestsPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"tableNode", tableNode_}, {"hintLabel", hint_}, {"titleLabel", title_}, {"questHintBG", hintPanel_}, {"crossButtonMenu", menu_},
        {"backgroundSprite", background_}, {"questStatusLabel", status_}});
}

MenuHandler PLQuestsPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"closeButtonPressed:", BIND(this, closeByButton)}});
}
