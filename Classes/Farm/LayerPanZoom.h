// The farm's gestures: panning with a dead zone and a swipe that coasts, pinching around the fingers' middle, the
// long press that picks an object up, scrolling at the screen's edge during a drag, and the tap.
#pragma once

#include "PLTypes.h"
#include "engine/Layer.h"
#include "engine/Throw.h"

#include <vector>

class PLUIObject;
class TileLayer;

class LayerPanZoom : public Layer {
public:
    static constexpr float PAN_FROM = 70;             // so far a finger goes before the map follows it
    LayerPanZoom();
    static LayerPanZoom* create();
    bool init() override;
    void resetDefaults();
    void setScale(float scale) override;              // within the limits, and 0.05 beyond
    float minScale() const { return minScale_; }
    float maxScale() const { return maxScale_; }

    // The map's own scroll; a finger that pans ends it. While somebody waits for its end the finger waits as well. It can zoom
    // on its way.
    void scrollTo(Point position, float seconds, bool awaited = false, float scale = 0);
    // The same for the window of a tapped object. The next finger closes that and ends the way: what it came down on stays under it,
    // so that who held something too briefly can hold it once more.
    void bringTo(const PLUIObject* object, Point position, float seconds);

    // Whoever carries a new object over the map with a finger that the map does not see, as the build shop does, tells
    // each of its moves, and its end. The object follows, the map scrolls at its edges and ignores other fingers.
    void carryUnder(const Touch* finger);
    void dropUnder(Point finger);                     // the finger lifts: the object is tried where it is now
    void stopCarrying();                              // the finger is lost, and the object waits for another one
    bool getIsLayerMoving() const { return layerMoving_; }
    void setIsLayerMoving(bool moving) { layerMoving_ = moving; }
    void moveLayerWithObjOnEdge(float dt);
    void layerMoveEndedOnEdge() {}

    void onEnter() override;
    void onExit() override;
    void ccTouchesBegan(const std::vector<Touch*>& touches, Event* event) override;
    void ccTouchesMoved(const std::vector<Touch*>& touches, Event* event) override;
    void ccTouchesEnded(const std::vector<Touch*>& touches, Event* event) override;
    void ccTouchesCancelled(const std::vector<Touch*>& touches, Event* event) override;

private:
    void scheduleLongPressSelection();
    void stopLongPress();
    bool movesByItself() const;
    const PLUIObject* stopBringing();
    Point getPlaceMeant(const Touch* finger, TileLayer* tiles) const;
    void objectSelect();
    void panBy(Point step, Point finger, float time);
    void addToSwipe(Point step, float time, float weight, float kept);
    float letSwipeFade();
    void swipeEffect(float dt);
    void stopCoasting();
    void setRushes(bool rushes);
    void startEdgeScroll();
    void scrollAtEdge(Point way);
    bool stopOwnScroll();
    bool movesBesideTheFirst() const;
    void takeFingers();
    bool isButtons(const Touch* finger) const;
    void pinch();
    void pan();
    void dropSelection();
    void carryTo(Point finger);
    bool drop(Point finger);
    void forget(const std::vector<Touch*>& touches);
    bool mayTap(const Touch* finger) const;
    void tap(Touch* finger, TileLayer* tiles);
    Point clampedToMap(Point position) const;
    std::vector<Ref<Touch>> touches_;                 // in the order they began
    Point swipe_, lastTouch_;
    double moveSeen_ = 0;                             // when the finger last moved, or came down
    double pinched_ = -1;                             // when one of several fingers last lifted
    Throw coasting_;
    Point rested_, lowest_, highest_;                 // where the first finger came to rest, and how far it went since
    Point hit_, tapped_;                              // where the last tap hit something, on the map and on the screen
    const PLUIObject* brought_ = nullptr;             // compared and never used: it may be gone
    float minScale_ = 0.75f, maxScale_ = 1.55f;
    int pressTicks_ = 0;
    bool moved_ = false, ended_ = false, multiTouch_ = false, layerMoving_ = false;
    bool foreignFinger_ = false, scrollAwaited_ = false;
    bool rushes_ = false, bringsFast_ = false;        // coasts, or brings an object, too fast to aim at
    bool sameAgain_ = false;                          // a quick second tap, or one of many, and the map moved away below it
};
