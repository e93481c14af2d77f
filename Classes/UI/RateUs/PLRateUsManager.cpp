/*
 * Does two separate jobs: it decides when to ask the player for a rating, and it sends a problem
 * report by email with the saved game attached. A report shows a wait indicator, writes the
 * attachment and opens the mail dialog; the answer comes back through emailSendSuccessfully or
 * emailSendFailed. Both delete the attachment and pass the answer to the delegate if there is one,
 * else to reportAnswered, which tells the player. waiting_ blocks a second report meanwhile and
 * remembers which indicator has to be hidden.
 */
#include "PLRateUsManager.h"

#include "Game.h"
#include "PLDownloadHelper.h"
#include "PLGameConstants.h"
#include "PLGameLoader.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLPopUpManager.h"
#include "PLRateUsPopUp.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUserMessagePopUp.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "PLVGGameConstants.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "WTFileUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Director.h"
#include "engine/MessageBox.h"
#include "engine/Scheduler.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float START_PRIORITY = 3;

std::string documents() { return WTFileUtil::getDocumentDirectoryPath(); }
// The name is appended without a separator, so the directory path has to end with one.
std::string attachment() { return documents() + "EncodedGameState.json"; }

}

// The rating

void PLRateUsManager::checkConditionsToShowPopUp() {
    const PLVGGameConstants* constants = PLUtil::getGameConstants();
    const WTMap* settings = constants ? constants->getRateUsConstants() : nullptr;
    // A missing setting reads as -1, which the test below takes as a reason not to ask.
    const auto setting = [&](const char* key) { return WTMap::getIntValueForKey(settings, key, -1); };
    const int on = setting("rate_us"), most = setting("max_popups"), level = setting("minimum_level"),
              interval = setting("sessions_interval");
    if (on < 1 || std::min({most, level, interval}) == -1 || game()->getUser()->getLevel() < level) return;
    PLUserState* stats = game()->getUserStats();
    // Once the player has rated, or has seen the popup max_popups times, the question does not
    // come again.
    if (stats->getRatedValue() > 0 || stats->getRatePopUpCount() >= most) return;
    // With an interval of 5, a count of 0 to 4 only goes up. From 5 on the popup is queued and the
    // count stays, until noteShown sets it back to 0. If the popup cannot be made, the call is
    // counted like the others.
    if (stats->getRateCount() < interval || !addToPopUpManager()) stats->incRateCount(interval);
}

// A player who leaves before it has opened is asked at the next start.
void PLRateUsManager::noteShown() {
    PLUserState* stats = game()->getUserStats();
    stats->incRatePopUpCount();
    stats->setRateCount(0);
}

bool PLRateUsManager::addToPopUpManager() {
    PLRateUsPopUp* popUp = PLRateUsPopUp::getInstance();
    if (popUp) game()->getPopUpManager()->addStartUpPopUp(popUp, START_PRIORITY);
    return popUp;
}

// The report

void PLRateUsManager::sendReportIssueEmail(WTEmailResponseDelegate* delegate) {
    // waiting_ stays set until hideWaitIndicator, so further taps during a report are ignored.
    if (waiting_ != Waiting::No) return;
    if (!PLDownloadHelper::sharedPLDownloadHelper()->getIsInternetAvailable())
        return MessageBox::show(text("KG_L_FAILED_CONTENTS"), text("NETWORK_CONNECTION_LOST"));
    showWaitIndicator();
    // Without an attachment no mail dialog opens. The indicator is already up at this point, and
    // reportAnswered sees to hiding it.
    if (!encodeAndSaveGameState()) return reportAnswered(false, true);
    // Holds the delegate while the mail dialog is open. For a null delegate, or one that is not an
    // Object, this stays null and the player is told by this class instead.
    reporter_ = dynamic_cast<Object*>(delegate);
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    const std::string subject =
        "Feedback-" + config->getGameName() + " - Android;" + PLGameConstants::sharedGameConstants(true)->getRecoveryEmailAddress();
    // Has to be said before the dialog opens, because the player may leave the game for it and
    // come back.
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();
    WTEmailWrapper::openEmailDialogWithAttachment(
        this, subject, "\n\nDO NOT WRITE BELOW THIS LINE\nGame Version:" + config->getGameVersion());
}

bool PLRateUsManager::encodeAndSaveGameState() {
    const std::string game = WTFileUtil::getStringFromFile(documents() + "SampleGameState.json");
    // An empty text, as from a file that could not be read, counts as a failure and writes
    // nothing. Base64 makes 4 characters of 3 bytes, so 300 bytes of saved game give an attachment
    // of 400.
    if (!game.empty() && WTFileUtil::writeStringToFile(
                             PLUtil::base64_encode(reinterpret_cast<const unsigned char*>(game.data()), game.size()), attachment()))
        return true;
    WTLog::log("\n LOG: no report is sent: the saved game (%zu bytes) cannot be attached", game.size());
    return false;
}

// The attachment holds the whole player record: it does not stay.
Ref<Object> PLRateUsManager::finishReport() {
    WTFileUtil::deleteFileAtPath(attachment());
    // Empties reporter_ and gives its reference to the caller, which keeps the delegate alive
    // during the call to it.
    return std::exchange(reporter_, nullptr);
}

void PLRateUsManager::emailSendSuccessfully() {
    const Ref<Object> reporter = finishReport();
    if (auto* delegate = dynamic_cast<WTEmailResponseDelegate*>(reporter.get())) delegate->emailSendSuccessfully();
    else reportAnswered(true, true);
}

void PLRateUsManager::emailSendFailed(bool showMessage) {
    const Ref<Object> reporter = finishReport();
    if (auto* delegate = dynamic_cast<WTEmailResponseDelegate*>(reporter.get())) delegate->emailSendFailed(showMessage);
    else reportAnswered(false, showMessage);
}

void PLRateUsManager::reportAnswered(bool sent, bool showMessage) {
    // A failure that is not to be shown only takes the indicator away.
    if (!sent && !showMessage) return hideWaitIndicator();
    Scheduler* scheduler = Director::shared()->scheduler();
    // The popup is left to the scheduler and not opened inside the mail dialog's callback. Both
    // methods hide the indicator before they show their message.
    if (sent) scheduler->scheduleOnce(BIND(this, showSuccessPopUp), 0);
    else scheduler->scheduleOnce(BIND(this, showFailurePopUp), 0);
}

void PLRateUsManager::showSuccessPopUp() {
    hideWaitIndicator();
    PLUserMessagePopUp::tellPlayer("MESSAGE_EMAIL_SENDING_SUCCESSFULL", PLUserMessagePopUp::goOn(), "NETWORK_ACTION_EXIT");
}

void PLRateUsManager::showFailurePopUp() {
    hideWaitIndicator();
    PLUserMessagePopUp::tellPlayer("MESSAGE_EMAIL_SENDING_FAIL", PLUserMessagePopUp::goOn(), "NETWORK_ACTION_EXIT");
}

// The busy mark of the farm belongs to the HUD, which needs a player.

void PLRateUsManager::showWaitIndicator() {
    // Noted when the indicator is shown, because the game may finish loading before the answer
    // comes, and the one that was shown has to be hidden.
    waiting_ = VGGameLoader::sharedInstance()->getGameStatus() ? Waiting::OnFarm : Waiting::WhileLoading;
    if (waiting_ == Waiting::OnFarm) PLInAppOverlay::sharedInstance(true)->showIndicatorDialog();
    else PLGameLoader::sharedPLGameLoader()->showWaitAlert(true);
    // Gives outside_ a way to end the waiting when no answer from the mail dialog does.
    outside_.begin([this] { hideWaitIndicator(); });
}

void PLRateUsManager::hideWaitIndicator() {
    // Reset before anything is hidden, so that a second call finds No and leaves both indicators
    // alone.
    const Waiting shown = std::exchange(waiting_, Waiting::No);
    outside_.end();
    if (shown == Waiting::OnFarm) PLInAppOverlay::sharedInstance(true)->hideIndicatorDialog();
    else if (shown == Waiting::WhileLoading) PLGameLoader::sharedPLGameLoader()->showWaitAlert(false);
}
