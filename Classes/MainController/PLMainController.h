// The controller of the farm screen: owns the main scene with the map layer, the HUD and the grids, builds
// the farm on the map after every load, and leads each tap, drag and purchase. Split over several files:
// PLMainController.cpp (screen and loading), ..Taps.cpp, ..Placing.cpp, ..Currency.cpp, ..Raccoon.cpp, ..Events.cpp and
// ..Boards.cpp.
#pragma once

#include "MunerisWrapperDelegate.h"
#include "PLHand.h"
#include "PLTypes.h"
#include "VGRequestHandlerDelegate.h"
#include "VXNSocialWrapperDelegate.h"
#include "engine/Geometry.h"
#include "engine/Object.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class FarmMapLayer;
class Label;
class LayerPanZoom;
class Node;
class PLAttributeWindow;
class PLControlLayer;
class PLEventBoard;
class PLExtendedGridController;
class PLGridController;
class PLObject;
class PLOperation;
class PLPetsGridController;
class PLShopPurchaseObjectDto;
class PLTimerWindow;
class PLUIObject;
class PLUIRoadsideShop;
class Scene;
class TileLayer;
class Touch;
class VGObject;
class VGProduct;
class WTArray;

// Hears when the time of its scroll is over, whatever moves the map meanwhile. Kept until then if it is an Object, else
// borrowed.
class PLMainLayerMoveDelegate {
public:
    virtual ~PLMainLayerMoveDelegate() = default;
    virtual void moveLayerCallback() = 0;
};

class PLMainController : public Object, public VGRequestHandlerDelegate, public VXNSocialWrapperDelegate, public MunerisWrapperDelegate {
public:
    static PLMainController* sharedMainController(bool create);
    static PLMainController* getMainController();     // null before the farm screen exists
    PLMainController();
    ~PLMainController() override;

    // The screen
    Scene* getMainScene() const;
    LayerPanZoom* getMainLayer() const;
    PLGridController* getGridController() const;
    PLExtendedGridController* getExtendedGridController() const;
    TileLayer* getBackgroundTMXLayer() const;
    // Null before the farm screen exists
    static LayerPanZoom* getMap();
    static TileLayer* getTiles();
    void loadObjects();
    void adjustLayerPositionOnLoad();
    void addFarmBoundaries();
    void performGamePauseTasks();
    void flushMainController();
    void removeFarmViews();                           // before another farm is shown
    void loadRandomCustomers();
    // Scrolls until the cell stands in the middle; each delegate hears the end of its own animated scroll once.
    void moveLayerToModelPoint(PLMainLayerMoveDelegate* delegate, GridPoint cell, float seconds, bool lower = false);
    void handleShopItemSoldNotification(WTArray* soldItems);
    PLUIRoadsideShop* getRoadSideShopUIInstance() const;
    void setRoadSideShopUIInstance(PLUIRoadsideShop* view);

    // Taps and windows
    // Who is drawn in front at that very point, of all that answer taps, whatever asks: a child of the map, or the event's tent.
    // What a lesson asks for comes before them, and an animal close by before a pen's fence. Null: nobody, a finger may mean who is near.
    Node* getFrontAt(Point touch) const;
    // Whether any of them is drawn behind the node, however little of him.
    bool hidesSomebody(const Node* node) const;
    // The object that a finger means, for a tap and a long press alike; pets are found in their own grid only.
    PLUIObject* getObjectUnder(GridPoint cell, Point touch, PLGridController& grid) const;
    bool singleTouchEventAtModelPoint(GridPoint cell, Point touch);               // false: there is nothing to tap
    bool handleSpecialObjsSingleTouchEvent(GridPoint cell, Point touch);
    void comingSoonClicks(GridPoint cell, Point touch);
    bool ignoreObjectOnNeighbor(PLUIObject* view) const;
    bool handelClickOnObjects(PLUIObject* view);
    void featureObjectsBubbleEffectCallback(pl_kObjectType kind, PLUIObject* view);
    void setIgnoreObjectClick(bool ignore) { ignoreObjectClick_ = ignore; }
    void createAttributeWindow(Node* parent, Point point);
    void removeAttributeWindow(bool forgetSelection);
    void hideAttributeWindow();
    void refreshAttributeWindow();
    void adjustTutorialArrowPositionOnAttributWindow();
    PLAttributeWindow* getAttributeWindow() const;
    bool isActionWindowVisible() const;               // not one that has nothing to show
    void createTimerWindow(Node* parent, Point point, Point windowPosition, pl_kObjectType kind);
    void removeTimerWindow(bool flag);
    void updateSelectionBar(float percent, Point point);
    void hideSelectionBar();
    // A text that rises and fades; one at a time.
    void addBubbleLabel(const std::string& text, Point point, float dx, float dy, bool worldSpace, Color3 color, bool replace);
    // White, rising by 350, at a point of the map.
    void addStandardBubbleLabel(const std::string& text, Point mapPoint);
    // The same for what the player has to read: it takes the place of what floats there. The same text floats on.
    void addUrgentBubbleLabel(const std::string& text, Point mapPoint);
    // Rising by 150 in the middle of the screen.
    void addMessageLabel(const std::string& text, Color3 color = WHITE);
    // Answers a tap on what the game does not have yet.
    void addComingSoonLabel();
    void removeBubbleLabel(Node* label);

    // Selection and drag state, shared with the map layer, the action window and the operation sprites. What is moved
    // lies in the hand (PLHand); with null it is taken out as it is, with an object a popup is about that one.
    PLUIObject* getSelectedObject() const;
    void setSelectedObject(PLUIObject* view);
    PLUIObject* getMovingObject() const;
    void setMovingObject(PLUIObject* view);
    bool isDragging() const { return hand_.isUnderFinger(); }      // a finger on the map carries an object
    PLOperation* getActiveOperation() const { return activeOperation_; }
    void setActiveOperation(PLOperation* operation) { activeOperation_ = operation; }
    // The stock of the dragged operation sprite is still being offered; set when a window opens.
    bool isWindowShown() const { return windowShown_; }
    void setWindowShown(bool shown) { windowShown_ = shown; }

    // Placing, moving, buying, removing
    void createAndProposeUIObject(VGObject* product, pl_kObjectType kind, Touch* touch);
    void addAndProposeObject(PLUIObject* view);
    void addObjectToLayer(PLUIObject* view);
    void setTouchDiffFromBaseForDrag(GridPoint cell, PLUIObject* view);
    bool isObjectDraggingMode(GridPoint cell, Point touch);
    void applyCurrentActionOnTouchesBeganAtModelPoint(GridPoint cell, Point touch);
    void applyCurrentActionOnTouchesMovedAtModelPoint(GridPoint cell);
    bool applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(GridPoint cell, bool skipPurchaseCheck);
    void endDrag();                                   // the finger has gone, after a drop too
    // The system took the finger, as when the phone is turned: what was carried is back where it stood; a new object stays where
    // it is, unpaid, and can be carried on.
    void cancelDrag();
    // Empties the hand: an object of the farm stays where it was put last, a new one goes.
    void putDownMovingObject();
    // Takes the object that is being bought off the map again.
    void dropNewObject();
    void adjustFenceForModelPoint(GridPoint cell, bool flag);
    bool setDragTouchEndLocationOfObject(GridPoint cell);
    bool checkObjectPurchased(GridPoint cell);
    bool confirmMove();
    bool purchaseProposedObject();                    // false: not paid, nothing was taken
    void objectSelectTouchEventAtModelPoint(GridPoint cell, Point touch);
    void confirmAnimalAddition(GridPoint cell);
    bool addAnimal(PLUIObject* animal, GridPoint cell);
    void addPetObject(PLUIObject* pet, GridPoint cell);
    bool removeObject(PLUIObject* view, pl_kRemoveOperationType operation);
    void removeExpandadObject(PLUIObject* view);
    void upgradeStorage(PLUIObject* view);
    void checkAndGenerateTool(Point mapPoint);
    PLShopPurchaseObjectDto* getPurchaseObjectInfo() const;
    void setPurchaseObjInfo(PLShopPurchaseObjectDto* info);
    // What the shop shows, the check tests and the purchase takes: one price for all three. `pieces` counts the one
    // being bought.
    struct Price { int amount = 0; kGPremiumItemType currency = kPremiumNone; };
    static Price getPriceOfProduct(VGProduct* product, int pieces);

    // Every change of a currency
    void updateAndLogCurrency(int amount, kGArithmaticOperationType operation, kGPremiumItemType type,
                              const std::string& logKey, const std::string& ticketKey = "");

    // The raccoon
    void checkToAddDailyLoginRaccon();
    void checkandshowDailyLoginBonusOnForeground();
    void showBonusRaccoon();                          // the map moves to him if he has a spin to offer
    bool isDelayedLoginShown(double hours) const;
    void setShowDelayedLoginSpin(bool show);
    void updateGridLabelLanguage();                   // of his bubble and the board

    // The timed event
    PLEventBoard* getEventBoard() const;
    void setEventBoard(PLEventBoard* board);
    void scheduleEventUIUpdate(float dt);
    void updateEventUIsOnAnnouncement(float dt);
    void updateEventUIsOnEventEnd(float dt);
    void unscheduleEventSchedulers();
    void renewEventAfterPause();                      // what its timers missed while the game was away
    void updateEventBoardImageWithImagePath(const std::string& path);
    void updateEventWinnerTrophy(bool show);
    void addEventBoardOnGrid() {}

    // What calls for the player
    void addAndShowEarnFreeCurrencyBoard();
    void setVisibilityOfMailBoxBlinking();
    void addNotificationIconOnGiftCatalog(float dt);

    // Requests, logins and kits
    void checkToUpdateFacebookIdOnServer(const std::string& facebookId);
    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;
    void SLSocialWrapperSuccess(VXNUser* user) override;
    void SLSocialWrapperInstalledFriendsSuccess(const std::string& friends, const std::string& next) override;
    void socialProcessStarted() override;
    void socialProcessEnded() override;
    void munerisProcessStarted() override;
    void munerisProcessEnded() override;

private:
    static constexpr GridPoint BONUS_PLACE{31, 20};   // of the raccoon with the wheel

    // Creates the view of a model and puts it on the map and the grid; null when its cell makes no sense.
    PLUIObject* place(PLObject* model);
    void placeObjects();
    void placeBuildings();
    void placeProducers();
    void placeExpansions();
    void placeTruck();
    void startFeatures();
    void addBonusRaccoon();                           // with a bubble that calls to the wheel
    void addStationGuide();
    Node* getFrontAt(Point touch, PLGridController& grid) const;
    Node* getDrawnAt(GridPoint cell, Point touch, const PLGridController& grid) const;
    void openWindowFor(PLUIObject* view, Point touch);
    void showFeaturePopUp(PLUIObject* view, const std::function<void()>& show);
    void refuse(const std::string& text, Point position);     // label, and the new object goes
    Ref<Scene> mainScene_;
    Ref<LayerPanZoom> mapLayer_;
    Ref<TileLayer> background_;
    Ref<Node> selectionBar_;
    PLControlLayer* hud_ = nullptr;
    Ref<PLGridController> grid_;
    Ref<PLExtendedGridController> extendedGrid_;
    Ref<PLPetsGridController> petsGrid_;
    Ref<class VGRequestHandler> request_;
    PLHand hand_{*this};
    Ref<PLUIObject> selectedObject_;
    std::vector<Ref<PLUIObject>> beyondGrid_;         // views that stand beside the grid, which would forget them
    Ref<PLAttributeWindow> attributeWindow_;
    Ref<PLTimerWindow> timerWindow_;
    Ref<PLEventBoard> eventBoard_;
    Ref<PLUIRoadsideShop> roadsideShop_;
    PLOperation* activeOperation_ = nullptr;          // takes itself out when it goes
    bool ignoreObjectClick_ = false, windowShown_ = true;
};
