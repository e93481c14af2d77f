/*
 * The default answer to a resource check: it logs and ignores both arguments.
 */
#include "PLLayer.h"

#include "WTLog.h"

void PLLayer::resourceNeededCallback(bool, int) { WTLog::log("\n LOG: PLLayer::resourceNeededCallback "); }
