// Told when the service kit takes and gives back the screen.
#pragma once

#include <string>

class MunerisWrapperDelegate {
public:
    virtual ~MunerisWrapperDelegate() = default;
    virtual void munerisProcessStarted() {}
    virtual void munerisProcessEnded() {}
    virtual void munerisWrapperInstalledFriendsSuccess(const std::string&, const std::string&) {}
};
