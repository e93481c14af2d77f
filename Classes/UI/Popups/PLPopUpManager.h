// The stack of open popups and the queue of those that open at the start.
#pragma once

#include "WTObject.h"

class PLBasePopUp;

class PLPopUpManager : public WTObject {
public:
    void addAndShowPopUp(PLBasePopUp* popUp);
    bool canAdd();
    bool hasPopUps();
    bool canRemoveCurrentPopUp();
    void removeCurrentPopUp();
    bool canRemoveCurrentStartUpPopUp();
    void removeStartUpPopUp();
    bool isShowingStartupPopUp();
    void showStartUpPopUpIfAvailable();
};
