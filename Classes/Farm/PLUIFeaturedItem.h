// A feature's building on the map. A tap bounces it and then opens the feature.
#pragma once

#include "PLUIObject.h"

class PLUIFeaturedItem : public PLUIObject {
public:
    PLUIFeaturedItem(PLObject* model, Point position);
    bool handelClickOnObject() override;
    void applyBubbleEffect() override;
    void updateSpriteTexture(const std::string& path);
    // A sign over the building that something waits inside.
    void showNotificationSprite(bool show, const std::string& path);

private:
    void bubbleEffectCallback();
    Ref<Sprite> inner_;
};
