package com.orv.analytics;

/** Interstitials, which a desktop does without. */
public final class ChartboostHelper {
    private ChartboostHelper() {}

    public static void showChartBoostInterstitial() {}
}
