// Hears exactly once how a game-server request ended.
#pragma once

class VGRequestHandler;

class VGRequestHandlerDelegate {
public:
    virtual ~VGRequestHandlerDelegate() = default;
    virtual void vgRequestSucess(VGRequestHandler* request) = 0;
    // 0 to 10: the transport; 100 unreadable, 101 no envelope, 102 no code; else the server's own code.
    virtual void vgRequestFailed(VGRequestHandler* request, int code) = 0;
};
