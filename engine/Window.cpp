#include "engine/Window.h"

#include "engine/Application.h"
#include "engine/Box.h"
#include "engine/Director.h"
#include "engine/GlyphCache.h"
#include "engine/KeyDispatcher.h"
#include "engine/Log.h"
#include "engine/MessageBox.h"
#include "engine/Renderer.h"
#include "engine/ShaderProgram.h"
#include "engine/TextInput.h"
#include "engine/TextureCache.h"
#include "engine/TouchDispatcher.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <string_view>
#include <unordered_map>

namespace {

std::atomic<Window*> opened = nullptr;                 // a thread whose surface was replaced asks while another one opens it
enum class CloseWish { None, Ask, Now };
std::atomic<CloseWish> closeWish = CloseWish::None;    // of any thread, also before there is a window; the main loop reads it

constexpr int MOUSE = 0;
constexpr float WHEEL_STEP = 1.1f;
constexpr int TITLE = 40;                              // above a desktop's window
constexpr int PANEL = 40;                              // of a Wayland desktop, which tells of none
constexpr float SHARE = 2 / 3.0f;                      // of the room: a window whose size nobody asked for takes no less
bool isSizeFree = false;                               // nobody asked for that of the next one

// Also on a Wayland desktop SDL prefers to draw for X. That knows nothing of scaled screens: the picture would be blurred there, or
// half as large as all else. Where nothing is scaled it stays with X, for Wayland does not tell of a minimised window. To ask takes
// some tenths of a second on slow computers, so it is done once.
bool initVideo() {
    static bool asked = false;
    if (!std::exchange(asked, true) && std::getenv("WAYLAND_DISPLAY") && !SDL_GetHint(SDL_HINT_VIDEODRIVER)) {
        constexpr int SIDE = 16;
        int pixels = SIDE;
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "wayland");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) {
            SDL_Window* probe = SDL_CreateWindow("", 0, 0, SIDE, SIDE, SDL_WINDOW_HIDDEN | SDL_WINDOW_ALLOW_HIGHDPI);
            if (probe) SDL_GetWindowSizeInPixels(probe, &pixels, nullptr);
            if (probe) SDL_DestroyWindow(probe);
            if (pixels > SIDE) return true;
            SDL_QuitSubSystem(SDL_INIT_VIDEO);
        }
        SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    }
    return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
}

// Without a screen that answers, SDL falls back to a driver that shows nothing, and the game would play on unseen.
bool isUnseen() {
    const char* driver = SDL_GetCurrentVideoDriver();
    const char* wanted = SDL_GetHint(SDL_HINT_VIDEODRIVER);
    const std::string_view name = driver ? driver : "";
    return (name == "offscreen" || name == "dummy") && std::string_view(wanted ? wanted : "").find(name) == std::string_view::npos;
}

bool isWayland() { return std::string_view(SDL_GetCurrentVideoDriver()) == "wayland"; }

// What a desktop's panels leave for a window, from the upper left; empty where nobody knows.
Rect getRoom() {
    SDL_Rect room{};
    if (SDL_GetDisplayUsableBounds(0, &room) != 0 || room.w < 1 || room.h <= TITLE) return {};
    return {static_cast<float>(room.x), static_cast<float>(room.y), static_cast<float>(room.w), static_cast<float>(room.h - TITLE)};
}

// How much a picture is enlarged in a room that it fills as far as its shape allows.
float zoomIn(Size room, Size picture) { return std::min(room.width / picture.width, room.height / picture.height); }

}

struct Window::Impl {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    bool isNew = false;                                   // the context: nothing is loaded into it yet
    bool outdated = false;                                // it missed a change
    bool mouseDown = false, hidden = false;
    bool grows = false;                                   // on a desktop, which sizes it as it likes
    bool isFree = false;                                  // the size to begin with is the desktop's too
    bool appears = false;                                 // with the next frame, when it has its name and something to show
    bool left = false, lost = false, rests = false;       // the player is elsewhere; there is no surface; the game has heard so
    std::unordered_map<SDL_FingerID, int> fingers;
    Size layout;                                          // as it was asked for
    Point margin;                                         // on each side of the picture, in pixels
    float density = 1;                                    // pixels for each of the desktop's points
    Swap swap;

    // A context that is there goes on with the new window, and with all that it holds; some phones lose theirs.
    bool create(int width, int height, const std::string& title) {
        const int kind = (hidden || grows ? SDL_WINDOW_HIDDEN : 0) | (grows ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : 0);
        appears = grows;
        layout = {static_cast<float>(width), static_cast<float>(height)};
        int x = SDL_WINDOWPOS_CENTERED, y = SDL_WINDOWPOS_CENTERED;        // on the whole screen, also under its panels
        if (Rect room = grows ? getRoom() : Rect{}; room.size.width > 0) {
            if (isWayland() && room.size.height > 2 * PANEL) room.size.height -= PANEL;
            const float whole = zoomIn(room.size, layout), zoom = std::min(whole, isFree ? std::max(whole * SHARE, 1.0f) : 1);
            width = static_cast<int>(std::lround(layout.width * zoom));
            height = static_cast<int>(std::lround(layout.height * zoom));
            x = static_cast<int>(room.minX() + (room.size.width - static_cast<float>(width)) / 2);
            y = static_cast<int>(room.minY() + (room.size.height - static_cast<float>(height)) / 2);
        }
        window = SDL_CreateWindow(title.c_str(), x, y, width, height, static_cast<Uint32>(SDL_WINDOW_OPENGL | kind));
        const auto half = [](int side, float usual) { return std::max(std::min(side, static_cast<int>(usual)) / 2, 1); };
        if (window && grows) SDL_SetWindowMinimumSize(window, half(width, layout.width), half(height, layout.height));
        if (context && (!window || SDL_GL_MakeCurrent(window, context) != 0)) SDL_GL_DeleteContext(std::exchange(context, nullptr));
        isNew = !context;
        if (window && isNew) context = SDL_GL_CreateContext(window);
        if (!context) return false;
        SDL_GL_SetSwapInterval(hidden ? 0 : 1);
        SDL_DisplayMode screen{};                         // the window's own mode would be the nearest of those for a full screen
        const bool known = !hidden && SDL_GetDesktopDisplayMode(std::max(SDL_GetWindowDisplayIndex(window), 0), &screen) == 0;
        swap.rate = known ? screen.refresh_rate : 0;
        fill();
        return true;
    }

    bool takeContext() const { return context && SDL_GL_MakeCurrent(window, context) == 0; }

    void destroy() {
        if (context) SDL_GL_DeleteContext(std::exchange(context, nullptr));
        if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
    }

    // The picture fills the window as far as its shape allows, in the middle.
    void fill() {
        if (!grows) return;
        int width = 0, height = 0, points = 0;
        SDL_GL_GetDrawableSize(window, &width, &height);
        SDL_GetWindowSize(window, &points, nullptr);
        if (width < 1 || height < 1 || points < 1) return;
        const Size whole{static_cast<float>(width), static_cast<float>(height)};
        const float zoom = zoomIn(whole, layout);
        const auto halfOfRest = [zoom](float room, float side) { return std::floor((room - std::max(1.0f, std::round(side * zoom))) / 2); };
        const Point beside{halfOfRest(whole.width, layout.width), halfOfRest(whole.height, layout.height)};
        const Size frame{whole.width - 2 * beside.x, whole.height - 2 * beside.y};
        density = whole.width / static_cast<float>(points);
        if (frame == Director::shared()->getFrameSize() && beside == margin) return;
        margin = beside;
        Director::shared()->setFrameSize(frame.width, frame.height);
        dropTouches();                                    // what they held is elsewhere
    }

    void dropTouches() {
        mouseDown = false;
        fingers.clear();
        Director::shared()->touches()->cancelAll();
    }

    // Between the desktop's points and the pixels of the director's frame.
    Point pixelAt(int x, int y) const { return Point{static_cast<float>(x), static_cast<float>(y)} * density - margin; }
    Point pointAt(Point pixel) const { return (pixel + margin) * (1 / density); }

    // The farm goes on beside the picture, but nobody sees what he would press there.
    bool isBeside(Point pixel) const { return margin != Point{} && !Rect({}, Director::shared()->getFrameSize()).contains(pixel); }

    void touch(TouchPhase phase, int id, Point pixel) const {
        if (phase == TouchPhase::Began && isBeside(pixel)) return;
        const Point point = Director::shared()->frameToWindow(pixel);
        Director::shared()->touches()->inject(phase, id, point.x, point.y);
    }

    void finger(const SDL_TouchFingerEvent& event) {
        int id = MOUSE + 1;
        if (const auto known = fingers.find(event.fingerId); known != fingers.end()) id = known->second;
        else while (std::any_of(fingers.begin(), fingers.end(), [id](const auto& other) { return other.second == id; })) ++id;
        fingers[event.fingerId] = id;
        // SDL knows no touch that the system takes back: the app tells of one as of a finger that lifts with less than no pressure.
        const TouchPhase phase = event.type == SDL_FINGERDOWN ? TouchPhase::Began
                                 : event.type != SDL_FINGERUP ? TouchPhase::Moved
                                 : event.pressure < 0         ? TouchPhase::Cancelled
                                                              : TouchPhase::Ended;
        const Size frame = Director::shared()->getFrameSize();
        touch(phase, id, Point{event.x * (frame.width + 2 * margin.x), event.y * (frame.height + 2 * margin.y)} - margin);
        if (event.type == SDL_FINGERUP) fingers.erase(event.fingerId);
    }

    void key(const SDL_KeyboardEvent& event) const {
        const SDL_Keycode code = event.keysym.sym;
        if (code == SDLK_ESCAPE || code == SDLK_AC_BACK) {
            if (!event.repeat) Director::shared()->keys()->back();
            return;
        }
        const bool enter = code == SDLK_RETURN || code == SDLK_KP_ENTER;
        if (Box* box = Director::shared()->getBox()) {
            if (enter && !event.repeat) box->returnPressed();
            return;
        }
        TextInput* receiver = TextInput::current();
        if (!receiver) return;
        if (code == SDLK_BACKSPACE) receiver->deleteBackward();
        else if (enter) receiver->insertText("\n");
        else if (code == SDLK_v && (event.keysym.mod & KMOD_CTRL)) {
            char* text = SDL_GetClipboardText();
            if (text && *text) receiver->insertText(text);
            SDL_free(text);
        }
    }
};

Window::Window() : impl_(new Impl) {}

Window::~Window() {
    impl_->destroy();
    delete impl_;
}

Window* Window::shared() { return opened; }

bool Window::open(int width, int height, bool hidden) {
    if (opened) return true;
    // SDL asks the environment first, so a driver that the caller chose there stays.
    if (hidden) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_DEFAULT);
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");   // the screen of a phone that lies there goes dark, as with any app
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // who comes back from another window taps once
    // A phone: the loop serves who waits for it also while the game is put away, and the back key is the game's.
    SDL_SetHint(SDL_HINT_ANDROID_BLOCK_ON_PAUSE, "0");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    // It may still be upright when the first surface comes: without a word SDL would lock the activity to that.
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
    SDL_SetMainReady();
    const auto failed = [](const char* what) {
        Log::warn(std::string("opening the window: ") + what + ": " + SDL_GetError());
        return false;
    };
    if (!initVideo()) return failed("video");
    if (isUnseen()) {
        const char* screen = std::getenv("DISPLAY");
        if (!screen || !*screen) screen = std::getenv("WAYLAND_DISPLAY");
        SDL_SetError("the screen \"%s\" does not answer", screen ? screen : "");
        failed("video");
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return false;
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    for (const SDL_GLattr channel : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE}) SDL_GL_SetAttribute(channel, 8);
    SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);            // none is needed: what is drawn later lies in front

    auto* window = new Window;
    Impl& impl = *window->impl_;
    impl.hidden = hidden;
    impl.grows = !hidden && std::string_view(SDL_GetCurrentVideoDriver()) != "Android";
    impl.isFree = std::exchange(isSizeFree, false);
    if (!impl.create(width, height, "")) {
        failed("OpenGL ES 2");
        delete window;
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return false;
    }
    SDL_StopTextInput();
    if (hidden) MessageBox::setRecording(true);           // nobody could press its buttons
    opened = window;
    window->restoreGraphics();
    return true;
}

void Window::close() {
    if (!opened) return;
    // The graphics driver stays loaded: some do not bear to be taken down while the process goes on.
    SDL_GL_LoadLibrary(nullptr);
    delete opened.exchange(nullptr);
}

std::pair<int, int> Window::shapeForScreen(int width, int height) {
    constexpr float NARROWEST = 4.0f / 3, WIDEST = 20.0f / 9;    // as phones are
    if (!initVideo()) return {width, height};                // opening the window says why
    const Size room = getRoom().size;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    isSizeFree = true;
    if (room.width < 1) return {width, height};
    const float area = static_cast<float>(width) * static_cast<float>(height);
    const float shape = std::clamp(room.width / room.height, NARROWEST, WIDEST);
    return {static_cast<int>(std::lround(std::sqrt(area * shape))), static_cast<int>(std::lround(std::sqrt(area / shape)))};
}

void Window::keepLit(bool lit) { lit ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

void Window::setTitle(const std::string& title) { SDL_SetWindowTitle(impl_->window, title.c_str()); }

void Window::swap() {
    Swap& swap = impl_->swap;
    swap.began = std::chrono::steady_clock::now();
    SDL_GL_SwapWindow(impl_->window);
    if (impl_->hidden) {
        // No screen ever waits for these frames: they would pile up in the driver.
        glFinish();
        swap.began = std::chrono::steady_clock::now();
    } else if (!isWayland()) {
        // Some drivers wait for the screen only when the next frame is drawn, which begins here: with all of it, for phones draw a part
        // as one more layer. On Wayland SDL itself has waited, and a frame that has begun keeps its size while its window gets another.
        glClear(GL_COLOR_BUFFER_BIT);
    }
    swap.ended = std::chrono::steady_clock::now();
}

const Window::Swap& Window::getSwap() const { return impl_->swap; }
Size Window::getLayoutSize() const { return impl_->layout; }
Point Window::getMargin() const { return impl_->margin; }

Size Window::getLargestFrame() const {
    const Size layout = impl_->layout;
    Size largest = Director::shared()->getFrameSize();
    for (int i = 0; impl_->grows && i < SDL_GetNumVideoDisplays(); ++i) {
        SDL_DisplayMode screen{};
        if (SDL_GetDesktopDisplayMode(i, &screen) != 0) continue;
        const float zoom = zoomIn({static_cast<float>(screen.w), static_cast<float>(screen.h)}, layout) * impl_->density;
        if (layout.width * zoom > largest.width) largest = {layout.width * zoom, layout.height * zoom};
    }
    return largest;
}

void Window::pollEvents() {
    switch (closeWish.exchange(CloseWish::None)) {
    case CloseWish::None: break;
    case CloseWish::Ask: MessageBox::askToLeave(); break;
    case CloseWish::Now: leave(); break;
    }
    if (std::exchange(impl_->appears, false)) SDL_ShowWindow(impl_->window);
    SDL_Event event;
    while (opened == this && SDL_PollEvent(&event)) {
        switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button != SDL_BUTTON_LEFT) break;
            impl_->mouseDown = true;
            impl_->touch(TouchPhase::Began, MOUSE, impl_->pixelAt(event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION:
            if (impl_->mouseDown)
                impl_->touch(TouchPhase::Moved, MOUSE, impl_->pixelAt(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT || !std::exchange(impl_->mouseDown, false)) break;
            impl_->touch(TouchPhase::Ended, MOUSE, impl_->pixelAt(event.button.x, event.button.y));
            break;
        case SDL_MOUSEWHEEL: {
            int x = 0, y = 0;
            SDL_GetMouseState(&x, &y);
            const Point pixel = impl_->pixelAt(x, y);
            const float steps = event.wheel.preciseY;         // a touchpad knows parts of one
            if (steps == 0 || impl_->isBeside(pixel)) break;
            Director::shared()->touches()->pinch(Director::shared()->frameToWindow(pixel), std::pow(WHEEL_STEP, steps));
            break;
        }
        case SDL_FINGERDOWN: case SDL_FINGERMOTION: case SDL_FINGERUP: impl_->finger(event.tfinger); break;
        case SDL_KEYDOWN: impl_->key(event.key); break;
        case SDL_TEXTINPUT:
            if (TextInput* receiver = TextInput::current(); receiver && !Director::shared()->getBox())
                receiver->insertText(event.text.text);
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) enterBackground();
            else if (event.window.event == SDL_WINDOWEVENT_RESTORED) enterForeground();
            break;
        // A phone's own words. They reach the game whichever window is there.
        case SDL_APP_DIDENTERBACKGROUND: enterBackground(); break;
        case SDL_APP_DIDENTERFOREGROUND: enterForeground(); break;
        case SDL_APP_LOWMEMORY:
            if (Application::shared()) Application::shared()->applicationDidReceiveMemoryWarning();
            break;
        case SDL_QUIT: leave(); break;
        default: break;
        }
    }
    if (opened != this) return;
    impl_->fill();
    if (impl_->rests) {
        // The phone's activity waits until SDL has let go of the surface, and takes it away while it is in use if that lasts:
        // SDL does so when it is asked for events twice after the word that the player has left.
        SDL_PumpEvents();
        SDL_PumpEvents();
    } else if (!SDL_IsTextInputActive() && !Director::shared()->getBox()) {
        TextInput::close();                               // the back key closes a phone's keyboard before anybody hears of it
    }
}

void Window::leave() {
    enterBackground();
    Director::shared()->end();
}

void Window::startTextInput(const Rect& field) {
    const Point upperLeft = impl_->pointAt(Director::shared()->windowToFrame({field.minX(), field.maxY()}));
    const Point lowerRight = impl_->pointAt(Director::shared()->windowToFrame({field.maxX(), field.minY()}));
    const auto whole = [](float pixels) { return static_cast<int>(std::lround(pixels)); };
    const SDL_Rect pixels{whole(upperLeft.x), whole(upperLeft.y), whole(lowerRight.x - upperLeft.x), whole(lowerRight.y - upperLeft.y)};
    SDL_SetTextInputRect(&pixels);                        // read as the input starts
    SDL_StartTextInput();
}

void Window::stopTextInput() { SDL_StopTextInput(); }

std::vector<std::uint8_t> Window::readPixels() {
    const Size frame = Director::shared()->getFrameSize();
    const int width = static_cast<int>(frame.width), height = static_cast<int>(frame.height);
    const std::size_t row = static_cast<std::size_t>(width) * 4, rows = static_cast<std::size_t>(height);
    std::vector<std::uint8_t> read(row * rows), result(row * rows);
    const bool rests = !SDL_GL_GetCurrentContext();       // it is seen all the same
    if (rests) impl_->takeContext();
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(
        static_cast<GLint>(impl_->margin.x), static_cast<GLint>(impl_->margin.y), width, height, GL_RGBA, GL_UNSIGNED_BYTE, read.data());
    if (rests) letGo();
    for (std::size_t y = 0; y < rows; ++y) std::memcpy(&result[y * row], &read[(rows - 1 - y) * row], row);
    // What the screen shows is opaque, whatever the frame's alpha came to.
    for (std::size_t i = 3; i < result.size(); i += 4) result[i] = 255;
    return result;
}

void Window::requestClose(bool ask) {
    CloseWish none = CloseWish::None;                     // a question takes nothing back
    if (ask) closeWish.compare_exchange_strong(none, CloseWish::Ask);
    else closeWish = CloseWish::Now;
}

void Window::enterBackground() {
    impl_->left = true;
    restOrGoOn();
}

void Window::enterForeground() {
    if (Director::shared()->isEnding()) return;
    // Nothing may be current since the game rests. A phone's SDL has just taken what its window held: nothing, if that is new, or a
    // context of its own, if ours was lost.
    if (impl_->outdated || !impl_->takeContext()) renewContext();
    impl_->left = false;
    restOrGoOn();
}

// A game that is ending has said good-bye: a phone still tells it that the player is back, right behind the word to end.
void Window::restOrGoOn() {
    const bool rest = impl_->left || impl_->lost;
    if (rest == impl_->rests || (!rest && Director::shared()->isEnding())) return;
    impl_->rests = rest;
    if (rest) impl_->dropTouches();
    if (!Application::shared()) return;
    if (rest) Application::shared()->applicationDidEnterBackground();
    else Application::shared()->applicationWillEnterForeground();
}

bool Window::renewSurface() {
    const char* shown = impl_->window ? SDL_GetWindowTitle(impl_->window) : "";
    const std::string title = shown ? shown : "";
    const Size size = impl_->grows ? impl_->layout : Director::shared()->getFrameSize();
    impl_->mouseDown = false;
    impl_->fingers.clear();
    SDL_GL_LoadLibrary(nullptr);                          // keeps the driver, as close() does
    letGo();
    if (std::exchange(impl_->outdated, false) && impl_->context) SDL_GL_DeleteContext(std::exchange(impl_->context, nullptr));
    if (impl_->window) SDL_DestroyWindow(std::exchange(impl_->window, nullptr));
    SDL_PumpEvents();                                     // a phone's SDL has to tell who left, or it waits below for his return
    if (impl_->lost) SDL_FlushEvent(SDL_QUIT);            // nobody played who could hear it, and now the player is back
    impl_->lost = !impl_->create(static_cast<int>(size.width), static_cast<int>(size.height), title);
    if (impl_->lost) Log::warn(std::string("a new surface: ") + SDL_GetError());
    else if (impl_->isNew) restoreGraphics();
    else GlyphCache::clear();                             // the size may be another one
    restOrGoOn();
    return !impl_->lost;
}

bool Window::renewContext() {
    impl_->outdated = true;
    return renewSurface();
}

bool Window::reachesGraphics() {
    if (!opened) return false;
    if (SDL_GL_GetCurrentContext()) return true;
    shared()->impl_->outdated = true;
    return false;
}

void Window::letGo() {
    if (!opened) return;
    SDL_GL_MakeCurrent(nullptr, nullptr);
    SDL_TLSCleanup();                                     // what SDL keeps for a thread that it did not make itself
}

void Window::restoreGraphics() {
    Director::shared()->renderer()->invalidateState();
    ShaderProgram::reloadAll();
    TextureCache::reloadAll();
}
