#include "PLOfferPopUp.h"

#include "engine/NotBuiltYet.h"

PLOfferPopUp* PLOfferPopUp::getInstance() { NOT_BUILT_YET(); return nullptr; }
