#include "PLHelpModel.h"

#include "engine/NotBuiltYet.h"

std::string PLHelpModel::getClientID() { NOT_BUILT_YET(); return {}; }
std::string PLHelpModel::getHelperName() { NOT_BUILT_YET(); return {}; }
std::string PLHelpModel::getHelperFbId() { NOT_BUILT_YET(); return {}; }
int PLHelpModel::getHelpStatus() { NOT_BUILT_YET(); return 0; }
void PLHelpModel::setHelpStatus(int) { NOT_BUILT_YET(); }
