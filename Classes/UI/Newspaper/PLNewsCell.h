// One advertisement in the newspaper: what another player sells, the offer of the day, or one of a marketing kit.
#pragma once

#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

#include <string>

class Label;
class PLItemSaleModel;
class PLNativeAdCell;
class PLNewsModel;
class Sprite;

class PLNewsCell : public TableViewCell, public MemberAssigner, public SelectorResolver {
public:
    static PLNewsCell* create();
    static PLNewsCell* getInstance();
    PLNewsCell();
    ~PLNewsCell() override;
    void updateCell(const PLNewsModel* news);
    void updateCell(PLItemSaleModel* sale);
    bool isShowingSell() const { return sale_ != nullptr; }

    // The seller's picture, by his id at the social network; the file shows with the next frame.
    const std::string& getSellerSocialId() const { return sellerSocialId_; }
    void setRawDataTexture(const std::string& file);
    void setDefaultUserImage(const std::string& userId);
    void updateNewsIconSel();

    void showNativeAdd(PLNativeAdCell* ad);
    void removeNativeAd();
    bool isShowingNativeAd() const { return nativeAd_ != nullptr; }
    PLNativeAdCell* getNativeAd() const { return nativeAd_; }

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object*, const char*) override { return {}; }

private:
    void showPart(const Node* part);
    void updateSaleItemTime();
    Ref<PLItemSaleModel> sale_;
    Ref<PLNativeAdCell> nativeAd_;
    std::string sellerSocialId_, userImage_;

    // Bound from the layout
    Ref<Node> newsPart_, salePart_;
    Ref<Sprite> userPicture_, item_, priceIcon_, saleItem_, salePriceIcon_;
    Ref<Label> userName_, itemName_, quantity_, price_;
    Ref<Label> saleTitle_, saleTimer_, saleItemName_, saleQuantity_, saleRate_, salePrice_, regularPrice_;
};
