#include "PLHelpModel.h"

#include "WTMap.h"
#include "engine/NotBuiltYet.h"

WTMap* PLHelpModel::getMapR() const { NOT_BUILT_YET(); return new WTMap(); }
std::string PLHelpModel::getClientID() { NOT_BUILT_YET(); return {}; }
std::string PLHelpModel::getHelperName() { NOT_BUILT_YET(); return {}; }
std::string PLHelpModel::getHelperFbId() { NOT_BUILT_YET(); return {}; }
int PLHelpModel::getHelpStatus() { NOT_BUILT_YET(); return 0; }
void PLHelpModel::setHelpStatus(int) { NOT_BUILT_YET(); }
