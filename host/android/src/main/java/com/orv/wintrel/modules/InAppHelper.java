package com.orv.wintrel.modules;

/** The store. It sells nothing yet: without an answer the shop would stay locked. */
public final class InAppHelper {
    private static final int FAILED = 2;

    private InAppHelper() {}

    public static native void onPurchaseFailed(int code);

    public static void buyProduct(String product) { new Thread(() -> onPurchaseFailed(FAILED)).start(); }
}
