#include "PLGameLoader.h"

#include "engine/NotBuiltYet.h"

PLGameLoader* PLGameLoader::sharedPLGameLoader() { NOT_BUILT_YET(); return nullptr; }
void PLGameLoader::addPopUp(PLBasePopUp*, bool) { NOT_BUILT_YET(); }
void PLGameLoader::removePopUp(bool) { NOT_BUILT_YET(); }
