// Told how the sending of a message ended. Whoever dies before that takes itself out (PLSocialMessageManager::forgetDelegate).
#pragma once

class PLSocialMessagesManagerDelegate {
public:
    virtual ~PLSocialMessagesManagerDelegate() = default;
    virtual void plMessageSendingSucess() = 0;
    virtual void plMessageSendingFailed() = 0;
};
