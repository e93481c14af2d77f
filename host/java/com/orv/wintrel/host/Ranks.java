package com.orv.wintrel.host;

import java.io.IOException;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.Comparator;
import java.util.List;
import java.util.Map;

/** The leaderboards: the players that friends.json names, and whoever has posted points. */
final class Ranks {
    private static final String TRAIN = "train_points", EVENT = "event_points";
    private static final long DAY = 86_400;

    private Ranks() {}

    private static Path file(String player) { return Host.data.resolve("server").resolve("points").resolve(player + ".json"); }
    private static List<Object> players() { return Json.list(Json.object(Disk.read(Host.deployment.resolve("friends.json"))).get("ranks")); }

    /** Points of events go by the event's id; those of earlier ones stay. */
    static void receive(String player, Map<String, Object> points) throws IOException {
        Map<String, Object> known = Json.object(Disk.read(file(player))), events = Json.map(known.get(EVENT));
        events.putAll(Json.map(points.get(EVENT)));
        Disk.write(file(player), Json.write(Json.of(TRAIN, Json.number(points.get(TRAIN)), EVENT, events)));
    }

    static Map<String, Object> friends(String player) {
        long own = Json.number(Json.at(Json.object(Disk.read(file(player))), TRAIN));
        return board(player, own, own, "points", players().stream().filter(one -> Friends.isFriendOrFollowed(Json.text(Json.at(one, "cid")))).toList(), false);
    }

    static Map<String, Object> world(String player) {
        long own = Json.number(Json.at(Json.object(Disk.read(file(player))), TRAIN));
        return board(player, own, own, "points", players(), true);
    }

    /** The ranks of an event as they are now. The player's last points may have come with his farm alone. */
    static Map<String, Object> event(String player, String event) {
        Object own = Json.at(GameServer.posted(player), "data", "event_model");
        long onFarm = Json.text(Json.at(own, "event_id")).equals(event) ? Json.number(Json.at(own, EVENT)) : 0;
        long posted = Json.number(Json.at(Json.object(Disk.read(file(player))), EVENT, event));
        List<Object> others = players();
        for (Object one : others) Json.map(one).put(EVENT, pointsByNow(Json.list(Json.at(one, EVENT)), event));
        others.removeIf(one -> Json.number(Json.at(one, EVENT)) == 0);
        return board(player, Math.max(onFarm, posted), posted, EVENT, others, true);
    }

    /** The same with the winner of the event before, or of this one when it is over: the game says which. */
    static Map<String, Object> eventAndWinner(String player, String event, String last) {
        Map<String, Object> answer = event(player, event);
        Json.list(event(player, last).get("ranks")).stream().findFirst().ifPresent(winner -> answer.put("topper", winner));
        return answer;
    }

    /** friends.json says what somebody has at the end of each day of an event. In between it grows by the ten, as orders are sent. */
    private static long pointsByNow(List<Object> days, String event) {
        long since = Math.max(0, Host.seconds() - Events.start(event)), before = 0;
        for (Object day : days) {
            if (since < DAY) return (before + (Json.number(day) - before) * since / DAY) / 10 * 10;
            before = Json.number(day);
            since -= DAY;
        }
        return before;
    }

    private static Map<String, Object> board(String player, long points, long posted, String kind, List<Object> others, boolean withPlayer) {
        List<Map<String, Object>> rows = new ArrayList<>();
        for (Object one : others) rows.add(row(Json.text(Json.at(one, "cid")), Json.at(one, "user_name"), Json.at(one, "level"), Json.number(Json.at(one, kind))));
        Map<String, Object> own = row(player, null, null, points);
        if (points > 0) rows.add(own);
        rows.sort(Comparator.comparingLong(row -> -Json.number(row.get("points"))));
        for (int i = 0; i < rows.size(); ++i) rows.get(i).put("rank", i + 1L);
        if (!withPlayer) rows.remove(own);
        return Json.of("ranks", rows, "me", Json.of("rank", own.getOrDefault("rank", 0L), "points", points, "actual_points", posted));
    }

    private static Map<String, Object> row(String id, Object name, Object level, long points) {
        Object user = Json.at(GameServer.neighbour(id), "data", "user");
        return Json.of("cid", id, "user_name", name == null ? Json.at(user, "user_name") : name, "level", level == null ? Json.at(user, "level") : level, "points", points,
            "last_updated", String.valueOf(Host.seconds()));
    }

    /** Somebody on the boards without a farm of his own shows one of the neighbours' under his name. */
    static Map<String, Object> farm(String id) {
        Object player = players().stream().filter(one -> Json.text(Json.at(one, "cid")).equals(id) && Json.at(one, "farm") != null).findFirst().orElse(null);
        if (player == null) return Json.of();
        Map<String, Object> farm = GameServer.neighbour(Json.text(Json.at(player, "farm"))), user = Json.map(Json.at(farm, "data", "user"));
        for (String key : List.of("cid", "user_name", "level")) user.put(key, Json.at(player, key));
        user.put("farm_name", Json.at(player, "user_name"));
        user.remove("facebook_id");                                  // his face is his own
        return farm;
    }
}
