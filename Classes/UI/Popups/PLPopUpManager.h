// The one way by which popups reach the screen: a stack for those that a tap or a feature opens, and a queue for
// those that wait for the start of the farm and then show one after another. All are children of the HUD.
#pragma once

#include "PLPopUpContainer.h"
#include "PLPopUpTag.h"
#include "WTObject.h"

class PLPopUpManager : public WTObject {
public:
    // The stack. Whoever opens a popup for a tap asks canAdd() first.
    void addAndShowPopUp(PLBasePopUp* popup);
    // What a tap asked for. Without a popup the player reads that it is still to come, and false comes back.
    bool open(PLBasePopUp* popup, PLPopUpTag tag);
    void removeCurrentPopUp();
    void removeNextPopUp();                           // the one below the top
    void removeAllPopUps();
    bool canAdd() const { return !adding_; }          // one flag, not a count: clear again after any removal
    bool shouldRemovePopUp() const { return stack_.getCount() > 0; }
    bool isAnyOpen() const;                           // here, at the start, or beside both: an alert, the busy mark
    bool canRemoveCurrentPopUp() const;
    // For the back key: closes the one on top, unless it must stay or nobody can have seen it yet. False: there is none.
    bool closeByKey();

    // Closes exactly this popup, wherever it is in the stack, at the start, or beside both. Does nothing the second time.
    void closePopUp(PLBasePopUp* popup);

    // The start. What the player has earned opens as soon as the one before has closed, the rest when PLPromptManager asks for it.
    void addStartUpPopUp(PLBasePopUp* popup, float priority);
    void beginStart();
    void showStartUpPopUpIfAvailable();               // now, for whom the player has asked
    void removeStartUpPopUp();
    int getshowingPopUpCount() const { return startUpCount_; }        // queued or on screen
    bool isShowingStartupPopUp() const { return showingStartUp_; }
    bool shouldRemoveStartUpPopUp() const { return startUpCount_ != 0 && showingStartUp_; }
    bool canRemoveCurrentStartUpPopUp() const;
    // Between the start and the game: an interstitial, if a kit has one. PLPromptManager shows it when there is a pause.
    void showAdsPopUp();
    void showInterstitial();

    // The farm is left: every popup goes, open or waiting, and nothing follows.
    void abandonPopUps();
    // From the HUD: the popup is leaving the screen. One that this manager did not close itself is closed here.
    void popUpGone(PLBasePopUp* popup);
    // From what ends by itself on the farm, as its rewards set out: a popup that opened meanwhile lies over them.
    void coverFarmRewards();

private:
    void show(PLBasePopUp* popup);
    void muteCovered();
    PLPopUpContainer stack_, queue_;
    Ref<PLBasePopUp> current_;                        // the start-up popup on screen
    int startUpCount_ = 0;
    bool adding_ = false, showingStartUp_ = false;
};
