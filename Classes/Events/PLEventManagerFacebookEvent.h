// The event that is a web page: who can see it takes part, without a greeting.
#pragma once

#include "PLEventManagerBase.h"

class PLEventManagerFacebookEvent : public PLEventManagerBase {
public:
    void playIntro() override;
    std::string getFacebookHtmlUrl() const;
};
