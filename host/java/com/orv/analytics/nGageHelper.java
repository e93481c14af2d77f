package com.orv.analytics;

import com.orv.wintrel.host.Host;

/** An engagement kit without rewards. */
public final class nGageHelper {
    private nGageHelper() {}

    public static native void nGageRewardNative(int amount);

    public static void startSession(String key) {}
    public static void completeAction(String action) { Host.log("engagement " + action); }
    public static void completeActionValue(String action, String value) { Host.log("engagement " + action + " " + value); }
    public static void shownGageAnalyticsDialog() {}
    public static void getPendingRewards() {}
    public static void removePendingReward() {}
    public static int getnGageSavedReward() { return 0; }
}
