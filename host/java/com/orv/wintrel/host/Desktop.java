package com.orv.wintrel.host;

import com.orv.convivio.ConvivioHelper;
import com.orv.wintrel.core.HostBridge;
import com.orv.wintrel.core.WTJCoreHelper;
import com.orv.wintrel.modules.LocalNotificationHelper;
import java.io.IOException;
import java.io.UncheckedIOException;
import java.math.BigDecimal;
import java.nio.channels.FileChannel;
import java.nio.file.FileSystemException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardOpenOption;
import java.util.Map;
import java.util.concurrent.CountDownLatch;
import java.util.concurrent.TimeUnit;
import java.util.stream.Stream;

/** Launches the game library as a phone does, on the thread that made the virtual machine. */
public final class Desktop {
    private static FileChannel lock;

    private Desktop() {}

    /** build: where libraries and settings were built. Answers the exit code. */
    static int launch(String build, String assets, String deployment, String[] options) throws IOException {
        Map<Option, String> given;
        String farm;
        try {
            given = Option.read(options);
            if (given.containsKey(Option.HELP)) {
                System.out.print(Option.help());
                return 0;
            }
            Host.readBuild(Path.of(build, "generated", "build.properties"));
            Host.assets = Path.of(assets);
            Host.deployment = Path.of(deployment);
            farm = given.get(Option.FARM);
            if (given.containsKey(Option.SCRIPT)) farm = prepareScript(Path.of(given.get(Option.SCRIPT)), farm);
            if (farm != null && !Farms.names().contains(farm))
                throw new IllegalArgumentException("There is no farm " + farm + ", but " + String.join(", ", Farms.names()) + ".");
            Host.checkSwitches();
            String other = given.get(Option.APPLICATION);
            if (other != null && !Files.exists(Path.of(build, "host", "libfarm_" + other + ".so"))) throw new IllegalArgumentException("There is no application " + other + ".");
        } catch (IllegalArgumentException misunderstood) {
            System.err.println(misunderstood.getMessage() + " ./play --help lists the options.");
            return 2;
        }
        boolean screen = Stream.of("DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER").anyMatch(name -> System.getenv(name) != null);
        if (!screen && !given.containsKey(Option.HEADLESS)) {
            System.err.println("There is no screen here. tests/scripts/README.md tells how to play without one.");
            return 1;
        }
        String script = given.get(Option.SCRIPT), data = given.get(Option.DATA);
        String application = given.getOrDefault(Option.APPLICATION, given.containsKey(Option.DEMO) ? "demo" : null);
        boolean headless = given.containsKey(Option.HEADLESS), showLog = given.containsKey(Option.LOG);
        long clock = Long.parseLong(given.getOrDefault(Option.CLOCK, "0"));
        // Without a screen the size that the layouts are designed for: scripts name pixels of it.
        String[] wanted = given.getOrDefault(Option.SIZE, headless ? "960x640" : Host.width + "x" + Host.height).split("x");
        Host.width = Integer.parseInt(wanted[0]);
        Host.height = Integer.parseInt(wanted[1]);
        Host.scripted = script != null;
        boolean passing = data == null && Host.scripted;      // no script touches the player's own farm
        Host.data = data != null ? Path.of(data).toAbsolutePath() : passing ? Files.createTempDirectory("farm") : home(farm, System.getenv("XDG_DATA_HOME"));
        Path left = Host.device("clock");
        try {
            for (String folder : new String[] {"", "document", "cache", "temp", "assets", "device"}) Host.makeFolder(Host.data.resolve(folder));

            // Two games on one folder would overwrite each other's farm. The lock goes with the process.
            lock = FileChannel.open(Host.device("lock"), StandardOpenOption.CREATE, StandardOpenOption.WRITE);
            if (lock.tryLock() == null) {
                System.err.println("This farm is open already: " + Host.data);
                return 1;
            }

            // A script goes on when the one before it ended.
            if (clock == 0) clock = Host.scripted && Files.exists(left) ? Long.parseLong(Disk.read(left)) : Farms.LEFT;
            if (Host.scripted) Host.pinClock(clock * 1000);
            if (!Farms.begin(farm) && given.containsKey(Option.FARM)) {   // a script plays on the farm that it is given
                System.err.println("This folder has another farm than " + farm + ": " + Host.data);
                return 2;
            }
            dropStrandedConfiguration();
            Host.beginLog();
        } catch (IOException problem) {
            String reason = problem instanceof FileSystemException file ? file.getReason() : problem.getMessage();
            System.err.println("The farm cannot be kept in this folder: " + Host.data + (reason == null ? "" : " (" + reason + ")"));
            return 1;
        }

        System.load(Path.of(build, "libfarm.so").toString());

        CountDownLatch over = new CountDownLatch(1);
        try {
            if (!leaveWhenTold(over)) return 1;
            Host.keepLog(showLog);
            if (application != null) System.load(Path.of(build, "host", "libfarm_" + application + ".so").toString());
            HostBridge.setAssetRoot(Host.assets.toString());
            WTJCoreHelper.setNativeExternalWriteablePath(Host.data + "/");
            ConvivioHelper.logIn();
            LocalNotificationHelper.resume();

            if (script != null) {
                System.load(Path.of(build, "host", "libfarm_driver.so").toString());
                int result = ScriptDriver.run(script, clock, Host.width, Host.height);
                try {
                    Disk.write(left, String.valueOf(Host.seconds()));
                } catch (IOException problem) {
                    Host.log("keeping the time for the next script", problem);
                }
                return result;
            }
            if (!given.containsKey(Option.SIZE)) {
                int[] size = HostBridge.shapeForScreen(Host.width, Host.height);
                Host.width = size[0];
                Host.height = size[1];
            }
            if (HostBridge.start(Host.width, Host.height)) {
                HostBridge.run();
                return 0;
            }
            System.err.println("The game did not start.");
            return 1;
        } finally {
            Answers.await(5000);
            GameServer.stop();
            if (passing) Disk.remove(Host.data);
            over.countDown();
        }
    }

    /**
     * A game ended from the terminal leaves like one whose window was closed: it saves first. False when the process is
     * ending already.
     */
    private static boolean leaveWhenTold(CountDownLatch over) {
        try {
            Runtime.getRuntime().addShutdownHook(new Thread(() -> {
                HostBridge.closeWindow(false);
                try {
                    if (!over.await(10, TimeUnit.SECONDS)) Host.warn("the game does not end");
                } catch (InterruptedException stop) {
                    Thread.currentThread().interrupt();
                }
            }));
            return true;
        } catch (IllegalStateException ending) {
            return false;
        }
    }

    /** Takes over the switches that a script names; answers the farm to begin with, the given one or the script's own. */
    private static String prepareScript(Path script, String farm) {
        try {
            Host.takeSwitches(script);
            return farm == null ? Farms.wantedBy(script) : farm;
        } catch (IOException | UncheckedIOException problem) {
            throw new IllegalArgumentException("There is no script to read: " + script + ".", problem);
        }
    }

    /**
     * The game keeps its copy of the server configuration until the app ships a higher version. Earlier builds
     * numbered theirs above any app's, so such a copy would stay for ever.
     */
    static void dropStrandedConfiguration() throws IOException {
        Path copy = Host.data.resolve("document").resolve("gameConfig.json");
        Object version = Json.at(Json.object(Disk.read(copy)), "Response", "GlobalConfig", "version");
        if (version instanceof BigDecimal number && number.compareTo(new BigDecimal(Host.build("appVersion", "1"))) > 0) Files.delete(copy);
    }

    /**
     * Where a farm is kept; one that was begun with has a folder beside the player's own. shared: XDG_DATA_HOME, which does not
     * count when it is relative, for each folder that the game is started from would have a farm of its own.
     */
    static Path home(String farm, String shared) {
        Path all = shared != null && shared.startsWith("/") ? Path.of(shared) : Path.of(System.getProperty("user.home"), ".local", "share");
        return all.resolve(farm == null ? "farm" : "farm-" + farm);
    }
}
