// What can be done with the selected object, as things to drag onto it.
#pragma once

#include "engine/Node.h"

class PLAttributeWindow : public Node {
public:
    static PLAttributeWindow* getInstance(Point point);
    void populateUI(Point point, bool refresh);
    void adjustPosition(bool flag);
    Point getPositionForComponent(int component);
    bool isSpeedUpOptionAvailable();
};
