package com.orv.wintrel.modules;

import com.orv.wintrel.host.Host;

/** The platform's achievements service, which a desktop lacks. */
public final class AmazonHelper {
    private AmazonHelper() {}

    public static void incrementAchievement(String id, String percent) { Host.log("achievement " + id + " " + percent + " %"); }
    public static void postToAmazon(String one, String other) { Host.log("achievements: post"); }
    public static void loadFromAmazon(String text) { Host.log("achievements: load"); }
    public static void showAchivement() { Host.log("achievements: show"); }
}
