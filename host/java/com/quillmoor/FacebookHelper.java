package com.quillmoor;

import com.orv.wintrel.host.Answers;

/** The second kit's social network: every request starts and ends without a result. */
public final class FacebookHelper {
    private FacebookHelper() {}

    public static native void processStarted();
    public static native void processEnded();
    public static native void getInstallGameFriendsSuccess(String one, String other);

    private static void inVain() {
        Answers.later(() -> {
            processStarted();
            processEnded();
        });
    }

    public static void inviteFriends() { inVain(); }
    public static void getInstalledFriends() { inVain(); }
    public static void logout() { inVain(); }
    public static void postMsgToFacebookWall(String caption, String message, String title, String picture) { inVain(); }
}
