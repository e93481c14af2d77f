// The base of everything that takes part in a resource check: map objects and the popups that sell.
#pragma once

#include "PLBasePopUp.h"
#include "PLTypes.h"

class PLObject;

class PLLayer : public PLBasePopUp {
public:
    void removePopUp() override {}                    // map objects are not on the popup stack
    virtual PLObject* getobjectModel() const { return nullptr; }
    virtual pl_kObjectType getObjectType() const = 0;
    // The outcome of a check or purchase made on this layer's behalf.
    virtual void resourceNeededCallback(bool done, int value);
    // Asked before anything is bought on its behalf: whether it still gives or takes what the screen said when it asked. If
    // not, nothing is bought, and it shows what holds now.
    virtual bool keepsItsWord() const { return true; }
    virtual void showAnew() {}
};
