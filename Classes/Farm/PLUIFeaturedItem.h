// A feature's building on the map. A tap bounces it and then opens the feature. A sign over it tells that something
// waits inside; the boards for orders and events are layouts of their own, which their features fill.
#pragma once

#include "PLUIObject.h"

class Sprite;

class PLUIFeaturedItem : public PLUIObject {
public:
    PLUIFeaturedItem(PLObject* model, Point position);
    ~PLUIFeaturedItem() override;
    bool handelClickOnObject() override;
    void applyBubbleEffect() override;
    void updateSpriteTexture(const std::string& path);
    // Pulses until it is hidden.
    void showNotificationSprite(bool show, const std::string& path);
    std::string populateLogInfoAngReturnBuyingEventKey(WTMap* info) override;

private:
    void createInnerSpritesAccordingToObjectType(pl_kObjectType type);
    void addSign(const std::string& picture);
    void addOrdersBoard();
    void addEventBoard();
    void bubbleEffectCallback();
    Ref<Sprite> inner_;
};
