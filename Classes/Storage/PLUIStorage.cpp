#include "PLUIStorage.h"

#include "PLControlLayer.h"

void PLUIStorage::openPanel() {
    PLControlLayer::sharedControlLayer(true)->openStoragePanel(getObjectType() == kObjectBarn ? kStorageBarn : kStorageSilo, false);
}
