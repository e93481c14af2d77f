// Visitors who walk onto the farm and buy.
#pragma once

#include "WTObject.h"

class WTArray;

class PLNpcVisitorManager : public WTObject {
public:
    void loadNPCs();
    bool loadArrayFromServer(WTArray* visitors);
};
