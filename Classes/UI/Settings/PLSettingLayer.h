// The page behind the HUD's settings button: sound, music, snow and language, and the ways to help, codes, the store
// page, our mailbox and a lost farm. The other tabs have the news and the community's list.
#pragma once

#include "BubbleAnimatedMenu.h"
#include "PLBasePopUp.h"
#include "WTEmailWrapper.h"
#include "engine/LayoutBinding.h"

#include <string>

class Label;
class PLCommnunityView;
class PLNewsView;
class Sprite;

enum kGSettingTabType : int { kSettingTabNews = 1, kSettingTabSettings = 2, kSettingTabCommunity = 3 };

class PLSettingLayer : public PLBasePopUp,
                       public MemberAssigner,
                       public SelectorResolver,
                       public BubbleAnimatedMenuTouchDelegate,
                       public WTEmailResponseDelegate {
public:
    static PLSettingLayer* create();
    // Show it with kPopUpSettings, by which the language popup finds it.
    static PLSettingLayer* getInstance();
    PLSettingLayer();
    ~PLSettingLayer() override;

    void setSelectedTab(kGSettingTabType tab);
    // After another language was chosen; the flag comes with new texts.
    void performLanuageChanges();
    void updateLanguageFlag(const std::string& flagPath);

    void onEnter() override;
    void removePopUp() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;
    void emailSendSuccessfully() override;
    void emailSendFailed(bool showMessage) override;
    // A switch shows "off" by its pressed look, which a finger that slides away would take from it.
    void menuTouchMoved(Touch*, Event*, MenuItem* item) override { if (!item) setStatesForButtons(); }
    void menuTouchEnded(Touch*, Event*, MenuItem*) override { setStatesForButtons(); }
    void menuTouchCancelled(Touch*, Event*, MenuItem*) override { setStatesForButtons(); }

private:
    void initializeUI();
    void setStatesForLables();
    void setStatesForButtons();
    void setSnowLabel();
    void showNewsNotification();
    // True when the caller may open something; then nothing else may for a second.
    bool blockButtons();
    void enableButtons() { blocked_ = false; }
    void open(PLBasePopUp* popup, int tag);

    void newsClicked();
    void settingClicked();
    void commuintyClicked();
    void snowBtnPressed();
    void bgMusicBtnPressed();
    void gameSoundsBtnPressed();
    void changeBackgroundMusicPressed();
    void languageButtonPressed();
    void helpBtnPressed();
    void enterCodePressed();
    void rateUsBtnPressed();
    void feedbackBtnPressed();
    void reportIssueBtnPressed();
    void fixIssueBtnPressed();
    void creditsBtnPressed();

    bool blocked_ = false;

    // Bound from the layout
    Ref<PLNewsView> newsList_;
    Ref<PLCommnunityView> communityList_;
    Ref<Node> dataNode_, newsNode_, tableNode_, settingNode_;
    Ref<Sprite> background_, newsBadge_;
    Ref<Menu> crossMenu_, tabMenu_;
    Ref<BubbleAnimatedMenu> settingsMenu_;
    Ref<MenuItem> newsTab_, communityTab_, settingTab_, musicSwitch_, soundSwitch_, trackSwitch_, languageButton_;
    Ref<Label> news_, community_, setting_, title_, snow_, rateUs_, report_, recover_, credits_, feedback_, track_, noNews_, enterCode_,
        help_, buildNumber_, versionNumber_;
};
