// What opens by itself: a new level, awards, the greeting of an event, offers. It waits as a question to its owner, who knows
// what is due. They are asked in their order while the player's own farm is on the screen and nothing lies over it: so a visit
// loses nothing, and nothing covers another. Lives until the game restarts.
#pragma once

#include "WTObject.h"

#include <map>

// What is asked for only after something called for it; the other owners are always asked.
enum kPrompt : int {
    kPromptAlways,
    kPromptOpenedBox,
    kPromptStarterPack,
    kPromptOfferPack,
    kPromptMultiplierPack,
    kPromptLevelOffer,
    kPromptFilm
};

class PLPromptManager : public WTObject {
public:
    // Whether popups that a switch of farms would take away may open.
    static bool isOwnFarmShown();
    // Whether the player may be told what can wait, over whatever is open: not on another farm, nor while a finger is at work.
    // Who hears "no" asks again soon.
    static bool mayTell();
    // Whether something may open by itself: no popup, panel, action window, introduction or lesson is there, nor about to
    // appear, and the player holds nothing.
    static bool isFarmFree();

    void start();                                     // with each own farm
    void ask();                                       // now, for whom a moment's wait would show
    void callFor(kPrompt prompt);

private:
    std::map<kPrompt, double> calledFor_;             // and when its owner is asked next, by Clock::monotonic()
};
