/*
 * Supplies the defaults: no order between objects, and the reference count as debug text.
 */
#include "WTObject.h"

bool WTObject::compare(const WTObject*, bool, bool) const { return false; }

std::string WTObject::debugVal() const { return "retainCount = " + std::to_string(retainCount()); }
