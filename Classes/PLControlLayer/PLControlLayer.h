// The HUD over the farm: counters, level, buttons, notices.
#pragma once

#include "engine/Layer.h"

#include <string>

class Node;

class PLControlLayer : public Layer {
public:
    static PLControlLayer* sharedControlLayer(bool create);
    void postDeltaSuccess();
    void reduceCountBubbleOnShopBy(int count);
    void removeAllPopups();
    void showCountBubbleOnShop(int total, int decorations);
    void updateBucksBarWithEffect(int bucks);
    void updateCoinsBarWithEffect(int coins);
    void checkAndShowAllPopups();
    void controlMenuSetEnabled(bool enabled);
    void setSelectedFollowButton(bool selected, bool enabled);
    void showOfferBanner();
    void showSocialUnreadMessageCount();
    void checkAndShowAdGameButton();
    void checkAndShowLeaderBoardButton();
    void hideLeaderBoardButton();
    void closeSocialUiIfOpen();
    Node* getContainerNode();
    void showInformationBox(const std::string& key, int view, int boost);
    void hideInformationBox(bool animate);
    void hideTopHud(bool hide);
    void openShop(int tab, const std::string& key);
    void updatePlayerHud(float dt);
    void showLikeNotificationSprite(float dt);
    void openStoragePanel(int storageType, bool flag);
    void openStorageFullPanel(int storageType);
};
