// The panel with friends.
#pragma once

#include "engine/Node.h"

class PLSocialScene : public Node {
public:
    static PLSocialScene* getInstance();
    bool getIsClickable();
    void removeSocialPanel();
};
