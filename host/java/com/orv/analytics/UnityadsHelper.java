package com.orv.analytics;

/** Answers of rewarded videos: 100 none, 101 watched to the end. */
public final class UnityadsHelper {
    private UnityadsHelper() {}

    public static native void unityVideAdCallback(int result);
}
