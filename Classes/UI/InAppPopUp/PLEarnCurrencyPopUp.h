// Gems and coins for a video, and gems for what the offer wall asks.
#pragma once

#include "PLAdsCurrency.h"
#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;
class MenuItem;
class Sprite;

class PLEarnCurrencyPopUp : public PLBasePopUp, public PLAdsCurrency, public MemberAssigner, public SelectorResolver {
public:
    static PLEarnCurrencyPopUp* create();
    static PLEarnCurrencyPopUp* getInstance();
    PLEarnCurrencyPopUp();
    ~PLEarnCurrencyPopUp() override;
    void setUI();
    void removePopUp() override;
    void abandonPopUp() override { removePopUp(); }   // a video may still be running

    void showRewardedVideo(Object* button, unsigned event);
    void showOfferWall();
    void closeButtonPressed();
    void resetTouchCount() { asked_ = false; }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    bool ask();                                       // false when a kit was asked just now
    bool asked_ = false;

    // Bound from the layout
    Ref<Menu> menu_;
    Ref<Node> background_;
    Ref<Sprite> offerWallPicture_;
    Ref<MenuItem> offerWallButton_;
    Ref<Label> title_, gems_, coins_, offerGems_, offer_, watchForGems_, watchForCoins_, gemCount_, coinCount_;
};
