// Stands beside a busy object that has no action window: how long its work still takes, and its end for gems. Today that
// is the station while it is being repaired. The main controller opens it and holds the single one.
#pragma once

#include "PLLayer.h"
#include "PLTimerRow.h"
#include "engine/LayoutBinding.h"

class PLUIObject;
class WTMap;

class PLTimerWindow : public PLLayer, public PLTimerRow, public MemberAssigner, public SelectorResolver {
public:
    static PLTimerWindow* create();
    // Null without its layout file. Whoever opens it says where it stands; point and object are for kinds to come.
    static PLTimerWindow* getInstance(Point point, PLUIObject* object, pl_kObjectType kind);
    PLTimerWindow();
    ~PLTimerWindow() override;

    // Its upper right corner, on the map. It is as large on the screen as an action window, however near the map is.
    void setWindowPosition(Point corner);
    Point getWayOntoScreen() const;                   // by which the map brings all of it between the HUD's buttons
    pl_kObjectType getObjectType() const override { return kind_; }
    void setObjectType(pl_kObjectType kind) { kind_ = kind; }
    void setTouchedObject(PLUIObject* object) { touched_ = object; }
    // What the owner of the work tells, in a map under "Timer". Without it there is nothing to see.
    void populateTimerUI(const WTMap* timerMap);

    void speedUpButtonPressed();
    // The end can be paid, or a popup that offered the missing gems was answered.
    void resourceNeededCallback(bool done, int value) override;

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    const WTMap* generateTimerArray() const;
    void updateTimerUI();
    int getPriceNow() const;
    pl_kObjectType kind_ = kObjectNone;
    PLUIObject* touched_ = nullptr;                   // borrowed, never asked
    std::int64_t startTime_ = 0, totalTime_ = 0;
    int speedUpCost_ = 0;                             // of the whole time
};
