/*
 * Fills the shared fields as far as they go, then the page's address.
 */
#include "PLEventConfigFacebookEvent.h"

#include "WTMap.h"

bool PLEventConfigFacebookEvent::populate(const WTMap* event) {
    PLEventConfigBase::populate(event);
    page_ = WTMap::getStringValueForKey(event, "html_path", "");
    return true;
}
