// Asks happy players for a rating; sends reports of trouble.
#pragma once

#include "WTObject.h"

class WTEmailResponseDelegate;

class PLRateUsManager : public WTObject {
public:
    void checkConditionsToShowPopUp();
    void sendReportIssueEmail(WTEmailResponseDelegate* delegate);
    void emailSendSuccessfully();
    void emailSendFailed(bool showMessage);
    void hideWaitIndicator();
    void showSuccessPopUp(float dt);
    void showFailurePopUp(float dt);
};
