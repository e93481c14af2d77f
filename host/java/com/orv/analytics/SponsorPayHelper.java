package com.orv.analytics;

import com.orv.wintrel.host.Answers;
import com.orv.wintrel.host.Host;

/** Offer wall, interstitials and rewarded videos. -Dfarm.video=watched has a video and plays it to its end; the rest is asked in vain. */
public final class SponsorPayHelper {
    private static final String VIDEO = "rewarded_video_request";
    private static final int NONE = 100, WATCHED = 101;

    private SponsorPayHelper() {}

    public static native void onSponsorPayActivityResponse(String activity, int code);
    /** Only 1 means that there is something to show. */
    public static native void onSponsorPayActivityAvailability(String activity, int available);
    public static native void awardFreeCurrency(int amount);

    private static boolean has(String activity) { return activity.equals(VIDEO) && Host.testSwitch("video").equals("watched"); }

    public static void requestSponsorPayForActivity(String activity) { Answers.later(() -> onSponsorPayActivityResponse(activity, has(activity) ? WATCHED : NONE)); }
    public static void checkSponsorPayForActivity(String activity) { Answers.later(() -> onSponsorPayActivityAvailability(activity, has(activity) ? 1 : 0)); }
    public static void getSponsorPayVideo() {}
    public static boolean isSponsorPayVideoAvailable() { return has(VIDEO); }
}
