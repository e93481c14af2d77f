// Told how an operation with an answer from elsewhere ended.
#pragma once

#include <string>

class OperationStatusDelegate {
public:
    virtual ~OperationStatusDelegate() = default;
    virtual void onOperationSuccessfull(const std::string&) {}
    virtual void onOperationFailed(const std::string&) {}
};
