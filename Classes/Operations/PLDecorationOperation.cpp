/*
 * Detaches the basket when the finger meets a decoration of either kind.
 */
#include "PLDecorationOperation.h"

#include "PLUIObject.h"

void PLDecorationOperation::handleCollision(Touch* touch) {
    const pl_kObjectType kind = underFinger_->getObjectType();
    if (kind == kObjectDecoration || kind == kObjectSpecialDecoration) detach(touch, 1000, false);
}
