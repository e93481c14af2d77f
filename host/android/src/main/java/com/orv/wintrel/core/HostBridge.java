package com.orv.wintrel.core;

/** The game's library: its start, its loop and its end. */
public final class HostBridge {
    private HostBridge() {}

    public static native void setAssetRoot(String folder);
    /** A new surface, or another size of it: the game begins or goes on there. False when nothing can be drawn. */
    public static native boolean start(int width, int height);
    /** True when the game has ended and is saved; false when a later surface has it, on the thread of that one. */
    public static native boolean run();
    public static native void closeWindow(boolean ask);
}
