package com.orv.analytics;

/** Banner advertising, which a desktop does without. */
public final class AmazonAdsHelper {
    private AmazonAdsHelper() {}

    public static native void onProcessStarted();

    public static void loadAmazonAds() {}
    public static void removeAmazonAds() {}
    public static void loadAdViewForCountry(String country, int number) {}
}
