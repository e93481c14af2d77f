/*
 * Gives a plot's store item as an expansion item, or null when it is another kind.
 */
#include "PLExpansion.h"

#include "PLVGExpansionItem.h"

PLVGExpansionItem* PLExpansion::getMetaModel() const { return dynamic_cast<PLVGExpansionItem*>(getVGObject()); }
