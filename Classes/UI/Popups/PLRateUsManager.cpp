/*
 * Each method body is the single macro NOT_BUILT_YET(), and the parameters are unnamed, so no
 * delegate, flag or delay is read and no state is kept.
 */
#include "PLRateUsManager.h"

#include "engine/NotBuiltYet.h"

void PLRateUsManager::sendReportIssueEmail(WTEmailResponseDelegate*) { NOT_BUILT_YET(); }
void PLRateUsManager::emailSendSuccessfully() { NOT_BUILT_YET(); }
void PLRateUsManager::emailSendFailed(bool) { NOT_BUILT_YET(); }
void PLRateUsManager::hideWaitIndicator() { NOT_BUILT_YET(); }
void PLRateUsManager::showSuccessPopUp(float) { NOT_BUILT_YET(); }
void PLRateUsManager::showFailurePopUp(float) { NOT_BUILT_YET(); }
void PLRateUsManager::checkConditionsToShowPopUp() { NOT_BUILT_YET(); }
