/*
 * Orders boxed texts: true only when this one comes strictly before the other in the direction
 * asked, so equal texts give false both ways.
 */
#include "WTString.h"

#include <cstring>
#include <strings.h>

bool WTString::compare(const WTObject* other, bool caseSensitive, bool descending) const {
    if (!other || other->getCID() != WTClassId::STRING) return false;
    const char* text = static_cast<const WTString*>(other)->value_.c_str();
    const int order = caseSensitive ? std::strcmp(value_.c_str(), text) : strcasecmp(value_.c_str(), text);
    return descending ? order > 0 : order < 0;
}
