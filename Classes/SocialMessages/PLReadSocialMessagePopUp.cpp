#include "PLReadSocialMessagePopUp.h"

#include "engine/NotBuiltYet.h"

PLReadSocialMessagePopUp* PLReadSocialMessagePopUp::getInstance(PLSocialModelTwo*) { NOT_BUILT_YET(); return nullptr; }
