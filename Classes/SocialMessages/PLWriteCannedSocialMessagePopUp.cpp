#include "PLWriteCannedSocialMessagePopUp.h"

#include "engine/NotBuiltYet.h"

PLWriteCannedSocialMessagePopUp* PLWriteCannedSocialMessagePopUp::getInstance(PLSocialModelTwo*) { NOT_BUILT_YET(); return nullptr; }
