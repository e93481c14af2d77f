package com.orv.analytics;

/** Answers of rewarded videos (100 none, 101 watched to the end) and of the offer wall (the total earned). */
public final class SuperSonicAdHelper {
    private SuperSonicAdHelper() {}

    public static native void superSonicAdCallback(int result);
    public static native void superSonicOWCallback(int total);
}
