// Decides when a player is asked for a rating, and sends reports of trouble with the saved game attached.
#pragma once

#include "PLOutsideWait.h"
#include "WTEmailWrapper.h"
#include "WTObject.h"

// The composer answers to the manager, which tidies up and passes the answer on.
class PLRateUsManager : public WTObject, public WTEmailResponseDelegate {
public:
    // At each start of the farm.
    void checkConditionsToShowPopUp();
    void noteShown();

    // The delegate, kept until then, hears how the report fared and hands that to reportAnswered().
    void sendReportIssueEmail(WTEmailResponseDelegate* delegate);
    void reportAnswered(bool sent, bool showMessage);
    void hideWaitIndicator();
    void showSuccessPopUp();
    void showFailurePopUp();
    void emailSendSuccessfully() override;
    void emailSendFailed(bool showMessage) override;

private:
    enum class Waiting { No, OnFarm, WhileLoading };
    bool addToPopUpManager();
    void showWaitIndicator();
    // False when there is no whole saved game to send.
    bool encodeAndSaveGameState();
    // Whom the report was made for, and the attachment is gone.
    Ref<Object> finishReport();
    Ref<Object> reporter_;
    Waiting waiting_ = Waiting::No;
    PLOutsideWait outside_;
};
