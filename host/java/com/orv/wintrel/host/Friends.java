package com.orv.wintrel.host;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.Comparator;
import java.util.LinkedHashMap;
import java.util.List;
import java.util.Map;

/**
 * Whom the player of this machine knows: the neighbours whose farms the game brings along, and whom he meets on the
 * leaderboards. Remembers his links to them, whom he likes, who helped him, and who asked him for what.
 */
final class Friends {
    static final long BOT = 0, IN_NETWORK = 1, FOLLOWED = 3, FOLLOWER = 4, INVITED = 7, ENDED = 502;
    static final String ROSE = "2001", JOE = "3001";
    private static final String MIA = "4001";
    /** How the neighbours stand to him at first. Saved games know the links by their places here, from 1 on. */
    private static final Map<String, Long> FIRST = new LinkedHashMap<>();
    private static final long SINCE = 1_700_000_000L, DAY = 86_400, ROUND = 28 * DAY;
    private static final long WORDS = 6, REQUEST = 7, HAS_IT = 8, HAS_NONE = 9;                    // kinds of messages

    static {
        FIRST.put(ROSE, INVITED);
        FIRST.put(JOE, FOLLOWED);
        FIRST.put(MIA, ENDED);
        FIRST.put("50", BOT);
    }

    private Friends() {}

    private static Path file() { return Host.data.resolve("server").resolve("friends.json"); }
    private static Map<String, Object> notes() { return Files.isRegularFile(file()) ? Json.object(Disk.read(file())) : new LinkedHashMap<>(); }

    private static void note(String what, String id, Object value) throws IOException {
        Map<String, Object> notes = notes(), entries = new LinkedHashMap<>(Json.map(notes.get(what)));
        entries.put(id, value);
        notes.put(what, entries);
        Disk.write(file(), Json.write(notes));
    }

    private static long firstDay() throws IOException {
        if (Json.at(notes(), "first", "day") == null) note("first", "day", Host.seconds());
        return Json.number(Json.at(notes(), "first", "day"));
    }

    /** Of friends.json, with its number there and the times at which it happened. */
    private record Event(String number, Map<String, Object> told, List<Long> times) {
        String text(String key) { return Json.text(told.get(key)); }
        long last() { return times.get(times.size() - 1); }
    }

    /**
     * What friends.json has let happen of that kind by now, counted from the player's first day: once "after" so many seconds, or on
     * a "day", which comes again in each round, so that nobody falls silent.
     */
    private static List<Event> happened(String kind) throws IOException {
        List<Event> happened = new ArrayList<>();
        List<Object> events = Json.list(Json.object(Disk.read(Host.deployment.resolve("friends.json"))).get("events"));
        long first = firstDay();
        for (int number = 0; number < events.size(); ++number) {
            Map<String, Object> event = Json.map(events.get(number));
            if (!event.containsKey(kind)) continue;
            List<Long> times = new ArrayList<>();
            if (event.get("day") instanceof Number day)
                for (long time = first + Math.round(day.doubleValue() * DAY); time <= Host.seconds(); time += ROUND) times.add(time);
            else if (first + Json.number(event.get("after")) <= Host.seconds())
                times.add(first + Json.number(event.get("after")));
            if (!times.isEmpty()) happened.add(new Event(String.valueOf(number), event, times));
        }
        return happened;
    }

    /** The account in the social network under which somebody plays, for his picture; "" without one. */
    static String account(String id) { return Json.text(Json.at(GameServer.neighbour(id), "data", "user", "facebook_id")); }

    static String name(String id) { return Json.text(Json.at(GameServer.neighbour(id), "data", "user", "user_name")); }

    static void like(String id) throws IOException { note("likes", id, true); }
    static boolean isLiked(String id) { return Json.at(notes(), "likes", id) != null; }

    /** When others liked the player's farm. */
    static List<Long> likes() throws IOException {
        return happened("likes").stream().flatMap(event -> event.times().stream()).sorted().toList();
    }

    /** Notes who has helped the player; each stands in the list once, however often he did. */
    static void helped(String helper) throws IOException { note("helpers", helper, true); }

    static List<Object> helpers() {
        List<Object> helpers = new ArrayList<>();
        for (String id : Json.map(notes().get("helpers")).keySet()) {
            Object user = Json.at(GameServer.neighbour(id), "data", "user");
            helpers.add(Json.of("cid", id, "user_name", Json.at(user, "user_name"), "facebook_id", account(id), "level", Json.at(user, "level")));
        }
        return helpers;
    }

    /** Friendship, following and being followed are links of their own: one player can have all three. */
    private static long kindOf(long relation) { return relation == FOLLOWED || relation == FOLLOWER ? relation : INVITED; }

    private static Map<String, Object> link(String id, long kind, long relation, long time) {
        return Json.of("cid", id, "kind", kind, "relation", relation, "timestamp", time);
    }

    private static boolean is(Object link, String id, long kind) { return id.equals(Json.at(link, "cid")) && Json.number(Json.at(link, "kind")) == kind; }
    private static boolean isOpen(Object link) { return Json.number(Json.at(link, "relation")) != ENDED; }

    /** All links by their numbers, also those that have ended. */
    private static Map<String, Object> links() {
        Map<String, Object> notes = notes(), links = new LinkedHashMap<>();
        FIRST.forEach((id, relation) -> links.put(String.valueOf(links.size() + 1), link(id, kindOf(relation), relation, relation == ENDED ? 0 : SINCE + links.size() + 1)));
        // An earlier version noted one link for each neighbour.
        Json.map(notes.get("links")).forEach((id, noted) -> links.values().stream().filter(link -> id.equals(Json.at(link, "cid"))).forEach(link -> {
            long relation = Json.number(Json.at(noted, "relation"));
            Json.map(link).putAll(Json.of("kind", relation == ENDED ? Json.at(link, "kind") : kindOf(relation), "relation", relation, "timestamp", Json.at(noted, "timestamp")));
        }));
        links.putAll(Json.map(notes.get("ties")));
        return links;
    }

    /** Dated later than all before it, or a game that asks for what is new would miss the second change of a second. */
    private static void change(String id, long kind, long relation) throws IOException {
        Map<String, Object> links = links();
        String number = links.keySet().stream().filter(one -> is(links.get(one), id, kind)).findFirst().orElse(String.valueOf(links.size() + 1));
        if (relation == ENDED && !isOpen(links.getOrDefault(number, Json.of("relation", ENDED)))) return;
        long latest = links.values().stream().mapToLong(link -> Json.number(Json.at(link, "timestamp"))).max().orElse(0);
        note("ties", number, link(id, kind, relation, Math.max(Host.seconds(), latest + 1)));
    }

    static void follow(String id, boolean follows) throws IOException { change(id, FOLLOWED, follows ? FOLLOWED : ENDED); }
    static void befriend(String id) throws IOException { change(id, INVITED, INVITED); }

    /** Either may go on following the other. */
    static void unfriend(String id) throws IOException { change(id, INVITED, ENDED); }

    private static boolean has(String id, long kind) { return links().values().stream().anyMatch(link -> is(link, id, kind) && isOpen(link)); }
    static boolean isFriend(String id) { return has(id, INVITED); }
    static boolean isFriendOrFollowed(String id) { return isFriend(id) || has(id, FOLLOWED); }

    static String withCode(String code) {
        return FIRST.keySet().stream().filter(id -> !code.isEmpty() && code.equals(Json.at(GameServer.neighbour(id), "data", "user", "invite_code"))).findAny().orElse(null);
    }

    /** Neighbours whose accounts the player knows in the social network are his friends; true when there are any. */
    static boolean syncNetwork(Map<String, Object> changes) throws IOException {
        boolean found = false;
        for (String id : FIRST.keySet()) {
            String account = account(id);
            if (account.isEmpty() || Json.list(changes.get("add")).stream().noneMatch(one -> account.equals(Json.text(Json.at(one, "facebook_id"))))) continue;
            change(id, INVITED, IN_NETWORK);
            found = true;
        }
        return found;
    }

    /** The player's own records follow from the goals in his game; a neighbour's grow with his level. */
    static Map<String, Object> records(String id, Map<String, Object> farm, boolean own) throws IOException {
        long level = Json.number(Json.at(farm, "data", "user", "level")), trucks = level * 7, sales = level * 120;
        if (own) {
            trucks = sales = 0;
            for (Object goal : Json.list(Json.at(farm, "data", "achievements"))) {
                if ("2_3_7".equals(Json.at(goal, "meta_id"))) trucks = Json.number(Json.at(goal, "count"));
                if ("2_3_8".equals(Json.at(goal, "meta_id"))) sales = Json.number(Json.at(goal, "count"));
            }
        }
        return Json.of("most_truck_deliveries", trucks, "most_player_visits", own ? 0 : level, "max_shop_revenue", sales,
            "follow_count", has(id, FOLLOWED) ? 1 : 0, "likes_count", own ? likes().size() : isLiked(id) ? 1 : 0);
    }

    /** As a farm tells it to its visitor: 2 a bot, 1 followed, 0 neither. */
    static int following(String id) { return FIRST.getOrDefault(id, ENDED) == BOT ? 2 : has(id, FOLLOWED) ? 1 : 0; }

    /** Every link that changed after that time, one that ended too. */
    static List<Object> changedSince(long time) throws IOException {
        for (Event event : happened("follows"))
            if (links().values().stream().noneMatch(link -> is(link, event.text("follows"), FOLLOWER))) change(event.text("follows"), FOLLOWER, FOLLOWER);
        List<Object> users = new ArrayList<>();
        links().forEach((number, link) -> {
            if (Json.number(Json.at(link, "timestamp")) <= time) return;
            String id = Json.text(Json.at(link, "cid"));
            Object user = Json.at(GameServer.neighbour(id), "data", "user");
            users.add(Json.of("cid", id, "user_name", Json.at(user, "user_name"), "facebook_id", account(id), "level", Json.at(user, "level"),
                "relation", Json.at(link, "relation"), "social_id", Long.parseLong(number), "timestamp", Json.at(link, "timestamp")));
        });
        return users;
    }

    /** One gift card from the neighbour whom the player has helped, for each tree and order once a day: his farm is soon as it was. */
    static void thank(String from, Object helped) throws IOException {
        String what = from + "_" + Json.text(helped);
        if (Host.seconds() - Json.number(Json.at(notes(), "thanked", what)) < DAY) return;
        note("thanked", what, Host.seconds());
        note("cards", String.valueOf(1 + Json.map(notes().get("cards")).size()), card(from, 1, Host.seconds()));
    }

    private static Map<String, Object> card(String from, long amount, long time) {
        return Json.of("sender_id", from, "sender_name", name(from), "amount", amount, "ts", time);
    }

    /** All gift cards that ever came: three for a start, as soon as there is a catalogue, and the thanks. */
    static List<Object> cards(Map<String, Object> farm) throws IOException {
        if (Json.number(Json.at(farm, "data", "user", "level")) < 4) return List.of();
        if (Json.at(notes(), "greeting", "cards") == null) note("greeting", "cards", card(ROSE, 3, Host.seconds()));
        List<Object> cards = new ArrayList<>(List.of(Json.at(notes(), "greeting", "cards")));
        cards.addAll(Json.map(notes().get("cards")).values());
        return cards;
    }

    private static Map<String, Object> message(String number, long at, String from, String to, long type, String text, Object info) {
        return Json.of("cid", Long.parseLong(number), "sent_at", at, "sender_id", from, "receiver_id", to, "message_type", type, "message", text, "info", info);
    }

    /**
     * What friends.json lets its people write, as soon as they know the player's farm. A letter's time is also its number, which no
     * restart changes; after a long absence each comes once.
     */
    private static List<Object> letters(String player) throws IOException {
        List<Object> letters = new ArrayList<>();
        Map<String, Object> farm = GameServer.posted(player);
        if (farm.isEmpty()) return letters;
        String language = Json.text(Json.at(farm, "data", "user", "language"));
        for (Event event : happened("writes")) {
            String number = String.valueOf(event.last()), from = event.text("writes");
            Map<String, Object> says = Json.map(event.told().get("says"));
            letters.add(says.isEmpty() ? message(number, event.last(), from, player, REQUEST, "", Json.of("item_key", wish(player, event)))
                : message(number, event.last(), from, player, WORDS, Json.text(says.getOrDefault(language, says.get("en"))), Json.of()));
        }
        return letters;
    }

    /** What a letter without words asks for. It is chosen once, for the player's level grows. */
    private static Object wish(String player, Event letter) throws IOException {
        String number = String.valueOf(letter.last()), from = letter.text("writes");
        if (Json.at(notes(), "wishes", number) == null)
            note("wishes", number, Json.of("cid", from, "item_key", Stalls.wish(from, letter.text("wants"), number, GameServer.level(player))));
        return Json.at(notes(), "wishes", number, "item_key");
    }

    /** Who was the last to ask the player for that good by then, or null. */
    static String whoAskedFor(String good, long until) {
        Map<String, Object> wishes = Json.map(notes().get("wishes"));
        return wishes.keySet().stream().filter(time -> Long.parseLong(time) <= until && good.equals(Json.at(wishes, time, "item_key")))
            .max(Comparator.comparingLong(Long::parseLong)).map(time -> Json.text(Json.at(wishes, time, "cid"))).orElse(null);
    }

    /** What came after that time, the oldest first: letters, and the answers to what the player asked. */
    static List<Object> messages(String player, long since) throws IOException {
        List<Object> all = letters(player);
        all.addAll(Json.map(notes().get("answers")).values());
        all.removeIf(one -> Json.number(Json.at(one, "sent_at")) <= since || Json.number(Json.at(one, "sent_at")) > Host.seconds());
        all.sort(Comparator.comparingLong(one -> Json.number(Json.at(one, "sent_at"))));
        return all;
    }

    /** What friends.json awards in the player's own game: from its time on, dated when it was first seen. */
    static List<Object> awards(String language) throws IOException {
        if (Host.scripted && Host.testSwitch("awards").isEmpty()) return List.of();
        List<Object> awards = new ArrayList<>();
        for (Event event : happened("award")) {
            String key = event.number();
            if (Json.at(notes(), "awards", key) == null) note("awards", key, Host.seconds());
            Map<String, Object> award = new LinkedHashMap<>(Json.map(event.told().get("award"))), message = Json.map(award.get("message"));
            award.put("message", message.getOrDefault(language, message.get("en")));
            award.put("updated_at", Json.at(notes(), "awards", key));
            awards.add(award);
        }
        return awards;
    }

    /**
     * Rose has what players sell, and says so a minute later, unless he has bought it on request today: who sells it on could make
     * coins without end. Of all else she has none, and neither have the others.
     */
    static void receive(String player, Map<String, Object> sent) throws IOException {
        String to = Json.text(sent.get("receiver_id")), good = Json.text(Json.at(sent, "info", "item_key"));
        if (Json.number(sent.get("message_type")) != REQUEST) return;
        long number = 10 + Json.map(notes().get("answers")).size();
        long place = promisedAt("0") <= promisedAt("1") ? 0 : 1;
        Map<String, Object> sale = to.equals(ROSE) ? Stalls.onRequest(good, place) : Json.of();
        boolean has = !sale.isEmpty() && !Stalls.isBought(ROSE, sale);
        if (has && promised(ROSE).stream().noneMatch(one -> sale.get("cid").equals(Json.at(one, "cid")))) note("promised", String.valueOf(place), sale);
        note("answers", String.valueOf(number), message(String.valueOf(number), Host.seconds() + 60, to, player, has ? HAS_IT : HAS_NONE, "", sent.get("info")));
    }

    /** When Rose promised what lies at this place of her stall; 0 when it is free. */
    private static long promisedAt(String place) {
        Object sale = Json.at(notes(), "promised", place);
        return Stalls.isBought(ROSE, sale) ? 0 : Json.number(Json.at(sale, "created_at"));
    }

    /** What Rose has promised of late lies at her stall until the player takes it. */
    static List<Object> promised(String id) {
        return id.equals(ROSE) ? Json.map(notes().get("promised")).values().stream().filter(Map.class::isInstance).toList() : List.of();
    }

    /** Who of them has a withered tree or an open train order for which he asked. */
    static List<Object> needy() {
        List<Object> needy = new ArrayList<>();
        for (String id : links().values().stream().filter(Friends::isOpen).map(link -> Json.text(Json.at(link, "cid"))).distinct().sorted().toList()) {
            Object data = GameServer.neighbour(id).get("data");
            long trees = Json.list(Json.at(data, "tree_revival")).stream().filter(tree -> Json.number(Json.at(tree, "help_status")) == 1).count();
            long train = Json.list(Json.at(data, "train_orders")).stream().filter(order -> Json.number(Json.at(order, "state")) == 1).count();
            if (trees + train > 0) needy.add(Json.of("cid", id, "Tree_Help_Count", trees, "Train_Help_Count", train));
        }
        return needy;
    }
}
