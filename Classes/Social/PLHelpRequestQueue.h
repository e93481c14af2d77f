// All requests about help, of every kind and farm: they leave one at a time, when PLGameTrip lets them. It goes on when the
// player changes farms; only a restart of the game empties it. What a friend is owed outlives that in the saved game, and comes
// back from there after each accepted post.
#pragma once

#include "engine/Object.h"

#include <vector>

class PLAskHelpHandler;

class PLHelpRequestQueue : public Object {
public:
    static PLHelpRequestQueue* sharedQueue(bool create);
    static void releaseShared();
    ~PLHelpRequestQueue() override;

    void add(PLAskHelpHandler* request);
    void remove(PLAskHelpHandler* answered);          // null: none
    void sendNext();
    void sendOwed();                                  // a post was accepted: there is a connection
    bool isInFlight() const;                          // one of them waits for its answer
    std::size_t count() const { return requests_.size(); }

private:
    std::vector<Ref<PLAskHelpHandler>> requests_;
};
