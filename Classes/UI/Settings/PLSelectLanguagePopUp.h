// The languages of the game. A tap on a flag changes all texts at once; who keeps texts of his own hears of it when the
// popup closes.
#pragma once

#include "PLBasePopUp.h"
#include "PLIconPress.h"
#include "engine/LayoutBinding.h"

#include <vector>

class Label;
class PLCustomTableView;
class PLLanguageCellInfo;

class PLSelectLanguagePopUp : public PLBasePopUp, public TableViewDataSource, public MemberAssigner, public SelectorResolver {
public:
    static PLSelectLanguagePopUp* create();
    static PLSelectLanguagePopUp* getInstance();
    PLSelectLanguagePopUp();
    ~PLSelectLanguagePopUp() override;

    // Fills the list; to be called before the popup shows.
    void creatView();
    void removePopUp() override;
    void abandonPopUp() override { removePopUp(); }

    int numberOfCellsInTableView(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int row) override;
    Size cellSizeForTable(TableView*) override { return {737, 150}; }
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void createTableView();
    void choose(const std::string& code);
    void closeButtonPressed();
    const PLLanguageCellInfo* languageAt(std::size_t index) const;
    std::vector<Ref<PLLanguageCellInfo>> languages_;
    Ref<PLCustomTableView> table_;
    PLIconPress press_;
    Ref<PLIconCell> pressed_;
    bool changed_ = false;
    Ref<Node> tableNode_, background_;
    Ref<Menu> menu_;
    Ref<Label> title_;
};
