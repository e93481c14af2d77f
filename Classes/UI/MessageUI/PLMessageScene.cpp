/*
 * Shows a page of messages in a table inside a panel that slides in and out. getInstance reads the
 * layout, fits it to the screen and calls showPage, which fetches the page from the message
 * controller and creates, reloads or removes the table. The table then asks back here for its
 * cells. The caller starts the sliding with showMessagePanel.
 */
#include "PLMessageScene.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLCustomTableView.h"
#include "PLGameState.h"
#include "PLMessageCell.h"
#include "PLMessageController.h"
#include "PLMessageModel.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "engine/Director.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/TouchDispatcher.h"

#include <string_view>

LAYOUT_CLASS_AS("MessageScene", PLMessageScene);

// Lower numbers are asked first: an open detail page at -136, then this panel, then the table.
static constexpr int PRIORITY = -135, TABLE_PRIORITY = -130;
static constexpr Size CELL{300, 165};

PLMessageScene* PLMessageScene::create() { return createObject<PLMessageScene>(); }
PLMessageScene::PLMessageScene() = default;
PLMessageScene::~PLMessageScene() = default;

PLMessageScene* PLMessageScene::getInstance() {
    auto* list = LayoutReader().read<PLMessageScene>("MessageScene.ccbi");
    if (!list) return nullptr;
    list->takeAnimationManager();
    list->setTouchEnabled(true);
    PLUtil::exactFitResolution(list->tableNode_->getParent());
    list->showPage();
    return list;
}

// Sliding

void PLMessageScene::showMessagePanel(bool show, bool removeAfter) {
    // Sliding in also cancels a removal asked for earlier, so a panel called back midway is not
    // removed.
    removeAfter_ = !show && removeAfter;
    playAnimation(show ? "SlideIn" : "SlideOut");
}

void PLMessageScene::completedAnimationSequenceNamed(const char* name) {
    // The removal waits for the end of the slide, as the panel would otherwise vanish at once.
    if (std::string_view(name) == "SlideOut" && removeAfter_) removeFromParent();
}

// The list. There is one page so far.

void PLMessageScene::showPage() {
    // Fetched anew on each call, because loadFromServer puts a new array in place of the old one.
    page_ = game()->getMessageController()->getMessages(0);
    const bool empty = !page_ || page_->count() == 0;
    // An empty page gets no table at all: an existing one is removed, and one is created only when
    // there is something to show.
    if (table_ && empty) {
        table_->removeFromParent();
        table_ = nullptr;
    } else if (table_) {
        table_->reloadData();
    } else if (!empty) {
        table_ = PLCustomTableView::create(this, tableNode_->getContentSize());
        table_->setDelegate(this);
        table_->setTopDown(true);
        table_->setTouchEnabled(true);
        table_->setTouchPriority(TABLE_PRIORITY);
        tableNode_->addChild(table_);
        tableNode_->setZOrder(1);
        controls_->setZOrder(2);
    }
}

int PLMessageScene::numberOfCellsInTableView(TableView*) { return page_ ? static_cast<int>(page_->count()) : 0; }
Size PLMessageScene::cellSizeForTable(TableView*) { return CELL; }

TableViewCell* PLMessageScene::tableCellAtIndex(TableView* table, int index) {
    auto* cell = dynamic_cast<PLMessageCell*>(table->dequeueCell());
    if (!cell) cell = PLMessageCell::getInstance();
    // The index is in range as long as the table was reloaded after page_ last changed, since the
    // row count comes from the same array.
    if (cell) cell->updateCell(page_->getValueAtIndex<PLMessageModel>(static_cast<std::size_t>(index)));
    return cell;
}

// Touches

void PLMessageScene::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, PRIORITY, false); }

bool PLMessageScene::ccTouchBegan(Touch* touch, Event*) {
    // The touch is converted to the table node's own space, so the test follows the panel wherever
    // it has slid to.
    return isShown() && Rect{{}, tableNode_->getContentSize()}.contains(tableNode_->convertToNodeSpace(touch->getLocation()));
}

bool PLMessageScene::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"tableNode", tableNode_}, {"nextButton", next_}, {"previousButton", previous_}, {"controlMenuItem", controls_}});
}

MenuHandler PLMessageScene::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"previousButtonClicked:", BIND(this, previousButtonClicked)}, {"nextButtonClicked:", BIND(this, nextButtonClicked)}});
}
