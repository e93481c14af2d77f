package com.orv.wintrel.network;

/** Requests to the servers. There are none yet: without an answer the player would wait for two minutes. */
public final class WTJNetworkHelper {
    private static final int NO_NETWORK = 3;

    private WTJNetworkHelper() {}

    public static native void onNativeFetchFailure(int code, int id);
    public static native void onNativeDownloadFailure(int code, int id);

    public static void fetch(String url, String parameters, String headers, int id, int unused, int connectSeconds, int seconds,
            boolean raw) {
        new Thread(() -> onNativeFetchFailure(NO_NETWORK, id)).start();
    }

    public static void download(String url, String folder, String file, int id, String parameters, String headers, int unused,
            int connectSeconds, int seconds) {
        new Thread(() -> onNativeDownloadFailure(NO_NETWORK, id)).start();
    }
}
