package com.orv.analytics;

import com.orv.wintrel.host.Host;

/** A marketing kit: actions are logged by name; user keys and receipts are not. */
public final class MATHelper {
    private MATHelper() {}

    public static void measureMATLoginAction(String action, String userKey, boolean flag) { Host.log("marketing " + action); }
    public static void measureMATAcheivementAction(String action, String value, String userKey) { Host.log("marketing " + action + " " + value); }
    public static void measureMATINAPPAction(String action, String amount, String order, String transaction, String security, String userKey) { Host.log("marketing " + action); }
    public static void Bridge(String method, String action, String amount, String order, String transaction, String security, String userKey) {
        measureMATINAPPAction(action, amount, order, transaction, security, userKey);
    }
}
