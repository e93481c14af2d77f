#include "PLMysteryBoxOpenConfirmationPopUp.h"

#include "engine/NotBuiltYet.h"

PLMysteryBoxOpenConfirmationPopUp* PLMysteryBoxOpenConfirmationPopUp::getInstance(PLMysteryBoxModel*, PLBasePopUp*) { NOT_BUILT_YET(); return nullptr; }
