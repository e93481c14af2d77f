// The base of buildings whose own class is still to come: they stand on the farm with their picture, and all that
// they were loaded with stays in their saved record.
#pragma once

#include "PLObject.h"
#include "WTMap.h"

class PLKeptObject : public PLObject {
public:
    using PLObject::PLObject;
    bool populate(const WTMap* map) override;
    WTMap* getMapR() const override;
    std::string getImagesPath(pl_kObjectOrientation orientation) const override;

private:
    Ref<WTMap> record_;
};
