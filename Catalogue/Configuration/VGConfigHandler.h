// Reads the server configuration: the copy in the documents folder, or the one shipped with the app when that
// is newer or the copy is unusable.
#pragma once

#include "WTObject.h"

#include <string>

class VGConfigHandler;
class VGConfigObject;
class WTMap;

class VGConfigHandlerDelegate {
public:
    virtual ~VGConfigHandlerDelegate() = default;
    virtual void configHandlerSuccess(VGConfigHandler* handler) = 0;
    // 2 forced update, 3 not loaded, 5 game closed, 100 no configuration at all
    virtual void configHandlerFailed(VGConfigHandler* handler, const std::string& message, int code) = 0;
};

class VGConfigHandler : public WTObject {
public:
    explicit VGConfigHandler(VGConfigHandlerDelegate* delegate);
    ~VGConfigHandler() override;
    void start();
    void invalidate() { delegate_ = nullptr; }
    void freeMe();
    VGConfigObject* getConfigObject() const { return config_; }
    float getJsonVersion() const { return jsonVersion_; }           // for the player's record; always of the app's own document
    void setConfigObject(VGConfigObject* config);

private:
    Ref<WTMap> chooseDocument();
    void report();                                    // update, closed or success
    VGConfigHandlerDelegate* delegate_;
    Ref<VGConfigObject> config_;
    float jsonVersion_ = 1.2f;
};
