// The special offer.
#pragma once

#include "WTObject.h"

class WTArray;

class PLSpecialOfferManager : public WTObject {
public:
    void loadModelFromServer(WTArray* offers);
};
