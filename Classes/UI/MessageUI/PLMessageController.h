// The pages of the older message list (PLMessageScene). Nothing fills them yet: the messages of friends have a store of
// their own, PLSocialMessageManager.
#pragma once

#include "WTObject.h"

#include <string>

class PLMessageModel;
class WTArray;
class WTMap;
class WTMapI;

class PLMessageController : public WTObject {
public:
    PLMessageController();
    ~PLMessageController() override;
    // Replaces the page that the answer names.
    void loadFromServer(const WTMap* answer);
    WTArray* getMessages(int page) const;             // of PLMessageModel; null when there is none
    std::string getMessages() const;                  // as they lie on the device; empty when they don't
    bool replyMessage(const PLMessageModel* message, const std::string& reply);

private:
    Ref<WTMapI> pages_;
};
