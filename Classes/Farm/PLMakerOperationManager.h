// What the makers are to make, in the order of their queues.
#pragma once

#include "PLMakerBook.h"

class PLMakerOperationManager : public PLMakerBook {
public:
    WTArray* getMakerOperations(const std::string& makerCid) const { return recordsOf(makerCid); }
    WTMap* getOperationsMap() const { return records_; }
};
