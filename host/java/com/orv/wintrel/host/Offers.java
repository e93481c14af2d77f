package com.orv.wintrel.host;

import java.util.List;
import java.util.Map;

/**
 * The server's configuration with every timed offer of the store, which the desktop's own game does without: -Dfarm.offers=on.
 * With =films each customer on the farm offers one, where players see it a quarter of the times.
 * The offers were written around the clock of scripts; here they run around the player's. They move by whole days, for
 * by its end the game tells a sale that it has shown from a new one.
 */
final class Offers {
    private static final long WRITTEN_AT = 1_800_000_000L, MARGIN = 2_000_000, DAY = 86_400;

    private Offers() {}

    static Map<String, Object> configuration() {
        Map<String, Object> config = Json.object(Disk.read(Host.deployment.resolve("gameConfigWithOffers.json")));
        Json.map(config.get("Response")).remove("EventConfig");
        if (Host.testSwitch("offers").equals("films")) {
            Map<String, Object> films = config;
            for (String key : List.of("Response", "CustomConfig", "sponsor_pay_offers", "rewarded_video", "conditions")) films = Json.map(films.get(key));
            films.put("display_probability_npc", 100);
        }
        return Json.map(moved(config, Math.floorDiv(Host.seconds() - WRITTEN_AT, DAY) * DAY));
    }

    private static Object moved(Object value, long by) {
        if (value instanceof Map<?, ?>) {
            Map<String, Object> map = Json.map(value);
            map.replaceAll((key, inner) -> moved(inner, by));
            return map;
        }
        if (value instanceof List<?> list) return list.stream().map(inner -> moved(inner, by)).toList();
        boolean time = value instanceof Number number && Math.abs(number.longValue() - WRITTEN_AT) < MARGIN;
        return time ? ((Number) value).longValue() + by : value;
    }
}
