package com.orv.wintrel.host;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.LinkedHashMap;
import java.util.List;
import java.util.Map;

/**
 * Whom the player of this machine knows: the neighbours whose farms the game brings along. Remembers whom he follows
 * and likes, and who helped him.
 */
final class Friends {
    static final long BOT = 0, IN_NETWORK = 1, FOLLOWED = 3, INVITED = 7, ENDED = 502;
    private static final Map<String, Long> FIRST = Map.of("50", BOT, "2001", INVITED, "3001", FOLLOWED, "4001", ENDED);
    private static final String JOE = "3001", JOES_ACCOUNT = "901";
    private static final long SINCE = 1_700_000_000L;

    private Friends() {}

    private static Path file() { return Host.data.resolve("server").resolve("friends.json"); }
    private static Map<String, Object> notes() { return Files.isRegularFile(file()) ? Json.object(Disk.read(file())) : new LinkedHashMap<>(); }

    private static void note(String what, String id, Object value) throws IOException {
        Map<String, Object> notes = notes(), entries = new LinkedHashMap<>(Json.map(notes.get(what)));
        entries.put(id, value);
        notes.put(what, entries);
        Disk.write(file(), Json.write(notes));
    }

    static void like(String id) throws IOException { note("likes", id, true); }
    static boolean isLiked(String id) { return Json.at(notes(), "likes", id) != null; }

    /** Notes who has helped the player; each stands in the list once, however often he did. */
    static void helped(String helper) throws IOException { note("helpers", helper, true); }

    static List<Object> helpers() {
        List<Object> helpers = new ArrayList<>();
        for (String id : Json.map(notes().get("helpers")).keySet()) {
            Object user = Json.at(GameServer.neighbour(id), "data", "user");
            helpers.add(Json.of("cid", id, "user_name", Json.at(user, "user_name"), "facebook_id", "", "level", Json.at(user, "level")));
        }
        return helpers;
    }

    static void follow(String id, boolean follows) throws IOException {
        note("links", id, Json.of("relation", follows ? FOLLOWED : ENDED, "timestamp", Host.seconds()));
    }

    private static void link(String id, long relation) throws IOException { note("links", id, Json.of("relation", relation, "timestamp", Host.seconds())); }
    static void befriend(String id) throws IOException { link(id, INVITED); }
    static boolean isFriend(String id) { return relation(id) != ENDED; }

    static String withCode(String code) {
        return FIRST.keySet().stream().filter(id -> !code.isEmpty() && code.equals(Json.at(GameServer.neighbour(id), "data", "user", "invite_code"))).findAny().orElse(null);
    }

    /** Joe plays under his account in the social network; true when the player's friends have changed. */
    static boolean syncNetwork(Map<String, Object> changes) throws IOException {
        boolean found = Json.list(changes.get("add")).stream().anyMatch(one -> JOES_ACCOUNT.equals(Json.at(one, "facebook_id")));
        if (found) link(JOE, IN_NETWORK);
        return found;
    }

    /** The player's own records follow from the goals in his game; a neighbour's grow with his level. */
    static Map<String, Object> records(String id, Map<String, Object> farm) {
        long level = Json.number(Json.at(farm, "data", "user", "level")), trucks = level * 7, sales = level * 120;
        if (!FIRST.containsKey(id)) {
            trucks = sales = 0;
            for (Object goal : Json.list(Json.at(farm, "data", "achievements"))) {
                if ("2_3_7".equals(Json.at(goal, "meta_id"))) trucks = Json.number(Json.at(goal, "count"));
                if ("2_3_8".equals(Json.at(goal, "meta_id"))) sales = Json.number(Json.at(goal, "count"));
            }
        }
        return Json.of("most_truck_deliveries", trucks, "most_player_visits", FIRST.containsKey(id) ? level : 0, "max_shop_revenue", sales,
            "follow_count", relation(id) == FOLLOWED ? 1 : 0, "likes_count", isLiked(id) ? 1 : 0);
    }

    private static long relation(String id) {
        Object changed = Json.at(notes(), "links", id, "relation");
        return changed == null ? FIRST.getOrDefault(id, ENDED) : Json.number(changed);
    }

    /** As a farm tells it to its visitor: 2 a bot, 1 followed, 0 neither. */
    static int following(String id) { return relation(id) == BOT ? 2 : relation(id) == FOLLOWED ? 1 : 0; }

    /** Everybody whose link changed after that time. */
    static List<Object> changedSince(long time) {
        List<Object> users = new ArrayList<>();
        long number = 0;
        for (String id : FIRST.keySet().stream().sorted().toList()) {
            ++number;
            Object user = Json.at(GameServer.neighbour(id), "data", "user"), changed = Json.at(notes(), "links", id, "timestamp");
            long at = changed == null ? SINCE + number : Json.number(changed);
            if (at > time && (changed != null || isFriend(id)))
                users.add(Json.of("cid", id, "user_name", Json.at(user, "user_name"), "facebook_id", id.equals(JOE) ? JOES_ACCOUNT : "", "level", Json.at(user, "level"),
                    "relation", relation(id), "social_id", number, "timestamp", at));
        }
        return users;
    }

    /** One gift card from the neighbour whom the player has helped. */
    static void thank(String from) throws IOException { note("cards", String.valueOf(1 + Json.map(notes().get("cards")).size()), card(from, 1, Host.seconds())); }

    private static Map<String, Object> card(String from, long amount, long time) {
        return Json.of("sender_id", from, "sender_name", Json.at(GameServer.neighbour(from), "data", "user", "user_name"), "amount", amount, "ts", time);
    }

    /** All gift cards that ever came: three for a start, as soon as there is a catalogue, and the thanks. */
    static List<Object> cards(Map<String, Object> farm) throws IOException {
        if (Json.number(Json.at(farm, "data", "user", "level")) < 4) return List.of();
        if (Json.at(notes(), "greeting", "cards") == null) note("greeting", "cards", card("2001", 3, Host.seconds()));
        List<Object> cards = new ArrayList<>(List.of(Json.at(notes(), "greeting", "cards")));
        cards.addAll(Json.map(notes().get("cards")).values());
        return cards;
    }

    private static Map<String, Object> message(String number, long at, String from, String to, long type, String text, Object info) {
        return Json.of("cid", Long.parseLong(number), "sent_at", at, "sender_id", from, "receiver_id", to, "message_type", type, "message", text, "info", info);
    }

    /** What came after that time: two greetings from the first day on, and the answers to what the player asked. */
    static List<Object> messages(String player, long since) throws IOException {
        if (Json.at(notes(), "first", "day") == null) note("first", "day", Host.seconds());
        long first = Json.number(Json.at(notes(), "first", "day"));
        List<Object> all = new ArrayList<>();
        all.add(message("1", first, "2001", player, 7, "", Json.of("item_key", "3_1_1")));
        all.add(message("2", first + 1, "3001", player, 6, "My train is waiting. Could you help me?", Json.of()));
        all.addAll(Json.map(notes().get("answers")).values());
        all.removeIf(one -> Json.number(Json.at(one, "sent_at")) <= since || Json.number(Json.at(one, "sent_at")) > Host.seconds());
        return all;
    }

    /** What friends.json awards in the player's own game: from its time on, dated when it was first seen. */
    static List<Object> awards(String language) throws IOException {
        if (Host.scripted && Host.testSwitch("awards").isEmpty()) return List.of();
        if (Json.at(notes(), "first", "day") == null) note("first", "day", Host.seconds());
        List<Object> awards = new ArrayList<>(), events = Json.list(Json.object(Disk.read(Host.deployment.resolve("friends.json"))).get("events"));
        for (int number = 0; number < events.size(); ++number) {
            Map<String, Object> event = Json.map(events.get(number));
            if (!event.containsKey("award") || Host.seconds() < Json.number(Json.at(notes(), "first", "day")) + Json.number(event.get("after"))) continue;
            String key = String.valueOf(number);
            if (Json.at(notes(), "awards", key) == null) note("awards", key, Host.seconds());
            Map<String, Object> award = new LinkedHashMap<>(Json.map(event.get("award"))), message = Json.map(award.get("message"));
            award.put("message", message.getOrDefault(language, message.get("en")));
            award.put("updated_at", Json.at(notes(), "awards", key));
            awards.add(award);
        }
        return awards;
    }

    /** Rose has what is asked for, a minute later; the others have not. */
    static void receive(String player, Map<String, Object> sent) throws IOException {
        String to = Json.text(sent.get("receiver_id"));
        if (Json.number(sent.get("message_type")) != 7) return;
        String number = String.valueOf(10 + Json.map(notes().get("answers")).size());
        note("answers", number, message(number, Host.seconds() + 60, to, player, to.equals("2001") ? 8 : 9, "", sent.get("info")));
    }

    /** Who of them has a withered tree or an open train order for which he asked. */
    static List<Object> needy() {
        List<Object> needy = new ArrayList<>();
        for (String id : FIRST.keySet().stream().filter(Friends::isFriend).sorted().toList()) {
            Object data = GameServer.neighbour(id).get("data");
            long trees = Json.list(Json.at(data, "tree_revival")).stream().filter(tree -> Json.number(Json.at(tree, "help_status")) == 1).count();
            long train = Json.list(Json.at(data, "train_orders")).stream().filter(order -> Json.number(Json.at(order, "state")) == 1).count();
            if (trees + train > 0) needy.add(Json.of("cid", id, "Tree_Help_Count", trees, "Train_Help_Count", train));
        }
        return needy;
    }
}
