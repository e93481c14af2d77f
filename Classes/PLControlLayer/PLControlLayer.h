// The HUD over the farm, and the parent of every popup: counters, level, buttons, the information box, and the places
// to which rewards fly. The main scene owns it. It needs a loaded player record.
// PLControlLayer.cpp: creation and modes; ..Counters.cpp: numbers and targets; ..Panels.cpp: what its buttons open;
// ..Offers.cpp: banners and timed prompts; ..Event.cpp: the timed event; ..Visit.cpp: a neighbour's farm and the social
// panel. What stands on it, and where that is seen, is listed in PLHudElements.h.
#pragma once

#include "AnimationNode.h"
#include "PLProfileImageDelegate.h"
#include "PLTypes.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"

#include <memory>
#include <string>

class Label;
class PLHudElements;
class PLInformationBox;
class PLShopScene;
class PLSocialScene;
class VGObject;

enum kControlMenuButtonsEnabled : int { kControlMenuNone = 0, kControlMenuAll = 1, kControlMenuShopOnly = 2 };
enum kSeeionCountType : int { kSeeionCountVideo = 1, kSeeionCountLevelOffer = 2 };
enum kInformationView : int { kInformationMessage = 1, kInformationIngredients = 2, kInformationDescription = 3 };

class PLControlLayer : public Layer, public AnimationNode, public MemberAssigner, public SelectorResolver, public PLProfileImageDelegate {
public:
    // The HUD of the farm screen; null when there is none and none is to be created.
    static PLControlLayer* sharedControlLayer(bool create);
    static PLControlLayer* getInstance();
    static PLControlLayer* create();
    PLControlLayer();
    ~PLControlLayer() override;

    // Counters; they show what the player record holds
    void updatePlayerHud(float dt);
    void updateCoins(const std::string& total);
    void updateGems(const std::string& total);
    void updateCoinsBarWithEffect(int total);
    void updateBucksBarWithEffect(int total);
    void updateXpProgressBar(int xp, int required);
    void updateXpProgressBarWithEffect(int xp, int required, int level, bool levelUp, int previousLevel);
    void postDeltaSuccess();
    void checkAndshowMultiplierStar();

    // Where rewards fly to, in the HUD's space, and the node they fly in
    Point getCoinSpritePosition() const;
    Point getGemSpritePosition() const;
    Point getStarSpritePosition() const;
    Point getBarnSpritePosition() const;
    Point getSiloSpritePosition() const;
    Point getTrainTrophiePosition() const;
    Point getShopButtonPosition() const;
    bool isShopAt(Point finger) const;                // its button, or the panel that still slides out
    Point getTicketSpritePosition() const;
    Node* getContainerNode() const { return container_; }
    // Barn, silo and trophy show while something flies to them. The call-backs say that it has arrived.
    void showBarn();
    void showSilo();
    void showTrainTrophie();
    void hideBarn();
    void hideSilo();
    void hideTrainTrophie();
    void barnCallback();
    void siloCallback();
    void trainPointsCallback();

    // The box that tells about what the finger is on; `boost` is the speed of its maker. For a message the key is the text.
    void showInformationBox(const std::string& key, int view, int boost);
    void hideInformationBox(bool remove);
    void leaveInformationBox();                       // goes by itself: who only taps has just begun to read

    // The build shop
    void openShop(int tab, const std::string& itemKey);
    void closeShopIfOpen(bool destroy);
    bool isPanelOpen() const { return isShopOpen() || socialOpen_; }
    bool isShopOpen() const { return shopOpen_ && shop_; }
    void createGridObjectWithItemType(VGObject* item, pl_kObjectType type, Touch* touch);
    void showCountBubbleOnShop(int count, bool isNew);
    void reduceCountBubbleOnShopBy(int count);
    void performLanguageChangeTasks();

    // Popups
    void openStoragePanel(int storageType, bool playSound);
    void openStorageFullPanel(int storageType);
    void removeAllPopups();                           // the farm is left
    void removeChildByTag(int tag, bool cleanup = true) override;
    void removeChild(Node* child, bool cleanup = true) override;

    // Modes
    void controlMenuSetEnabled(int mode);             // kControlMenuButtonsEnabled
    // From a PLHudRest alone, which ends by itself.
    unsigned beginRest(int mode);
    void endRest(unsigned rest);
    bool isResting(unsigned rest = 0) const;          // 0: any
    void hideTopHud(bool hideBars);
    void showTopHud();
    void checkAndShowTicketsButton();
    void checkAndShowAdGameButton();
    void showSnowEffect(bool on);
    bool getIsSnowEffectOn() const;
    void checkAndShowUdatePopUp();

    // Offers and events
    void checkAndShowAllPopups();
    void checkAndShowStarterPackOffer(bool count);
    void checkAndShowPackOffer(bool count);
    void checkAndShowMultiplierOffer(bool count);
    void hideStarterPackOffer();
    void hidePackOffer();
    void hideMultiplierOffer();
    bool isEnableStarterPackOffer() const;
    void showOfferBanner();
    void checkAndShowSeeionBasedPopUps();
    void showRewardedVideoPopUp();
    void updateSeesionCountForPopUpType(kSeeionCountType kind, int value);
    void checkAndShowLeaderBoardButton();
    void scheduleEventAnnouncementTimer();
    void showLeaderBoardButton();
    void hideLeaderBoardButton();
    void showEventTimer();
    void hideEventTimer();
    void showNotificationIcons();
    void checkAndShowNewsPanelBtn();

    // Visits and friends
    void switchToNeighborLayout();
    void switchToHomeLayout();
    void showShopOrHomeButton();
    void setSelectedFollowButton(bool following, bool visible);
    void setFacebookIcon(const std::string& socialId);
    void updateImageTextureForId(const std::string& id, const std::string& tag, Texture* texture) override;
    void setNeighborLiked(bool liked);
    void hideFollowButton();
    void showLikeNotificationSprite(float dt);
    void showSocialUnreadMessageCount();
    void countMessagesRegularly();
    void closeSocialUiIfOpen();

    // The buttons
    void shopClicked();
    void newsPanelBtnClicked();
    void adGameBtnClick();
    void starButtonPressed();                         // what the farm is known for
    void socialClicked();
    void followNeighborPressed();
    void offerPackPressed();
    void staterPackPressed();
    void muliplierPackPressed();
    void specialOfferBannerClicked();
    void leaderBoardButtonClicked();
    void eventAnnouncementTick();
    void countStarterPackDown();
    void countOfferPackDown();
    void countMultiplierDown();

    void onEnter() override;
    void cleanup() override;
    void completedAnimationSequenceNamed(const char* name) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void setUp();
    void fitToScreen();
    void bubble(Node* icon, const Callback& landed);
    void land(Node* target, const Callback& landed);
    void setCount(Label* label, const std::string& total);
    void showXp(int xp, int required, int level);
    void openStore(kGPremiumItemType currency);
    void showShop(int tab, bool refresh);
    void leaveFarm();
    void showFollowButton(bool show);

    const std::unique_ptr<PLHudElements> hud_;        // bound from the layout
    Ref<Node> container_;
    Ref<PLShopScene> shop_;
    Ref<PLSocialScene> socialPanel_;
    Ref<PLInformationBox> informationBox_;
    Point socialButtonPosition_;
    int siloFlights_ = 0, barnFlights_ = 0;
    bool shopOpen_ = false, socialOpen_ = false, levelUpShown_ = false;
};
