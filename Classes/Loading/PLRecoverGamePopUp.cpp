#include "PLRecoverGamePopUp.h"

#include "engine/NotBuiltYet.h"

PLRecoverGamePopUp* PLRecoverGamePopUp::getInstance(bool) { NOT_BUILT_YET(); return nullptr; }
