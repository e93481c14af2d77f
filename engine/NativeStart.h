// What the phone's renderer calls when its surface is there. The game defines createApplication(); a
// program that shows something else sets its own factory before the start.
#pragma once

class Application;

Application* createApplication();

namespace NativeStart {
using Factory = Application* (*)();
void setFactory(Factory factory);

// The first call creates the application and launches it. A later one means that the GL context was lost:
// the scene stays, only what lived in the context is loaded again. False when the application did not launch.
bool start(int width, int height);
// Frames at the director's interval until it ends.
void run();
// Lets go of the application, which finishes what it still has to write, and of the engine.
void finish();
}
