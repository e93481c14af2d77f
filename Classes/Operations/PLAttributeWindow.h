// The action window: opens beside the tapped object with what can be dragged onto it, the time of what it is doing and
// a way to end that time at once; for a maker also its queue. While an object is being moved it offers to turn, store
// or delete it. The main controller opens it, and holds the single one.
// PLAttributeWindow.cpp: opening, operations, place; ..Timer.cpp: time and speed-up; ..Touch.cpp: fingers;
// ..Maker.cpp: queue and boost of makers.
#pragma once

#include "PLTimerRow.h"
#include "PLTypes.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class Label;
class Menu;
class MenuItem;
class PLOperation;
class PLOutputSprite;
class PLUIMaker;
class PLUIObject;
class Sprite;
class WTMap;

enum kAttributeWindowComponentType : int { kComponentSpeedUp = 1, kComponentOperations = 2 };

class PLAttributeWindow : public Layer, public PLTimerRow, public MemberAssigner, public SelectorResolver {
public:
    static PLAttributeWindow* create();
    // For the selected object, or the one that is being moved; null without its layout file. `point` is the finger.
    static PLAttributeWindow* getInstance(Point point);
    // How large the window is drawn.
    static float getWindowScale();
    PLAttributeWindow();
    ~PLAttributeWindow() override;

    // Fills it anew; a refresh keeps the page and starts nothing on the object.
    void populateUI(Point point, bool refresh);
    // Beside the object and on the screen; `moveMap` brings the object along.
    void adjustPosition(bool moveMap);
    // For the tutorial's arrow, in the window's space; the second one for an operation, or with "" the first that can be
    // used. Nothing: it is not offered.
    Point getPositionForComponent(int component) const;
    std::optional<Point> getPlaceToDragFrom(const std::string& key) const;
    void openDeleteObjectPopup();
    // Whether the operation still lies here, or another took its place while it was dragged.
    bool offers(const Node* operation) const;
    bool showsPlaceAt(const Touch* touch) const;      // one of a maker's queue
    // Who holds an object once more at once means it, not the panel or the card that has opened over it.
    static bool isForObject(const Touch* touch);
    bool isEmpty() const;                             // nobody sees it, as after a tap that only fetched what a maker had ready

    void moreButtonPressed();
    void speedUpButtonPressed();
    void outputSlotBuyPressed();
    void boostUpButtonPressed();

    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override;
    void registerWithTouchDispatcher() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    // Operations
    void setUp(Point point);
    void comeBack();                                  // after a question that hid it, unless it was closed meanwhile
    WTMap* askControllerR(Point point, bool refresh) const;
    bool hasCards(int page) const;                    // or only places of some that are gone
    bool populateOperationItems(Point point, bool refresh);
    void renderAttributeWindow();
    void layOutOperations(bool turnPage);
    Ref<PLOperation> makeOperation(std::size_t index, Point home) const;
    std::size_t getOperationCount() const;
    bool hasTimer() const;

    // Time
    void renderTimerUI();
    bool isSpecial() const;                           // has a name and a picture of its own instead of a catalogue key
    void timerTick();
    std::int64_t getRemainingTime() const;
    int getSpeedUpPrice(std::int64_t remaining) const;
    bool isEventCrop() const;
    void logSpeedUp(const char* event, int price, bool used) const;
    void speedUp(int price);
    void openOnNextGrowingCrop(GridPoint cell);

    // Makers
    PLUIMaker* getMaker() const;                      // null for any other object
    void renderOutputPanel(int slots, bool showBuySlot);
    void removeOutputPanel();
    void populateOutputSprites();
    bool touchOutputSlot(const Touch* touch) const;
    void renderBuySlotButton();
    void askForPlace(int price, int currency);
    void buyPlace(int price);
    void updateBoostUpWindow();
    void adjustBoostUpWindowPosition();
    void updateProgressBarImage();
    bool isBoostedMaker() const;
    void boostTick();

    Ref<PLUIObject> object_;                          // whose window this is
    Ref<WTMap> timer_, inputs_;
    std::vector<std::string> keys_;                   // of the inputs, by the level that unlocks them; some may be gone
    std::vector<int> manipulations_;                  // instead of inputs while the object is being moved
    std::vector<Ref<Node>> operations_;               // the sprites and their arrows
    std::vector<Ref<PLOutputSprite>> outputSlots_;    // of a maker's queue
    std::int64_t timerStart_ = 0, totalTime_ = 0;
    int speedUpCost_ = 0, currency_ = 0, page_ = 0, pages_ = 1, blink_ = 0;
    float smallHeight_ = 0;                           // of the stretched background, as the layout has it
    bool moving_ = false, highlightTime_ = false;

    // Bound from the layout
    Ref<Menu> outputPanelMenu_, inputButtonsMenu_, boostUpMenu_;
    Ref<MenuItem> moreButton_, page1Bullet_, page2Bullet_, page3Bullet_, boostUpButton_;
    Ref<Sprite> bigInputWindowBg_, smallInputWindowBg_, outputSlotPriceIcon_, outputSlotBuySprite_, boostUpWindow_,
        boostUpSpeedUpPriceIcon_, boostUpTimerBg_, boostUpClock_, boostUpTransparentBg_;
    Ref<Label> makerNameLabel_, outputSlotBuyPriceLabel_,
        outputWaitingLabel1_, outputWaitingLabel2_, outputWaitingLabel3_, boostUpPriceLabel_, boostUpLabel_, boostUpTimeLabel_;
};
