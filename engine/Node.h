// A place in the scene graph: position, scale, rotation, children in drawing order, actions and selectors.
// Nodes own their children; parents are borrowed.
#pragma once

#include "engine/Geometry.h"
#include "engine/Handler.h"
#include "engine/Object.h"
#include "engine/Scheduler.h"

#include <algorithm>
#include <memory>
#include <vector>

class Action;
class Touch;

class Node : public Object {
public:
    static Node* create();
    Node();
    ~Node() override;
    virtual bool init() { return true; }

    // Place and form
    virtual void setPosition(Point position);
    Point getPosition() const { return position_; }
    void setPositionX(float x) { setPosition({x, position_.y}); }
    void setPositionY(float y) { setPosition({position_.x, y}); }
    float getPositionX() const { return position_.x; }
    float getPositionY() const { return position_.y; }
    virtual void setScale(float scale);
    virtual void setScaleX(float scale);
    virtual void setScaleY(float scale);
    float getScale() const { return scaleX_; }
    float getScaleX() const { return scaleX_; }
    float getScaleY() const { return scaleY_; }
    virtual void setRotation(float degrees);    // clockwise
    float getRotation() const { return rotation_; }
    void setRotationY(float degrees);           // about the vertical axis: x shrinks by the cosine
    void setAnchorPoint(Point anchor);
    Point getAnchorPoint() const { return anchor_; }
    Point getAnchorPointInPoints() const { return {anchor_.x * size_.width, anchor_.y * size_.height}; }
    // The position then names the lower-left corner; scale and rotation still turn about the anchor.
    void setIgnoreAnchor(bool ignore);
    bool isIgnoreAnchor() const { return ignoreAnchor_; }
    virtual void setContentSize(Size size);
    Size getContentSize() const { return size_; }
    Rect getBoundingBox() const;                // in the parent's space

    // Look
    virtual void setVisible(bool visible);
    bool isVisible() const { return visible_; }
    bool isShown() const;                       // itself and all ancestors are visible
    // It is about something else now, though it may look the same: another work, good, reward or sum. Nobody has seen that yet.
    // False: the player asked for just this, and knows it before it is here.
    void setNew(bool isNew = true);
    void setNewSince(unsigned frame) { newIn_ = std::max(newIn_, frame); }
    // Whether that frame showed it as it is now (Frames): it and its ancestors had come, and nothing has changed since.
    bool wasShownIn(unsigned frame) const;
    virtual void setColor(Color3 color) { color_ = color; }
    Color3 getColor() const { return color_; }
    virtual void setOpacity(int opacity);       // 0 .. 255
    int getOpacity() const { return opacity_; }
    // Lets the opacity count for the children too; off unless asked for.
    void setCascadeOpacity(bool cascade) { cascadeOpacity_ = cascade; }
    // What is drawn: the own opacity times that of the ancestors that pass theirs on, 0 .. 1.
    float getDisplayedOpacity() const;

    // Tree
    void addChild(Node* child);
    void addChild(Node* child, int z);
    virtual void addChild(Node* child, int z, int tag);
    void removeFromParent(bool cleanup = true);
    virtual void removeChild(Node* child, bool cleanup = true);
    virtual void removeChildByTag(int tag, bool cleanup = true);
    virtual void removeAllChildren(bool cleanup = true);
    Node* getChildByTag(int tag) const;         // the first in drawing order, or null
    template <class T> T* getChildByTag(int tag) const { return dynamic_cast<T*>(getChildByTag(tag)); }
    std::vector<Ref<Node>> getChildren() const; // in drawing order; a copy, safe to change the tree over
    std::size_t getChildrenCount() const;
    Node* getParent() const { return parent_; }
    void reorderChild(Node* child, int z);      // behind its equals
    int getZOrder() const { return z_; }
    void setZOrder(int z);
    int getTag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    Object* getUserObject() const { return userObject_; }
    void setUserObject(Object* object) { userObject_ = object; }
    bool isRunning() const { return running_; } // in the running scene
    // The name under which a layout file's class holds this node, by which scripts find it; "" for others.
    void setMemberName(const char* literal) { memberName_ = literal; }
    const char* getMemberName() const { return memberName_; }

    // Spaces
    Transform nodeToParent() const;
    Transform nodeToWorld() const;
    Point convertToNodeSpace(Point world) const { return nodeToWorld().inverse().apply(world); }
    Point convertToWorldSpace(Point local) const { return nodeToWorld().apply(local); }
    Point convertToNodeSpaceAR(Point world) const { return convertToNodeSpace(world) - getAnchorPointInPoints(); }
    Point convertToWorldSpaceAR(Point local) const { return convertToWorldSpace(local + getAnchorPointInPoints()); }
    Point convertTouchToNodeSpace(const Touch* touch) const;
    Point convertTouchToNodeSpaceAR(const Touch* touch) const;
    // Whether a finger at this point can mean the node: shown, not muted, not cut off by a clipping ancestor.
    bool isTouchable(Point world) const;
    // No "began" reaches touch handlers in this subtree that ask isTouchable.
    void setTouchMuted(bool muted) { touchMuted_ = muted; }
    bool isTouchMuted() const;                            // so is what belongs to it
    // For nodes that clip: whether a child's point here is cut off.
    virtual bool clipsAt(Point world) const { (void)world; return false; }

    // Actions
    Action* runAction(Action* action);
    void stopAction(Action* action);
    void stopActionByTag(int tag);
    void stopAllActions();
    Action* getActionByTag(int tag) const;
    std::size_t numberOfRunningActions() const;

    // Timers: paused until the node enters the scene. `unschedule` by the method's name.
    void schedule(const Selector& selector, float interval = 0, unsigned repeat = FOREVER, float delay = 0);
    void scheduleOnce(const Selector& selector, float delay) { schedule(selector, 0, 0, delay); }
    void unschedule(std::string_view key);
    void unscheduleAllSelectors();

    // Life in the scene; overrides call the base first.
    virtual void onEnter();
    virtual void onExit();
    virtual void cleanup();                     // stops actions, timelines and selectors of the subtree
    virtual void visit();                       // children below 0, draw, the rest
    virtual void draw() {}
    // Whether a finger there hits something that the node or one of its children shows.
    bool isDrawnAt(Point world) const;
    // The same for what the node draws itself, in its own space.
    virtual bool drawsAt(Point local) const { (void)local; return false; }
    // Draws the node as if it had no parent, for pictures of a single thing.
    void visitAlone();

protected:
    void invalidateTransform();

private:
    using Children = std::vector<Ref<Node>>;
    Children& ownChildren();
    std::size_t indexOf(const Node* child) const;
    void insertChild(Node* child);
    void setWorldDirty();
    // In drawing order. A pass over them holds the list; whoever changes it meanwhile works on a copy.
    std::shared_ptr<Children> children_;
    Node* parent_ = nullptr;
    Ref<Object> userObject_;
    const char* memberName_ = "";
    Point position_, anchor_;
    Size size_;
    float scaleX_ = 1, scaleY_ = 1, rotation_ = 0, rotationY_ = 0;
    Color3 color_;
    std::uint8_t opacity_ = 255;
    int z_ = 0, tag_ = -1;
    unsigned newIn_ = 0, hiddenIn_ = 0;         // frames
    bool visible_ = true, ignoreAnchor_ = false, running_ = false, cascadeOpacity_ = false, touchMuted_ = false, alone_ = false;
    mutable bool localDirty_ = true, worldDirty_ = true;
    mutable Transform local_, world_;
};
