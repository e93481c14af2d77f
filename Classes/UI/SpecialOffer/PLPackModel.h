// A pack of the store while it is offered. Its terms were fixed when it began and are part of the saved game, so the
// player gets what he was shown. A record that lacks one of them is refused.
#pragma once

#include "PLRecord.h"
#include "engine/Object.h"

#include <cstdint>
#include <string>
#include <vector>

class WTMap;

class PLPackModel : public PLRecord {
public:
    ~PLPackModel() override;
    bool populate(const WTMap* map);
    WTMap* getMapR() const override;

    std::string getPackageBundleId() const { return textOf(product_); }
    std::int64_t getPackageStartAt() const { return numberOf(start_); }       // server time
    std::int64_t getPackageExpireAfter() const { return numberOf(duration_); }        // seconds
    std::int64_t getTimeLeft() const;                 // seconds; below 0 once it is over
    bool limitStart();                                // after a clock that was ahead; false when it was right

protected:
    enum class Kind { Text, Count, Time, Price };
    struct Term {
        const char* key;
        Kind kind = Kind::Count;
        int least = 0;
    };
    PLPackModel(std::vector<Term> terms, const char* product, const char* start, const char* duration);
    std::string textOf(const char* key) const;
    std::int64_t numberOf(const char* key) const;
    float priceOf(const char* key) const;

private:
    const std::vector<Term> terms_;
    const char* const product_;
    const char* const start_;
    const char* const duration_;
    Ref<WTMap> values_;
};
