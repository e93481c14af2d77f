// The mailbox on the farm and the newspaper behind it.
#pragma once

#include "WTObject.h"

class PLMailBoxManager : public WTObject {
public:
    void showBlinkingSprite();
    void hideBlinkingSprite();
};
