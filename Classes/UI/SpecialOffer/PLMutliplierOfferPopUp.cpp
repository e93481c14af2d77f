#include "PLMutliplierOfferPopUp.h"

#include "engine/NotBuiltYet.h"

PLMutliplierOfferPopUp* PLMutliplierOfferPopUp::getInstance() { NOT_BUILT_YET(); return nullptr; }
