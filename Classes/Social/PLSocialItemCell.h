// One player's card on the social panel: picture, name, level, and what he needs.
#pragma once

#include "PLPortrait.h"
#include "PLSocialManagerTwo.h"
#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

class Label;
class Menu;
class MenuItem;
class PLSocialScene;
class Sprite;

class PLSocialItemCell : public TableViewCell, public PLPortrait, public MemberAssigner, public SelectorResolver {
public:
    static PLSocialItemCell* create();
    static PLSocialItemCell* getInstance();
    PLSocialItemCell();
    ~PLSocialItemCell() override;

    void setPanel(PLSocialScene* panel) { panel_ = panel; }
    void updateCell(PLSocialModelTwo* who, kGSocialTabType tab);
    void showLetters();                               // their number changed
    void itemPressed();
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void showSocialMessageFeature();
    void readMessagePressed();
    void writeMessagePressed();
    PLSocialScene* panel_ = nullptr;                  // borrowed: the list, and with it this card, is its child
    Ref<PLSocialModelTwo> who_;
    // Bound from the layout
    Ref<Menu> cardMenu_, messageMenu_;
    Ref<MenuItem> cardItem_, read_, write_;
    Ref<Sprite> picture_;
    Ref<Node> card_, levelStar_, connectSign_, tree_, train_, unreadBadge_, newBadge_;
    Ref<Label> name_, level_, help_, unread_, new_;
};
