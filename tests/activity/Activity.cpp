/*
 * Plays the Java side of Android and its window for SDL, so that SDL's Android code runs in a test
 * program. A made-up JNI environment collects the native methods that SDL registers; tell() calls
 * them by name as a phone would, and SDL's own questions to Java are answered here. The EGL
 * functions below put buffers in memory in place of windows and copy a frame when one is asked
 * for. The test's thread and the thread that draws meet in one Screen under its mutex. The
 * constructor of Activity has to run before anything is told, since it fills the table of methods.
 */
#include "Activity.h"

#include "engine/Window.h"

#include <EGL/egl.h>
#include <GLES2/gl2.h>
#include <dlfcn.h>
#include <jni.h>

#include <chrono>
#include <condition_variable>
#include <cstdarg>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <mutex>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

// The game's entry points. showSurface() calls them with null for the environment and the class,
// so they have to do without both.
extern "C" jboolean Java_com_orv_wintrel_core_HostBridge_start(JNIEnv*, jclass, jint width, jint height);
extern "C" jboolean Java_com_orv_wintrel_core_HostBridge_run(JNIEnv*, jclass);

namespace {

// The screen. Graphics drivers draw into memory here in place of a window; what is drawn on a former surface is lost.
struct Surface { int width, height; };
// The mutex guards all the other members. look() and watch() set wanted, and the next swap of the
// shown surface clears it, stores the picture, sets taken and wakes who waits.
struct Screen {
    std::mutex mutex;
    std::condition_variable changed;
    Surface* shown = nullptr;
    EGLSurface drawn = EGL_NO_SURFACE;                     // on which the surface that is shown is drawn
    Activity::Picture picture;
    bool wanted = false, taken = false;                    // the next picture; it is there
};

// Never deleted, so a thread that still draws while the program ends finds a usable mutex.
Screen& screen() {
    static Screen& instance = *new Screen;
    return instance;
}

// Must run on the thread whose GL context is current, and needs at least 16 by 9 pixels, since a
// square without pixels would divide by 0.
Activity::Picture readPicture(int width, int height) {
    using Picture = Activity::Picture;
    std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    Picture result{width, height, {}};
    std::array<int, Picture::COLUMNS * Picture::ROWS> counts{};
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // Multiplying before dividing keeps this exact in whole numbers. At 800 by 450, x =
            // 799 gives column 15 and y = 449 gives row 8, together 8 * 16 + 15 = 143, the last of
            // 144 squares. GL delivers the bottom row first, so row 0 is the lowest.
            const auto square = static_cast<std::size_t>(y * Picture::ROWS / height * Picture::COLUMNS + x * Picture::COLUMNS / width);
            const auto pixel = static_cast<std::size_t>(y * width + x) * 4;
            ++counts[square];
            for (std::size_t i = 0; i < 3; ++i) result.colors[square * 3 + i] += pixels[pixel + i];
        }
    // Squares can differ in size, as 600 rows do not divide by 9, so each sum is divided by the
    // count of its own square.
    for (std::size_t i = 0; i < result.colors.size(); ++i) result.colors[i] /= counts[i / 3];
    return result;
}

// What SDL asks of Java. A method is known by its name alone.
std::atomic<bool> keyboard = false;
std::map<std::string, void*, std::less<>> natives;         // of SDL's classes

// The pointer to the name serves as the method's ID, so the string has to live as long as the ID
// is used. Every method that SDL looks for is found.
jmethodID findMethod(JNIEnv*, jclass, const char* name, const char*) { return reinterpret_cast<jmethodID>(const_cast<char*>(name)); }

void take(JNIEnv*, jclass, jmethodID, ...) {}

// Answers every call of a static object method, whichever it is; null means that no surface is
// shown.
jobject getSurface(JNIEnv*, jclass, jmethodID, ...) {
    const std::lock_guard lock(screen().mutex);
    return reinterpret_cast<jobject>(screen().shown);
}

jboolean answer(JNIEnv*, jclass, jmethodID method, ...) {
    constexpr int HIDE_KEYBOARD = 3;
    const std::string_view name = reinterpret_cast<const char*>(method);
    if (name == "showTextInput") keyboard = true;
    if (name == "sendMessage") {
        // The first argument after the method is the command, and only the one that hides the
        // keyboard has an effect.
        std::va_list arguments;
        va_start(arguments, method);
        if (va_arg(arguments, int) == HIDE_KEYBOARD) keyboard = false;
        va_end(arguments);
    }
    return name == "isScreenKeyboardShown" && keyboard;
}

JNIEnv* java() {
    static const JNINativeInterface_ functions = [] {
        // Entries that are not set below stay null. If SDL comes to use another JNI function, it
        // has to be added here, or the call jumps to null.
        JNINativeInterface_ all{};
        // Only an address that is not null is needed here, as a sign of success; nothing reads
        // through it.
        all.FindClass = [](JNIEnv*, const char*) { return jclass(&natives); };
        all.NewGlobalRef = [](JNIEnv*, jobject) { return jobject(&natives); };
        all.DeleteLocalRef = [](JNIEnv*, jobject) {};
        all.NewStringUTF = [](JNIEnv*, const char*) { return jstring(); };
        all.RegisterNatives = [](JNIEnv*, jclass, const JNINativeMethod* methods, jint count) {
            // Names are kept without their class, and emplace() keeps the first of two equal ones,
            // so the order in which SDL registers its classes decides which method tell() reaches.
            for (jint i = 0; i < count; ++i) natives.emplace(methods[i].name, methods[i].fnPtr);
            return jint();
        };
        all.GetStaticMethodID = findMethod;
        all.CallStaticBooleanMethod = answer;
        all.CallStaticVoidMethod = take;
        all.CallStaticObjectMethod = getSurface;
        return all;
    }();
    static JNIEnv environment{&functions};
    return &environment;
}

JavaVM* machine() {
    static const JNIInvokeInterface_ functions = [] {
        JNIInvokeInterface_ all{};
        all.GetEnv = [](JavaVM*, void** environment, jint) {
            *environment = java();
            return jint(JNI_OK);
        };
        all.AttachCurrentThread = [](JavaVM*, void** environment, void*) {
            *environment = java();
            return jint(JNI_OK);
        };
        all.DetachCurrentThread = [](JavaVM*) { return jint(JNI_OK); };
        return all;
    }();
    static JavaVM instance{&functions};
    return &instance;
}

// The signature is made from the types of the arguments as they are passed, without any
// conversion. They must be exactly those of the native method, hence jint(1) or 60.0f at the
// calls. A name that SDL has not registered throws std::out_of_range.
template <class... A> void tell(const char* method, A... arguments) {
    reinterpret_cast<void (*)(JNIEnv*, jclass, A...)>(natives.at(method))(java(), nullptr, arguments...);
}

void touch(jint action, float x, float y, float pressure) { tell("onNativeTouch", jint(1), jint(0), action, x, y, pressure); }

}

// SDL looks for the graphics driver in this program, and finds these before the driver's own.

#define DRIVERS_OWN(function) reinterpret_cast<decltype(&function)>(dlsym(RTLD_NEXT, #function))

extern "C" EGLBoolean eglChooseConfig(EGLDisplay display, const EGLint* wishes, EGLConfig* found, EGLint room, EGLint* count) {
    // The surfaces made below are pbuffers, so the configuration has to support them.
    std::vector<EGLint> all{EGL_SURFACE_TYPE, EGL_PBUFFER_BIT};
    while (*wishes != EGL_NONE) all.push_back(*wishes++);
    all.push_back(EGL_NONE);
    return DRIVERS_OWN(eglChooseConfig)(display, all.data(), found, room, count);
}

extern "C" EGLSurface eglCreateWindowSurface(EGLDisplay display, EGLConfig config, EGLNativeWindowType window, const EGLint*) {
    const std::lock_guard lock(screen().mutex);
    const auto* surface = reinterpret_cast<const Surface*>(window);
    if (!surface || surface != screen().shown || screen().drawn) return EGL_NO_SURFACE;       // gone, or taken
    const EGLint size[] = {EGL_WIDTH, surface->width, EGL_HEIGHT, surface->height, EGL_NONE};
    // The size is fixed when the buffer is made. After a change of size, pictures have the new one
    // only once SDL has destroyed this surface and created another.
    return screen().drawn = eglCreatePbufferSurface(display, config, size);
}

extern "C" EGLBoolean eglDestroySurface(EGLDisplay display, EGLSurface surface) {
    const std::lock_guard lock(screen().mutex);
    // Frees the window, so that the next eglCreateWindowSurface() for it is not refused.
    if (screen().drawn == surface) screen().drawn = EGL_NO_SURFACE;
    return DRIVERS_OWN(eglDestroySurface)(display, surface);
}

extern "C" EGLBoolean eglSwapBuffers(EGLDisplay display, EGLSurface surface) {
    glFinish();                                            // frames that no window takes would pile up
    const std::lock_guard lock(screen().mutex);
    // A frame on a former surface counts as failed and never becomes a picture.
    if (!screen().shown || surface != screen().drawn) return EGL_FALSE;
    if (std::exchange(screen().wanted, false)) {
        EGLint width = 0, height = 0;
        eglQuerySurface(display, surface, EGL_WIDTH, &width);
        eglQuerySurface(display, surface, EGL_HEIGHT, &height);
        // Read here because this thread has the context, which the one waiting in look() has not.
        screen().picture = readPicture(width, height);
        screen().taken = true;
        screen().changed.notify_all();
    }
    return EGL_TRUE;
}

int Activity::Picture::differenceTo(const Picture& other) const {
    int sum = 0;
    for (std::size_t i = 0; i < colors.size(); ++i) sum += std::abs(colors[i] - other.colors[i]);
    // There are 16 * 9 * 3 = 432 values, and the division rounds down: one square that turns from
    // black to white adds 765 and gives 1.
    return sum / static_cast<int>(colors.size());
}

void Activity::watch() {
    const std::lock_guard lock(screen().mutex);
    screen().wanted = true;
    screen().taken = false;
}

std::optional<Activity::Picture> Activity::look(int seconds) {
    std::unique_lock lock(screen().mutex);
    // If watch() has already brought a picture, no other is asked for and the wait ends at once.
    screen().wanted = !screen().taken;
    screen().changed.wait_for(lock, std::chrono::seconds(seconds), [] { return screen().taken; });
    screen().wanted = false;
    // Each picture is handed out once; after a timeout there is none.
    if (!std::exchange(screen().taken, false)) return {};
    return screen().picture;
}

Activity::Activity() {
    setenv("SDL_VIDEODRIVER", "Android", 1);
    setenv("SDL_VIDEO_EGL_DRIVER", "", 1);                 // this program
    setenv("EGL_PLATFORM", "surfaceless", 1);
    // RTLD_NOLOAD yields only a library that the program has already loaded. JNI_OnLoad then
    // registers the methods, so it has to come before the first tell().
    void* sdl = dlopen("libSDL2-2.0.so.0", RTLD_NOW | RTLD_NOLOAD);
    const auto load = reinterpret_cast<jint (*)(JavaVM*, void*)>(sdl ? dlsym(sdl, "JNI_OnLoad") : nullptr);
    if (!load) throw std::runtime_error("this SDL knows no phone: ./test --phone builds one that does");
    load(machine(), nullptr);
    tell("nativeSetupJNI");
}

Activity::~Activity() {
    // A game that hangs must not keep the test from telling so.
    std::thread([] {
        std::this_thread::sleep_for(std::chrono::seconds(60));
        std::fputs("the game does not end\n", stderr);
        std::_Exit(EXIT_FAILURE);
    }).detach();
    // The threads use this object and have to end before it does; joining them without this
    // request would wait for a game that goes on.
    Window::requestClose(false);
    for (std::thread& thread : threads_) thread.join();
}

void Activity::start() {
    started_ = true;
    resume();
}

void Activity::stop() {
    started_ = false;
    pause();
}

// Losing the focus alone does not pause the game; only stop() or the loss of the surface does.
void Activity::focus(bool has) {
    focused_ = has;
    if (has) resume();
    tell("nativeFocusChanged", jboolean(has));
}

void Activity::resume() {
    if (playing_ || !started_ || !focused_ || !ready_) return;
    playing_ = true;
    // The first time nothing is told, since the game only begins then; later returns are resumes.
    if (std::exchange(begun_, true)) tell("nativeResume");
}

void Activity::pause() {
    // Told once, although stop() and loseSurface() both come here when the player leaves.
    if (std::exchange(playing_, false)) tell("nativePause");
}

void Activity::showSurface(int width, int height) {
    const bool isNew = !screen().shown;
    {
        const std::lock_guard lock(screen().mutex);
        if (isNew) screen().shown = new Surface;           // never taken back: who still holds it must not meet another one there
        *screen().shown = {width, height};
    }
    if (isNew) tell("onNativeSurfaceCreated");
    tell("nativeSetScreenResolution", width, height, width, height, 60.0f);
    tell("onNativeResize");
    tell("onNativeSurfaceChanged");
    ready_ = true;
    resume();
    // Every call adds a thread with a number of its own. When run() returns and the game has not
    // ended, only the newest thread starts it again, with its own size, and the older ones finish.
    threads_.emplace_back([this, width, height, own = ++newest_] {
        while (Java_com_orv_wintrel_core_HostBridge_start(nullptr, nullptr, width, height)) {
            if (Java_com_orv_wintrel_core_HostBridge_run(nullptr, nullptr)) ended_ = true;
            if (ended_ || own != newest_) return;
        }
    });
}

void Activity::loseSurface() {
    pause();
    ready_ = false;
    tell("onNativeSurfaceDestroyed");
    // Locked only after SDL has been told, for it may destroy its EGL surface during that call,
    // which takes the same mutex.
    const std::lock_guard lock(screen().mutex);
    screen().shown = nullptr;
    screen().drawn = EGL_NO_SURFACE;
}

void Activity::quit() { tell("nativeSendQuit"); }
void Activity::runShortOfMemory() { tell("nativeLowMemory"); }
void Activity::press(float x, float y) { touch(0, x, y, 1); }
void Activity::lift(float x, float y, float pressure) { touch(1, x, y, pressure); }

void Activity::back() {
    constexpr jint BACK = 4;
    // The flag is not cleared here but in answer(), when SDL sends the command to hide the
    // keyboard.
    if (keyboard) return tell("onNativeKeyboardFocusLost");
    tell("onNativeKeyDown", BACK);
    tell("onNativeKeyUp", BACK);
}

bool Activity::isKeyboardOpen() { return keyboard; }
