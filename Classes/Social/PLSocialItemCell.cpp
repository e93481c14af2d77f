/*
 * Fills a card for a player, or for the fan page or connect entry, and passes taps on to the
 * panel. getInstance loads the layout and sets what is the same for all; setPanel must follow, as
 * taps do nothing without a panel. updateCell then runs for each player the card takes over and
 * has to reset whatever the last one left. The letter part is filled by showSocialMessageFeature,
 * which showLetters can repeat alone.
 */
#include "PLSocialItemCell.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLSocialMessageManager.h"
#include "PLSocialModelTwo.h"
#include "PLSocialScene.h"
#include "PLText.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLSocialItemCell);

static constexpr Size PORTRAIT{72, 72};
static constexpr int BEHIND_LIST = -129;              // so that the list hears the finger too

PLSocialItemCell* PLSocialItemCell::create() { return createObject<PLSocialItemCell>(); }
PLSocialItemCell::PLSocialItemCell() = default;
PLSocialItemCell::~PLSocialItemCell() = default;

PLSocialItemCell* PLSocialItemCell::getInstance() {
    auto* cell = LayoutReader().read<PLSocialItemCell>("PLSocialItemCell.ccbi");
    // Everything below uses members bound from the layout, so it can't go on without one.
    if (!cell) return nullptr;
    cell->help_->setString(text("SOCIAL_SCENE_NEEDY_HELP_TEXT"));
    cell->new_->setString(text("NEW_TEXT"));
    cell->cardMenu_->setTouchPriority(BEHIND_LIST);
    cell->cardItem_->setPressedScale(0.9f, 0.12f);
    cell->messageMenu_->setTouchPriority(BEHIND_LIST);        // the layout has it over the card, so it is asked first
    return cell;
}

void PLSocialItemCell::updateCell(PLSocialModelTwo* who, kGSocialTabType tab) {
    who_ = who;
    showPortrait(picture_, PORTRAIT, who);
    // A bot counts as a player here and shows a level, though showPortrait asks the network only
    // for relations above kRelationBot.
    const bool player = who->getRelationType() >= kRelationBot, needy = tab == kSocialTabNeedy;
    // Hidden first because the method may return before it reaches them, and a reused card would
    // then keep the buttons and badges of another player.
    for (Node* part : {static_cast<Node*>(messageMenu_), unreadBadge_.get(), newBadge_.get()}) part->setVisible(false);
    for (Node* part : {static_cast<Node*>(level_), levelStar_.get()}) part->setVisible(player);
    connectSign_->setVisible(who->isFBIcon());
    help_->setVisible(needy);
    tree_->setVisible(needy && who->getTreeHelpCount() != 0);
    train_->setVisible(needy && who->getTrainHelpCount() != 0);
    level_->setString(std::to_string(who->getUserLevel()));
    name_->setString(who->isFanPage() ? text("FAN_PAGE") : who->isFBIcon() ? text("CONNECT") : who->getUserName());
    // Has to follow showPortrait, whose picture it replaces.
    if (who->isFanPage()) PLUtil::setPictureWithin(picture_, "fan_page_btn.png", PORTRAIT);
    // Entries that aren't players, and bots, get neither letters nor the mark for new followers.
    if (!player || (who->getIsBot() && PLUtil::isBotUser(who->getUserId()))) return;
    if (tab != kSocialTabHelpers) showSocialMessageFeature();
    PLUserState* state = game()->getUserStats();
    // With a parsed time of 100, a follower updated at 100 is already known and gets no badge; one
    // updated at 101 does.
    if (tab != kSocialTabFollowers || who->getUpdatedTime() <= state->getFollowerParsedTime()) return;
    newBadge_->setVisible(true);                      // once
    state->setFollowerMaxTime(who->getUpdatedTime());
}

void PLSocialItemCell::showSocialMessageFeature() {
    PLSocialMessageManager* messages = PLSocialMessageManager::getSharedInstance(true);
    // Exactly one of the two buttons shows. With three letters, all of them read, it is the
    // reading one without a badge; with no letters it is the writing one, and the unread count
    // isn't asked for.
    const bool wrote = messages->getTotalMessagesAgainstUserId(who_->getUserId()) > 0;
    const int unread = wrote ? messages->getUnReadMessageCount(who_->getUserId()) : 0;
    read_->setVisible(wrote);
    write_->setVisible(!wrote);
    unreadBadge_->setVisible(unread > 0);
    unread_->setString(std::to_string(unread));
    messageMenu_->setVisible(true);
}

// updateCell has decided by the menu's visibility whether this card has letters at all. Checking
// it keeps a changed count from bringing the buttons to a bot or to the helpers' tab.
void PLSocialItemCell::showLetters() { if (messageMenu_->isVisible()) showSocialMessageFeature(); }

// Taps

void PLSocialItemCell::itemPressed() { if (panel_) panel_->tableCellClicked(getIndex()); }
void PLSocialItemCell::readMessagePressed() { if (panel_) panel_->readMessagePressed(who_); }
void PLSocialItemCell::writeMessagePressed() { if (panel_) panel_->writeMessagePressed(who_); }

bool PLSocialItemCell::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"cellBGSp_", card_}, {"cardMenu_", cardMenu_}, {"cardItem_", cardItem_}, {"userSprite_", picture_}, {"userLabel_", name_},
            {"levelLabel", level_}, {"LevelXpImg", levelStar_}, {"fbIcon_", connectSign_}, {"treeIcon_", tree_}, {"trainIcon_", train_},
            {"helplbl_", help_}, {"mainMenu_", messageMenu_}, {"readMessageMenuItem_", read_}, {"writeMessageMenuItem_", write_},
            {"socialCountBubbleIcon", unreadBadge_}, {"unreadCountLbl_", unread_}, {"notificationSp_", newBadge_},
            {"notificationLabel_", new_}});
}

MenuHandler PLSocialItemCell::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"itemPressed:", deliberate(BIND(this, itemPressed))}, {"readMessagePressed", BIND(this, readMessagePressed)},
            {"writeMessagePressed", BIND(this, writeMessagePressed)}});
}
