// The desktop's stand-in for the phone's surface: a window (or none, drawn off screen) with a GL ES 2
// context, and its events. The director runs without one too; nothing is drawn then.
#pragma once

#include "engine/Geometry.h"

#include <chrono>
#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

class Window {
public:
    static Window* shared();                       // null when none is open
    // Hidden windows draw off screen. One that the screen has no room for shows its picture reduced. False, with a log line, when
    // no context can be had.
    static bool open(int width, int height, bool hidden);
    static void close();
    // As large, but in the shape of the room that the screen has for a window, as far as the game can show that. On a large screen
    // the window then opens enlarged.
    static std::pair<int, int> shapeForScreen(int width, int height);

    void setTitle(const std::string& title);
    static void keepLit(bool lit);                 // the screen, while the player only looks
    void swap();
    // What the last one tells of the screen's time. The rate is in refreshes a second, without its fraction; 0: nobody knows it.
    struct Swap {
        std::chrono::steady_clock::time_point began, ended;
        int rate = 0;
    };
    const Swap& getSwap() const;
    // A desktop sizes the window as it likes. The picture stays as it was laid out for the size that was asked for, enlarged or
    // reduced to the director's frame; what is free on its left and right, above and below it, in pixels, is the margin.
    Size getLayoutSize() const;
    Size getLargestFrame() const;                  // for which the game has screens
    Point getMargin() const;
    // Feeds touches, keys, text, minimise and close into the game.
    void pollEvents();
    // The field, in points of the director's window, is what a phone's keyboard leaves in view.
    void startTextInput(const Rect& field);
    void stopTextInput();
    // The director's frame, of hidden windows: others have begun the next one. Top row first, straight alpha, RGBA.
    std::vector<std::uint8_t> readPixels();
    // Closes the game with its next frame, also while it is paused, or with its first one; from any thread. `ask` lets the
    // player decide first.
    static void requestClose(bool ask);
    // What minimising and restoring the window does; each counts only after the other, and no return once the game is ending.
    void enterBackground();
    void enterForeground();
    // Goes on with a new surface of the director's size, as when the phone wakes up or is turned. Pictures stay in the GL
    // context; only where that is lost all are read again, which takes a phone seconds. False, with a log line, when no
    // surface can be had: the game rests then, and is saved, until one is there. A rest that began because the player left goes on.
    bool renewSurface();
    // The same with a lost context.
    bool renewContext();
    // Ask before a texture is made or deleted. A phone that is put away has no graphics at hand: what they miss then makes the
    // next surface begin with new ones, into which all is read again.
    static bool reachesGraphics();
    // Graphics belong to one thread at a time: the calling one leaves them to another.
    static void letGo();

private:
    // After the context came anew: shaders, textures and what the renderer knows of it.
    void restoreGraphics();
    void leave();
    void restOrGoOn();
    Window();
    ~Window();
    struct Impl;
    Impl* impl_ = nullptr;
};
