// What the phone's renderer calls when its surface is there. The game defines createApplication(); a
// program that shows something else sets its own factory before the start.
#pragma once

class Application;

Application* createApplication();

namespace NativeStart {
using Factory = Application* (*)();
void setFactory(Factory factory);
// Opens what the game draws on, at its first start; without one the caller has done so.
using Opener = bool (*)(int width, int height);
void setOpener(Opener opener);

// A surface of this size is there: the calling thread is the main thread from now on. The first call creates and launches the
// application. A later one means a new surface, perhaps of another size and with a thread of its own: the loop of the former
// one ends, and the scene stays; what the graphics lost is loaded again. A frame that lasts is waited for. False when there is
// nothing to play on, a game that exists is saved then; and when the game has ended, for the next one wants a new process.
bool start(int width, int height);
// Frames at the director's interval. True when the game has ended: finish() is next. False when it goes on with a new
// surface on another thread, and this one has no more to do.
bool run();
// Lets go of the application, which finishes what it still has to write, and of the engine.
void finish();
}
