/*
 * Registers nothing itself; it logs the count that the LAYOUT_CLASS lines built up.
 */
#include "PLCustomClassLoader.h"

#include "WTLog.h"

void PLCustomClassLoader::loadAllCCBCustomClasses() {
    WTLog::log("\n DEBUG: layouts may name %zu classes", LayoutClasses::shared()->count());
}
