// A plot of land that is still locked.
#pragma once

#include "PLObject.h"

class PLVGExpansionItem;

class PLExpansion : public PLObject {
public:
    using PLObject::PLObject;
    std::string getImagesPath(pl_kObjectOrientation) const override { return "coinsGemsTransparentLayer.png"; }
    std::string getAsJSON() const override { return PLObject::getAsJSON() + "}"; }
    PLVGExpansionItem* getMetaModel() const;
};
