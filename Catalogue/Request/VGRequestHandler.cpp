/*
 * Sends one request at a time and reports its outcome to a delegate. start puts together address,
 * body and headers and hands them to a network handler, which calls back here. webAuthResponse
 * checks the digest and parses the envelope that webResponseSucess then judges; either outcome
 * clears network_, which lets start run again.
 */
#include "VGRequestHandler.h"

#include "VGGameLoader.h"
#include "VGLoadUtil.h"
#include "VGResponse.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "WTNetworkHandler.h"
#include "WTRequestFetcher.h"
#include "WTResponse.h"
#include "WTServerDigest.h"
#include "engine/MainThread.h"

// Shared by all handlers; 0 until a verified reply brings a positive time.
static std::int64_t lastAnswerTime = 0;

std::int64_t VGRequestHandler::getLastAnswerTime() { return lastAnswerTime; }

// Beyond the last one the server itself says no.
bool VGRequestHandler::mayHaveArrived(int code) {
    constexpr int NO_STATUS = 102;                    // an envelope without one
    return code <= NO_STATUS && code != kWTResponseStatusCode_NoInternet && code != kWTResponseStatusCode_InvalidRequest &&
           code != kWTResponseStatusCode_Exception;
}

VGRequestHandler::VGRequestHandler(VGRequestHandlerDelegate* delegate, std::string path, int tag, kWTRequestMethod method, bool logServer)
    : delegate_(delegate), path_(std::move(path)), tag_(tag), method_(method), logServer_(logServer) {}

VGRequestHandler::~VGRequestHandler() { invalidate(); }

void VGRequestHandler::start(WTMap* body) {
    // Does nothing while a request is under way, or after invalidate has taken the delegate away.
    if (!delegate_ || network_) return;
    const std::string url = logServer_ ? VGLoadUtil::getLogSrvUrl(path_) : VGLoadUtil::getSrvUrl(path_);
    // Made once and used for both the request and its headers, so the digest covers exactly what
    // is sent. Other methods than POST, and empty maps, sign an empty text.
    const std::string text = method_ == kWTRequestMethodPost && body && body->count() > 0 ? WTJsonUtil::getStringFromMap(body) : "";
    const Ref<WTRequestFetcher> request = Ref<WTRequestFetcher>::adopt(
        method_ == kWTRequestMethodPost ? WTRequestFetcher::getNewInstance(url, tag_, text)
                                        : WTRequestFetcher::getNewInstance(url, tag_, static_cast<WTMap*>(nullptr)));
    // Posted rather than called, so the delegate does not get its answer from within start; the
    // captured reference keeps this object alive until then.
    if (!request) return MainThread::post([self = Ref(this)] { self->webResponseFailure(nullptr, kWTResponseStatusCode_InvalidRequest); });
    request->setTimeoutRequest(60);
    request->setTimeoutConnection(60);
    request->setAnsweredInPause(answeredInPause_);
    request->setCustomHeaders(Ref<WTMap>::adopt(VGLoadUtil::getHeaderParamsN(text)));
    network_ = Ref<WTNetworkHandler>::adopt(WTNetworkHandler::getNewInstance(this, request));
    network_->start();
}

WTMap* VGRequestHandler::getResponseMap() const { return envelope_ ? envelope_->getResponseMap() : nullptr; }

void VGRequestHandler::invalidate() {
    delegate_ = nullptr;
    // The member is emptied before the call, so a callback from within it finds neither network
    // nor delegate.
    if (const Ref<WTNetworkHandler> network = std::exchange(network_, nullptr)) network->invalidate();
}

bool VGRequestHandler::webAuthResponse(WTResponse*) { return false; }     // the server signs every reply

bool VGRequestHandler::webAuthResponse(WTResponse*, const std::string& serverDigest) {
    const char* body = network_ ? network_->getResponseData() : nullptr;
    // Checked before parsing: a reply that fails here changes neither the envelope nor the server
    // time.
    if (!body || !WTServerDigest::isValid(serverDigest, body)) return false;
    envelope_ = makeRef<VGResponse>(std::string_view(body));
    if (const auto time = static_cast<std::int64_t>(envelope_->getTime()); time > 0) {
        lastAnswerTime = time;
        VGGameLoader::sharedInstance()->setCurrentServerTime(time);
    }
    return true;
}

// The delegate may let go of this object, or start it again, from within its answer.
void VGRequestHandler::webResponseSucess(WTResponse*) {
    const Ref<VGRequestHandler> self(this);
    // Has to come before the delegate's answer, since start returns at once while network_ is set.
    network_ = nullptr;
    if (!delegate_) return;
    // No envelope counts as success; one with a false status is a failure with its own code.
    if (!envelope_ || envelope_->getStatus()) delegate_->vgRequestSucess(this);
    else delegate_->vgRequestFailed(this, envelope_->getStatusCode());
}

void VGRequestHandler::webResponseFailure(WTResponse*, int code) {
    const Ref<VGRequestHandler> self(this);
    network_ = nullptr;
    // Codes below 100 replace even an existing envelope. From 100 on a parsed one is kept, so its
    // map stays readable.
    if (code < 100 || !envelope_) envelope_ = makeRef<VGResponse>(static_cast<std::uint16_t>(code), WTResponse::getMessageForCode(code));
    statusCode_ = static_cast<unsigned>(code);
    if (delegate_) delegate_->vgRequestFailed(this, code);
}
