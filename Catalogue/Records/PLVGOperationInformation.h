// A catalogue key and how many of it something needs.
#pragma once

#include "VGUtil.h"
#include "WTObject.h"

class PLVGOperationInformation : public WTObject {
public:
    explicit PLVGOperationInformation(std::string_view entry) : key_(VGUtil::getStrField(entry)), quantity_(VGUtil::getIntField(entry)) {}
    const std::string& getKey() const { return key_; }
    int getQuantity() const { return quantity_; }

private:
    std::string key_;
    int quantity_;
};
