// Over everything else the player reads why nothing more goes to the server. The button starts the game anew, or ends it when
// somebody else has logged in. Which popups close before is for who found out. Each reason is shown once at a time.
#pragma once

#include "WTDialogDelegate.h"
#include "engine/Node.h"

class PLConnectionDialog : public Node, public WTDialogDelegate {
public:
    enum Reason : int { ConnectionLost, ClockMoved, AnotherLogin };
    static void show(Reason reason, const char* button = "NETWORK_ACTION_OK");
    // What only has to be read, in the same place.
    static void tell(const char* title, const char* message);

    void clickButtonAtIndex(int index, WTDialogView* dialog) override;

private:
    enum class Then { GoOn, Restart, Quit };
    static void open(int tag, Then then, const char* title, const char* message, const char* button);
    Then then_ = Then::GoOn;
};
