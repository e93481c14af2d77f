// Help that a player asked his friends for, with one tree or one order of his train, and who gave it.
#pragma once

#include "PLRecord.h"

#include <string>

// Stored numbers.
enum pl_kHelpType : int { kHelpNone = 0, kHelpAsked = 1, kHelpGiven = 2, kHelpUsed = 3, kHelpClosed = 4 };

class PLHelpModel : public PLRecord {
public:
    WTMap* getMapR() const override;
    // What the requests of each kind send; the caller owns it.
    virtual WTMap* getSendGiftDataR() { return getMapR(); }
    virtual WTMap* getHelpRequestDataR() { return getMapR(); }
    virtual WTMap* getCancelRequestDataR() { return getMapR(); }
    virtual WTMap* getHelpNeighbourDataR() { return getMapR(); }
    virtual bool populate(const WTMap* map);          // false: it belongs to nothing, or has no state

    const std::string& getClientID() const { return clientId_; }      // of what needs the help
    void setClientID(const std::string& id) { clientId_ = id; }
    const std::string& getHelperID() const { return helperId_; }
    void setHelperID(const std::string& id) { helperId_ = id; }
    const std::string& getHelperName() const { return helperName_; }
    void setHelperName(const std::string& name) { helperName_ = name; }
    const std::string& getHelperFbId() const { return helperFacebookId_; }
    void setHelperFbId(const std::string& id) { helperFacebookId_ = id; }
    int getHelpStatus() const { return status_; }
    void setHelpStatus(int status) { status_ = status; }
    int getSessionNum() const { return session_; }    // the server keeps it with the record
    void setSessionNum(int session) { session_ = session; }

protected:
    WTMap* getVoucherForHelperR() const;              // the player's thanks: one gift card

private:
    std::string clientId_, helperId_, helperName_, helperFacebookId_;
    int status_ = kHelpNone, session_ = 0;
};
