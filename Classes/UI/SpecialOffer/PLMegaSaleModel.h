// A mega sale that has begun, as the saved game holds it: the terms of that moment, and when it was.
#pragma once

#include "PLMegaSaleMeta.h"
#include "PLRecord.h"
#include "engine/Object.h"

class PLMegaSaleModel : public PLRecord {
public:
    bool populate(const WTMap* saved);                // false when it is not complete
    WTMap* getMapR() const override;
    const PLMegaSaleMeta* getTerms() const { return terms_; }
    std::int64_t getPackageStartTime() const { return start_; }       // server time
    bool limitStart();                                // after a clock that was ahead; false when it was right

private:
    Ref<PLMegaSaleMeta> terms_ = makeRef<PLMegaSaleMeta>();
    std::int64_t start_ = -1;
};
