// The view of one object on the farm map: its picture at its cell, and all that selecting, moving, turning,
// touching and removing it needs. The main controller drives it; each kind overrides the virtual operations.
#pragma once

#include "PLLayer.h"

#include <string>

class Menu;
class WTMap;

class PLUIObject : public PLLayer {
public:
    PLUIObject();
    PLUIObject(PLObject* model, Point position, int extraZ);
    ~PLUIObject() override;

    PLObject* getobjectModel() const override;
    pl_kObjectType getObjectType() const override;
    void resourceNeededCallback(bool done, int value) override;

    virtual bool getIsMovable() const;
    virtual bool getIsDeletable() const;
    virtual bool getIsRotatable() const;
    bool getIsInventoryMovable() const;

    // Place
    GridSize getObjectSize() const;
    GridPoint getObjectLocation() const;
    void setObjectLocation(GridPoint cell);
    void setObjectType(pl_kObjectType kind);
    GridPoint getStartLocation() const { return startCell_; }       // where it was picked up
    GridPoint getCurrentLocation() const { return currentCell_; }
    void setCurrentLocation(GridPoint cell) { currentCell_ = cell; }
    void setLayerPosition(Point position) { setPosition(position); }
    void setPosition(Point position) override;        // its marks go along
    void setObjectAnUIModelLocation(GridPoint cell, Point position);
    virtual int calculateNewZIndex(unsigned extra);
    int getZIndex() const { return zIndex_; }
    void setZIndex(Node* layer, int z);
    void reOrder(Node* layer, int extra);
    virtual Size getObjContentSize() const { return objContentSize_; }
    void setObjContentSize(Size size);

    // Touch
    virtual bool isMyTouch(Point point);              // whether a finger there is on what it shows
    // The same for its rough outline, which has no gaps and stays the same whatever it shows.
    bool isOutlineAt(Point point);
    // Whether a finger there takes hold of it while it is carried, also one that comes down where it was lifted from.
    bool isGrippedAt(Point point);
    // Whether something that belongs to it is drawn there, above its cells: a hen's wish, a tree's call for help.
    virtual bool hasBubbleAt(Point) const { return false; }
    pl_kObjectTouchState getObjectTouchState() const { return touchState_; }
    void setObjectTouchState(pl_kObjectTouchState state) { touchState_ = state; }
    virtual bool handelClickOnObject();
    virtual void applyBubbleEffect() {}
    virtual bool handleCollisionOnObject();
    bool isBubbleEffectRunning() const { return bubbleEffectRunning_; }
    bool isInTutorialMode() const { return tutorialMode_; }
    void setTutorialMode(bool on) { tutorialMode_ = on; }

    // Moving
    void selectForMoving();
    void proposeMoveModelAndUIObject(GridPoint cell, Point position);
    virtual void confirmMoveModelAndUIObjectToLoction(GridPoint cell, Point position, bool fromInventory);
    void highlightObjectOnOverLap();
    void resetHighlight();
    void addBorders(Color3 color, bool flag);
    void updateBorders(Color3 color);
    void removeBorders();
    void openShopIfRequired();
    bool isNewlyProposed() const { return newlyProposed_; }
    void setNewlyProposed(bool isNew) { newlyProposed_ = isNew; }

    // Turning
    virtual void rotateObject(bool flip);
    virtual void updateOrientationOnLoad(pl_kObjectOrientation orientation);
    void updateOrientation(pl_kObjectOrientation orientation);
    pl_kObjectOrientation getNextOrientationForRotation() const;
    void rotateClockWise();
    void showObjectRotateButton();
    void hideObjectRotateButton();

    // Look and life
    virtual void replaceImagewithCCbi(bool animate);
    virtual void speedUpCurrentProcess();
    virtual void adjustPolyShapes() {}
    virtual std::string populateLogInfoAngReturnBuyingEventKey(WTMap* info);
    virtual void removeSelfFromGrid(pl_kRemoveOperationType type);
    // Ends at once a removal that its animation would end: the player leaves the game.
    virtual void finishRemoval() {}
    int getObjectOpacity() const;
    void setObjectOpacity(int opacity);
    bool getIsDeleted() const { return deleted_; }
    void setIsDeleted(bool deleted) { deleted_ = deleted; }
    Node* getImageNode() const { return image_; }
    void visit() override;                            // hides itself off screen

protected:
    // The picture of its outline
    virtual std::string getTouchPicture() const;
    // Takes the place of the picture that is shown.
    void setImageNode(Node* image, bool isLayout);
    // A layout does: it stands on the object's foot, in an empty picture.
    void showLayout(Node* layout);
    void rotatePressed() { rotateClockWise(); }
    // Into the saved game, which is the own farm's: objects of a neighbour are only looked at.
    void record();
    // What is carried hangs a little above its cells, over its shadow. The carrying marks come and go with it.
    void lift(bool up);
    Node* holderOf(int border);
    Ref<PLObject> model_;
    Ref<Node> image_;
    Ref<Node> marks_;                                 // over all objects: the borders of a field and of what is carried
    Ref<Node> shadow_;                                // under what is carried
    Ref<Menu> rotateButton_;
    Size objContentSize_;
    GridPoint currentCell_, startCell_;
    int zIndex_ = 0;
    pl_kObjectTouchState touchState_ = kTouchHeld;
    bool tutorialMode_ = false, bordersShown_ = false, deleted_ = false, rotated_ = false;
    bool movedOnTrial_ = false;                       // a timer may have saved it where it stood meanwhile
    bool newlyProposed_ = false, imageIsLayout_ = false, bubbleEffectRunning_ = false;
};
