// A decoration of the sale table: its discount and the window of time in which it holds.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>

class PLDecorationItemSaleMeta : public WTObject {
public:
    void populate(const std::string& key, int rate, std::int64_t start, std::int64_t end) {
        key_ = key;
        rate_ = rate;
        start_ = start;
        end_ = end;
    }
    const std::string& getMetaKey() const { return key_; }
    int getDiscountRate() const { return rate_; }                     // percent
    std::int64_t getStartTime() const { return start_; }
    std::int64_t getEndTime() const { return end_; }

private:
    std::string key_;
    int rate_ = -1;
    std::int64_t start_ = -99, end_ = -99;
};
