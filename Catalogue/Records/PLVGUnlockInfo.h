// What opening a further place costs.
#pragma once

#include "VGUtil.h"
#include "WTObject.h"

class PLVGUnlockInfo : public WTObject {
public:
    explicit PLVGUnlockInfo(std::string_view entry) : currency_(VGUtil::getIntField(entry)), cost_(VGUtil::getIntField(entry)) {}
    int getCurrancyType() const { return currency_; }
    int getCost() const { return cost_; }

private:
    // currency_ must stay declared before cost_, because each initialiser takes the next field of
    // the entry in declaration order.
    int currency_, cost_;
};
