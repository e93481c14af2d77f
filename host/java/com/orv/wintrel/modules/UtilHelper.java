package com.orv.wintrel.modules;

import com.orv.analytics.AdmobHelper;
import com.orv.analytics.SuperSonicAdHelper;
import com.orv.analytics.UnityadsHelper;
import com.orv.wintrel.core.HostBridge;
import com.orv.wintrel.host.Answers;
import com.orv.wintrel.host.Application;
import com.orv.wintrel.host.Digest;
import com.orv.wintrel.host.Disk;
import com.orv.wintrel.host.Events;
import com.orv.wintrel.host.Host;
import com.orv.wintrel.host.Outside;
import java.io.IOException;
import java.net.NetworkInterface;
import java.net.SocketException;
import java.nio.ByteBuffer;
import java.nio.charset.CharacterCodingException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.time.DateTimeException;
import java.time.Instant;
import java.time.ZoneId;
import java.time.format.DateTimeFormatter;
import java.util.Base64;
import java.util.Locale;
import java.util.UUID;

/** Facts about device and app, sharing, advertising shows, encodings. */
public final class UtilHelper {
    private static final int VIDEO_NONE = 100, VIDEO_WATCHED = 101, GOOGLE_PLAY = 2;

    private UtilHelper() {}

    public static native void emailSendOperationCallBack(int sent, int flag);
    public static native void nativeFbUserName(int[] unused, int length, int unused1, int unused2, String id, int tag, String path);

    public static synchronized String getUDID() {
        Path file = Host.device("id");
        String id = Disk.read(file);
        if (!id.isEmpty()) return id;
        id = UUID.randomUUID().toString();
        try {
            Disk.write(file, id);
        } catch (IOException problem) {
            Host.log("keeping the device id", problem);
        }
        return id;
    }

    public static String getAndroidID() { return getUDID(); }
    public static String getMacAddress() { return ""; }
    public static String getOSVersion() { return System.getProperty("os.name") + " " + System.getProperty("os.version"); }
    public static String getDeviceName() { return "Desktop " + System.getProperty("os.arch"); }
    public static String getNetworkName() { return getIsInetnetAvailable() ? "network" : "offline"; }
    public static String getAppVersionName() { return Host.build("appVersion", "0"); }
    public static String getBuildNumber() { return Host.build("buildNumber", "0"); }
    public static String getAppStoreHttpLink() { return Application.setting("store_url"); }
    public static float getAppVersion() { return Float.parseFloat(Host.build("appVersion", "0")); }

    /** Comes with each start of the game, of which a process that is kept for days has several. */
    public static String getGameConfigurations() {
        Events.configure();
        return Application.text();
    }

    public static int getTextureAlphaPixelSize() { return 8; }
    public static int getDevicePlatform() { return GOOGLE_PLAY; }

    /** -Dfarm.inches=10 plays a tablet. */
    public static float getScreenSizeInches() {
        String inches = Host.testSwitch("inches");
        return inches.isEmpty() ? 5.5f : Float.parseFloat(inches);
    }

    /** The game reads it, so its digits are not those of the player's language. */
    public static String getFormatedDate(String seconds) {
        try {
            return DateTimeFormatter.ofPattern("d MMM yyyy HH:mm:ss", Locale.ENGLISH).withZone(ZoneId.systemDefault())
                .format(Instant.ofEpochSecond(Long.parseLong(seconds.trim())));
        } catch (NumberFormatException | DateTimeException problem) {
            return seconds;
        }
    }

    public static boolean getIsInetnetAvailable() {
        if (Application.setting("json_link").startsWith("http://127.")) return true;   // our own server always answers
        try {
            return NetworkInterface.networkInterfaces().anyMatch(network -> {
                try {
                    return network.isUp() && !network.isLoopback();
                } catch (SocketException gone) {
                    return false;
                }
            });
        } catch (SocketException problem) {
            return false;
        }
    }

    public static boolean getIsVideoLoaded() { return video() == VIDEO_WATCHED; }
    public static boolean getIsApplicationInstalled(String application) { return false; }

    public static void openAppGooglePlay() { Outside.browse(Application.setting("store_url")); }
    public static void openFanPage(String page) { Host.log("fan page"); }
    public static void smsShare(String text) { Host.log("a text message to share, " + text.length() + " characters"); }
    public static void emailShare(String subject, String body) { Outside.mail(subject, body); }

    public static void saveUserLanguage(String code) {
        try {
            Disk.writeAtOnce(Host.device("language"), code);
        } catch (IOException problem) {
            Host.log("keeping the language", problem);
        }
    }

    public static void GAlogScreenName(String name) { Host.log("screen " + name); }
    public static void tapjoyPPEActionComplete(String action) { Host.log("offer action " + action); }
    public static void quitGame() { HostBridge.closeWindow(false); }

    public static void showAdmob() { Host.log("no interstitial"); }
    public static void showUnity() { Host.log("no interstitial"); }

    /** -Dfarm.video=watched plays a video to its end. */
    private static int video() { return Host.testSwitch("video").equals("watched") ? VIDEO_WATCHED : VIDEO_NONE; }

    public static void showUnityVideo() { Answers.later(() -> UnityadsHelper.unityVideAdCallback(video())); }
    public static void showSuperSonicRewardVideo() { Answers.later(() -> SuperSonicAdHelper.superSonicAdCallback(video())); }
    public static void showADMobRewardedVideo() { Answers.later(() -> AdmobHelper.adRewardedVideoCallback(video())); }

    /** -Dfarm.wall=40: the player has earned 40 gems there so far. */
    public static void showSuperSonicOfferWall(String placement) {
        String total = Host.testSwitch("wall");
        if (total.matches("\\d{1,9}")) Answers.later(() -> SuperSonicAdHelper.superSonicOWCallback(Integer.parseInt(total)));
        else Host.log("no offer wall");
    }

    public static String calculateSHA256(String text) { return Digest.of(text); }
    public static String getBase64Encoding(String text) { return Base64.getEncoder().encodeToString(text.getBytes(StandardCharsets.UTF_8)); }

    /** "" for any other text: files are decoded until nothing comes back. */
    public static String getBase64Decoding(String text) {
        if (text.isEmpty() || text.length() % 4 != 0) return "";
        try {
            return StandardCharsets.UTF_8.newDecoder().decode(ByteBuffer.wrap(Base64.getDecoder().decode(text))).toString();
        } catch (IllegalArgumentException | CharacterCodingException other) {
            return "";
        }
    }

    public static String getEncryptedString(String text) { return text; }
    public static String getDecryptedString(String text) { return text; }

    /** Answers when somebody has put the friend's picture into the data folder, or when the game brings one along. */
    public static void getPictureForFacebookId(int tag, String id) {
        if (!id.matches("[A-Za-z0-9_-]+")) return;
        Path picture = Host.device("pictures").resolve(id + ".png");
        Path found = Files.isRegularFile(picture) ? picture : Host.assets.resolve("friend_" + id + ".png");
        if (Files.isRegularFile(found)) Answers.later(() -> nativeFbUserName(new int[0], 0, 0, 0, id, tag, found.toString()));
    }
}
