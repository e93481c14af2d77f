package com.orv.analytics;

/** Answers of rewarded videos: 100 none, 101 watched to the end. */
public final class AdmobHelper {
    private AdmobHelper() {}

    public static native void adRewardedVideoCallback(int result);
}
