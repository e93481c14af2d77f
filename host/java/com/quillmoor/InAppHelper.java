package com.quillmoor;

import com.orv.wintrel.host.Answers;
import com.orv.wintrel.host.Shop;

/** The store while the second kit is on; see the other InAppHelper. */
public final class InAppHelper {
    private static final int FAILED = 2;

    private InAppHelper() {}

    public static native void onResult(int code);
    public static native void onPurchaseFailed(int code);
    public static native void onConsumeFailed(int code);
    public static native void onPurchaseSuccessful(int code, String product);
    public static native void onConsumeSuccessful(int code, String product);
    public static native void addCoins(int count);
    public static native void addGems(int count);
    public static native void awardCurrency(int code, String transaction);
    public static native void awardFreeCurrency(int code, String transaction);
    public static native void inAppShowProgress();
    public static native void inAppHideProgress();
    public static native void inAppStarted();
    public static native void inAppEnded();

    public static void buyProduct(String product) {
        Answers.later(() -> {
            inAppStarted();
            if (Shop.sells()) {
                Shop.buy(product);
                onPurchaseSuccessful(0, product);
                onConsumeSuccessful(0, product);
            } else {
                onPurchaseFailed(FAILED);
            }
            inAppEnded();
        });
    }

    public static void removeBuyPending() { Shop.finish(); }

    public static void consumePendingItems() {
        Answers.later(() -> { if (!Shop.pendingProduct().isEmpty()) onConsumeSuccessful(0, Shop.pendingProduct()); });
    }

    public static String getPendingBuyItem() { return Shop.pendingProduct(); }
    public static boolean getCheckPoint() { return !Shop.pendingProduct().isEmpty(); }
}
