// One request about help for a tree.
#pragma once

#include "PLAskHelpHandler.h"

// Gives each kind of tree request its server path. A handler is made either from a request tag or
// from the map of an owed request.
class PLTreeRevivalHandler : public PLAskHelpHandler {
public:
    using PLAskHelpHandler::PLAskHelpHandler;
    std::string getAskForHelpFunction() const override { return ownPath("/revive/request"); }
    std::string getRemoveFromServerFunction() const override { return ownPath("/revive/cancel"); }
    std::string getHelpRequestFunction() const override { return ownPath("/revive/help"); }
    std::string getDoHelpRequestFunction() const override { return ownPath("/revive/help"); }
    std::string getSendGiftRequestFunction() const override { return ownPath("/voucher/send"); }
    std::string getCancelAllRequestFunction() const override { return ownPath("/revive/cancel"); }

private:
    // The argument must begin with a slash, as none is added: user 42 and "/revive/help" give
    // "user/42/revive/help".
    static std::string ownPath(const char* what);
};
