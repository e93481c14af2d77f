// The event that is a web page. It needs nothing but its kind: what else is missing stays empty.
#pragma once

#include "PLEventConfigBase.h"

class PLEventConfigFacebookEvent : public PLEventConfigBase {
public:
    bool populate(const WTMap* event) override;
    const std::string& getHtmlPathURL() const { return page_; }

private:
    std::string page_;
};
