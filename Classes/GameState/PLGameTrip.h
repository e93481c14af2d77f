// A game on its way to the server, with a post, a trade or a request about help. The server keeps the game that it took last and
// judges the next trade by that one alone, so they travel one at a time: here is decided which request may leave, what its game
// holds, and who goes on when it was answered. Whoever sends a request holds its trip until the answer.
#pragma once

#include "engine/Object.h"

class WTArray;
class WTMap;

class PLGameTrip : public Object {
public:
    enum Kind { Post, Trade, Help };
    // Nothing else travels, no change is half done and no game is loading. A request for which this says no waits and asks again;
    // trades and help hear of the end of each trip.
    static bool mayLeave(Kind kind);
    // Call it when the request leaves. What the request itself settles, an entry of "sales_to_end" or "help_owed", is no longer in
    // its game: whoever loads that later must not do it again. A request that brings no game travels all the same.
    static Ref<PLGameTrip> leave(const WTMap* settled = nullptr, bool withGame = true);
    ~PLGameTrip() override;                           // without an answer: nobody knows what the server did

    // The game; empty without one, or while the own farm is lost. The sender adds what is his.
    const Ref<WTMap>& getBody() const { return body_; }

    // The answer. What the server refuses leaves the game that it has as it was.
    void taken();
    void failed(int code);

private:
    PLGameTrip(const WTMap* settled, bool withGame);
    void end();
    Ref<WTMap> body_;
    Ref<const WTArray> sales_;                        // as they stand in this game
    bool withGame_, ended_ = false;
};
