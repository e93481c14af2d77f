// The goods in the barn.
#pragma once

#include "PLStorageBaseManager.h"

// Ties the storage logic of the base class to the barn through two overrides: which objects store,
// and which type they are.
class PLBarnManager : public PLStorageBaseManager {
public:
    static PLBarnManager* sharedBarnManager(bool create);
    static void releaseShared();
    WTArray* getStorageObjects() const override;
    kGStorageType getStorageType() const override { return kStorageBarn; }
};
