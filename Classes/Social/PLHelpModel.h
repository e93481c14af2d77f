// A request for help with one tree.
#pragma once

#include "PLRecord.h"

#include <string>

class PLHelpModel : public PLRecord {
public:
    WTMap* getMapR() const override;
    std::string getClientID();
    std::string getHelperName();
    std::string getHelperFbId();
    int getHelpStatus();
    void setHelpStatus(int status);
};
