// The currency that a stage of a quest pays.
#pragma once

#include "VGUtil.h"
#include "WTObject.h"

// Holds the three numbers of one list entry.
class PLVGQuestStageRewardCurrencyModel : public WTObject {
public:
    explicit PLVGQuestStageRewardCurrencyModel(std::string_view entry)
        : stage_(VGUtil::getIntField(entry)), type_(VGUtil::getIntField(entry)), value_(VGUtil::getIntField(entry)) {}
    int getStageNumber() const { return stage_; }
    int getCurrencyType() const { return type_; }
    int getcurrencyValue() const { return value_; }

private:
    // Keep this order: members are initialised as declared, and each initialiser takes the next
    // field of the entry.
    int stage_, type_, value_;
};
