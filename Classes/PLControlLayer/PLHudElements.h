// Everything on the HUD, a row each: its name in the layout, the farms on which it is seen, what it makes room for, and
// what becomes of it in lessons (PLHudTable.h explains the words). What has only a name is seen with what it stands on.
#pragma once

#include "BubbleAnimatedMenu.h"
#include "PLHudTable.h"
#include "engine/Label.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"

// Gives each element of the HUD a typed handle and, where it has rules of its own, the row that
// holds them. The control layer shows, hides and enables single elements through these handles,
// while goTo, cover and uncover work on whole groups by farm and by what covers them, so the code
// that opens a panel need not name what gives way. A new element therefore needs its row here and
// no further code in those methods. The base class is complete before the first member is built,
// so the members can use it through this, in the order of their declaration.
class PLHudElements : public PLHudTable {
public:
    using Button = Bound<MenuItem>;
    using Picture = Bound<Sprite>;
    using Text = Bound<Label>;
    using Place = Bound<Node>;

    //      here                       in the layout            seen   room for      in lessons

    // What the player has
    Button  starImage           {this, "starImage_",            HOME,  NOTHING,      RESTS};
    Picture healthBackground    {this, "healthBackground",      HOME,  SHOP | PAGE,  STAYS};
    Picture coinStatSprite      {this, "coinStatSprite",        BOTH,  PAGE,         STAYS};
    // The button and the sprite on it have a row each. Their words are the same and should change
    // together, or one would be seen without the other; the gems below follow the same pattern.
    Button  coinsAddButton      {this, "coinsAddButton",        BOTH,  PAGE,         RESTS};
    Button  coinsAddBtnSprite   {this, "coinsAddBtnSprite",     BOTH,  PAGE,         RESTS};
    Picture gemStatSprite       {this, "gemStatSprite",         BOTH,  PAGE,         STAYS};
    Button  gemsAddButton       {this, "gemsAddButton",         BOTH,  PAGE,         RESTS};
    Button  gemsAddBtnSprite    {this, "gemsAddBtnSprite",      BOTH,  PAGE,         RESTS};
    // The three ticket rows share HOME and AT_TIMES and belong together: whoever shows one has to
    // show the others.
    Picture ticketsButtonSp     {this, "ticketsButtonSp",       HOME,  NOTHING,      STAYS,       AT_TIMES};
    Button  ticketButton        {this, "ticketButton_",         HOME,  NOTHING,      RESTS,       AT_TIMES};
    Button  ticketAddButtonSp   {this, "ticketAddButtonSp",     HOME,  NOTHING,      RESTS,       AT_TIMES};

    // The way to other pages and farms
    Button  shopButton          {this, "shopButton_",           HOME,  FRIENDS,      SHOP_LESSON};
    // Makes room for FRIENDS just as shopButton does, so the two give way and return together.
    // Whether there is anything to show is settled by showCountBubbleOnShop.
    Picture countBubbleIcon     {this, "countBubbleIcon",       HOME,  FRIENDS,      STAYS,       AT_TIMES};
    // The counterpart of shopButton: one is for HOME and the other for VISIT, and both make room
    // for FRIENDS. That is why showShopOrHomeButton can uncover FRIENDS without asking whose farm
    // it is.
    Button  homeButton          {this, "homeButton_",           VISIT, FRIENDS,      RESTS};
    // Makes room for the shop but not for FRIENDS, since a second click on this button is what
    // closes the social panel.
    Button  socialButton        {this, "socialButton_",         BOTH,  SHOP,         RESTS};
    Picture socialCountBubbleIcon{this, "socialCountBubbleIcon", BOTH, NOTHING,      GOES,        AT_TIMES};
    Picture newFollowerNoti     {this, "newFollowerNoti",       BOTH,  NOTHING,      GOES,        AT_TIMES};
    Button  settingsButton      {this, "settingsButton",        HOME,  SHOP | PAGE,  RESTS};
    Button  newsPanelBtn        {this, "newsPanelBtn",          HOME,  SHOP | PAGE,  RESTS};
    // This row and the next have the farm and the covers of newsPanelBtn, so neither sign is left
    // behind without its button. showNotificationIcons switches them.
    Picture newsNotifcationSp   {this, "newsNotifcationSp",     HOME,  SHOP | PAGE,  GOES,        AT_TIMES};
    Picture customOfferNotiSp   {this, "customOfferNotiSp",     HOME,  SHOP | PAGE,  GOES,        AT_TIMES};
    Button  adGameBtn           {this, "adGameBtn",             HOME,  NOTHING,      RESTS,       AT_TIMES};

    // The timed event and the offers
    Button  leaderBoardButton   {this, "leaderBoardButton_",    HOME,  SHOP | PAGE,  RESTS,       AT_TIMES};
    // Has the covers of leaderBoardButton but is switched by itself, since the countdown can end
    // while the button stays.
    Picture eventTimerBg        {this, "eventTimerBg",          HOME,  SHOP | PAGE,  STAYS,       AT_TIMES};
    // The ticks of the offers call show every second, also while the shop or the friends' panel is
    // open. Making room is therefore a matter for the covers named here, and not for the code that
    // shows the banner.
    Button  starterPackMenuItem {this, "starterPackMenuItem_",  HOME,  SHOP | FRIENDS, STAYS,     AT_TIMES};
    Button  offerPackMenuItem   {this, "offerPackMenuItem_",    HOME,  SHOP | FRIENDS, STAYS,     AT_TIMES};
    Button  multiPackMenuItem   {this, "multiPackMenuItem_",    HOME,  SHOP | FRIENDS, STAYS,     AT_TIMES};
    Button  offerButton         {this, "offerButton",           HOME,  SHOP | FRIENDS, STAYS,     AT_TIMES};

    // The neighbour
    Picture neighborHudBG       {this, "neighborHudBG",         VISIT, NOTHING,      STAYS};
    // Its place depends on the next row: showFollowButton sets it beside neighborFollowButton, or
    // onto its place when that one is hidden.
    Button  neighborLikeButton  {this, "neighborLikeButton_",   VISIT, NOTHING,      STAYS};
    Button  neighborFollowButton{this, "neighborFollowButton",  VISIT, NOTHING,      RESTS};

    // What rewards fly to, and the snow
    Place   barnSprite          {this, "barnSprite",            BOTH,  NOTHING,      STAYS,       AT_TIMES};
    Place   siloSprite          {this, "siloSprite",            BOTH,  NOTHING,      STAYS,       AT_TIMES};
    Place   trainTrophieSprite  {this, "trainTrophieSprite_",   BOTH,  NOTHING,      STAYS,       AT_TIMES};
    Place   snowNode            {this, "snowNode",              BOTH,  NOTHING,      STAYS,       AT_TIMES};

    // Parts
    Bound<BubbleAnimatedMenu> controlButtonsMenu{this, "controlButtonsMenu"};
    Bound<Menu> neighborFollowMenu{this, "neighborFollowMenu"};
    Picture coinImage{this, "coinImage"}, gemImage{this, "gemImage"}, neighborDPIcon{this, "neighborDPIcon"};
    Picture xpStartFiller{this, "xpStartFiller_"}, xpMiddleFiller{this, "xpMiddleFiller_"};
    Picture xpEndFiller{this, "xpEndFiller_"};
    // Parts that stand on something else and are still switched by themselves. starButtonPressed
    // also reads whether likeNotificationSp is visible, to learn if there are new hearts, so
    // hiding it elsewhere loses that news.
    Picture starXtwo{this, "starXtwo", AT_TIMES}, likeNotificationSp{this, "likeNotificationSp_", AT_TIMES};
    Text coinsCountLabel{this, "coinsCountLabel"}, gemsCountLabel{this, "gemsCountLabel"};
    Text levelLabel{this, "levelLabel"}, experienceLabel{this, "experienceLabel"};
    // The text of countBubbleLabel is more than display: reduceCountBubbleOnShopBy reads the
    // number back from it. A number written there has to begin with its digits; words such as
    // "New" are left alone.
    Text countBubbleLabel{this, "countBubbleLabel"}, unreadMsgCountLabel{this, "unreadMsgCountLabel"};
    // bannerTimeLabel belongs to offerButton, and the three labels of the packs below to their own
    // banners. showBanner is handed banner and label as a pair and writes the time before it shows
    // the banner.
    Text eventTimeLbl{this, "eventTimeLbl_"}, bannerTimeLabel{this, "bannerTimeLabel"};
    Text starterPackTimeLbl{this, "starterPackTimeLbl_"}, offerPackTimeLbl{this, "offerPackTimeLbl_"};
    Text multiPackTimeLbl{this, "multiPackTimeLbl_"};
    Text neighborNameLabel{this, "neighborNameLabel"}, neighborLevelLabel{this, "neighborLevelLabel_"};
};
