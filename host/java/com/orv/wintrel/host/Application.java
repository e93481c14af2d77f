package com.orv.wintrel.host;

import java.util.Map;

/** The application configuration of the deployment, with the word "local" turned into our own server's addresses. */
public final class Application {
    private static final Map<String, String> LOCAL = Map.of(
        "game_server_url", "g/", "game_server_url_am", "g/", "social_server_url", "s/", "game_log_server_url", "l/",
        "game_log_server_url_am", "l/", "in_app_log_server_url", "p/", "json_link", "u/updates", "recovery_json_url", "u/recovery/");
    private static Map<String, Object> settings;

    private Application() {}

    private static synchronized Map<String, Object> settings() {
        if (settings != null) return settings;
        settings = Json.object(Disk.read(Host.deployment.resolve("application.json")));
        if (settings.isEmpty()) Host.warn("no application configuration in " + Host.deployment);
        for (Map.Entry<String, Object> setting : settings.entrySet())
            if ("local".equals(setting.getValue()) && LOCAL.containsKey(setting.getKey()))
                setting.setValue(GameServer.address() + LOCAL.get(setting.getKey()));
        // The edition in which the station is repaired first.
        if (Host.testSwitch("edition").equals("station")) {
            settings.put("is_Dunmeadow_Reskin", true);
            settings.put("game_reskin_code", "_STATION");
        }
        // Rewarded videos and native advertisements, which no configuration can switch on.
        if (Host.testSwitch("kits").equals("on")) settings.put("kits_on", true);
        return settings;
    }

    /** The whole configuration as JSON text, "" when there is none. */
    public static String text() { return settings().isEmpty() ? "" : Json.write(settings()); }
    public static String setting(String name) { return Json.text(settings().get(name)); }
}
