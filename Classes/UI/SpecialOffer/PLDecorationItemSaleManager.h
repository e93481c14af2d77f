// Sales of decorations in the build shop, in groups that each have a window of time and a discount. The price at which a
// decoration was dragged out of the shop counts until it is paid, also when the sale ends meanwhile.
#pragma once

#include "WTObject.h"
#include "engine/Object.h"

#include <string>

class PLDecorationItemSaleModel;
class WTMap;

class PLDecorationItemSaleManager : public WTObject {
public:
    PLDecorationItemSaleManager();
    ~PLDecorationItemSaleManager() override;
    bool isDecoSaleAvailable();
    // Null when the decoration is not on sale now.
    PLDecorationItemSaleModel* getValidDecoSaleModelForKeyR(const std::string& key, int price);

    // The sale of the decoration in the player's hand
    PLDecorationItemSaleModel* getPendingDecoSaleItem() const { return pending_; }
    void setPendingDecoSaleItem(PLDecorationItemSaleModel* sale);
    void invalidatePendingDecoSaleItem() { setPendingDecoSaleItem(nullptr); }

private:
    void loadFromServer(const WTMap* configuration);
    void loadOnce();

    bool loaded_ = false;
    Ref<WTMap> table_;                                // by decoration; null while sales are off
    Ref<PLDecorationItemSaleModel> pending_;
};
