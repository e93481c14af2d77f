package com.orv.wintrel.host;

import java.io.IOException;
import java.util.ArrayList;
import java.util.LinkedHashMap;
import java.util.List;
import java.util.Map;

/**
 * What neighbours buy of the player, and what players do for each other. It remembers nothing of its own: the farm that was
 * posted last says what is on sale, and a neighbour's farm that somebody changed is as it was again after an hour.
 */
final class Market {
    static final int GONE = 1005, FILLED_BEFORE = 1015, REVIVED_BEFORE = 1013;
    static final long ADVERTISED = 2, SOLD = 3, ON_SALE = 4;
    private static final long ORDER_ASKED = 1, ORDER_FILLED_BY_FRIEND = 4, HELP_ASKED = 1, HELP_GIVEN = 2;
    private static final long ADVERTISED_SELLS_IN = 600, SELLS_IN = 3600;              // seconds

    private Market() {}

    private static List<Object> section(Map<String, Object> farm, String name) { return Json.list(Json.at(farm, "data", name)); }

    private static boolean isOnSale(Object sale) {
        long status = Json.number(Json.at(sale, "status"));
        return status == ADVERTISED || status == ON_SALE;
    }

    private static Object entry(List<Object> entries, Object cid) {
        return entries.stream().filter(entry -> Json.text(Json.at(entry, "cid")).equals(Json.text(cid))).findFirst().orElse(null);
    }

    private static long boughtAt(Object sale) {
        return Json.number(Json.at(sale, "created_at")) + (Json.number(Json.at(sale, "status")) == ADVERTISED ? ADVERTISED_SELLS_IN : SELLS_IN);
    }

    private static boolean isBoughtByNow(Object sale) { return isOnSale(sale) && Host.seconds() >= boughtAt(sale); }

    /** Whoever asked the player for it by letter, else one of them in turn. */
    private static String buyer(Object sale) {
        String asked = Friends.whoAskedFor(Json.text(Json.at(sale, "meta_id")), boughtAt(sale));
        return asked != null ? asked : Json.number(Json.at(sale, "position")) % 2 == 0 ? Friends.ROSE : Friends.JOE;
    }

    /** What neighbours have bought of a posted farm since it was put up. */
    static List<Object> soldOf(Map<String, Object> farm) {
        List<Object> sold = new ArrayList<>();
        for (Object sale : section(farm, "shop_items")) {
            if (!isBoughtByNow(sale)) continue;
            String buyer = buyer(sale);
            Map<String, Object> entry = new LinkedHashMap<>(Json.map(sale));
            entry.putAll(Json.of("status", SOLD, "buyer_id", buyer, "buyer_name", Friends.name(buyer), "buyer_facebook_id", Friends.account(buyer)));
            sold.add(entry);
        }
        return sold;
    }

    /** Whether the player's own sale may still be taken back, by the farm that he posted before. */
    static boolean canCancel(Map<String, Object> posted, Object wanted) {
        Object sale = entry(section(posted, "shop_items"), Json.at(wanted, "cid"));
        return sale != null && isOnSale(sale) && !isBoughtByNow(sale);
    }

    /** Rose helps with every tree for which a posted farm asks. */
    static List<Object> revivedOf(Map<String, Object> farm) {
        List<Object> revived = new ArrayList<>();
        for (Object tree : section(farm, "tree_revival")) {
            if (Json.number(Json.at(tree, "help_status")) != HELP_ASKED) continue;
            Map<String, Object> entry = new LinkedHashMap<>(Json.map(tree));
            entry.putAll(Json.of("help_status", HELP_GIVEN, "helper_id", Friends.ROSE, "helper_name", Friends.name(Friends.ROSE),
                "helper_facebook_id", Friends.account(Friends.ROSE)));
            revived.add(entry);
        }
        return revived;
    }

    /** Lets a neighbour's tree live again; false when somebody was faster. */
    static boolean revive(Map<String, Object> help) throws IOException {
        String owner = Json.text(help.get("helped_uid"));
        Map<String, Object> farm = GameServer.neighbour(owner);
        Object given = help.get("tree_revival");
        Map<String, Object> tree = Json.map(entry(section(farm, "tree_revival"), Json.at(given, "cid")));
        if (Json.number(tree.get("help_status")) != HELP_ASKED) return false;
        tree.putAll(Json.map(given));
        GameServer.changeNeighbour(owner, farm);
        Friends.thank(owner, "tree " + Json.text(tree.get("cid")));
        return true;
    }

    /** Fills a neighbour's train order; otherwise the order as it stands, for whoever came too late. */
    static Object fill(Map<String, Object> help) throws IOException {
        String owner = Json.text(help.get("helped_uid"));
        Map<String, Object> farm = GameServer.neighbour(owner);
        Object filled = help.get("train_orders");
        Map<String, Object> order = Json.map(entry(section(farm, "train_orders"), Json.at(filled, "cid")));
        if (Json.number(order.get("state")) != ORDER_ASKED) return order;
        for (String key : new String[] {"helper_id", "helper_name", "helper_facebook_id"}) order.put(key, Json.text(Json.at(filled, key)));
        order.put("state", ORDER_FILLED_BY_FRIEND);
        GameServer.changeNeighbour(owner, farm);
        Friends.thank(owner, "order " + Json.text(order.get("cid")));
        return null;
    }
}
