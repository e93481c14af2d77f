/*
 * Turns a reply's body into status, code, message, time and payload, which the getters then hand
 * out. A body that gives no map, or a map without a "Required" map, ends in the local codes 100
 * and 101. Otherwise "Required" supplies the fields and "Response", beside it, the payload.
 */
#include "VGResponse.h"

#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTLocaleManager.h"
#include "WTMap.h"
#include "engine/Clock.h"

VGResponse::VGResponse(std::string_view body) { updateResponse(body); }
VGResponse::VGResponse(std::uint16_t code, std::string message) : code_(code), message_(std::move(message)) {}
VGResponse::~VGResponse() = default;

void VGResponse::updateResponse(std::string_view body) {
    // Cleared before parsing, so that an early return leaves nothing of an earlier reply; code and
    // message are set on each path.
    status_ = false;
    payload_ = nullptr;
    time_ = 0;
    const Ref<WTMap> map = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(body));
    if (!map) {
        code_ = 100;
        message_ = "Invalid Data from Server";
        return;
    }
    const auto* required = dynamic_cast<const WTMap*>(map->getValueForKey("Required"));
    if (!required) {
        code_ = 101;
        message_ = "Required Data is Missing from server";
        return;
    }
    status_ = WTMap::getBoolValueForKey(required, "status", false);
    code_ = static_cast<std::uint16_t>(WTMap::getIntValueForKey(required, "statusCode", 102));
    const double time = WTMap::getDoubleValueForKey(required, "time", 0);
    // Zero, negative, not-a-number and anything from LATEST on all end as 0, the mark for no
    // usable time.
    time_ = time > 0 && time < static_cast<double>(Clock::LATEST) ? time : 0;
    message_ = WTMap::getStringValueForKey(required, "statusMsg", "No Status from server");
    payload_ = map->getValueForKey("Response");
}

WTMap* VGResponse::getResponseMap() const { return dynamic_cast<WTMap*>(payload_.get()); }
WTArray* VGResponse::getResponseArray() const { return dynamic_cast<WTArray*>(payload_.get()); }

std::string VGResponse::getLocalizedMessage() const {
    const std::string key = "k_L_RESPONSE_CODE_" + std::to_string(code_);
    const std::string text = WTLocaleManager::sharedInstance()->getValueForKey(key);
    // A lookup that gives back the key itself counts as untranslated: code 101 asks for
    // k_L_RESPONSE_CODE_101, then falls back to the general text.
    return text == key ? WTLocaleManager::sharedInstance()->getValueForKey("SERVER_IS_NOT_RESPONDING_MSG") : text;
}
