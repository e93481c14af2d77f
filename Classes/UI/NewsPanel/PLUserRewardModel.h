// A code that players can type in, and what it is good for. From the updates feed; never logged.
#pragma once

#include "WTObject.h"

#include <string>

class WTMap;

class PLUserRewardModel : public WTObject {
public:
    // False without a code, or without a description in the player's language.
    bool populate(const WTMap* reward, const std::string& languageSuffix);
    const std::string& getRewardCode() const { return code_; }
    const std::string& getDescription() const { return description_; }
    int getGemCount() const { return gems_; }
    int getCoinCount() const { return coins_; }
    int getRedTicketCount() const { return red_; }
    int getBlueTicketCount() const { return blue_; }
    int getGreenTicketCount() const { return green_; }
    int getYellowTicketCount() const { return yellow_; }

private:
    std::string code_, description_;
    int gems_ = 0, coins_ = 0, red_ = 0, blue_ = 0, green_ = 0, yellow_ = 0;
};
