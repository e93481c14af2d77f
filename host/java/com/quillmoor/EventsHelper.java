package com.quillmoor;

import com.orv.wintrel.host.Answers;
import com.orv.wintrel.host.Host;

/** The second kit's events. The game waits for the end of each one before it lets a page close. */
public final class EventsHelper {
    private EventsHelper() {}

    public static native void processStarted();
    public static native void processEnded();

    public static void reportEvent(String name) {
        Host.log("event " + name);
        Answers.later(() -> {
            processStarted();
            processEnded();
        });
    }

    public static void reportEventWithParams(String name, String json) { Host.log("event " + name); }
    public static void loadGooglePlusEvent(String name) { Host.log("event " + name); }
    public static void hideGooglePlus() {}
    public static boolean getIsTakeoversOffersAvailable() { return false; }
}
