#include "PLTicketsPopUp.h"

#include "engine/NotBuiltYet.h"

PLTicketsPopUp* PLTicketsPopUp::getInstance() { NOT_BUILT_YET(); return nullptr; }
