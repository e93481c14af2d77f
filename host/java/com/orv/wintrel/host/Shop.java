package com.orv.wintrel.host;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.Map;
import java.util.UUID;

/** The store that tests can switch on. What was paid stays on disk until the game has handed it out. */
public final class Shop {
    private Shop() {}

    private static Path file() { return Host.device("purchase.json"); }

    public static boolean sells() { return Host.testSwitch("store").equals("buys"); }

    /** The transaction as the game reads it: thirteen texts. */
    public static synchronized String buy(String product) {
        String id = UUID.randomUUID().toString();
        Map<String, Object> transaction = Json.of("amount", "0.99", "currency", "0", "currencyType", "", "orderId", "order-" + id,
            "requestId", id, "productId", product, "transactionId", id, "exceptionTrace", "", "paymentGateway", "test",
            "transactionTimeStamp", Long.toString(Host.seconds()), "awardCurrencyType", "", "displaySuccessMsg", "", "security", "test");
        try {
            Disk.write(file(), Json.write(transaction));
        } catch (IOException problem) {
            Host.log("keeping a purchase", problem);
        }
        return Json.write(transaction);
    }

    public static synchronized String pendingTransaction() { return Disk.read(file()); }
    public static synchronized String pendingProduct() { return Json.text(Json.object(Disk.read(file())).get("productId")); }

    public static synchronized void finish() {
        try {
            Files.deleteIfExists(file());
        } catch (IOException problem) {
            Host.log("finishing a purchase", problem);
        }
    }
}
