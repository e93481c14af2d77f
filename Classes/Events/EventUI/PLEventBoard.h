// The event board on the farm.
#pragma once

#include "PLTypes.h"
#include "engine/Node.h"

#include <string>

class PLEventBoard : public Node {
public:
    static PLEventBoard* getInstance(const std::string& path);
    bool handleSingleTouchEvent(GridPoint cell, Point touch);
    void setEventAd(const std::string& picture);
    void hideEventAd();
    void setEventTrophy(bool show);
};
