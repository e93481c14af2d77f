#include "PLUserMessagePopUp.h"

#include "engine/NotBuiltYet.h"

PLUserMessagePopUp* PLUserMessagePopUp::getInstance(PLUserMessageMeta*, bool) { NOT_BUILT_YET(); return nullptr; }
