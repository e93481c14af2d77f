// What the makers have finished and nobody collected yet.
#pragma once

#include "PLMakerBook.h"

class PLMakerOutputManager : public PLMakerBook {
public:
    WTArray* getMakerOutputs(const std::string& makerCid) const { return recordsOf(makerCid); }
    WTMap* getOutputMap() const { return records_; }
};
