#include "PLEventLeaderboard.h"

#include "engine/NotBuiltYet.h"

PLEventLeaderboard* PLEventLeaderboard::getInstance() { NOT_BUILT_YET(); return nullptr; }
void PLEventLeaderboard::playAnimation(const std::string&, float) { NOT_BUILT_YET(); }
