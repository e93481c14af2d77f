// Told when the service kit takes and gives back the screen, and which friends have the game. One that goes away is
// forgotten by the bridge by itself.
#pragma once

#include <string>

class MunerisWrapperDelegate {
public:
    virtual ~MunerisWrapperDelegate();
    virtual void munerisProcessStarted() {}
    virtual void munerisProcessEnded() {}
    virtual void munerisWrapperInstalledFriendsSuccess(const std::string&, const std::string&) {}
};
