// A decoration or a piece of fence.
#pragma once

#include "PLObject.h"

class PLVGDecorationProduct;

// Direction and fence texture are held here and saved with the object, on top of the base fields.
class PLDecoration : public PLObject {
public:
    // Starts as kFenceNextY, while the other constructor leaves the texture at kFenceAlone.
    PLDecoration() : fence_(kFenceNextY) {}
    PLDecoration(std::string cid, GridPoint location, std::string metaId, pl_kObjectType kind)
        : PLObject(std::move(cid), location, std::move(metaId), kind) {}
    bool populate(const WTMap* map) override;
    WTMap* getMapR() const override;
    std::string getAsJSON() const override;
    pl_kObjectOrientation getOrientation() const override { return orientation_; }
    void setOrientation(pl_kObjectOrientation orientation) override { orientation_ = orientation; }
    pl_kFenceTexture getFenceTextureType() const { return fence_; }
    void setFenceTextureType(pl_kFenceTexture type) { fence_ = type; }
    std::string getImagesPath(pl_kObjectOrientation orientation) const override;
    // Null when the store item is not a decoration product.
    PLVGDecorationProduct* getMetaModel() const;

private:
    pl_kObjectOrientation orientation_ = kOrientation0;
    pl_kFenceTexture fence_ = kFenceAlone;
    // Filled by the const getImagesPath(), hence mutable; empty means not looked up yet.
    mutable std::string folder_;
};
