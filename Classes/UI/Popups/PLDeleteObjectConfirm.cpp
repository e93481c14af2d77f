#include "PLDeleteObjectConfirm.h"

#include "engine/NotBuiltYet.h"

PLDeleteObjectConfirm* PLDeleteObjectConfirm::getInstance(Texture*) { NOT_BUILT_YET(); return nullptr; }
