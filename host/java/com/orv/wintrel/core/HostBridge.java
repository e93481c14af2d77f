package com.orv.wintrel.core;

import com.orv.wintrel.host.Answers;
import com.orv.wintrel.host.Host;
import com.orv.wintrel.host.Web;
import com.orv.wintrel.modules.WebViewHelper;

/** The engine's own door to the Java side: the launch, the back key, plain downloads. */
public final class HostBridge {
    private HostBridge() {}

    public static native void setAssetRoot(String folder);
    /** Keeps the game's log in a file; the terminal gets what failed, or all. */
    public static native void keepLog(String file, boolean showAll);
    /** Width and height of a window that is as large, but has the shape of the screen. */
    public static native int[] shapeForScreen(int width, int height);
    /** The surface is there, or another one: the first call starts the game. Its thread is the game's from then on. False when it cannot. */
    public static native boolean start(int width, int height);
    /** The main loop. True when the game has ended; false when it goes on with another surface, on the thread of that one. */
    public static native boolean run();
    /** Works from any thread and while the game is paused. */
    public static native void closeWindow(boolean ask);
    public static native void onHttpDone(int id, int status, byte[] body);

    /** True when something of the Java side took the key. */
    public static boolean onBackKey() { return WebViewHelper.close(); }

    /** Status 0 in the answer: the address could not be reached or may not be used. */
    public static void httpGet(String url, int id) {
        Answers.beside(() -> {
            Web.Reply reply = Web.isSecure(url) ? Web.get(url, 30) : Web.Reply.failed(Web.BAD_URL);
            if (reply.failure() != 0) Host.warn("no answer from " + Web.site(url) + " (code " + reply.failure() + ")");
            onHttpDone(id, reply.failure() == 0 ? reply.status() : 0, reply.failure() == 0 ? reply.body() : new byte[0]);
        });
    }
}
