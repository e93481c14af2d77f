#include "PLNotEnoughCurrencyPopUp.h"

#include "engine/NotBuiltYet.h"

PLNotEnoughCurrencyPopUp* PLNotEnoughCurrencyPopUp::getInstance(const PLResourceNeededInfo*) { NOT_BUILT_YET(); return nullptr; }
