// A running sale of one item.
#pragma once

#include "WTObject.h"

class PLItemSaleModel : public WTObject {
public:
    bool isActive();
};
