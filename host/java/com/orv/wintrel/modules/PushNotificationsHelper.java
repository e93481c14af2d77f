package com.orv.wintrel.modules;

/** Push messages, which a desktop does not get. */
public final class PushNotificationsHelper {
    private PushNotificationsHelper() {}

    public static native void onRegistrationSuccessful(String token);
    public static native void onRegistrationFailed(int code);
    public static native void onNotificationReceived(String json);

    public static String getGCMToken() { return ""; }
}
