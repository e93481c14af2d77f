#include "PLGiftReceivedPopUp.h"

#include "engine/NotBuiltYet.h"

PLGiftReceivedPopUp* PLGiftReceivedPopUp::getInstance(int) { NOT_BUILT_YET(); return nullptr; }
