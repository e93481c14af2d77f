// Told once how a forced save ended.
#pragma once

class VGRequestHandler;

class PLGameStateDelegate {
public:
    virtual ~PLGameStateDelegate() = default;
    virtual void plRequestSucess(VGRequestHandler* request) = 0;
    virtual void plRequestFailed(VGRequestHandler* request, unsigned code) = 0;
    virtual void plRequestAbort() {}
};
