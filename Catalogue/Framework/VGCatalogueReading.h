// Reads the catalogue anew: nodes made from here on register in empty tables. Kept, those become the catalogue;
// else the old one comes back untouched.
#pragma once

#include "WTMap.h"
#include "WTMapI.h"

class VGCatalogueReading {
public:
    VGCatalogueReading();
    ~VGCatalogueReading();
    VGCatalogueReading(const VGCatalogueReading&) = delete;
    VGCatalogueReading& operator=(const VGCatalogueReading&) = delete;

    // Objects of the farm on screen still hold nodes of the catalogue before. So that one lives on until a game has
    // started anew (`forNewGame`) twice: its farm is gone by then.
    void keep(bool forNewGame);

private:
    Ref<WTMap> nodes_ = makeRef<WTMap>();            // until kept, those before
    Ref<WTMapI> stores_ = makeRef<WTMapI>();
    bool kept_ = false;
};
