// Whoever opened the bubble that sells a good: told once, when it wants to close or has sold.
#pragma once

class PLItemSaleDelegate {
public:
    virtual ~PLItemSaleDelegate() = default;
    virtual void onHideAlert() = 0;
    virtual void onSellButtonPressed() = 0;
};
