package com.orv.wintrel.modules;

import android.util.DisplayMetrics;
import com.orv.analytics.SuperSonicAdHelper;
import com.orv.wintrel.core.HostBridge;
import com.orv.wintrel.phone.BuildConfig;
import java.io.IOException;
import java.text.SimpleDateFormat;
import java.util.Date;
import java.util.Locale;
import java.util.Scanner;
import java.util.concurrent.TimeUnit;
import org.libsdl.app.SDLActivity;

/** Facts about app and device. */
public final class UtilHelper {
    private UtilHelper() {}

    public static float getAppVersion() { return Float.parseFloat(BuildConfig.VERSION_NAME); }

    public static String getGameConfigurations() throws IOException {
        try (Scanner settings = new Scanner(SDLActivity.getContext().getAssets().open("application.json"), "UTF-8")) {
            return settings.useDelimiter("\\A").next();
        }
    }

    /**
     * Above 6 the game takes it for a tablet and draws its windows smaller. Long phones measure more, and are no higher than
     * others: what counts is the diagonal of a screen of 16:9 with this height.
     */
    public static float getScreenSizeInches() {
        DisplayMetrics screen = SDLActivity.getContext().getResources().getDisplayMetrics();
        float height = Math.min(screen.widthPixels / screen.xdpi, screen.heightPixels / screen.ydpi);
        return height * (float) Math.hypot(16, 9) / 9;
    }

    /** By it no maker calls the player at night. The game reads it, so its digits are not those of the phone's language. */
    public static String getFormatedDate(String seconds) {
        long millis = TimeUnit.SECONDS.toMillis(Long.parseLong(seconds));
        return new SimpleDateFormat("d MMM yyyy HH:mm:ss", Locale.ENGLISH).format(new Date(millis));
    }

    /** There is none yet, and who wants to watch one hears so. */
    public static void showSuperSonicRewardVideo() {
        new Thread(() -> SuperSonicAdHelper.superSonicAdCallback(SuperSonicAdHelper.NO_FILM)).start();
    }

    public static void quitGame() { HostBridge.closeWindow(false); }
}
