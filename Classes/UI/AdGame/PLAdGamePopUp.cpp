#include "PLAdGamePopUp.h"

#include "engine/NotBuiltYet.h"

PLAdGamePopUp* PLAdGamePopUp::getInstance() { NOT_BUILT_YET(); return nullptr; }
