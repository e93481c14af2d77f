package com.orv.wintrel.host;

import com.orv.wintrel.modules.LocalNotificationHelper;

/** Plays the game from a script; the native half lives in the host's driver library. */
final class ScriptDriver {
    private static final long PATIENCE = 10_000;

    private ScriptDriver() {}

    /** Answers the exit code. */
    static native int run(String file, long clock, int width, int height);

    /** Called before each frame: hands over the game's time and waits for all answers on their way. */
    static void settle(long millis) {
        Host.pinClock(millis);
        LocalNotificationHelper.ringPassed();
        if (!Answers.await(PATIENCE)) Host.warn("answers are still on their way after " + PATIENCE / 1000 + " s; the frame goes on");
    }
}
