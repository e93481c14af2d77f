package com.orv.analytics;

/** Films for a reward. */
public final class SuperSonicAdHelper {
    public static final int NO_FILM = 100;

    private SuperSonicAdHelper() {}

    public static native void superSonicAdCallback(int result);
}
