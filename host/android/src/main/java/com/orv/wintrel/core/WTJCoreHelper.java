package com.orv.wintrel.core;

import java.io.File;

/** Files, by their whole path, and the question whether to leave. */
public final class WTJCoreHelper {
    private WTJCoreHelper() {}

    public static native void setNativeExternalWriteablePath(String folder);
    /** Returns when the farm is on the disk, or after 5 seconds. */
    public static native void saveGame();

    public static boolean doFileExist(String path) { return new File(path).exists(); }
    public static boolean createDirectoryStructure(String path) { return new File(path).mkdirs() || new File(path).isDirectory(); }
    public static boolean deleteFileAtPath(String path) { return new File(path).delete(); }
    public static boolean moveFile(String source, String target) { return new File(source).renameTo(new File(target)); }
    public static void showExitDialog() { HostBridge.closeWindow(true); }
}
