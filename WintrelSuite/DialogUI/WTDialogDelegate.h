// Hears which button of a dialog was pressed: 0 the left or the only one, 1 the right one.
#pragma once

class WTDialogView;

class WTDialogDelegate {
public:
    virtual ~WTDialogDelegate() = default;
    virtual void clickButtonAtIndex(int index, WTDialogView* dialog) = 0;
};
