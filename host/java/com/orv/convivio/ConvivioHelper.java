package com.orv.convivio;

import com.orv.wintrel.host.Answers;
import com.orv.wintrel.host.Disk;
import com.orv.wintrel.host.Host;
import com.orv.wintrel.host.Json;
import java.io.IOException;
import java.util.Map;

/**
 * Social login. A desktop knows one guest; connecting to a network starts, fails and ends, unless -Dfarm.friends=connected. There
 * the player stays logged in until the game logs him out.
 */
public final class ConvivioHelper {
    private static final String[] FIELDS = {"id", "username", "email", "fbId", "fbName", "inviteCode", "joiningDate", "gender", "amazonId", "amazonName", "loginType", "userType"};
    private static final String LOGIN = "network";             // a file with the player's number there
    private static boolean existing;

    private ConvivioHelper() {}

    public static native void loginSucceed(String user);
    public static native void loginFailed(String reason);
    public static native void getInstallGameFriendsSuccess(String one, String other);
    public static native void facebookConnectionFailed(String reason);
    public static native void processStarted();
    public static native void processEnded();
    public static native void socialInviteSuccess(String text);
    public static native void socialPostSuccess();

    /** Reports the stored user, or the guest whom the first saved game belongs to; at the launch. */
    public static synchronized void logIn() {
        Map<String, Object> user = Json.object(Disk.read(Host.device("user.json")));
        existing = !Json.text(user.get("id")).isEmpty();
        if (!existing) {
            Object player = Json.at(Json.object(Disk.read(Host.assets.resolve("SampleGameState.json"))), "data", "user");
            String id = Json.text(Json.at(player, "cid"));
            for (String field : FIELDS) user.put(field, "");
            user.put("id", id.isEmpty() ? "1001" : id);
            user.put("username", "Plum Hollow");
            user.put("loginType", "0");
            user.put("userType", "0");
            saveUser(Json.write(user));
        }
        loginSucceed(Json.write(user));
    }

    public static synchronized String userKey() { return Json.text(Json.object(Disk.read(Host.device("user.json"))).get("id")); }

    private static void refuse() {
        Answers.later(() -> {
            processStarted();
            facebookConnectionFailed("");
            processEnded();
        });
    }

    public static void processLogin() { refuse(); }
    public static void loginFacebook() { refuse(); }
    private static boolean connected() { return Host.testSwitch("friends").equals("connected"); }

    public static void getInstalledGameFriendsList() {
        if (!connected()) {
            refuse();
            return;
        }
        Answers.later(() -> {
            boolean asks = !getIsFacebookLoggedIn();               // then the network's own page covers the game
            if (asks) processStarted();
            keep(LOGIN, "900");
            getInstallGameFriendsSuccess("{\"data\":[{\"id\":\"901\"}]}", "{\"id\":\"900\",\"name\":\"Farmer\"}");
            if (asks) processEnded();
        });
    }
    public static void showFriendsList() { refuse(); }
    public static void inviteViaFbFeed() { refuse(); }
    public static void logoutFacebook() {
        Answers.later(() -> keep(LOGIN, ""));
        refuse();
    }
    public static void logout() { refuse(); }
    public static void postMsgToFacebookWall(String caption, String title, String message, String picture) {
        if (connected()) Answers.later(ConvivioHelper::socialPostSuccess);
        else refuse();
    }

    public static synchronized void saveUser(String user) { keep("user.json", user); }

    private static void keep(String name, String text) {
        try {
            Disk.write(Host.device(name), text);
        } catch (IOException problem) {
            Host.log("keeping " + name, problem);
        }
    }

    public static boolean getIsExistingUser() { return existing; }
    public static boolean getIsUserLoginScreen() { return false; }
    public static boolean getIsFacebookLoggedIn() { return connected() && !Disk.read(Host.device(LOGIN)).isEmpty(); }
}
