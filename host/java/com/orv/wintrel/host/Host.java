package com.orv.wintrel.host;

import com.orv.wintrel.core.HostBridge;
import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.LinkOption;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.nio.file.StandardOpenOption;
import java.nio.file.attribute.PosixFilePermissions;
import java.time.Instant;
import java.time.LocalDate;
import java.time.ZoneId;
import java.util.HashMap;
import java.util.List;
import java.util.Map;
import java.util.TreeMap;
import java.util.concurrent.ExecutionException;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;
import java.util.concurrent.Future;
import java.util.concurrent.TimeUnit;
import java.util.concurrent.TimeoutException;
import java.util.function.Predicate;
import java.util.regex.Matcher;
import java.util.regex.Pattern;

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
    private static final ExecutorService TERMINAL = Executors.newSingleThreadExecutor(task -> {
        Thread thread = new Thread(task, "terminal");
        thread.setDaemon(true);
        return thread;
    });
    private static Future<?> shown;

    private Host() {}

    /** The settings file that the build writes: one name=value a line, values taken as they stand. */
    static void readBuild(Path file) throws IOException {
        for (String line : Files.readAllLines(file)) {
            int equals = line.indexOf('=');
            if (equals > 0) build.put(line.substring(0, equals), line.substring(equals + 1));
        }
    }

    public static String build(String name, String fallback) { return build.getOrDefault(name, fallback); }

    /** What a switch may be: these words, or what the pattern fits and the one word describes. */
    private record Values(List<String> shown, Predicate<String> fit) {
        static Values of(String... words) { return new Values(List.of(words), List.of(words)::contains); }
        static Values like(String shown, String pattern) { return new Values(List.of(shown), Pattern.compile(pattern).asMatchPredicate()); }
    }

    private static final Map<String, Values> SWITCHES = new TreeMap<>(Map.ofEntries(
        Map.entry("ads", new Values(List.of("FILE"), name -> Files.isReadable(inDeployment(name)))),
        Map.entry("announcements", Values.of("some")),
        Map.entry("answers", Values.of("lost")),
        Map.entry("awards", Values.of("some")),
        Map.entry("edition", Values.of("station")),
        Map.entry("event", Values.of(Events.KINDS)),
        Map.entry("friends", Values.of("connected")),
        Map.entry("inches", Values.like("INCHES", "[1-9]\\d?(\\.\\d+)?")),
        Map.entry("kits", Values.of("on")),
        Map.entry("offers", Values.of("on", "films")),
        Map.entry("store", Values.of("buys")),
        Map.entry("video", Values.of("watched")),
        Map.entry("wall", Values.like("GEMS", "\\d{1,9}"))));
    private static final Pattern SWITCH_LINE = Pattern.compile("# with (\\w+)(?:=(.*?))?\\s*");
    private static final String ON_COMMAND_LINE = "-Dfarm.", IN_SCRIPT = "# with ";

    /** All of them with their values, as they are written on the command line. */
    static List<String> switches() { return SWITCHES.keySet().stream().map(name -> allowed(ON_COMMAND_LINE, name)).toList(); }

    private static String allowed(String before, String name) { return before + name + "=" + String.join(", ", SWITCHES.get(name).shown()); }

    private static void checkSwitch(String before, String name, String value) {
        if (!SWITCHES.containsKey(name)) throw new IllegalArgumentException("There is no " + before + name + ", but " + String.join(", ", SWITCHES.keySet()) + ".");
        if (!SWITCHES.get(name).fit().test(value)) throw new IllegalArgumentException("There is no " + before + name + "=" + value + ", but " + allowed(before, name) + ".");
    }

    /** A switch or value that nobody would look at is an IllegalArgumentException with a line for the player. */
    static void checkSwitches() {
        for (String name : System.getProperties().stringPropertyNames())
            if (name.startsWith("farm.")) checkSwitch(ON_COMMAND_LINE, name.substring(5), System.getProperty(name));
    }

    /** A switch for trying out what a desktop lacks, such as -Dfarm.store=buys; "" when not given. */
    public static String testSwitch(String name) { return System.getProperty("farm." + name, ""); }

    /** Lines "# with store=buys" at the head of a script are its switches; one on the command line wins. */
    static void takeSwitches(Path script) throws IOException {
        for (String line : Files.readAllLines(script)) {
            if (!line.startsWith("#")) return;
            Matcher given = SWITCH_LINE.matcher(line);
            if (!given.matches()) continue;
            String value = given.group(2) == null ? "" : given.group(2);
            checkSwitch(IN_SCRIPT, given.group(1), value);
            System.getProperties().putIfAbsent("farm." + given.group(1), value);
        }
    }

    public static long millis() { return pinnedMillis >= 0 ? pinnedMillis : System.currentTimeMillis(); }
    public static long seconds() { return millis() / 1000; }
    /** The day of a time, by its number: it changes with the date on the newspaper. */
    static long day(long seconds) { return LocalDate.ofInstant(Instant.ofEpochSecond(seconds), ZoneId.systemDefault()).toEpochDay(); }
    public static void pinClock(long millis) { pinnedMillis = millis; }

    /** The device's own folder: ids, the logged-in user, reminders, purchases. */
    public static Path device(String name) { return data.resolve("device").resolve(name); }

    /** A file by its path, or by its name among those of the deployment. */
    public static Path inDeployment(String name) { return Files.exists(Path.of(name)) ? Path.of(name) : deployment.resolve(name); }

    /** Makes a folder, with those above it that are missing, for the player alone. One that is there keeps its rights: it may be anybody's. */
    public static void makeFolder(Path folder) throws IOException {
        if (!Files.isDirectory(folder)) Files.createDirectories(folder, PosixFilePermissions.asFileAttribute(PosixFilePermissions.fromString("rwx------")));
    }

    /** What happened, for the log alone. */
    public static void log(String text) { line(text, showLog); }
    /** What the player at the terminal looks for. */
    public static void tell(String text) { line(text, true); }
    /** What went wrong: the terminal shows it too. */
    public static void warn(String text) { line(text, true); }
    public static void log(String doing, Throwable problem) { warn(doing + ": " + problem); }

    /** Begins the log of this run in the data folder, beside that of the run before. */
    static void beginLog() throws IOException {
        Path log = data.resolve("log.txt");
        if (Files.exists(log, LinkOption.NOFOLLOW_LINKS)) Files.move(log, data.resolve("log.before.txt"), StandardCopyOption.REPLACE_EXISTING);
        Files.createFile(log, PosixFilePermissions.asFileAttribute(PosixFilePermissions.fromString("rw-------")));   // the folder may be open to others
        logFile = log;
    }

    /** The game's library writes there too. */
    static void keepLog(boolean showAll) {
        showLog = showAll;
        HostBridge.keepLog(logFile.toString(), showAll);
    }

    private static void line(String text, boolean show) {
        String line = seconds() + " java: " + text + "\n";
        if (show) show(line);
        try {
            if (logFile != null) Files.writeString(logFile, line, StandardOpenOption.CREATE, StandardOpenOption.APPEND);
        } catch (IOException problem) {
            if (!show) show(line);
        }
    }

    /** A terminal that was stopped, or that nobody reads, takes nothing: after a moment the game goes on without telling it, until it listens again. */
    private static synchronized void show(String line) {
        if (shown != null && !shown.isDone()) return;
        shown = TERMINAL.submit(() -> System.err.print(line));
        try {
            shown.get(500, TimeUnit.MILLISECONDS);
        } catch (TimeoutException | ExecutionException unheard) {
            // The log has it.
        } catch (InterruptedException stop) {
            Thread.currentThread().interrupt();
        }
    }
}
