// Runs the frames: input, posted tasks, actions and timelines, selectors, scene switch, drawing, pool.
// Owns the running scene and the services that belong to frames.
#pragma once

#include "engine/Geometry.h"
#include "engine/Object.h"

#include <memory>

class ActionManager;
class Box;
class KeyDispatcher;
class Renderer;
class Scene;
class Scheduler;
class TapMemory;
class TouchDispatcher;

class Director {
public:
    static Director* shared();
    // Lets go of scene, targets and services; the next shared() starts anew. For the end of the process and for tests.
    static void destroy();
    // False before the first shared() and after destroy(), when late destructors need no clean-up any more.
    static bool exists();

    Scheduler* scheduler();
    TouchDispatcher* touches();
    TapMemory* taps();
    KeyDispatcher* keys();
    ActionManager* actions();
    Renderer* renderer();                        // draws nothing without a window

    // Sizes: the frame is the device's surface in pixels; the window is what the game sees, in points.
    void setFrameSize(float width, float height);
    Size getFrameSize() const;
    Size getWindowSize() const;
    void setDesignSize(float width, float height);   // stretched to the frame in both directions
    Point frameToWindow(Point pixels) const;         // pixels from the upper left; y turned up
    Point windowToFrame(Point point) const;
    void setFrameInterval(double seconds);
    double getFrameInterval() const;
    void setDisplayStats(bool display);
    void purgeCachedData();

    // Scenes. The switch comes at the end of the frame's selectors; the last call of a frame wins.
    void runWithScene(Scene* scene) { replaceScene(scene); }
    void replaceScene(Scene* scene);
    Scene* getRunningScene() const;
    // Lets go of all scenes, timers and actions at once, for an application that ends while what they use still stands.
    void leaveScenes();

    // While a box is open the scene is drawn beneath it and stands still: the box alone gets fingers and keys, and of the
    // tasks only those run that do not wait for the end of a pause. Null lets the game go on. Not while touches are being dispatched.
    void setBox(Box* box);
    Box* getBox() const;

    // While paused only window events and waiting tasks are served.
    void pause();
    void resume();
    bool isPaused() const;
    void end();
    bool isEnding() const;
    // The next frame has dt 0, as after a resume or a message box.
    void resetClock();

    // One frame. A pinned clock moves on by dt.
    void step(float dt);
    float getFrameTime() const;                      // since the frame before this one
    // The frame without drawing, for scripts that let hours go by.
    void stepWithoutDrawing(float dt);
    // Shows the scene as it stands, also while paused.
    void draw();

private:
    Director();
    ~Director();
    struct Impl;
    std::unique_ptr<Impl> impl_;
};
