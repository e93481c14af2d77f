// Asks a friend for one good of the barn or the silo. Close friends can also be written to freely
// (PLWriteCustomMessagePopUp).
#pragma once

#include "PLBasePopUp.h"
#include "PLPortrait.h"
#include "PLSocialMessagesManagerDelegate.h"
#include "PLTypes.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

#include <string>

class Label;
class Menu;
class MenuItem;
class PLCustomTableView;
class PLSocialModelTwo;
class Sprite;
class WTArray;

class PLWriteCannedSocialMessagePopUp : public PLBasePopUp,
                                        public PLPortrait,
                                        public PLSocialMessagesManagerDelegate,
                                        public TableViewDataSource,
                                        public MemberAssigner,
                                        public SelectorResolver {
public:
    static PLWriteCannedSocialMessagePopUp* create();
    // With `reopenPanel` the social panel comes back afterwards. Null: he wrote to this friend a moment ago, and hears how long he has
    // to wait.
    static PLWriteCannedSocialMessagePopUp* getInstance(PLSocialModelTwo* friendModel, bool reopenPanel);
    PLWriteCannedSocialMessagePopUp();
    ~PLWriteCannedSocialMessagePopUp() override;

    void setMessageStringLabel(const std::string& itemKey);           // the chosen good; empty for none
    void plMessageSendingSucess() override;
    void plMessageSendingFailed() override;
    void removePopUp() override;
    int numberOfCellsInTableView(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, int row) override;
    Size cellSizeForTable(TableView*) override { return {345, 85}; }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void openTab(bool barn);
    void barnTabPressed();
    void siloTabPressed();
    void sendMessagePressed();
    void customMsgButtonPressed();
    Ref<PLSocialModelTwo> friend_;
    Ref<WTArray> goods_;
    Ref<PLCustomTableView> table_;
    std::string key_;
    bool reopenPanel_ = false;
    // Bound from the layout
    Ref<Node> background_, tableNode_;
    Ref<Menu> sendMenu_, closeMenu_, siloMenu_, barnMenu_;
    Ref<MenuItem> barnTab_, siloTab_, send_, custom_;
    Ref<Sprite> portrait_, good_;
    Ref<Label> title_, status_, name_, message_, customText_;
};
