// What opens by itself: a new level, awards, the greeting of an event, news, offers, advertisements. It waits as a question to its
// owner, who knows what is due. They are asked in their order while the player's own farm is on the screen and nothing lies over
// it: so a visit loses nothing, and nothing covers another. What can wait lets him look at his farm for some seconds first. Lives
// until the game restarts.
#pragma once

#include "WTObject.h"

#include <map>

// What is asked for only after something called for it; the other owners are always asked.
// Their numbers are stored with what is due: new ones go to the end.
enum kPrompt : int {
    kPromptAlways,
    kPromptOpenedBox,
    kPromptPackOfLevel,                               // the one that has just begun
    kPromptStartUp,                                   // the next one of PLPopUpManager's queue
    kPromptLevelOffer = 7,
    kPromptFilm,
    kPromptFeatured = 10,                             // the offer wall's page of the start
    kPromptBoardInterstitial,                         // for who has looked at his orders often enough
    kPromptInterstitial,
    kPromptOfferOfLevel                               // follows a new level that brings no pack
};

class PLPromptManager : public WTObject {
public:
    PLPromptManager();
    ~PLPromptManager() override;
    // The player starts the game, or comes back from where it did not send him. A restart that the server makes is no other visit.
    static void beginVisit();
    // This one brings no offer or advertisement any more, but for the first pack, which begins with its level.
    static void leaveInPeace() { isInPeace_ = hasGreeted_ = true; }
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
    void forget();                                    // what another player left here
    bool isCalledFor(kPrompt prompt) const { return calledFor_.contains(prompt); }

private:
    static bool isCovered();                          // by any of these but a finger
    void noteDue() const;
    static void greets() { hasGreeted_ = isGreeting_ = true; }

    // By Clock::monotonic()
    std::map<kPrompt, double> calledFor_;             // and when its owner is asked next
    double asked_ = 0, coveredAt_ = 0;                // last

    static inline bool isNewVisit_ = false;           // what is left of the former one has not been looked through
    static inline bool isInPeace_ = false;            // the game has sent him to the store or a film in this visit
    static inline bool hasGreeted_ = false;           // something opened by itself in this visit
    static inline bool isGreeting_ = false;           // and is still open: he may find it when he is back
};
