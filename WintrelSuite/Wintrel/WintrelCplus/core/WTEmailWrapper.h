// Opens the platform's composers for feedback, invitations and a problem report that carries the saved game.
#pragma once

#include <string>

// Hears how the report fared, once; one that goes away first is forgotten.
class WTEmailResponseDelegate {
public:
    virtual ~WTEmailResponseDelegate();
    virtual void emailSendSuccessfully() = 0;
    virtual void emailSendFailed(bool showMessage) = 0;
};

class WTEmailWrapper {
public:
    // The body is made from userInfo, as WTUtil::getFeedbackBody and getIviteEmailBody take it; extra follows when not empty.
    static void openEmailDialog(const std::string& subject, const std::string& extra, const std::string& userInfo);
    static void openInviteEmailDialog(const std::string& subject, const std::string& extra, const std::string& userInfo);
    static void openInviteSmsDialog(const std::string& subject, const std::string& extra, const std::string& userInfo);
    // Attaches "EncodedGameState.json" of the documents folder.
    static void openEmailDialogWithAttachment(WTEmailResponseDelegate* delegate, const std::string& subject, const std::string& text);

    static void emailSendingOperationCallBack(bool sent, bool showMessage);

private:
    friend WTEmailResponseDelegate;
    static WTEmailResponseDelegate* delegate_;
};
