package com.orv.analytics;

import com.orv.wintrel.host.Host;

/** Named events, logged. */
public final class ApsalarHelper {
    private ApsalarHelper() {}

    public static void startSession(String key, String name) {}
    public static void restartSession() {}
    public static void event(String name) { Host.log("event " + name); }
    public static void event(String name, String json) { Host.log("event " + name); }
    public static void event(String name, String key, String value) { Host.log("event " + name + " " + key + "=" + value); }
    public static void iAPEvent(String one, String two, String three, String four, String five, String six, int count, float price, float total) { Host.log("event purchase"); }
}
