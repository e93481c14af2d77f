// Gifts for gift cards: the catalogue, the boxes that the player has chosen, the postman who brings them one after the other
// to two cells beside the house, and what is in them.
#pragma once

#include "PLGiftModel.h"
#include "WTArray.h"
#include "engine/Geometry.h"

#include <cstdint>
#include <string>
#include <vector>

class PLPostManUI;
class PLVGGiftCatalogItem;

class PLGiftManager : public WTObject {
public:
    PLGiftManager();
    ~PLGiftManager() override;

    // The catalogue
    void reloadGiftMeta() { catalogue_ = nullptr; }   // it is read when it is next needed
    WTArray* getAvailableGiftsR();                    // of PLVGGiftCatalogItem: what is on sale now
    PLVGGiftCatalogItem* getGiftItemForKey(const std::string& key);

    // Choosing; paid by the caller. What the player is short of cards for is kept until the shortage's popup ends.
    void handleGiftPurchase(const std::string& gift);
    void setPendingGiftItem(const std::string& gift) { pending_ = gift; }
    void handlePurchaseForPendingGift();

    // The boxes
    bool loadFromServer(WTArray* gifts);
    void placeAlreadyRecievedGiftBoxes();
    void placeGiftNearHome();                         // the postman has put his down
    void handlePostManLeavingFarm();
    void renewAfterPause();
    void handleGiftBoxTapped(const std::string& cid);
    void handleGiftAnimationTapped(GridPoint cell);
    const std::vector<Ref<PLGiftModel>>& getBoxes() const { return boxes_; }         // that are not opened yet
    void handleGiftBoxRemoved() { callPostManIfGiftsPending(); }

    // New gift cards, and the sign over the catalogue that tells of them
    bool isAnyNewGiftCard() const { return newCards_ > 0; }
    int getNewGiftCardCount() const { return newCards_; }
    void setNewGiftCardCount(int count) { newCards_ = count; }
    void addBlinkingSpriteOnPosition() { showSign(true); }
    void removeBlinkingSprite() { showSign(false); }

private:
    const WTArray* catalogue();
    void callPostManIfGiftsPending();
    void placeBox(PLGiftModel* box);
    static void removeGiftBoxFromGrid(GridPoint cell);
    bool awardGiftItem(const PLGiftModel* box);
    static void showSign(bool show);
    Ref<WTArray> catalogue_;
    std::vector<Ref<PLGiftModel>> boxes_;
    Ref<PLGiftModel> carried_;
    Ref<PLPostManUI> postman_;                        // while he is on the farm
    std::int64_t calledAt_ = 0;                       // when he set out
    std::string pending_, lastItem_;
    int lastGems_ = 0, lastCount_ = 0, newCards_ = 0;
};
