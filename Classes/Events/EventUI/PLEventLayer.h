// All about the timed event: what it is, what it pays, how long it lasts. Telling friends pays gems, once an event. An
// event that is a web page shows that page here.
#pragma once

#include "LayerWebView.h"
#include "MunerisWrapperDelegate.h"
#include "PLBasePopUp.h"
#include "PLEventTypes.h"
#include "PLSocialManagerDelegate.h"
#include "VXNSocialWrapperDelegate.h"
#include "engine/LayoutBinding.h"

#include <string>

class Label;
class Menu;
class MenuItem;
class PLEventManagerBase;
class Sprite;

class PLEventLayer : public PLBasePopUp,
                     public MemberAssigner,
                     public SelectorResolver,
                     public WebViewDelegate,
                     public VXNSocialWrapperDelegate,
                     public MunerisWrapperDelegate,
                     public PLSocialManagerDelegate {
public:
    static PLEventLayer* create();
    static PLEventLayer* getInstance(PLEventManagerBase* event);        // null: no event
    PLEventLayer();
    ~PLEventLayer() override;
    void startEventTimer();
    void setEventBanner(const std::string& picture);
    void removePopUp() override;
    void abandonPopUp() override;

    // What the web page, the social network and the service kit report
    void webViewRemoved() override;
    void onFacebookConnectSuccess() override;
    void onFacebookConnectFailed() override;
    void onSocialPostOnWallSuccess() override;
    void socialProcessStarted() override {}
    void socialProcessEnded() override {}
    void munerisProcessStarted() override;
    void munerisProcessEnded() override {}

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    // What is shown
    static bool checkEventStatusAndAnnoucement(const PLEventManagerBase* event);
    void setCommonEventDetails(const PLEventManagerBase* event);
    void setEventDetails(PLEventManagerBase* event, kPLEventType type);
    void setEventDescription(const PLEventManagerBase* event);
    void setEventComingSoon(const std::string& text);
    void showComingSoonLabels(const std::string& text);
    void hideAllButtons();
    void hideAllButtonsForFacebookEvent();
    void addWebView(const PLEventManagerBase* event);
    void updateEventTime();
    // Buttons
    void closePopUpClicked();
    void facebookShareClicked();
    void leaderboardClicked();
    void visitFacebookClicked();
    // Sharing
    void postMessageOnFacebookWall();
    void addRewardForShare();
    void showGemsAwardedPopup(int gems);

    Ref<LayerWebView> page_;
    bool asksNetwork_ = false, saysOver_ = false;
    Ref<Node> background_, timerBack_, rewardBack_, trophy_;
    Ref<Sprite> picture_, summaryBack_;
    Ref<Menu> menu_, pageMenu_;
    Ref<MenuItem> close_, share_, ranks_, visit_;
    Ref<Label> name_, descriptionTitle_, summary_, rewardTitle_, shareText_, timer_, rewardText_, rewardCount_, timerTitle_, comingSoon_,
        visitText_;
};
