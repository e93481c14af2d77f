/*
 * Shows the records of one farm in a popup and fills it in two stages. getInstance reads the
 * layout, writes the texts that are known at once and starts the fetch, with the popup itself as
 * the delegate. Until the answer comes only the loading label stands in place of the lines.
 * Success writes the numbers and then shows the lines, while failure shows a message and leaves
 * them hidden.
 */
#include "PLFarmStatsPopup.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLSocialManagerTwo.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLFarmStatsPopup);

namespace {

constexpr float LAST_SHARED_LINE = 156, OWN_LINES = 80;       // in the panel

}

PLFarmStatsPopup* PLFarmStatsPopup::create() { return createObject<PLFarmStatsPopup>(); }
PLFarmStatsPopup::PLFarmStatsPopup() = default;
PLFarmStatsPopup::~PLFarmStatsPopup() = default;

PLFarmStatsPopup* PLFarmStatsPopup::getInstance(bool showNew) {
    auto* popUp = LayoutReader().read<PLFarmStatsPopup>("PLFarmStatsPopup.ccbi");
    if (!popUp) return nullptr;
    popUp->new_->setString(text("NEW_TEXT"));
    // Must be set before the answer comes, as setVisibilityState reads it to decide on the sign
    // for new hearts.
    popUp->newHearts_ = showNew;
    if (showNew) {
        // Showing the popup counts as seeing the hearts, so the flag is cleared and the time noted
        // here, before the request has even been sent.
        game()->getUserStats()->setShowLikeSprite(false);
        game()->getUserStats()->updateLikeTimeStamp();
    }
    popUp->initEnvironment();
    // On a visit the train points and the invite code stay hidden, so their space is taken out of
    // the panel before it is set up.
    if (isVisiting()) closeGap(popUp->background_, LAST_SHARED_LINE, OWN_LINES);
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLFarmStatsPopup::initEnvironment() {
    // In the order of the enum from Trucks to TrainPoints, since the index picks the line.
    // InviteCode comes after them and is written separately, because its value is known without
    // the server.
    constexpr const char* CAPTIONS[] = {
        "MOST_TRUCK_DELIVERIES", "MOST_PLAYER_VISITS", "MOST_SHOP_REVENUE", "MAX_FOLLOW_COUNT", "MAX_LIKES_COUNT", "TRAIN_POINTS"};
    for (std::size_t i = 0; i < std::size(CAPTIONS); ++i) lines_[i].caption->setString(text(CAPTIONS[i]));
    lines_[InviteCode].caption->setString(text("INVITE_CODE_TITLE_TEXT"));
    lines_[InviteCode].value->setString(farmOwner()->getUserInviteCode());
    loading_->setString(text("LOADING"));
    nothingKnown_->setString(text("NO_FARM_STATS_MESSAGE"));
    about_->setString(text("FARM_STATUS_BUTTON_TEXT"));
    farmName_->setString(farmOwner()->getFarmName());
    PLUtil::adjustLabelFontSize(farmName_, 10, 34);
    level_->setString(std::to_string(farmOwner()->getLevel()));
    // The waiting state is complete before the request goes out, so an answer finds the labels it
    // has to switch.
    setVisibilityState(false);
    loading_->setVisible(true);
    nothingKnown_->setVisible(false);
    manager_->fetchFarmStatsFromServer(this);
}

void PLFarmStatsPopup::setVisibilityState(bool visible) {
    newSign_->setVisible(visible && newHearts_);
    for (std::size_t i = 0; i < LINES; ++i) {
        // The name ofBots marks the lines that a bot's farm shows too, which is each one but
        // Followers.
        const bool own = i == TrainPoints || i == InviteCode, ofBots = i != Followers;
        // A bot's farm that is visited shows four lines: trucks, visits, sales and hearts. Another
        // player's farm shows five, with the followers, and the player's own shows all seven.
        const bool shown = visible && (!own || !isVisiting()) && (ofBots || !PLUtil::isBotUser(farmOwner()->getUserId()));
        lines_[i].caption->setVisible(shown);
        lines_[i].value->setVisible(shown);
    }
}

void PLFarmStatsPopup::displayFarmStats() {
    const PLFarmStatsModel* records = manager_->getFarmStatsModel();
    // At home the number of followers comes from the social manager and not from the fetched
    // records.
    const int followers = isVisiting() ? records->getFollowCount() : PLSocialManagerTwo::getSharedInstance(true)->getFollowersCount();
    // The order must follow the enum from Trucks to Hearts, as the index again picks the line.
    const int values[] = {records->getMostTruckDeliveries(), records->getMostPlayerVisits(), records->getMaxShopRevenue(), followers,
        records->getLikesCount()};
    for (std::size_t i = 0; i < std::size(values); ++i) lines_[i].value->setString(PLUtil::getAmountText(values[i]));
    // Written on a visit too, where it is the player's own number, but setVisibilityState keeps
    // that line hidden.
    lines_[TrainPoints].value->setString(PLUtil::getAmountText(game()->getUserStats()->getTrainPoints()));
}

void PLFarmStatsPopup::plStatsHandleRequestSucess() {
    loading_->setVisible(false);
    displayFarmStats();
    setVisibilityState(true);
}

void PLFarmStatsPopup::plStatsHandleRequestFailure() {
    loading_->setVisible(false);
    // The lines were hidden in initEnvironment and stay so, which leaves the message alone in the
    // panel.
    nothingKnown_->setVisible(true);
}

bool PLFarmStatsPopup::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"farmMenu_", menu_}, {"backGroundImage_", background_}, {"newNotificationSp_", newSign_}, {"newNotificationLabel_", new_},
        {"farmName_", farmName_}, {"levelLabel_", level_}, {"farmStatusLabel_", about_}, {"loadingLabel_", loading_},
        {"noFarmStatsLabel_", nothingKnown_}, {"truckDeliveriesLabel_", lines_[Trucks].caption},
        {"truckDeliveriesCount_", lines_[Trucks].value}, {"playerVisitsLabel_", lines_[Visits].caption},
        {"playerVisitsCount_", lines_[Visits].value}, {"rssMaxRevenueLabel_", lines_[Sales].caption},
        {"rssMaxRevenueCount_", lines_[Sales].value}, {"followCountLabel_", lines_[Followers].caption},
        {"followCount_", lines_[Followers].value}, {"likeCountLabel_", lines_[Hearts].caption}, {"likeCount_", lines_[Hearts].value},
        {"trainPointsLabel_", lines_[TrainPoints].caption}, {"trainPoints_", lines_[TrainPoints].value},
        {"inviteCodeLabel_", lines_[InviteCode].caption}, {"inviteCodeValueLabel_", lines_[InviteCode].value}});
}

MenuHandler PLFarmStatsPopup::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"closeButtonPressed:", BIND(this, closeByCross)}});
}
