// Messages of the makers to all players.
#pragma once

#include "WTObject.h"

class WTArray;

class PLUserMessageManager : public WTObject {
public:
    static PLUserMessageManager* sharedInstance(bool create);
    bool loadMetaFromServerJson(WTArray* messages);
    void checkConditionsToShowPopUp(bool flag);
    WTArray* getResourcesToDownload();
    void updateMessagesWithImagePath();
};
