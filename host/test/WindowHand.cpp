// The player's hand for the test of windows: does one thing to the game's window on the screen that DISPLAY names.
//   window_hand key NAME | click X Y | cross
// Both reach the window alone, without a window manager or the focus.
#include <X11/Xlib.h>
#include <X11/keysym.h>

#include <cstdio>
#include <cstdlib>
#include <string_view>

namespace {

// On a screen of its own the game's window is the only one that can be closed.
Window findGame(Display* screen) {
    Window root = 0, parent = 0, *children = nullptr, result = 0;
    unsigned count = 0;
    if (!XQueryTree(screen, DefaultRootWindow(screen), &root, &parent, &children, &count)) return 0;
    for (unsigned i = 0; i < count && !result; ++i) {
        Atom* protocols = nullptr;
        int known = 0;
        if (XGetWMProtocols(screen, children[i], &protocols, &known)) result = children[i];
        if (protocols) XFree(protocols);
    }
    if (children) XFree(children);
    return result;
}

void sendKey(Display* screen, Window game, int type, KeyCode key) {
    XEvent event{};
    event.xkey.type = type;
    event.xkey.window = game;
    event.xkey.root = DefaultRootWindow(screen);
    event.xkey.time = CurrentTime;
    event.xkey.same_screen = True;
    event.xkey.keycode = key;
    XSendEvent(screen, game, True, NoEventMask, &event);
}

// As from another window: the click is what gives the game the focus.
void sendClick(Display* screen, Window game, int x, int y) {
    XEvent event{};
    event.xfocus.type = FocusIn;
    event.xfocus.window = game;
    event.xfocus.detail = NotifyNonlinear;
    XSendEvent(screen, game, True, NoEventMask, &event);
    for (const int type : {MotionNotify, ButtonPress, ButtonRelease}) {
        event = {};
        event.xbutton.type = type;
        event.xbutton.window = game;
        event.xbutton.root = DefaultRootWindow(screen);
        event.xbutton.x = x;
        event.xbutton.y = y;
        event.xbutton.same_screen = True;
        if (type != MotionNotify) event.xbutton.button = Button1;
        XSendEvent(screen, game, True, NoEventMask, &event);
    }
}

}

int main(int count, char** words) {
    const std::string_view what = count > 1 ? words[1] : "";
    Display* screen = XOpenDisplay(nullptr);
    const Window game = screen ? findGame(screen) : 0;
    if (!game) {
        std::fputs("there is no window of the game\n", stderr);
        return 1;
    }
    if (what == "key" && count == 3) {
        const KeyCode key = XKeysymToKeycode(screen, XStringToKeysym(words[2]));
        for (const int type : {KeyPress, KeyRelease}) sendKey(screen, game, type, key);
    } else if (what == "click" && count == 4) {
        sendClick(screen, game, std::atoi(words[2]), std::atoi(words[3]));
    } else if (what == "cross") {
        XEvent event{};
        event.xclient.type = ClientMessage;
        event.xclient.window = game;
        event.xclient.message_type = XInternAtom(screen, "WM_PROTOCOLS", False);
        event.xclient.format = 32;
        event.xclient.data.l[0] = static_cast<long>(XInternAtom(screen, "WM_DELETE_WINDOW", False));
        XSendEvent(screen, game, False, NoEventMask, &event);
    } else {
        std::fputs("window_hand key NAME | click X Y | cross\n", stderr);
        return 2;
    }
    XCloseDisplay(screen);
    return 0;
}
