package com.orv.wintrel.modules;

import com.orv.wintrel.host.Answers;
import com.orv.wintrel.host.Application;
import com.orv.wintrel.host.Host;
import com.orv.wintrel.host.Outside;
import java.util.concurrent.atomic.AtomicBoolean;

/** Web pages. A desktop shows them in the browser; the game's page stays until the back key or its own cross closes it. */
public final class WebViewHelper {
    private static final AtomicBoolean open = new AtomicBoolean();

    private WebViewHelper() {}

    public static native void onBackbuttonClicked();
    public static native void pageFinishedLoaded();

    public static void openUrl(String url) { Outside.browse(url); }
    public static void openMarketAppUrl() { Outside.browse(Application.setting("store_url")); }

    /** The rectangle is in frame pixels. */
    public static void initWebView(float x, float y, float width, float height, boolean unused, String url) {
        open.set(true);
        if (!url.isEmpty()) Outside.browse(url);
        Answers.later(WebViewHelper::pageFinishedLoaded);
    }

    public static void hideWebView(boolean hide) { Host.log("web view " + (hide ? "hidden" : "shown")); }
    public static void removeWebView() { close(); }

    /** Tells the game once that its page is gone; false when none was open. */
    public static boolean close() {
        if (!open.getAndSet(false)) return false;
        Answers.later(WebViewHelper::onBackbuttonClicked);
        return true;
    }

    public static float getScreenWidth() { return Host.width; }
    public static float getScreenHeight() { return Host.height; }
}
