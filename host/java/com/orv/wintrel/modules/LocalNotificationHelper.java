package com.orv.wintrel.modules;

import com.orv.wintrel.host.Disk;
import com.orv.wintrel.host.Host;
import com.orv.wintrel.host.Json;
import com.orv.wintrel.host.Outside;
import java.io.IOException;
import java.util.Comparator;
import java.util.HashMap;
import java.util.Map;
import java.util.concurrent.Executors;
import java.util.concurrent.Future;
import java.util.concurrent.ScheduledExecutorService;
import java.util.concurrent.TimeUnit;

/** Reminders, kept on disk and shown as notices of the desktop while the game runs. */
public final class LocalNotificationHelper {
    private static final ScheduledExecutorService clock = Executors.newSingleThreadScheduledExecutor(task -> {
        Thread thread = new Thread(task, "reminders");
        thread.setDaemon(true);
        return thread;
    });
    private static final Map<String, Future<?>> timers = new HashMap<>();
    private static Map<String, Object> reminders;

    private LocalNotificationHelper() {}

    /** Sets the timers of what an earlier run left; at the launch. */
    public static synchronized void resume() {
        for (Map.Entry<String, Object> reminder : reminders().entrySet()) arm(reminder.getKey());
    }

    public static synchronized void setNotification(String seconds, String id, String text) {
        try {
            Double.parseDouble(seconds);
        } catch (NumberFormatException problem) {
            Host.log("a reminder without a time was refused");
            return;
        }
        reminders().put(id, Json.of("time", seconds, "text", text));
        save();
        arm(id);
    }

    public static synchronized void cancelNotification(String id) {
        disarm(id);
        if (reminders().remove(id) != null) save();
    }

    public static synchronized void cancelAllNotifications() {
        for (String id : reminders().keySet()) disarm(id);
        if (reminders().isEmpty()) return;
        reminders().clear();
        save();
    }

    private static Map<String, Object> reminders() {
        if (reminders == null) reminders = Json.object(Disk.read(Host.device("reminders.json")));
        return reminders;
    }

    private static void save() {
        try {
            Disk.writeAtOnce(Host.device("reminders.json"), Json.write(reminders()));      // the game sets them in the midst of a frame
        } catch (IOException problem) {
            Host.log("keeping the reminders", problem);
        }
    }

    /** In scripts: the clock was moved on, and what came due meanwhile rings now, the earliest first. */
    public static synchronized void ringPassed() {
        reminders().keySet().stream().filter(id -> due(id) <= Host.millis()).sorted(Comparator.comparingLong(LocalNotificationHelper::due)).toList()
            .forEach(LocalNotificationHelper::fire);
    }

    private static long due(String id) { return (long) (Double.parseDouble(Json.text(Json.at(reminders(), id, "time"))) * 1000); }

    private static void disarm(String id) {
        Future<?> timer = timers.remove(id);
        if (timer != null) timer.cancel(false);
    }

    private static void arm(String id) {
        disarm(id);
        if (Host.scripted) return;   // its clock does not run by itself
        long wait = Math.max(0, due(id) - Host.millis());
        timers.put(id, clock.schedule(() -> fire(id), wait, TimeUnit.MILLISECONDS));
    }

    private static synchronized void fire(String id) {
        timers.remove(id);
        Object reminder = reminders().remove(id);
        if (reminder == null) return;
        save();
        Outside.notice(Json.text(Json.at(reminder, "text")));
    }
}
