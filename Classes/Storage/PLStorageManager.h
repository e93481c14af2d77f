// The goods in the silo.
#pragma once

#include "PLStorageBaseManager.h"

class PLStorageManager : public PLStorageBaseManager {
public:
    // Null if none exists and create is false; after releaseShared, a call with create makes a new
    // one.
    static PLStorageManager* sharedStorageManager(bool create);
    static void releaseShared();
    WTArray* getStorageObjects() const override;
    kGStorageType getStorageType() const override { return kStorageSilo; }
};
