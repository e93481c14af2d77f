package com.orv.wintrel.modules;

import com.orv.wintrel.host.Answers;
import com.orv.wintrel.host.Host;
import com.orv.wintrel.host.Shop;

/** The platform's store. A desktop has none: purchases fail, unless -Dfarm.store=buys plays one that sells. */
public final class InAppHelper {
    private static final int FAILED = 2;

    private InAppHelper() {}

    public static native void onResult(int code);
    public static native void onPurchaseFailed(int code);
    public static native void onConsumeFailed(int code);
    public static native void onPurchaseSuccessful(int code, String product);
    public static native void onInAppRestoreSuccessful(int code, String product);
    public static native void onConsumeSuccessful(int code, String transaction);
    public static native void inAppShowProgress();
    public static native void inAppHideProgress();
    public static native void inAppStarted();
    public static native void inAppEnded();

    public static void configureProducts(String[] products) { Host.log(products.length + " products"); }

    public static void buyProduct(String product) {
        Answers.later(() -> {
            inAppStarted();
            if (Shop.sells()) {
                String transaction = Shop.buy(product);
                onPurchaseSuccessful(0, product);
                onConsumeSuccessful(0, transaction);
            } else {
                onPurchaseFailed(FAILED);
            }
            inAppEnded();
        });
    }

    /** The game has handed out what was paid for. */
    public static void removeBuyPending() { Shop.finish(); }

    /** Purchases that an earlier run did not finish. */
    public static void consumePendingItems() {
        Answers.later(() -> Shop.pendingTransactions().forEach(transaction -> onConsumeSuccessful(0, transaction)));
    }

    public static void restoreInAppPurchases() { Host.log("no purchases to restore"); }
    public static void checkAndAwardNextPendingTransaction() { consumePendingItems(); }
    public static String getPendingBuyItem() { return Shop.pendingProduct(); }
    public static boolean getCheckPoint() { return !Shop.pendingProduct().isEmpty(); }
}
