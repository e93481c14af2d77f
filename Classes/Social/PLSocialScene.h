// The strip with the players whom this one knows: who helped, friends, followers, and who needs help. It slides up over the
// farm; a card leads to that player's farm. PLSocialManagerTwo has the lists; the HUD opens and closes the panel.
#pragma once

#include "AnimationNode.h"
#include "PLSocialManagerDelegate.h"
#include "PLSocialManagerTwo.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

#include <array>

class Label;
class Menu;
class MenuItem;
class PLCustomTableView;
class PLSocialModelTwo;

class PLSocialScene : public Layer,
                      public AnimationNode,
                      public TableViewDataSource,
                      public PLSocialManagerDelegate,
                      public MemberAssigner,
                      public SelectorResolver {
public:
    static constexpr int PRIORITY = -125;
    static PLSocialScene* create();
    static PLSocialScene* getInstance();
    PLSocialScene();
    ~PLSocialScene() override;

    void loadData();
    void setTabSelected();                            // reads the list anew
    void showNews();
    void removeSocialPanel();
    bool getIsClickable() const { return interactive_; }      // whether the HUD may close it now
    void tableCellClicked(int index);
    void readMessagePressed(PLSocialModelTwo* who);
    void writeMessagePressed(PLSocialModelTwo* who);
    void fbPressed();
    static void logVisit(kGSocialTabType tab, const std::string& userId);       // of somebody who was found there

    void onEnter() override;
    void onExit() override;
    void onFacebookConnectSuccess() override;
    void onFacebookConnectFailed() override;
    void completedAnimationSequenceNamed(const char* name) override;
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    bool blocksWheel(Point world) const override { return covers(world); }
    int numberOfCellsInTableView(TableView*) override { return shown_ ? static_cast<int>(shown_->count()) : 0; }
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;
    std::string getRowKey(TableView*, int index) override;
    Size cellSizeForTable(TableView*) override { return {145, 155}; }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    bool covers(Point world) const;
    struct Tab {
        Ref<Menu> menu;
        Ref<MenuItem> item;
        Ref<Label> label;
    };
    void openTab(kGSocialTabType tab);
    void latestHelpersTabPressed() { openTab(kSocialTabHelpers); }
    void friendsTabPressed() { openTab(kSocialTabFriends); }
    void followersTabPressed() { openTab(kSocialTabFollowers); }
    void needyTabPressed() { openTab(kSocialTabNeedy); }
    void helpersAnswered();
    void setButtonsStateFor(kGSocialTabType tab);
    void setNeedyNotificationCount(int count);
    void setFollowerNotificationCount(int count);
    void setFriendNotificationCount(int count);
    void showTabCounts();
    bool visit(const PLSocialModelTwo* who);

    bool interactive_ = true, closing_ = false;
    Ref<WTArray> shown_;
    kGSocialTabType shownTab_ = kSocialTabFriends;
    Ref<PLCustomTableView> table_;
    std::array<Tab, 4> tabs_;                         // by kGSocialTabType
    // Bound from the layout
    Ref<Node> background_, tableNode_, followerBadge_, needyBadge_, friendBadge_;
    Ref<Menu> inviteMenu_;
    Ref<MenuItem> invite_;
    Ref<Label> noRecord_, followerCount_, needyCount_, friendCount_;
};
