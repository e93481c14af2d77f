// A building that opens a feature: the award board, the orders' board, the mailbox.
#pragma once

#include "PLObject.h"

class PLFeaturedItem : public PLObject {
public:
    PLFeaturedItem() : PLObject(kObjectFeaturedItem) {}
    using PLObject::PLObject;
    std::string getAsJSON() const override { return PLObject::getAsJSON() + "}"; }
    std::string getImagesPath(pl_kObjectOrientation orientation) const override;
};
