// A gift box that the player has chosen and not opened yet. It has no cell until the postman sets out with it.
#pragma once

#include "PLObject.h"

class PLGiftModel : public PLObject {
public:
    static constexpr int NOWHERE = -99;
    explicit PLGiftModel(const WTMap* map);
    PLGiftModel(const std::string& cid, const std::string& gift);     // a new one, which is saved
    WTMap* getMapR() const override;
    const std::string& getMetaId() const { return metaId_; }          // of the gift
    bool isPlaced() const { return location_.x != NOWHERE && location_.y != NOWHERE; }
    void updateBoxLocation(GridPoint cell);

    GridSize getSize() const override { return {1, 1}; }
    pl_kObjectType getObjectType() const override { return kObjectGiftBox; }
    std::string getImagesPath(pl_kObjectOrientation) const override { return "M_Box_1.png"; }
};
