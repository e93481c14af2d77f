#include "PLPetManager.h"

#include "engine/NotBuiltYet.h"

int PLPetManager::checkPetAnimalPlacment(PLUIObject*, GridPoint) { NOT_BUILT_YET(); return 0; }
void PLPetManager::checkAndAddPet(PLUIObject*, GridPoint) { NOT_BUILT_YET(); }
bool PLPetManager::loadPetsArrayFromServer(WTArray*) { NOT_BUILT_YET(); return true; }
int PLPetManager::getAnimalsCountByKey(const std::string&) { NOT_BUILT_YET(); return 0; }
