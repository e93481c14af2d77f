package com.orv.wintrel.host;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.List;
import java.util.Map;
import java.util.UUID;

/** The store that tests can switch on. What was paid stays on disk until the game has handed it out. */
public final class Shop {
    private Shop() {}

    public static boolean sells() { return Host.testSwitch("store").equals("buys"); }

    /** The transaction as the game reads it: thirteen texts. */
    public static synchronized String buy(String product) {
        String id = UUID.randomUUID().toString();
        Map<String, Object> transaction = Json.of("amount", "0.99", "currency", "0", "currencyType", "", "orderId", "order-" + id,
            "requestId", id, "productId", product, "transactionId", id, "exceptionTrace", "", "paymentGateway", "test",
            "transactionTimeStamp", Long.toString(Host.seconds()), "awardCurrencyType", "", "displaySuccessMsg", "", "security", "test");
        List<Object> all = new ArrayList<>(purchases());
        all.add(transaction);
        try {
            Disk.write(file(), Json.write(Json.of("purchases", all)));
        } catch (IOException problem) {
            Host.log("keeping the purchases", problem);
        }
        return Json.write(transaction);
    }

    /** The oldest first. */
    public static synchronized List<String> pendingTransactions() { return purchases().stream().map(Json::write).toList(); }

    /** Of the oldest, "" without one. */
    public static synchronized String pendingProduct() {
        List<Object> all = purchases();
        return all.isEmpty() ? "" : Json.text(Json.map(all.get(0)).get("productId"));
    }

    /** In the midst of a frame: nothing waits for the disk. */
    public static synchronized void finish() {
        try {
            Files.deleteIfExists(file());
        } catch (IOException problem) {
            Host.log("forgetting what was handed out", problem);
        }
    }

    private static Path file() { return Host.device("purchases.json"); }
    private static List<Object> purchases() { return Json.list(Json.object(Disk.read(file())).get("purchases")); }
}
