#include "PLInventoryManager.h"

#include "engine/NotBuiltYet.h"

bool PLInventoryManager::loadFromServer(WTArray*) { NOT_BUILT_YET(); return true; }
int PLInventoryManager::getInventoryCountForItem(const std::string&) { NOT_BUILT_YET(); return 0; }
bool PLInventoryManager::isItemExistInInventory(const std::string&) { NOT_BUILT_YET(); return false; }
bool PLInventoryManager::consumeItemForKey(const std::string&, int) { NOT_BUILT_YET(); return false; }
bool PLInventoryManager::addItemForKey(const std::string&, int, Point, bool) { NOT_BUILT_YET(); return false; }
