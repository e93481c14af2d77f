package com.orv.wintrel.network;

/** News, and the farms of players who enter a code. There are none yet, and who asks hears so. */
public final class JsonDownloader {
    private JsonDownloader() {}

    public static native void jsonFileDownloadComplete(String text);

    public static void downloadJsonFromServer(String code) { new Thread(() -> jsonFileDownloadComplete("")).start(); }
}
