// A maker on the map.
#pragma once

#include "PLUIObject.h"

class PLMakerCCB;

class PLUIMaker : public PLUIObject {
public:
    PLUIMaker(PLObject* model, Point position);
    void populateSlotsFromServer();
    void checkPreConstruction();
    void unscheduleSelectors();
    bool handelClickOnObject() override;

private:
    Ref<PLMakerCCB> maker_;
};
