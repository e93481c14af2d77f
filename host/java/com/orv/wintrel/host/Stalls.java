package com.orv.wintrel.host;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.Comparator;
import java.util.HashMap;
import java.util.List;
import java.util.Map;
import java.util.stream.Stream;

/**
 * What the neighbours sell: each day other goods, up to the player's level, for what his own stall would propose. A sale's
 * number names its day and good. What the player has bought is remembered by it, so that no restart and no clock brings it back.
 */
final class Stalls {
    private static final long FIRST = Host.day(Farms.LEFT);       // on which scripts begin
    private static final int REMEMBERED = 1000;                  // more than a month brings

    /** A good of the builder's price list. "coins" is what the stall of a player proposes for one; nobody orders feed. */
    private record Good(String key, long coins, long level, boolean ordered) {
        Good(String key, Object row) {
            this(key, Json.number(Json.at(row, "coins")), Json.number(Json.at(row, "level")), Json.number(Json.at(row, "ordered")) != 0);
        }

        Map<String, Object> forSale(long count) {
            return Json.of("meta_id", key, "quantity", count, "price", coins * count, "unlock_level", level);
        }
    }

    private Stalls() {}

    /** Those of the first levels come first. Tools and all else without a price lie at no stall. */
    private static List<Good> goods() {
        Map<String, Object> prices = Json.object(Disk.read(Host.deployment.resolve("prices.json")));
        return prices.entrySet().stream().map(one -> new Good(one.getKey(), one.getValue()))
            .sorted(Comparator.comparingLong(Good::level).thenComparing(Good::key)).toList();
    }

    private static Good good(String key) { return goods().stream().filter(good -> good.key().equals(key)).findAny().orElse(null); }

    /**
     * What a neighbour asks the player for in a letter: a good that he can have, if possible the one that is wanted, and rather none
     * that lies at the neighbour's own stall. The number of the letter tells the others apart.
     */
    static String wish(String neighbour, String wanted, String letter, long level) {
        List<String> own = sales(neighbour, level).stream().map(sale -> Json.text(Json.at(sale, "meta_id"))).toList();
        return goods().stream().filter(good -> good.ordered() && good.level() <= level).map(Good::key)
            .min(Comparator.comparing((String key) -> !key.equals(wanted)).thenComparing(own::contains).thenComparing(key -> Digest.of(letter + key))).orElse("");
    }

    private static Path file() { return Host.data.resolve("server").resolve("bought.json"); }
    private static List<Object> bought() { return Json.list(Json.object(Disk.read(file())).get("sales")); }
    private static String name(String seller, Object number) { return seller + " " + number; }
    static boolean isBought(String seller, Object sale) { return bought().contains(name(seller, Json.at(sale, "cid"))); }

    /**
     * The day's goods for one stall, of those that somebody orders. Two halves take turns, so that the next day brings others;
     * the day on which scripts begin has its own, so the one after it leaves them out.
     */
    private static List<Good> choose(String seller, long day, long level, List<Object> places) {
        List<Good> all = goods().stream().filter(Good::ordered).toList();
        List<String> before = day - 1 == FIRST ? places.stream().map(sale -> Json.text(Json.at(sale, "meta_id"))).toList() : List.of();
        Map<Good, String> order = new HashMap<>();
        for (Good good : all)
            if (good.level() <= level && !before.contains(good.key()))
                order.put(good, (all.indexOf(good) + day) % 2 + Digest.of(day + name(seller, good.key())));
        return order.keySet().stream().sorted(Comparator.comparing(order::get)).limit(places.size()).toList();
    }

    /**
     * What lies at a neighbour's stall today, for a player of this level. The neighbour's farm says which places are taken, and
     * how much lies there; on the day on which scripts begin also what. On the first levels there are too few goods for all.
     */
    static List<Object> sales(String seller, long level) {
        long day = Host.day(Host.seconds());
        List<Object> places = Json.list(Json.at(GameServer.brought(seller), "data", "shop_items")), sales = new ArrayList<>();
        if (day != FIRST) {
            List<Good> goods = choose(seller, day, level, places);
            places = places.subList(0, goods.size());
            for (int i = 0; i < goods.size(); ++i)
                Json.map(places.get(i)).putAll(goods.get(i).forSale(Json.number(Json.at(places.get(i), "quantity"))));
        }
        String account = Friends.account(seller);
        for (Object sale : places)
            Json.map(sale).putAll(Json.of("cid", day + "_" + Json.text(Json.at(sale, "meta_id")), "facebook_id", account));
        sales.addAll(places);
        sales.addAll(Friends.promised(seller));
        sales.removeIf(sale -> isBought(seller, sale));
        return sales;
    }

    /** The neighbours' advertised sales, in the order of their ids. */
    static List<Object> news(long level) throws IOException {
        List<Path> farms;
        try (Stream<Path> files = Files.list(Host.deployment.resolve("neighbours"))) {
            farms = files.sorted().toList();
        }
        List<Object> news = new ArrayList<>();
        for (Path farm : farms) {
            String seller = farm.getFileName().toString().replace(".json", "");
            Object name = Json.at(GameServer.neighbour(seller), "data", "user", "user_name");
            for (Object sale : sales(seller, level))
                if (Json.number(Json.at(sale, "status")) == Market.ADVERTISED)
                    news.add(Json.of("user_id", seller, "user_name", name, "facebook_id", Json.at(sale, "facebook_id"),
                        "meta_id", Json.at(sale, "meta_id"), "price", Json.at(sale, "price"), "quantity", Json.at(sale, "quantity")));
        }
        return news;
    }

    /**
     * Takes a sale off a neighbour's stall; false when it is gone, or of another day. Who has risen a level since he saw it may
     * still have it: at the good's own level the fewest others wanted its place.
     */
    static boolean purchase(Object wanted, long level) throws IOException {
        String seller = Json.text(Json.at(wanted, "seller_id")), number = Json.text(Json.at(wanted, "cid"));
        Good good = good(number.substring(number.indexOf('_') + 1));
        Object sale = sales(seller, good == null ? level : Math.min(level, good.level())).stream()
            .filter(one -> number.equals(Json.text(Json.at(one, "cid")))).findAny().orElse(null);
        if (sale == null) return false;
        List<Object> bought = bought();
        bought.add(name(seller, number));
        Disk.write(file(), Json.write(Json.of("sales", bought.subList(Math.max(0, bought.size() - REMEMBERED), bought.size()))));
        return true;
    }

    /** Three of a good for which the player asked, on one of the two places that are free at Rose's stall; empty when nobody sells it. */
    static Map<String, Object> onRequest(String key, long place) {
        Good good = good(key);
        if (good == null) return Json.of();
        Map<String, Object> sale = good.forSale(3);
        sale.putAll(Json.of("cid", Host.day(Host.seconds()) + "_" + key + "_asked", "position", 4 + place, "status", Market.ON_SALE,
            "created_at", Host.seconds(), "facebook_id", Friends.account("2001"), "shop_id", "2001_47"));
        return sale;
    }
}
