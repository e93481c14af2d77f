// All requests about help, of every kind and farm: they leave one at a time, and never while the game is being posted or
// a change is half done. What failed rests and holds up no other. It goes on when the player changes farms; only a restart of
// the game empties it.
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
    void wakeAll();                                   // there is a connection again
    bool isInFlight() const;                          // one of them waits for its answer
    std::size_t count() const { return requests_.size(); }

private:
    std::vector<Ref<PLAskHelpHandler>> requests_;
};
