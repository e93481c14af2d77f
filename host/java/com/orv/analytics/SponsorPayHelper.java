package com.orv.analytics;

import com.orv.wintrel.host.Answers;

/** Offer wall and rewarded videos: always asked in vain. */
public final class SponsorPayHelper {
    private static final int NONE = 100;

    private SponsorPayHelper() {}

    public static native void onSponsorPayActivityResponse(String activity, int code);
    /** Only 1 means that there is something to show. */
    public static native void onSponsorPayActivityAvailability(String activity, int available);
    public static native void awardFreeCurrency(int amount);

    public static void requestSponsorPayForActivity(String activity) { Answers.later(() -> onSponsorPayActivityResponse(activity, NONE)); }
    public static void checkSponsorPayForActivity(String activity) { Answers.later(() -> onSponsorPayActivityAvailability(activity, 0)); }
    public static void getSponsorPayVideo() {}
    public static boolean isSponsorPayVideoAvailable() { return false; }
}
