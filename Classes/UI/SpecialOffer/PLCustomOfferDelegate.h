// Whoever offers something in a popup of its own: hears its buy button.
#pragma once

class PLCustomOfferDelegate {
public:
    virtual ~PLCustomOfferDelegate() = default;
    virtual void btnBuyOfferPressed() = 0;
};
