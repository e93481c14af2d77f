package com.orv.wintrel.phone;

import android.app.AlertDialog;
import android.content.Context;
import android.graphics.BitmapFactory;
import android.os.Build;
import android.os.Bundle;
import android.os.Process;
import android.view.DisplayCutout;
import android.view.MotionEvent;
import android.view.Surface;
import android.view.SurfaceHolder;
import android.view.View;
import android.view.ViewGroup.LayoutParams;
import android.view.WindowInsets;
import android.view.WindowInsetsController;
import android.widget.ImageView;
import com.orv.convivio.ConvivioHelper;
import com.orv.wintrel.core.HostBridge;
import com.orv.wintrel.core.WTJCoreHelper;
import java.io.File;
import java.io.IOException;
import java.io.InputStream;
import java.util.Locale;
import org.libsdl.app.SDLActivity;
import org.libsdl.app.SDLSurface;

/** SDL's activity shows the game, and tells it what the player and the system do. The game has threads of its own. */
public final class GameActivity extends SDLActivity {
    private static final int STACK = 8 << 20;                  // a thread of Java has 1 MB, a program 8
    private Assets assets;
    private volatile int newest;                               // of the surfaces so far
    private ImageView curtain;                                 // null while the game is seen

    @Override protected String[] getLibraries() { return new String[] {"SDL2", "farm"}; }
    @Override protected SDLSurface createSDLSurface(Context context) { return new GameSurface(context); }

    @Override protected void onCreate(Bundle state) {
        super.onCreate(state);
        if (mBrokenLibraries) return;                          // SDL shows why
        assets = new Assets(this);
        Locale locale = Locale.getDefault();
        nativeSetenv("LANG", locale.getLanguage() + "_" + locale.getCountry());
        nativeSetenv("XDG_CACHE_HOME", getCacheDir().getPath());
        nativeSetenv("FONTCONFIG_FILE", new File(assets.folder, "fonts.conf").getPath());
        for (String name : new String[] {"document", "cache", "temp"}) new File(getFilesDir(), name).mkdir();
        HostBridge.setAssetRoot(assets.folder.getPath());
        WTJCoreHelper.setNativeExternalWriteablePath(getFilesDir() + "/");
        ConvivioHelper.logIn();
        takeWholeScreen();
        lowerCurtain();
    }

    /** But for the camera. SDL has just asked for the system's bars; beside them a finger from the edge means "back". */
    private void takeWholeScreen() {
        new Thread(() -> setWindowStyle(true)).start();        // waits for half a second
        if (Build.VERSION.SDK_INT >= 30) {
            WindowInsetsController bars = getWindow().getInsetsController();
            bars.setSystemBarsBehavior(WindowInsetsController.BEHAVIOR_SHOW_TRANSIENT_BARS_BY_SWIPE);
            bars.hide(WindowInsets.Type.systemBars());
        }
        mLayout.setOnApplyWindowInsetsListener((layout, insets) -> {
            DisplayCutout camera = insets.getDisplayCutout();
            if (camera == null) layout.setPadding(0, 0, 0, 0);
            else layout.setPadding(camera.getSafeInsetLeft(), camera.getSafeInsetTop(),
                camera.getSafeInsetRight(), camera.getSafeInsetBottom());
            return insets;
        });
    }

    /** A surface is black until the game draws on it, at the first start for seconds. The game's own first picture lies over it. */
    private void lowerCurtain() {
        if (curtain != null) return;
        ImageView view = new ImageView(this);
        view.setScaleType(ImageView.ScaleType.CENTER_CROP);
        try (InputStream picture = getAssets().open("game/loading_bg.png")) {
            view.setImageBitmap(BitmapFactory.decodeStream(picture));
        } catch (IOException none) {
            return;                                            // black, then
        }
        mLayout.addView(view, LayoutParams.MATCH_PARENT, LayoutParams.MATCH_PARENT);
        curtain = view;
    }

    /** Slowly, for the game draws only now. Fingers reach it through the curtain. */
    private void raiseCurtain(int surface) {
        runOnUiThread(() -> {
            if (surface != newest || !mSurface.mIsSurfaceReady || curtain == null) return;
            ImageView view = curtain;
            curtain = null;
            view.animate().alpha(0).withEndAction(() -> mLayout.removeView(view));
        });
    }

    /** Plays on a surface until it is gone or there is another one; the first call opens the game. */
    private void play(int surface, int width, int height) {
        String problem = say("The game finds nothing to draw on.", "Le jeu ne trouve pas où s\u2019afficher.");
        try {
            assets.unpack();
            // The newest may have come first, and lost the game to an older one: then it begins again.
            while (surface == newest && HostBridge.start(width, height)) {
                raiseCurtain(surface);
                if (HostBridge.run()) leave();
            }
        } catch (IOException full) {
            problem = say("The game cannot be unpacked: ", "Impossible de décompresser le jeu\u00a0: ") + full.getMessage();
        }
        giveUp(surface, problem);
    }

    /** What goes wrong before there are texts of the game is told in the phone's language. */
    private static String say(String english, String french) {
        return Locale.getDefault().getLanguage().equals("fr") ? french : english;
    }

    /** Unless the app was just put away, or has another surface: it is tried again there. The activity's thread knows. */
    private void giveUp(int surface, String problem) {
        runOnUiThread(() -> {
            if (surface != newest || !mSurface.mIsSurfaceReady) return;
            new AlertDialog.Builder(this).setMessage(problem).setPositiveButton("OK", null).setOnDismissListener(dialog -> leave()).show();
        });
    }

    private void leave() {
        finishAndRemoveTask();
        end();
    }

    /** The next game wants a process of its own. */
    private static void end() { Process.killProcess(Process.myPid()); }

    /** SDL would wait here for a thread that never ends. */
    @Override protected void onDestroy() {
        if (!mBrokenLibraries) {
            WTJCoreHelper.saveGame();
            end();
        }
        super.onDestroy();
    }

    private final class GameSurface extends SDLSurface {
        GameSurface(Context context) { super(context); }

        /** SDL would have itself told 50 times a second how the phone is held. The game does not ask. */
        @Override public void enableSensor(int kind, boolean enabled) {}

        @Override public void surfaceChanged(SurfaceHolder holder, int format, int width, int height) {
            super.surfaceChanged(holder, format, width, height);
            if (!mIsSurfaceReady) return;                      // the phone is still upright: the game would stay squashed
            // The game shows 60 pictures a second: a screen of 120 or 144 Hz shows them unevenly, and one of 90 Hz takes 90 of
            // them from the battery. Nobody tells SDL what the phone makes of this wish, so the game finds out by itself.
            if (Build.VERSION.SDK_INT >= 30) holder.getSurface().setFrameRate(60, Surface.FRAME_RATE_COMPATIBILITY_DEFAULT);
            int surface = ++newest;
            new Thread(null, () -> play(surface, width, height), "game", STACK).start();
        }

        @Override public void surfaceDestroyed(SurfaceHolder holder) {
            super.surfaceDestroyed(holder);
            lowerCurtain();                                    // for the next one
        }

        /** SDL takes a touch that the system takes back for a lifted finger. By the pressure of -1 the game knows better. */
        @Override public boolean onTouch(View view, MotionEvent event) {
            if (event.getActionMasked() != MotionEvent.ACTION_CANCEL) return super.onTouch(view, event);
            int device = event.getDeviceId() < 0 ? event.getDeviceId() - 1 : event.getDeviceId();      // as SDL names it
            for (int i = 0; i < event.getPointerCount(); i++)
                onNativeTouch(device, event.getPointerId(i), MotionEvent.ACTION_UP, event.getX(i) / mWidth, event.getY(i) / mHeight, -1);
            return true;
        }
    }
}
