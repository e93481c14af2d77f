#include "PLQuestsPopUp.h"

#include "engine/NotBuiltYet.h"

PLQuestsPopUp* PLQuestsPopUp::getInstance() { NOT_BUILT_YET(); return nullptr; }
