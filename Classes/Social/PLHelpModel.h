// A request for help with one tree.
#pragma once

#include "WTObject.h"

#include <string>

class PLHelpModel : public WTObject {
public:
    std::string getClientID();
    std::string getHelperName();
    std::string getHelperFbId();
    int getHelpStatus();
    void setHelpStatus(int status);
};
