// The record of a mystery box.
#pragma once

#include "WTObject.h"

class PLMysteryBoxModel : public WTObject {
public:
};
