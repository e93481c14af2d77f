#include "PLUIPetHouse.h"

#include "engine/NotBuiltYet.h"

int PLUIPetHouse::getCurrentstate() { NOT_BUILT_YET(); return 0; }
int PLUIPetHouse::getPetLimitCount() { NOT_BUILT_YET(); return 0; }
void PLUIPetHouse::populatePetsFromServer(Node*) { NOT_BUILT_YET(); }
void PLUIPetHouse::populatePetBowls() { NOT_BUILT_YET(); }
