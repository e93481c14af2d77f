/*
 * Posts one body of log entries and tells the delegate when it is finished, whether delivered or
 * given up. Both outcomes meet in end, which drops body and request.
 */
#include "PLEventLogHandler.h"

#include "PLEventLogManager.h"
#include "VGRequestHandler.h"
#include "WTJsonUtil.h"
#include "WTLog.h"
#include "WTMap.h"

namespace {

constexpr const char* PATH = "logBatchJson";
constexpr int TAG = 1, REFUSED = 1111;                // the log server wants no such entry, now or later

}

PLEventLogHandler::PLEventLogHandler(WTMap* body) : body_(body) {}

PLEventLogHandler::~PLEventLogHandler() { if (request_) request_->invalidate(); }

void PLEventLogHandler::sendRequestToServer() {
    if (request_ || !body_) return;
    WTLog::log("\n LOG: Function :%s", PATH);
    WTLog::log("\n LOG: Posted Data  :%s", WTJsonUtil::getStringFromMap(body_).c_str());
    request_ = makeRef<VGRequestHandler>(this, PATH, TAG, kWTRequestMethodPost, true);
    request_->start(body_);
}

void PLEventLogHandler::vgRequestSucess(VGRequestHandler*) { end(); }

void PLEventLogHandler::vgRequestFailed(VGRequestHandler*, int code) {
    // The exchange returns the old flag: the first failure sends again, the second ends, and a
    // refusal ends at once.
    if (code == REFUSED || std::exchange(sentAgain_, true)) return end();
    // The request must be emptied first, as sendRequestToServer does nothing while one is set.
    std::exchange(request_, nullptr)->invalidate();
    sendRequestToServer();
}

void PLEventLogHandler::end() {
    const Ref<PLEventLogHandler> alive(this);         // the queue lets go of it
    body_ = nullptr;
    std::exchange(request_, nullptr)->invalidate();
    if (delegate_) delegate_->handlerCallback(this);
}
