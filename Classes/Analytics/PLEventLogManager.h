// The posts that wait for the log server: first in, first out, one at a time. Nothing of it is saved.
#pragma once

#include "WTObject.h"

#include <deque>

class PLEventLogHandler;

class PLEventLogManager : public WTObject {
public:
    PLEventLogManager();
    ~PLEventLogManager() override;
    void updateHandlerQueue(PLEventLogHandler* post);
    void handlerCallback(const PLEventLogHandler* finished);      // by the post that ended

private:
    std::deque<Ref<PLEventLogHandler>> queue_;                    // the first one is on its way
};
