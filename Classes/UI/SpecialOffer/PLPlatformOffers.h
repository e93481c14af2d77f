// The records of an offer that exists once for each store platform, so that a player who changes his device keeps the
// history of his offers. Records of one window of time carry its end, and are over together.
#pragma once

#include "PLSavePause.h"
#include "WTArray.h"
#include "WTMap.h"
#include "WTUtil.h"
#include "engine/Object.h"

#include <map>
#include <string>
#include <vector>

template <class Model>
class PLPlatformOffers {
public:
    // Of this device; null before take(), and after drop().
    Model* current() const { return current_; }
    void drop() { current_ = nullptr; }
    // Makes an empty record when this platform has none.
    Model* take() {
        if (!current_) current_ = ofThisDevice();
        if (!current_) current_ = makeRef<Model>();
        return current_;
    }

    void load(const WTArray* saved) {
        records_.clear();
        for (std::size_t i = 0; saved && i < saved->count(); ++i) {
            const auto* map = saved->getValueAtIndex<WTMap>(i);
            if (!map) continue;
            const Ref<Model> record = makeRef<Model>();
            record->populate(map);
            records_[record->getCid()] = record;
        }
        current_ = ofThisDevice();
    }

    // A record for each platform, set by fill(record, client id).
    template <class Fill>
    void make(const std::vector<int>& platforms, Fill fill) {
        const PLSavePause pause = PLSavePause::begin("an offer is being made");
        const Ref<Model> own(take());
        records_.clear();
        for (const int platform : platforms) {
            const std::string cid = std::to_string(platform);
            const Ref<Model> record = platform == WTUtil::getDevicePlatform() ? own : makeRef<Model>();
            fill(record.get(), cid);
            records_[cid] = record;
        }
    }

    // The own record ends also when a newer configuration leaves its platform out.
    template <class End>
    void endWindow(End end) {
        if (!current_) current_ = ofThisDevice();
        if (!current_) return;
        const PLSavePause pause = PLSavePause::begin("an offer has been used");
        for (const auto& [cid, record] : records_)
            if (record != current_ && record->getMasterExpireTime() == current_->getMasterExpireTime()) end(record.get());
        end(current_.get());
    }

private:
    Ref<Model> ofThisDevice() const {
        const auto own = records_.find(std::to_string(WTUtil::getDevicePlatform()));
        return own == records_.end() ? nullptr : own->second;
    }
    std::map<std::string, Ref<Model>> records_;       // by client id, the platform's number
    Ref<Model> current_;
};
