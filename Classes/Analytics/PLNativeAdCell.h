// One advertisement of a marketing kit in a row of the newspaper.
#pragma once

#include "engine/Node.h"

class WTMap;

class PLNativeAdCell : public Node {
public:
    static PLNativeAdCell* getInstance();
    void updateCell(int adIndex, WTMap* ad);
    void onClickAdd();
};
