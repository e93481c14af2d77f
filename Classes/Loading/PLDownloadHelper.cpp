#include "PLDownloadHelper.h"

#include "DeviceCalls.h"
#include "WTFileUtil.h"
#include "WTJsonUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Clock.h"
#include "engine/Limits.h"

#include <algorithm>

namespace {
Ref<PLDownloadHelper> theDownloadHelper;
}

PLDownloadHelper* PLDownloadHelper::sharedPLDownloadHelper() {
    if (!theDownloadHelper) theDownloadHelper = makeRef<PLDownloadHelper>();
    return theDownloadHelper;
}

void PLDownloadHelper::releaseShared() { theDownloadHelper = nullptr; }
std::string PLDownloadHelper::getUpdatesPath() { return WTFileUtil::getDocumentDirectoryPath() + "gameUpdates.json"; }
std::string PLDownloadHelper::getRecoveryPath() { return WTFileUtil::getDocumentDirectoryPath() + "gameRecovery.json"; }

// Java may never answer, and whoever asks later must not wait for that. The feed makes room for anybody after a while, for its
// text is known when it comes after all. A recovery file does not say which code it belongs to: it makes room for the same one.
void PLDownloadHelper::dropUnanswered(const std::string& code) {
    constexpr double LONGEST = 60;                    // seconds
    if (downloads_.empty() || downloads_.front().delegate) return;
    const bool feed = downloads_.front().code.empty();
    if (feed ? Clock::monotonic() - begun_ < LONGEST : downloads_.front().code != code) return;
    WTLog::log("\n LOG: a download was not answered");
    feedIsLate_ = feedIsLate_ || feed;
    downloads_.pop_front();
    startNext();
}

void PLDownloadHelper::downloadFileFromURL(PLDownloadHelperDelegate* delegate, const std::string& code) {
    dropUnanswered(code);
    // One answer serves everybody who waits for the feed.
    const auto waits = [](const Download& download) { return download.code.empty() && !download.delegate; };
    if (code.empty() && !delegate && std::ranges::any_of(downloads_, waits)) return;
    downloads_.push_back({delegate, code});
    if (downloads_.size() == 1) startNext();
}

void PLDownloadHelper::startNext() {
    if (downloads_.empty()) return;
    const std::string code = downloads_.front().code;
    begun_ = Clock::monotonic();
    WTLog::log("\n LOG: downloading %s", code.empty() ? "the updates feed" : "a recovery file");
    downloadJsonFile(code);
}

void PLDownloadHelper::writeJsonToFile(const std::string& text) {
    if (downloads_.empty()) return WTLog::log("\n LOG: a download that nobody asked for is dropped");
    if (feedIsLate_ && !downloads_.front().code.empty() && text.starts_with('{')) {
        feedIsLate_ = false;
        return WTLog::log("\n LOG: an updates feed came too late");
    }
    const Ref<PLDownloadHelper> self(this);
    const Download done = downloads_.front();
    downloads_.pop_front();
    const bool feed = done.code.empty();
    bool good = !text.empty() && text.size() <= Limits::REPLY;
    // A broken feed must not replace the one before; the recovery file is Base64 and judged by its reader.
    if (good && feed) good = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(text)) != nullptr;
    // The feed comes with each return to the game, mostly unchanged: no frame waits for the disk then.
    const std::string path = feed ? getUpdatesPath() : getRecoveryPath();
    if (good) good = WTFileUtil::getStringFromFile(path) == text || WTFileUtil::writeStringToFile(text, path);
    WTLog::log("\n LOG: %s: %s, %zu bytes", feed ? "updates feed" : "recovery file", good ? "written" : "failed", text.size());
    if (done.delegate) good ? done.delegate->fileDownloadSuccess() : done.delegate->fileDownloadFail();
    startNext();
}

void PLDownloadHelper::forgetDelegate(const PLDownloadHelperDelegate* delegate) {
    for (Download& download : downloads_)
        if (download.delegate == delegate) download.delegate = nullptr;
}

bool PLDownloadHelper::getIsInternetAvailable() { return internetAvailable_ = getIsConnectedToInternetJNI(); }
