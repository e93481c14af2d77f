// The base of every popup: the popup stack shows and closes it through these two operations only.
#pragma once

#include "engine/Layer.h"

class PLBasePopUp : public Layer {
public:
    // False while the popup waits for an answer from outside that will close or change it.
    virtual bool canBeRemoved() { return canBeRemoved_; }
    // Takes the popup off the screen, and does what it does on leaving.
    virtual void removePopUp() = 0;

protected:
    bool canBeRemoved_ = true;
};
