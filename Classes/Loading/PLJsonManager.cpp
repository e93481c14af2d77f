/*
 * Two separate flows share this singleton. The updates feed is parsed from a file on disk and
 * passed on to the news, offer and product code, and populated_ bars a second pass until a
 * language change clears it. A recovery file is decoded and offered to the save file while saving
 * is switched off. Whoever ran the download reports its outcome here, and the player gets a
 * message for success and for failure.
 */
#include "PLJsonManager.h"

#include "Game.h"
#include "PLCustomOfferManager.h"
#include "PLDownloadHelper.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLNewsPanelManager.h"
#include "PLSaveFile.h"
#include "PLUserMessagePopUp.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "WTFileUtil.h"
#include "WTJsonUtil.h"
#include "WTLog.h"
#include "WTMap.h"

static Ref<PLJsonManager> theJsonManager;

PLJsonManager* PLJsonManager::sharedPLJsonManager() {
    // Built on first use. After releaseShared the next call makes a new object whose populated_ is
    // false, so the feed can be read again.
    if (!theJsonManager) theJsonManager = makeRef<PLJsonManager>();
    return theJsonManager;
}

void PLJsonManager::releaseShared() { theJsonManager = nullptr; }

void PLJsonManager::downloadJsonFile(PLDownloadHelperDelegate* delegate, const std::string& code) {
    PLDownloadHelper::sharedPLDownloadHelper()->downloadFileFromURL(delegate, code);
}

// The feed

void PLJsonManager::loadDataFromJson() {
    if (populated_) return;
    const std::string path = PLDownloadHelper::getUpdatesPath();
    if (!WTFileUtil::doFileExist(path)) return WTLog::log("\n LOG: there is no updates feed yet");
    const Ref<WTMap> feed = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(WTFileUtil::getStringFromFile(path)));
    if (!feed) return WTLog::log("\n LOG: the updates feed cannot be read");
    // Set only once the feed has been parsed: a missing or unreadable file leaves it false, and a
    // later call tries again.
    populated_ = true;
    // The key is looked up first, so a feed without "news_ver" or "offer_ver" passes 0 for it.
    const auto number = [&](const char* key) { return feed->getValueForKey(key) ? WTMap::getIntValueForKey(feed, key, 0) : 0; };
    version_ = feed->getValueForKey("version") ? static_cast<float>(WTMap::getDoubleValueForKey(feed, "version", 1)) : 1;
    game()->getNewsPanelmanager()->populateUserRewardsData(feed->getValueForKey<WTArray>("rewards"));
    game()->getNewsPanelmanager()->populateNewsPanelData(feed->getValueForKey<WTMap>("news"), number("news_ver"));
    game()->getCustomOfferManager()->populateOffersData(feed->getValueForKey<WTArray>("offers"), number("offer_ver"));
    PLInAppOverlay::configureNewProducts();
}

void PLJsonManager::performLanguageChangeTasks() {
    // Without this the load would return at once and the managers would keep the entries of the
    // earlier pass.
    populated_ = false;
    loadDataFromJson();
}

// Recovery

void PLJsonManager::gameStateJsonDownloadSuccess() {
    const std::string game = PLUtil::base64_decode(WTFileUtil::getStringFromFile(PLDownloadHelper::getRecoveryPath()));
    // From here on nothing may write the running game over the restored one.
    const bool wasOff = PLGameState::isSavingSwitchedOff();
    PLGameState::setPostingDisabled(true);
    if (PLSaveFile::shared().replace(game)) return askForRestart();
    PLGameState::setPostingDisabled(wasOff);       // an earlier recovery may have restored one
    WTLog::log("\n LOG: the recovery file holds no whole game (%zu bytes)", game.size());
    gameStateJsonDownloadFail();
}

void PLJsonManager::askForRestart() { PLUserMessagePopUp::tellPlayer("MESSAGE_RESTART_GAME", kUserMessageQuit); }

void PLJsonManager::gameStateJsonDownloadFail() { PLUserMessagePopUp::tellPlayer("MESSAGE_DOWNLOAD_FAIL", PLUserMessagePopUp::goOn()); }
