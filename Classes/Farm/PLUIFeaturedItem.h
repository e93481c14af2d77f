// A feature's building on the map. A tap bounces it and then opens the feature. A sign over it tells that something
// waits inside; the boards for orders and events are layouts of their own, which their features fill.
#pragma once

#include "PLUIPanelBuilding.h"

class Sprite;

class PLUIFeaturedItem : public PLUIPanelBuilding {
public:
    PLUIFeaturedItem(PLObject* model, Point position);
    ~PLUIFeaturedItem() override;
    void updateSpriteTexture(const std::string& path);
    // Pulses until it is hidden.
    void showNotificationSprite(bool show, const std::string& path);
    std::string populateLogInfoAngReturnBuyingEventKey(WTMap* info) override;

private:
    void createInnerSpritesAccordingToObjectType(pl_kObjectType type);
    void addSign(const std::string& picture);
    void addOrdersBoard();
    void addEventBoard();
    void openPanel() override;
    Ref<Sprite> inner_;
};
