/*
 * Keeps the news, the community row and the reward codes, and pays out for a like or a code. The
 * populate methods take in the feed; its version, held against the one stored on the device,
 * decides whether the news is marked as unseen. A like moves from not liked through page opened to
 * rewarded over two taps. A code is checked, added to the player's state and then noted as used,
 * after which the delegate hears the answer.
 */
#include "PLNewsPanelManager.h"

#include "Game.h"
#include "OperationStatusDelegate.h"
#include "PLControlLayer.h"
#include "PLCustomOfferManager.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLMainController.h"
#include "PLPlayerLog.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUserRewardModel.h"
#include "PLUserState.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "VGUtil.h"
#include "WTArray.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"

#include <utility>

namespace {

constexpr const char* SEEN = "newsV";
constexpr const char* LIKED = "FACEBOOK_LIKED";
// The numbers are stored on the device, so they must keep their meaning. They don't follow the
// course of events: a like goes from 0 to 2 and then to 1. PLCommunityCell compares with the same
// 1.
constexpr int NOT_LIKED = 0, REWARDED = 1, PAGE_OPENED = 2, GEMS_FOR_LIKE = 5;

WTUserDefaults* settings() { return WTUserDefaults::sharedInstance(); }

void noteOnDevice(int likeStatus) {
    settings()->setKeyValue(LIKED, likeStatus);
    settings()->flush();
}

}

PLNewsPanelManager::PLNewsPanelManager() = default;
PLNewsPanelManager::~PLNewsPanelManager() = default;

std::string PLNewsPanelManager::getLanguageSuffix() {
    const int language = settings()->getIntForKey("currentLangCode", VGGameLoader::sharedInstance()->getLangugeCodeNum());
    return "_" + VGUtil::getLanguageStringFromCode(language);
}

// From the feed

void PLNewsPanelManager::populateNewsPanelData(WTMap* news, int version) {
    // Must be set before setNotificationStatus, which compares it with the stored version.
    version_ = version;
    setNotificationStatus();
    if (!news || news->count() == 0) return;
    const Ref<PLNewsPanelModel> row = makeRef<PLNewsPanelModel>();
    row->populate(news);
    news_ = makeRef<WTArray>();
    // A row without title and text is left out. news_ is then an empty array, and
    // shouldShowNewsNotification gives false for it.
    if (!row->getTitle().empty() || !row->getHelpingText().empty()) news_->addValue(row);
}

void PLNewsPanelManager::populateUserRewardsData(WTArray* rewards) {
    // Null rewards end the loop before its first round.
    for (std::size_t i = 0; rewards && i < rewards->count(); ++i) {
        const Ref<PLUserRewardModel> reward = makeRef<PLUserRewardModel>();
        if (!reward->populate(rewards->getValueAtIndex<WTMap>(i), getLanguageSuffix())) continue;
        // Made with the first reward that populate accepts, so a null map means that there are no
        // codes at all.
        if (!codes_) codes_ = makeRef<WTMap>();
        codes_->set(reward->getRewardCode(), reward);
    }
}

void PLNewsPanelManager::loadCommunityData() {
    // Built anew on each call, because the row holds finished texts; after a change of language
    // the old ones would stay.
    community_ = makeRef<WTArray>();
    community_->addValue(makeRef<PLNewsPanelModel>(
        text("NEWS_PANEL_CELL_FACEBOOK_TITLE2"), text("TEXT_LIKE_US"), "facebookCell.png", kNewsCellFacebook, "like.png"));
}

// The mark

bool PLNewsPanelManager::shouldShowNewsNotification() const { return unseen_ && news_ && news_->count() > 0; }
// Any difference counts, a lower version too. With nothing stored the value is 0, so version 5 is
// unseen until updateVersionNumber stores 5.
void PLNewsPanelManager::setNotificationStatus() { unseen_ = settings()->getIntForKey(SEEN, 0) != version_; }

void PLNewsPanelManager::updateVersionNumber() {
    settings()->setKeyValue(SEEN, version_);
    settings()->persist();
}

void PLNewsPanelManager::updateNotificationStatus() {
    if (settings()->getIntForKey(SEEN, 0) != version_) updateVersionNumber();
    // Cleared before the HUD is called, so shouldShowNewsNotification already gives false by then.
    unseen_ = false;
    hud()->showNotificationIcons();
}

// The like

// That it was paid stands in the saved game, beside the gems. Once that is on the disk the settings tell it to the other
// farms of this device, and to versions that know no better.
int PLNewsPanelManager::getLikeStatus() const {
    // The saved game goes first: once it says paid, the result is 1 even if the device still holds
    // 2.
    return game()->getUserStats()->isLikePaid() ? REWARDED : settings()->getIntForKey(LIKED, NOT_LIKED);
}

void PLNewsPanelManager::setLikeStatus(int status) {
    // Goes to the player's state and not to the device; likeTapped writes the device's note once
    // the save has worked.
    if (status == REWARDED) return game()->getUserStats()->noteLikePaid();
    noteOnDevice(status);
}

// The stored status keeps a started like alive after a restart, when likeStarted_ is false again.
bool PLNewsPanelManager::isLikeProcessStarted() const { return getLikeStatus() == PAGE_OPENED || likeStarted_; }

void PLNewsPanelManager::cellClickCallBack(int cellType) {
    switch (cellType) {
        case kNewsCellMegaSale: return game()->getCustomOfferManager()->showMegaSalePopUp();
        case kNewsCellFacebook: return likeTapped();
        case 0: case kNewsCellItem: return WTLog::log("\n LOG: a row of the news was tapped");
        default: return;
    }
}

void PLNewsPanelManager::likeTapped() {
    // Trace: at status 0 the first tap stores 2 and opens the page. The second finds 2, pays 5
    // gems and sets 1. A third finds 1, skips both branches and just opens the page.
    if (isLikeProcessStarted()) {
        PLSavePause pause = PLSavePause::begin("a like is being rewarded");
        game()->getUser()->updateBucks(kOperationAdd, GEMS_FOR_LIKE);
        PLPlayerLog::currency(GEMS_FOR_LIKE, kOperationAdd, kPremiumGems, "FACEBOOKLIKE");
        setLikeStatus(REWARDED);
        likeStarted_ = false;
        // Ended by hand, for saveNow comes next and the pause would otherwise last to the end of
        // the block. Gems and paid note both fall inside it.
        pause.end();
        // Noted on the device after a successful save and not before. If the save failed, a note
        // of 1 would outlive the lost gems and block another claim.
        if (game()->getGameStateHandler()->saveNow()) noteOnDevice(REWARDED);
        return hud()->updatePlayerHud(0);
    }
    if (getLikeStatus() == NOT_LIKED) {
        likeStarted_ = true;
        // Stored before the page opens, so the like still counts as started if the game doesn't
        // survive the switch to the page.
        setLikeStatus(PAGE_OPENED);
    }
    WTUtil::openFanPage(VGGameConfig::sharedInstance()->getFacebookFanpageLinkId());
}

// Codes

void PLNewsPanelManager::checkAndRewardUserWithCode(OperationStatusDelegate* delegate, const std::string& code) {
    delegate_ = delegate;
    // A used code and a missing code map get the same answer. awardUserWithId relies on this test,
    // as it reads codes_ unchecked.
    if (game()->getUserStats()->isRewardedAlready(code) || !codes_)
        std::exchange(delegate_, nullptr)->onOperationFailed(text("TEXT_INVALID_CODE"));
    else awardUserWithId(code);
}

void PLNewsPanelManager::awardUserWithId(const std::string& code) {
    // Taken out of the member before any answer, so no pointer to the delegate stays behind and
    // the answer itself may start another check.
    OperationStatusDelegate* delegate = std::exchange(delegate_, nullptr);
    const Ref<PLUserRewardModel> reward(codes_->getValueForKey<PLUserRewardModel>(code));
    if (!reward) return delegate->onOperationFailed(text("Wrong Code"));
    // The state changes before the HUD and the delegate are told, so both find the new amounts.
    addModelToUserState(reward);
    hud()->updatePlayerHud(0.1f);
    delegate->onOperationSuccessfull(reward->getDescription());
}

void PLNewsPanelManager::addModelToUserState(const PLUserRewardModel* reward) {
    // Lasts to the end of the method and so spans all the amounts and the note that the code is
    // used.
    const PLSavePause pause = PLSavePause::begin("a code is being redeemed");
    struct Amount {
        int count;
        kGPremiumItemType type;
        const char* ticket;
    };
    const Amount amounts[] = {{reward->getGemCount(), kPremiumGems, ""}, {reward->getCoinCount(), kPremiumCoins, ""},
        {reward->getRedTicketCount(), kPremiumTickets, "2_11_1"}, {reward->getBlueTicketCount(), kPremiumTickets, "2_11_3"},
        {reward->getGreenTicketCount(), kPremiumTickets, "2_11_2"}, {reward->getYellowTicketCount(), kPremiumTickets, "2_11_4"}};
    // Counts of zero or less are skipped: 10 gems and 2 red tickets make two bookings out of six
    // entries.
    for (const Amount& amount : amounts)
        if (amount.count > 0) farm()->updateAndLogCurrency(amount.count, kOperationAdd, amount.type, "CODEREWARD", amount.ticket);
    // Noted whatever the amounts were, so a code that gave nothing is used up as well.
    game()->getUserStats()->updateRewardMap(reward->getRewardCode());
}
