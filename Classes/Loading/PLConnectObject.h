// Hands the saved game to the game state when the loader has read it.
#pragma once

#include "VGConnectObject.h"
#include "WTDialogDelegate.h"

class WTDialogView;

class PLConnectObject : public VGConnectObject, public WTDialogDelegate {
public:
    PLConnectObject();
    ~PLConnectObject() override;
    bool populateCustomObj(WTMap* gameState) override;
    void showErrorDialog();
    void clickButtonAtIndex(int index, WTDialogView* dialog) override;

private:
    Ref<WTDialogView> dialog_;
};
