/*
 * Sends one request to the Java side and carries its answer back to a delegate. start() enters the
 * handler in a shared table, sets a deadline and calls Java; the post functions queue a lookup by
 * id on the main thread, which does nothing if the handler has left the table. A success must
 * first pass the delegate's webAuthResponse(). Success and failure both end in takeDelegate(),
 * which leaves the table and clears delegate_, so only one of them is ever reported.
 */
#include "WTNetworkHandler.h"

#include "WTLog.h"
#include "WTMap.h"
#include "WTRequestDownloader.h"
#include "WebAddress.h"
#include "engine/Director.h"
#include "engine/Hold.h"
#include "engine/Java.h"
#include "engine/Limits.h"
#include "engine/MainThread.h"
#include "engine/Scheduler.h"

#include <functional>
#include <limits>
#include <mutex>
#include <optional>
#include <unordered_map>
#include <utility>

namespace {

constexpr const char* NETWORK_HELPER = "com/orv/wintrel/network/WTJNetworkHelper";

// Lives to the end of the process, for handlers may go while statics are torn down.
struct Table {
    // Guards both the map and the sequence, since answers are looked up from whichever thread
    // reports them.
    std::mutex mutex;
    // Each entry holds a reference, so a started handler lives until it leaves the table, even if
    // its owner lets go.
    std::unordered_map<int, Ref<WTNetworkHandler>> handlers;
    int sequence = 0;
};

Table& table() {
    static Table& instance = *new Table;
    return instance;
}

int nextId() {
    Table& t = table();
    const std::lock_guard lock(t.mutex);
    // Restarts before the increment could overflow: after 2147483647 the next id is 2.
    if (t.sequence == std::numeric_limits<int>::max()) t.sequence = 1;
    return ++t.sequence;
}

// The answer's way from Java's thread to the main one.
void hop(int id, std::function<void()> answer) {
    Table& t = table();
    std::unique_lock lock(t.mutex);
    const auto found = t.handlers.find(id);
    const bool inPause = found != t.handlers.end() && found->second->getRequest()->isAnsweredInPause();
    // The lock covers only the reading of the pause flag. The handler may go before the answer
    // runs, so the answer looks it up again.
    lock.unlock();
    if (inPause) MainThread::postThroughPause(std::move(answer));
    else MainThread::post(std::move(answer));
}

// The text of a header map joins its entries by "&" and lines: neither may come from within an entry.
bool addsHeaders(const std::string& text) { return text.find_first_of("&\r\n") != std::string::npos; }

}

WTNetworkHandler* WTNetworkHandler::getNewInstance(WTNetworkHandlerDelegate* delegate, WTRequest* request) {
    if (!delegate || !request) return nullptr;
    return new WTNetworkHandler(delegate, request);
}

WTNetworkHandler::WTNetworkHandler(WTNetworkHandlerDelegate* delegate, WTRequest* request)
    : id_(nextId()), request_(request), response_(makeRef<WTResponse>(this)), delegate_(delegate) {}

// Gives the reason not to send, or an empty text when the request may go. A header value such as
// "a&b" is refused, as its "&" would start another entry in the joined text.
std::string WTNetworkHandler::refusal() const {
    if (request_->getType() == kWTRequestType_Download && !WebAddress::isWeb(request_->getURL())) return "its address is none of the web";
    const WTMap* headers = request_->getCustomHeaders();
    if (!headers) return {};
    for (auto entry = headers->startLocation(); entry != headers->endLocation(); ++entry)
        if (addsHeaders(entry->first) || addsHeaders(entry->second->toStr())) return "the header " + entry->first + " would add another";
    return {};
}

void WTNetworkHandler::start() {
    if (started_ || !delegate_) return;
    started_ = true;
    {
        Table& t = table();
        const std::lock_guard lock(t.mutex);
        // Must come before the refusal below as well as the Java call: even postFailure() finds
        // the handler only through the table.
        t.handlers[id_] = this;
    }
    if (const std::string reason = refusal(); !reason.empty()) {
        WTLog::log("\n LOG: request %d is not sent: %s", id_, reason.c_str());
        return postFailure(id_, kWTResponseStatusCode_InvalidRequest);
    }
    setDeadline();
    using Text = std::optional<std::string>;             // the Java side tells a missing text from an empty one
    const WTMap* parameters = request_->getParameters();
    const WTMap* headerMap = request_->getCustomHeaders();
    const Text headers = headerMap ? Text(WTRequest::getStringForMap(headerMap)) : Text();
    const int kind = request_->getParameterKind();
    if (request_->getType() == kWTRequestType_Fetch) {
        // Parameters take precedence over the body. An empty text goes to Java as a missing one,
        // and the last argument of the call is true when no parameters were set.
        const std::string text = parameters ? WTRequest::getStringForMap(parameters) : request_->getBody();
        Java::call(NETWORK_HELPER, "fetch", request_->getURL(), text.empty() ? Text() : Text(text), headers, id_, kind,
                   request_->getTimeoutConnection(), request_->getTimeoutRequest(), !parameters);
    } else {
        // The cast rests on the type alone: a request that is not a Fetch must be a
        // WTRequestDownloader.
        const auto* download = static_cast<const WTRequestDownloader*>(request_.get());
        Java::call(NETWORK_HELPER, "download", download->getURL(), download->getDirectoryPath(), download->getFileName(), id_,
                   parameters ? Text(WTRequest::getStringForMap(parameters)) : Text(), headers, kind,
                   download->getTimeoutConnection(), download->getTimeoutRequest());
    }
}

// The scheduler stands still while the game is away, and so does a connection: only time on the screen counts.
void WTNetworkHandler::setDeadline() {
    constexpr int GRACE = 5;                             // seconds, for Java's own report
    // Timeouts of 10 and 20 seconds give a limit of 35.
    const auto limit = static_cast<float>(request_->getTimeoutConnection() + request_->getTimeoutRequest() + GRACE);
    Director::shared()->scheduler()->scheduleOnce(BIND(this, timeOut), limit);
}

void WTNetworkHandler::timeOut() {
    const std::string& url = request_->getURL();
    // Logs the address without its query; with no "?" find() gives npos and the whole address is
    // kept.
    WTLog::log("\n LOG: request %d was never answered: %s", id_, url.substr(0, url.find('?')).c_str());
    dropInJava();
    // Also takes the handler out of the table, so an answer that Java still sends finds nobody.
    webResponseFailure(kWTResponseStatusCode_Timeout);
}

void WTNetworkHandler::dropInJava() const {
    const bool fetch = request_->getType() == kWTRequestType_Fetch;
    Java::call(NETWORK_HELPER, fetch ? "invalidateFetcherWithTag" : "invalidateDownloaderWithTag", id_);
}

void WTNetworkHandler::invalidate() {
    // The table may hold the last reference, and leaveTable() gives it up while this method is
    // still running.
    const Ref<WTNetworkHandler> alive(this);
    // Without a delegate the request has already ended or been cancelled, so a second call does
    // nothing. One that never started is neither in Java nor in the table.
    if (!std::exchange(delegate_, nullptr) || !started_) return;
    dropInJava();
    leaveTable();
}

// The copy of the reference is made under the lock, so the handler stays valid for the caller even
// if its entry is removed right after.
Ref<WTNetworkHandler> WTNetworkHandler::getNetworkHandlerFromMap(int id) {
    Table& t = table();
    const std::lock_guard lock(t.mutex);
    const auto found = t.handlers.find(id);
    return found == t.handlers.end() ? nullptr : found->second;
}

void WTNetworkHandler::removeNetworkHandlerFromMap(int id) {
    // Declared before the lock, thus destroyed after it. Otherwise the handler's destruction could
    // run with the mutex held, and a std::mutex must not be locked twice by one thread.
    Ref<WTNetworkHandler> removed;                       // released after the lock
    Table& t = table();
    const std::lock_guard lock(t.mutex);
    const auto found = t.handlers.find(id);
    if (found == t.handlers.end()) return;
    removed = std::move(found->second);
    t.handlers.erase(found);
}

void WTNetworkHandler::postFetchSuccess(int id, std::string body, std::string digest) {
    if (body.empty()) return postFailure(id, kWTResponseStatusCode_EmptyData);
    if (body.size() > Limits::REPLY) {
        WTLog::log("\n LOG: the reply to request %d is too large", id);
        return postFailure(id, kWTResponseStatusCode_Unknown);
    }
    hop(id, [id, data = std::move(body), check = std::move(digest)]() mutable {
        // The local reference keeps the handler alive when takeDelegate() removes the table's. The
        // digest is lent by pointer from the closure, for this call only.
        if (const auto handler = getNetworkHandlerFromMap(id)) handler->webResponseSucess(std::move(data), &check);
    });
}

void WTNetworkHandler::postDownloadSuccess(int id) {
    MainThread::post([id] {
        const auto handler = getNetworkHandlerFromMap(id);
        if (!handler || handler->request_->getType() != kWTRequestType_Download) return;
        // For a download the data is the full path of its file; the null digest selects the form
        // of webAuthResponse() without one.
        handler->webResponseSucess(static_cast<const WTRequestDownloader*>(handler->getRequest())->getFullPath(), nullptr);
    });
}

void WTNetworkHandler::postFailure(int id, int code) {
    hop(id, [id, code] {
        if (const auto handler = getNetworkHandlerFromMap(id)) handler->webResponseFailure(code);
    });
}

void WTNetworkHandler::postProgress(int id, std::int64_t first, std::int64_t second, int percent) {
    MainThread::post([id, first, second, percent] {
        if (const auto handler = getNetworkHandlerFromMap(id)) handler->webResponseProgress(first, second, percent);
    });
}

void WTNetworkHandler::webResponseSucess(std::string data, const std::string* digest) {
    if (!delegate_) return;
    const Hold hold(dynamic_cast<const Object*>(delegate_));
    data_ = std::move(data);
    const bool accepted = digest ? delegate_->webAuthResponse(response_, *digest) : delegate_->webAuthResponse(response_);
    // A refusal becomes the one answer, as a failure.
    if (!accepted) return webResponseFailure(kWTResponseStatusCode_AuthFailed);
    status_ = kWTResponseStatusCode_OK;
    // Null if the delegate invalidated the handler during its check; then no success is reported.
    if (auto* delegate = takeDelegate()) delegate->webResponseSucess(response_);
}

void WTNetworkHandler::webResponseFailure(int code) {
    const Hold hold(dynamic_cast<const Object*>(delegate_));
    status_ = static_cast<kWTResponseStatusCode>(code);
    if (auto* delegate = takeDelegate()) delegate->webResponseFailure(response_, code);
}

// For the one answer: nothing comes after it.
WTNetworkHandlerDelegate* WTNetworkHandler::takeDelegate() {
    leaveTable();
    // Emptied before the caller reports, so an invalidate() from inside that report returns at
    // once and sends Java nothing.
    return std::exchange(delegate_, nullptr);
}

void WTNetworkHandler::leaveTable() {
    // Ends the pending deadline, which would otherwise still fire after the answer.
    if (Director::exists()) Director::shared()->scheduler()->unscheduleAll(this);
    removeNetworkHandlerFromMap(id_);
}

void WTNetworkHandler::webResponseProgress(std::int64_t first, std::int64_t second, int percent) {
    // Asks for the full limit again with each report, whether or not the delegate takes progress.
    if (delegate_) setDeadline();
    auto* delegate = dynamic_cast<WTDownloaderProgressDelegate*>(delegate_);
    if (!delegate) return;
    const Hold hold(dynamic_cast<const Object*>(delegate_));
    delegate->webResponseProgress(response_, first, second, percent);
}
