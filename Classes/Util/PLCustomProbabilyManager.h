// Lowers the weight of what a player already got often, so that rewards spread over the items. Counts that do not fit the
// tables any more begin anew.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

#include <string>

class WTMap;

class PLCustomProbabilyManager : public WTObject {
public:
    static std::string getFeatureString(kProbablityFeature feature);
    void updateItemsProbablityUsedCount(kProbablityFeature feature, const std::string& item, int count);
    // New maps that the caller owns. Null: nothing to adjust, use the map as it is.
    WTMap* getUpdatedProbMapAccordingToUsedCountR(const WTMap* weights, kProbablityFeature feature, float factor, bool expand);
    WTMap* getEqualProbMapR(const WTMap* weights);
};
