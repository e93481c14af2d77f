// A list of popups: the stack of open ones, or the queue of those that wait for the start.
#pragma once

#include "PLBasePopUp.h"

#include <cstddef>
#include <vector>

class PLPopUpContainer {
public:
    void push(PLBasePopUp* popup);                                // in front
    // By priority, the lowest number first; equals stay in the order they came.
    void enQueueObject(PLBasePopUp* popup, float priority);
    PLBasePopUp* getHead() const { return nodes_.empty() ? nullptr : nodes_.front().popup.get(); }
    // Each takes one out; null when there is none.
    Ref<PLBasePopUp> pop() { return take(0); }
    Ref<PLBasePopUp> popNextNode() { return take(1); }            // the one below the head
    bool remove(const PLBasePopUp* popup);
    bool contains(const PLBasePopUp* popup) const;
    int getCount() const { return static_cast<int>(nodes_.size()); }

private:
    struct QueueNode {
        Ref<PLBasePopUp> popup;
        float priority = 0;
    };
    Ref<PLBasePopUp> take(std::size_t index);
    std::vector<QueueNode> nodes_;
};
