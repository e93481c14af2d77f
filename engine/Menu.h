// Presses the topmost enabled item under a finger; the item fires when the finger lifts on it. A thumb rolls as it presses, so a
// pressed item keeps its finger for a few points beyond its edge.
#pragma once

#include "engine/Layer.h"
#include "engine/MenuItem.h"

#include <vector>

class Menu : public Layer {
public:
    inline static constexpr int PRIORITY = -128;
    // How far from its edge a pressed item keeps its finger, in points of a screen 640 high.
    inline static constexpr float KEEPS = 12;
    // How far beyond the edge of a node a finger is, in these points; the node counts with this size and scale.
    static float getDistance(const Node* node, Size size, Point scale, Point world);
    Menu();
    static Menu* create();
    static Menu* create(const std::vector<MenuItem*>& items);

    void setEnabled(bool enabled) { enabled_ = enabled; }
    // Works before and after entering the scene.
    void setTouchPriority(int priority);
    // Whoever lies behind hears the fingers on its buttons too, and takes over those that go further than this, as a page does that
    // turns or a map that moves. Before it enters the scene.
    void shareFrom(float way) { sharedFrom_ = way; }
    // What its buttons are about has changed: lifting the finger presses nothing, and what costs is new (Node::setNew).
    void letGo();

    void registerWithTouchDispatcher() override;
    void onExit() override;
    bool blocksWheel(Point) const override { return false; }       // between its buttons lies what is behind
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchMoved(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override;

protected:
    virtual MenuItem* itemForTouch(const Touch* touch) const;
    Ref<MenuItem> selected_;

private:
    MenuItem* pressableItem(const Touch* touch) const;
    float distanceTo(const MenuItem* item, Point world) const;
    void select(MenuItem* item);
    Ref<Touch> tracked_;
    int priority_ = PRIORITY;
    bool enabled_ = true;
    float sharedFrom_ = 0;                            // 0: its fingers are its own
    // The item under the finger at "began" and its size then, for a press may shrink it.
    Ref<MenuItem> pressed_;
    Size pressedSize_;
    Point pressedScale_;
};
