package com.orv.analytics;

import com.orv.wintrel.host.Host;

/** Named events, logged. */
public final class FlurryHelper {
    private FlurryHelper() {}

    public static void startSession(String key) {}
    public static void setUserId(String userKey) {}
    public static void logEvent(String name, String json) { Host.log("event " + name); }
    public static void Bridge(String method, String action, String amount, String order) { Host.log("event " + action); }
}
