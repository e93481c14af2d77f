/*
 * Sends one signed request through a WTNetworkHandler and turns its callbacks into a success or
 * failure call on the delegate. The reply first passes webAuthResponse, which checks it and parses
 * the body into reply_, and webResponseSucess then reads the outcome from there. network_ also
 * marks a running request, so it is emptied before the delegate is told, which lets the delegate
 * start this object again from within its answer.
 */
#include "PLNetworkHandler.h"

#include "BuildSettings.h"
#include "Game.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "VGLoadUtil.h"
#include "VXNUser.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "WTNetworkHandler.h"
#include "WTRequestFetcher.h"
#include "WTServerDigest.h"
#include "WTUtil.h"
#include "engine/MainThread.h"

#include <utility>

namespace {
constexpr int TIMEOUT = 60;
constexpr unsigned UNREADABLE = 102;                  // a reply that does not say how it went
}

PLNetworkHandler::PLNetworkHandler(PLNetworkHandlerDelegate* delegate, std::string path, int tag, kWTRequestMethod method)
    : delegate_(delegate), path_(std::move(path)), tag_(tag), method_(method) {}

PLNetworkHandler::~PLNetworkHandler() { invalidate(); }

void PLNetworkHandler::invalidate() {
    // The delegate goes first, so nothing that the network handler still calls back can reach it.
    // The exchange empties the member before the call, while the local reference keeps the handler
    // alive until it returns.
    delegate_ = nullptr;
    if (const Ref<WTNetworkHandler> network = std::exchange(network_, nullptr)) network->invalidate();
}

void PLNetworkHandler::start(WTMap* body) {
    if (!delegate_ || network_) return;
    const std::string url = VGGameConfig::sharedInstance()->getSocialServerURL() + path_;
    // The same text is sent and signed. A map passed along with a GET is dropped: the text stays
    // empty, and so does the body part of the checksum.
    const std::string text = method_ == kWTRequestMethodPost && body && body->count() > 0 ? WTJsonUtil::getStringFromMap(body) : "";
    const Ref<WTRequestFetcher> request = Ref<WTRequestFetcher>::adopt(
        method_ == kWTRequestMethodPost ? WTRequestFetcher::getNewInstance(url, tag_, text)
                                        : WTRequestFetcher::getNewInstance(url, tag_, static_cast<WTMap*>(nullptr)));
    // Posted, so that the delegate does not hear of the failure from inside its own call to start.
    // The captured reference keeps this object alive until then, and an invalidate in between
    // silences the answer.
    if (!request) return MainThread::post([self = Ref(this)] { self->webResponseFailure(nullptr, kWTResponseStatusCode_InvalidRequest); });
    request->setTimeoutRequest(TIMEOUT);
    request->setTimeoutConnection(TIMEOUT);
    request->setCustomHeaders(Ref<WTMap>::adopt(makeHeadersN(text)));
    // Stored before the start, because takeReply finds the body through this member.
    network_ = Ref<WTNetworkHandler>::adopt(WTNetworkHandler::getNewInstance(this, request));
    network_->start();
}

// The game server's headers with another signature: over the player's key (none before a login), the body and
// the time that the headers carry.
WTMap* PLNetworkHandler::makeHeadersN(const std::string& body) const {
    Ref<WTMap> headers = Ref<WTMap>::adopt(VGLoadUtil::getHeaderParamsN(body));
    if (!headers) headers = makeRef<WTMap>();
    const VXNUser* user = VGGameLoader::sharedInstance()->getSocialUser();
    // A time that the headers already carry is kept, since the checksum has to cover the very
    // value that is sent.
    if (!headers->getValueForKey("X-ZEV-TIMESTAMP")) headers->setString("X-ZEV-TIMESTAMP", std::to_string(now()));
    const std::string time = headers->getValueForKey("X-ZEV-TIMESTAMP")->toStr();
    // The order of the parts is fixed: player's key, body, time, server key. A GET before a login
    // at time 1000 hashes "1000" followed by the server key, as the first two parts are empty.
    headers->setString(
        "X-ZEV-CHECKSUM", WTUtil::getSHA256((user ? user->getUserKey() : "") + body + time + BuildSettings::SOCIAL_SERVER_KEY));
    return headers.detach();
}

// Replies

bool PLNetworkHandler::takeReply() {
    // True means that a body came, not that it could be parsed. One that is not JSON leaves reply_
    // null, and webResponseSucess then reports UNREADABLE.
    const char* body = network_ ? network_->getResponseData() : nullptr;
    if (body) reply_ = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(body));
    return body != nullptr;
}

bool PLNetworkHandler::webAuthResponse(WTResponse*) { return !BuildSettings::SOCIAL_SERVER_SIGNS && takeReply(); }

bool PLNetworkHandler::webAuthResponse(WTResponse*, const std::string& serverDigest) {
    const char* body = network_ ? network_->getResponseData() : nullptr;
    if (serverDigest.empty()) return !BuildSettings::SOCIAL_SERVER_SIGNS && takeReply();
    // The digest is compared with the raw body before anything is parsed, so a body that does not
    // match leaves reply_ untouched.
    return body && WTServerDigest::isValid(serverDigest, body) && takeReply();
}

// The delegate may let go of this object, or start it again, from within its answer.
void PLNetworkHandler::fail(unsigned code) {
    const Ref<PLNetworkHandler> self(this);
    network_ = nullptr;
    statusCode_ = code;
    if (delegate_) delegate_->plRequestFailed(this, code);
}

void PLNetworkHandler::webResponseSucess(WTResponse*) {
    // Only a true "status" counts as success. With "required" holding status false and statusCode
    // 7 the delegate gets 7; without a statusCode, or without "required" at all, it gets 102.
    const auto* required = reply_ ? reply_->getValueForKey<WTMap>("required") : nullptr;
    if (!required || !required->getValueForKey("status") || !WTMap::getBoolValueForKey(required, "status", false))
        return fail(required && required->getValueForKey("statusCode")
            ? WTMap::getUIntValueForKey(required, "statusCode", UNREADABLE)
            : UNREADABLE);
    const Ref<PLNetworkHandler> self(this);
    network_ = nullptr;
    if (delegate_) delegate_->plRequestSucess(this);
}

void PLNetworkHandler::webResponseFailure(WTResponse*, int code) {
    if (code < 100) reply_ = nullptr;
    fail(static_cast<unsigned>(code));
}
