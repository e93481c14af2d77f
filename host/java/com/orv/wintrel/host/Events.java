package com.orv.wintrel.host;

import java.io.IOException;
import java.nio.file.Path;
import java.util.Map;

/**
 * What a phone would get with the server's configuration. The timed event of the week runs from Monday to Saturday, and on
 * Sunday the ranks are shown. Scripts have none, unless -Dfarm.event=KIND asks for one: that is announced at once and begins
 * in an hour. Announcements greet the player, one at each start; scripts have them with -Dfarm.announcements=some.
 */
public final class Events {
    private static final long HOUR = 3600, DAY = 24 * HOUR, WEEK = 7 * DAY, FIRST_MONDAY = 4 * DAY, RANKS_KNOWN = 6 * DAY + HOUR;
    static final String[] KINDS = {"orders", "crops", "visitors", "train", "page"};

    private Events() {}

    /** Writes the configuration that the game reads next. */
    public static void configure() {
        Map<String, Object> event = current();
        boolean offers = !Host.testSwitch("offers").isEmpty(), announcements = !Host.scripted || !Host.testSwitch("announcements").isEmpty();
        if (event == null && !offers && !announcements) return;
        Map<String, Object> config = offers ? Offers.configuration() : Json.object(Disk.read(Host.assets.resolve("gameConfig.json")));
        Map<String, Object> response = Json.map(config.get("Response"));
        if (event != null) response.put("EventConfig", event);
        if (announcements) response.put("game_messages", Json.list(Json.parse(Disk.read(Host.deployment.resolve("announcements.json")))));
        keep(Host.data.resolve("document").resolve("gameConfig.json"), Json.write(config));
    }

    /** The game goes on without an event when the disk is full. */
    private static void keep(Path file, String text) {
        try {
            Disk.write(file, text);
        } catch (IOException problem) {
            Host.log("keeping " + file, problem);
        }
    }

    /** Null: there is none. A running event keeps its times when the game starts again. */
    private static Map<String, Object> current() {
        String wanted = Host.testSwitch("event");
        if (wanted.isEmpty() && Host.scripted) return null;
        long week = (Host.seconds() - FIRST_MONDAY) / WEEK, start = FIRST_MONDAY + week * WEEK, announced = start;
        if (!wanted.isEmpty()) {
            String begun = Disk.read(Host.device("event"));          // "orders 1800003600"
            start = begun.matches(wanted + " \\d{1,10}") ? Long.parseLong(begun.substring(wanted.length() + 1)) : 0;
            if (start + WEEK <= Host.seconds()) start = Host.seconds() + HOUR;
            announced = start - HOUR;
            keep(Host.device("event"), wanted + " " + start);
        }
        String kind = wanted.isEmpty() ? KINDS[(int) (week % KINDS.length)] : wanted;
        Map<String, Object> event = Json.map(Json.object(Disk.read(Host.deployment.resolve("events.json")).replace("\"local/", "\"" + GameServer.address())).get(kind));
        event.put("event_id", String.valueOf(start));                // the player's points hang on it
        event.put("last_event_id", start - WEEK);
        event.put("announcement_start_time", announced);
        event.put("start_ts", start);
        event.put("end_ts", start + 6 * DAY - 1);
        event.put("rank_calculation_end_ts", start + RANKS_KNOWN);
        event.put("rank_display_end_ts", start + 7 * DAY - 1);
        return event;
    }

    /** An event's number is the time at which it begins. Anything else begins now, and nobody has points of it. */
    static long start(String id) { return id.matches("\\d{1,10}") ? Long.parseLong(id) : Host.seconds(); }

    /** Whether the player has won this prize: he has points of an event whose ranks are known. It then bears that time and his rank. */
    static boolean isWon(Map<String, Object> prize, String player, Map<String, Object> farm) {
        String id = Json.text(Json.at(farm, "data", "event_model", "event_id"));
        long known = start(id) + RANKS_KNOWN;
        if (known > Host.seconds() || Json.number(Json.at(farm, "data", "event_model", "event_points")) <= 0) return false;
        prize.put("timestamp", String.valueOf(known));
        Json.map(prize.get("additional_params")).put("user_rank", Json.at(Ranks.event(player, id), "me", "rank"));
        return true;
    }

    /** The page that an event refers to, in the language that its name ends in. */
    static String page(String name) {
        boolean french = name.endsWith("_fr.html");
        String title = french ? "L'événement de la semaine" : "This week's event";
        String text = french ? "Chaque semaine, quelque chose rapporte davantage à la ferme. Jouez, gagnez des points et montez au classement\u00a0!"
            : "Every week something on the farm pays more. Play, collect points and climb the ranks!";
        return "<!doctype html><html><meta charset=\"utf-8\"><title>" + title + "</title><body style=\"font-family:sans-serif;background:#fff3d6;color:#5a3414;padding:2em\"><h1>"
            + title + "</h1><p>" + text + "</p></body></html>";
    }
}
