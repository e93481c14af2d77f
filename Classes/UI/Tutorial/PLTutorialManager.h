// The lessons of the first farm and the one-time introductions of later features. Knows which step is done (a bit of
// the player record each), starts a step, lets nothing but its objects be touched, counts what the player does, and goes
// on to the next. Features ask isDone and report; a new manager comes with each change of farm.
// PLTutorialManager.cpp: progress and what may be touched; ..Views.cpp: racoon, arrow, popups and camera.
#pragma once

#include "PLHudRest.h"
#include "PLTutorialStep.h"
#include "PLTypes.h"
#include "WTMapI.h"
#include "engine/Geometry.h"

class Node;
class PLTutorialArrow;
class PLTutorialMessageLayer;
class PLTutorialModel;
class PLTutorialRacoon;
enum kArrowAnimationType : int;

enum kTutorialArrowContainerType : int { kArrowOnScene = 1, kArrowOnOrderBoard = 2, kArrowInWindow = 3 };

class PLTutorialManager : public WTObject {
public:
    PLTutorialManager();
    ~PLTutorialManager() override;

    // Progress
    bool isDone(kTutorialStep step) const;
    bool isTutorialActive() const { return !isDone(kStepOrderShipped); }       // only what a lesson is about can be touched
    bool isTeaching() const { return waiting_ || racoon_ || message_ || popUp_; }      // a lesson or a note is shown, or about to appear
    bool isBetweenLessons() const;                    // the next one comes with the next level; the HUD rests meanwhile
    kTutorialStep getCurrentActiveAction() const;     // of the two that the truck ends
    void playTutorial(kTutorialStep step);
    void setDone(kTutorialStep step);                 // and on to the next
    void embedTutorialBit(kTutorialStep step);        // only remembers it
    void updateCounter(kTutorialStep step);           // done once more
    void resumeTutorialsIfPending();
    void informationBoxShown();
    void performLanguageChangedTasks();

    // What may be touched. Whoever is refused is shown what the lesson waits for.
    bool refusesTap();                                // on what no lesson is about
    void setTutorialModeOnTutorialObjects(kTutorialStep step);
    void resetTutorialModeOnTutorialObjects(kTutorialStep step);

    // Views
    void performDelayedExecution(float dt);           // shows the present step
    void unscheduleAllSchedulers();
    void removeAndCleanObjects(kTutorialStep step);
    void removeObjectsOnGameReset();
    bool closeNote();                                 // or a lesson's page, as a tap does; false: none is shown
    void updateTutorialDialogMessage(kTutorialStep step);
    void setPositionsForTutorialArrow();
    void showNextTarget();                            // after a part of the lesson, or a way round it
    void placeArrowOnGrid();
    bool pointIntoWindow();
    float getTopOverShopButton() const;               // of the arrow, or 0: it points elsewhere
    Rect getSpeechOnScreen() const;                   // the racoon's, or nothing
    void updateArrowPosition(kTutorialArrowContainerType container, Point point, kArrowAnimationType animation);

private:
    void loadTutorialMeta();
    bool isLessonRead() const;                        // just now, before the whole screen
    void allowButtons(int mode);                      // kControlMenuButtonsEnabled
    const PLTutorialModel* getModel(kTutorialStep step) const;
    void showMessage(const PLTutorialModel* model);
    void showPopUp(const PLTutorialModel* model);
    void showRacoon(const PLTutorialModel* model, GridPoint cell, int z);
    struct Stage { GridPoint racoon, camera; };
    Stage getStage(kTutorialStep step) const;
    bool showLesson(const PLTutorialModel* model);    // false: what it is about is not there
    void lookAtLesson();
    void watch();
    void leadBack();
    bool isArrowOnMap() const;                        // it is at home on the HUD and in the action window too
    void showStationStep(const PLTutorialModel* model);
    void bringFirstTruck();

    Ref<WTMapI> steps_;
    Ref<PLTutorialArrow> arrow_;
    Ref<PLTutorialRacoon> racoon_;
    Ref<PLTutorialMessageLayer> message_;
    Ref<Node> popUp_;
    GridPoint patch_{}, henHouse_{}, orderBoard_{};   // where the lessons point to
    bool waiting_ = false;                            // a lesson is about to appear
    int away_ = 0;                                    // seconds for which the player has looked elsewhere
    bool lookIsDue_ = false;                          // a finger kept the map from the lesson
    PLHudRest rest_;                                  // between lessons too, until one gives the buttons back
};
