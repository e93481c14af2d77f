package com.orv.analytics;

/** A marketing kit that a desktop does without. */
public final class GrowMobileHelper {
    private GrowMobileHelper() {}

    public static void startSession(String key, String secret) {}
}
