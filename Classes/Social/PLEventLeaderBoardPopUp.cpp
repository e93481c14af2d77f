#include "PLEventLeaderBoardPopUp.h"

#include "engine/NotBuiltYet.h"

PLEventLeaderBoardPopUp* PLEventLeaderBoardPopUp::getInstance() { NOT_BUILT_YET(); return nullptr; }
