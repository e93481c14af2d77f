package com.orv.convivio;

import com.orv.wintrel.host.Answers;
import com.orv.wintrel.host.Disk;
import com.orv.wintrel.host.Host;
import com.orv.wintrel.host.Json;
import java.io.IOException;
import java.util.Map;

/** Social login. A desktop knows one guest; connecting to a network starts, fails and ends, unless -Dfarm.friends=connected. */
public final class ConvivioHelper {
    private static final String[] FIELDS = {"id", "username", "email", "fbId", "fbName", "inviteCode", "joiningDate", "gender", "amazonId", "amazonName", "loginType", "userType"};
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
            user.put("username", "Farmer");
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
            processStarted();
            getInstallGameFriendsSuccess("{\"data\":[{\"id\":\"901\"}]}", "{\"id\":\"900\",\"name\":\"Farmer\"}");
            processEnded();
        });
    }
    public static void showFriendsList() { refuse(); }
    public static void inviteViaFbFeed() { refuse(); }
    public static void logoutFacebook() { refuse(); }
    public static void logout() { refuse(); }
    public static void postMsgToFacebookWall(String one, String two, String three, String four) {
        if (connected()) Answers.later(ConvivioHelper::socialPostSuccess);
        else refuse();
    }

    public static synchronized void saveUser(String user) {
        try {
            Disk.write(Host.device("user.json"), user);
        } catch (IOException problem) {
            Host.log("keeping the user", problem);
        }
    }

    public static boolean getIsExistingUser() { return existing; }
    public static boolean getIsUserLoginScreen() { return false; }
    public static boolean getIsFacebookLoggedIn() { return false; }
}
