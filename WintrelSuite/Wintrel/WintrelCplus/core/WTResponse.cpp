/*
 * Answers from the handler at the time of each call and keeps no copy of request, data or status,
 * so two calls may differ if the handler moved on in between. Only the texts for the status codes
 * are its own.
 */
#include "WTResponse.h"

#include "WTNetworkHandler.h"

WTRequest* WTResponse::getRequest() const { return handler_->getRequest(); }

const char* WTResponse::getResponseData() const { return handler_->getResponseData(); }

kWTResponseStatusCode WTResponse::getStatusCode() const { return handler_->getStatusCode(); }

// Takes a plain int, so numbers outside the enum are accepted too: 42 gets the default text.
std::string WTResponse::getMessageForCode(int code) {
    switch (code) {
        case kWTResponseStatusCode_NotInitialized: return "Request is not initialized";
        case kWTResponseStatusCode_OK: return "Status is OK";
        case kWTResponseStatusCode_Unknown: return "Some unknown errro while communitcating with server, please try again later";
        case kWTResponseStatusCode_NoInternet: return "No internet connection, please make sure you are connected with internet";
        case kWTResponseStatusCode_Cancelled: return "Request canceled on user's request";
        case kWTResponseStatusCode_InvalidRequest: return "Request is invalid";
        case kWTResponseStatusCode_Timeout: return "Request timeout";
        case kWTResponseStatusCode_AuthFailed: return "Request failed due to Authentication Method returned false";
        case kWTResponseStatusCode_Exception: return "Unknown exception while starting request";
        case kWTResponseStatusCode_EmptyData: return "Request failed tu to empty data received from server";
        case kWTResponseStatusCode_FileNotWritten: return "Request create couldn't write the file";
        // A code added to the enum needs a case above; without one it ends here, and a switch over
        // an int brings no compiler warning.
        default: return "Unknown problem with Network Request";
    }
}
