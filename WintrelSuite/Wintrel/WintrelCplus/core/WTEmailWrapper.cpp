/*
 * Builds the texts for mail and SMS and hands them to a Java controller that opens the composer.
 * Feedback and invitations are sent off with no answer expected here. The report with an
 * attachment registers a delegate in the one static slot, and emailSendingOperationCallBack
 * empties that slot and passes the outcome on.
 */
#include "WTEmailWrapper.h"

#include "WTFileUtil.h"
#include "WTUtil.h"
#include "engine/Hold.h"
#include "engine/Java.h"
#include "engine/Object.h"

#include <utility>

static constexpr const char* CONTROLLER = "com/orv/wintrel/modules/WTEmailController";

WTEmailResponseDelegate* WTEmailWrapper::delegate_ = nullptr;

// The comparison matters: when an older delegate goes, a newer one in the slot must stay.
WTEmailResponseDelegate::~WTEmailResponseDelegate() {
    if (WTEmailWrapper::delegate_ == this) WTEmailWrapper::delegate_ = nullptr;
}

// "Hello" and "v2" give "Hello, v2"; without extra the body stays as it is.
static std::string withExtra(const std::string& body, const std::string& extra) { return extra.empty() ? body : body + ", " + extra; }

void WTEmailWrapper::openEmailDialog(const std::string& subject, const std::string& extra, const std::string& userInfo) {
    Java::call(CONTROLLER, "openEmailDialog", subject, withExtra(WTUtil::getFeedbackBody(userInfo), extra));
}

void WTEmailWrapper::openInviteEmailDialog(const std::string& subject, const std::string& extra, const std::string& userInfo) {
    Java::call(CONTROLLER, "openInviteEmailDialog", subject, withExtra(WTUtil::getIviteEmailBody(userInfo), extra));
}

void WTEmailWrapper::openInviteSmsDialog(const std::string& subject, const std::string& extra, const std::string& userInfo) {
    Java::call(CONTROLLER, "openInviteSmsDialog", subject, withExtra(WTUtil::getIviteEmailBody(userInfo), extra));
}

void WTEmailWrapper::openEmailDialogWithAttachment(WTEmailResponseDelegate* delegate, const std::string& subject, const std::string& text) {
    // A missing file reads as "", and the composer is then still opened, with an empty attachment.
    const std::string attachment = WTFileUtil::getStringFromFile(WTFileUtil::getDocumentDirectoryPath() + "EncodedGameState.json");
    // Set before the Java call, so that an answer finds it however early it comes. A delegate
    // still waiting from an earlier report is replaced and hears nothing.
    delegate_ = delegate;
    Java::call(CONTROLLER, "openEmailDialogWithAttachment", subject, text.empty() ? std::string() : "\n " + text, attachment);
}

void WTEmailWrapper::emailSendingOperationCallBack(bool sent, bool showMessage) {
    // The slot is emptied before the delegate is called, so a new report that it opens from within
    // the call keeps its own registration.
    WTEmailResponseDelegate* delegate = std::exchange(delegate_, nullptr);
    if (!delegate) return;
    const Hold hold(dynamic_cast<const Object*>(delegate));
    if (sent) delegate->emailSendSuccessfully();
    else delegate->emailSendFailed(showMessage);
}
