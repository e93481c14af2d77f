/*
 * Opens the storage panel for the tapped building; whatever is not a barn opens as the silo.
 */
#include "PLUIStorage.h"

#include "Game.h"
#include "PLControlLayer.h"

void PLUIStorage::openPanel() {
    hud()->openStoragePanel(getObjectType() == kObjectBarn ? kStorageBarn : kStorageSilo, false);
}
