// A thing that the player drags out of the action window over the farm: a seed, the sickle, feed, a tool. Every map
// object that the finger meets receives it; each kind of object has its own class for that. The main controller
// holds the one that is being dragged, so that there is never a second.
#pragma once

#include "PLTypes.h"
#include "engine/Sprite.h"
#include "engine/Touch.h"

#include <string>
#include <vector>

class Label;
class PLUIObject;

// What a map object answers to an operation.
enum pl_kOperationResult : int { kResultNothing = 1, kResultDone = 2, kResultShort = 3, kResultRefused = 4, kResultAsked = 5 };

class PLOperation : public Sprite, public TouchDelegate {
public:
    static constexpr const char* NO_ITEM = "0_0_0";   // the sickle and the baskets
    static PLOperation* spriteWithImage(const std::string& file) { return make<PLOperation>(file); }
    PLOperation();
    ~PLOperation() override;

    void setKey(const std::string& key);
    const std::string& getKey() const { return key_; }
    // Where it lies in the action window, and returns to after each drag.
    void initialPosition(Point home);
    Point getInitialPosition() const { return home_; }
    // What the player cannot use yet is pale, tells about itself and does not move.
    void setEnabled(bool enabled);
    bool isEnabled() const { return !disabled_; }
    // Takes it away because a popup offers what is missing; goes on when the player had some at the start.
    void hideOperationSprite();
    Rect rect() const;                                // around the anchor
    bool containsTouchLocation(const Touch* touch) const;
    // The last finger carried it off its card, and no object took or refused it.
    bool wasInVain() const { return offCard_ && !answered_; }

    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchMoved(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override;

protected:
    template <class T> static T* make(const std::string& file) {
        T* operation = createObject<T>();
        operation->initWithImage(file);
        return operation;
    }
    virtual bool shouldShowCount() const { return true; }
    virtual void showInformation() const;
    // The finger met another object, stays on it, or is on bare ground.
    virtual void handleCollision(Touch*) {}
    virtual void handleMultiCollision(Touch*) {}
    virtual void handleTouchMovedOutsideCollision(Touch*) {}
    // The finger lifted, or the drag was cancelled: then it is no longer the dragged operation.
    virtual void handleTouchEnd(Touch*) {}
    virtual void updateItemCount();
    // One step of the finger's way.
    virtual void meetObjects(Touch* touch);
    // The same for a step that it made before it left its card.
    virtual void meetOnCard(Touch* touch) { meetObjects(touch); }
    void follow(const Touch* touch);
    // Meets every object of the kind whose outline touches the sprite, in place of the one on the finger's cell. What is `spent` is
    // soon regretted: it meets only what the finger itself is on.
    void meetOutlines(Touch* touch, pl_kObjectType kind, bool spent);
    bool isDragged() const;
    bool isOnCard(Point at) const;
    bool hasLeftCard(const Touch* touch, Point at);   // once it has, it stays so until the finger lifts
    // Out of the window, which hides: from now on it lies on the scene, until removeDetached closes the window.
    void detach(const Touch* touch, int z, bool scaled = true);
    void removeDetached();
    int getAvailableCount() const;                    // held and not reserved; negative when it is no good
    Ref<PLUIObject> underFinger_;
    int lastResult_ = kResultNothing;
    bool detached_ = false;
    bool answered_ = false;                           // since the finger came down; leaving the window counts

private:
    void initWithImage(const std::string& file);
    void endDrag();
    void rememberOnCard(Point at);
    void meetRemembered(const Touch* touch);
    std::string key_;
    Point home_;
    std::vector<Point> onCard_;                       // the finger's way before it left its card, in the map's space
    Ref<Sprite> badge_;
    Ref<Label> count_;
    bool atRest_ = false, disabled_ = false, changingParent_ = false, countsAsGood_ = false, offCard_ = false;
};
