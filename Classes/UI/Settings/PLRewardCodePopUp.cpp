#include "PLRewardCodePopUp.h"

#include "engine/NotBuiltYet.h"

PLRewardCodePopUp* PLRewardCodePopUp::getInstance() { NOT_BUILT_YET(); return nullptr; }
