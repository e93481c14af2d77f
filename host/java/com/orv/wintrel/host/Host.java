package com.orv.wintrel.host;

import com.orv.wintrel.core.HostBridge;
import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.LinkOption;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.nio.file.StandardOpenOption;
import java.nio.file.attribute.PosixFilePermissions;
import java.util.HashMap;
import java.util.Map;
import java.util.Set;

/** Where this run lives: folders, build settings, the clock, and the options of the command line. */
public final class Host {
    public static Path data, assets, deployment;
    public static int width = 1280, height = 800;
    /** A script drives the game: time is pinned, nothing is opened outside the process. */
    public static boolean scripted;
    private static Map<String, String> build = new HashMap<>();
    private static volatile long pinnedMillis = -1;
    private static volatile Path logFile;
    private static volatile boolean showLog = true;

    private Host() {}

    /** The settings file that the build writes: one name=value a line, values taken as they stand. */
    static void readBuild(Path file) throws IOException {
        for (String line : Files.readAllLines(file)) {
            int equals = line.indexOf('=');
            if (equals > 0) build.put(line.substring(0, equals), line.substring(equals + 1));
        }
    }

    public static String build(String name, String fallback) { return build.getOrDefault(name, fallback); }

    private static final Set<String> SWITCHES = Set.of("ads", "announcements", "awards", "edition", "event", "friends", "inches",
        "kits", "offers", "store", "video", "wall");

    /** A switch that was given and that nobody would look at; null: none. */
    static String unknownSwitch() {
        for (String name : System.getProperties().stringPropertyNames())
            if (name.startsWith("farm.") && !SWITCHES.contains(name.substring(5))) return name;
        return null;
    }

    /** A switch for trying out what a desktop lacks, such as -Dfarm.store=buys; "" when not given. */
    public static String testSwitch(String name) { return System.getProperty("farm." + name, ""); }

    /** Lines "# with store=buys" at the head of a script are its switches; one on the command line wins. */
    static void takeSwitches(Path script) throws IOException {
        for (String line : Files.readAllLines(script)) {
            if (!line.startsWith("#")) return;
            int equals = line.indexOf('=');
            if (line.startsWith("# with ") && equals > 0) System.getProperties().putIfAbsent("farm." + line.substring(7, equals), line.substring(equals + 1).strip());
        }
    }

    public static long millis() { return pinnedMillis >= 0 ? pinnedMillis : System.currentTimeMillis(); }
    public static long seconds() { return millis() / 1000; }
    public static void pinClock(long millis) { pinnedMillis = millis; }

    /** The device's own folder: ids, the logged-in user, reminders, purchases. */
    public static Path device(String name) { return data.resolve("device").resolve(name); }

    /** Makes a folder, with those above it that are missing, for the player alone. One that is there keeps its rights: it may be anybody's. */
    public static void makeFolder(Path folder) throws IOException {
        if (!Files.isDirectory(folder)) Files.createDirectories(folder, PosixFilePermissions.asFileAttribute(PosixFilePermissions.fromString("rwx------")));
    }

    /** What happened, for the log alone. */
    public static void log(String text) { line(text, showLog); }
    /** What went wrong: the terminal shows it too. */
    public static void warn(String text) { line(text, true); }
    public static void log(String doing, Throwable problem) { warn(doing + ": " + problem); }

    /** Keeps the log of this run in the data folder, beside that of the run before. */
    static void keepLog(boolean showAll) throws IOException {
        logFile = data.resolve("log.txt");
        if (Files.exists(logFile, LinkOption.NOFOLLOW_LINKS)) Files.move(logFile, data.resolve("log.before.txt"), StandardCopyOption.REPLACE_EXISTING);
        Files.createFile(logFile, PosixFilePermissions.asFileAttribute(PosixFilePermissions.fromString("rw-------")));   // the folder may be open to others
        showLog = showAll;
        HostBridge.keepLog(logFile.toString(), showAll);
    }

    private static void line(String text, boolean show) {
        String line = seconds() + " java: " + text + "\n";
        if (show) System.err.print(line);
        try {
            if (logFile != null) Files.writeString(logFile, line, StandardOpenOption.CREATE, StandardOpenOption.APPEND);
        } catch (IOException problem) {
            if (!show) System.err.print(line);
        }
    }
}
