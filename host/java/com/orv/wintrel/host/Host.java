package com.orv.wintrel.host;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.attribute.PosixFilePermissions;
import java.util.HashMap;
import java.util.Map;

/** Where this run lives: folders, build settings, the clock, and the options of the command line. */
public final class Host {
    public static Path data, assets, deployment;
    public static int width = 1280, height = 800;
    /** A script drives the game: time is pinned, nothing is opened outside the process. */
    public static boolean scripted;
    private static Map<String, String> build = new HashMap<>();
    private static volatile long pinnedMillis = -1;

    private Host() {}

    /** The settings file that the build writes: one name=value a line, values taken as they stand. */
    static void readBuild(Path file) throws IOException {
        for (String line : Files.readAllLines(file)) {
            int equals = line.indexOf('=');
            if (equals > 0) build.put(line.substring(0, equals), line.substring(equals + 1));
        }
    }

    public static String build(String name, String fallback) { return build.getOrDefault(name, fallback); }

    /** A switch for trying out what a desktop lacks, such as -Dfarm.store=buys; "" when not given. */
    public static String testSwitch(String name) { return System.getProperty("farm." + name, ""); }

    public static long millis() { return pinnedMillis >= 0 ? pinnedMillis : System.currentTimeMillis(); }
    public static long seconds() { return millis() / 1000; }
    public static void pinClock(long millis) { pinnedMillis = millis; }

    /** The device's own folder: ids, the logged-in user, reminders, purchases. */
    public static Path device(String name) { return data.resolve("device").resolve(name); }

    public static void makeFolder(Path folder) throws IOException {
        Files.createDirectories(folder);
        Files.setPosixFilePermissions(folder, PosixFilePermissions.fromString("rwx------"));
    }

    public static void log(String text) { System.err.println("java: " + text); }
    public static void log(String doing, Throwable problem) { log(doing + ": " + problem); }
}
