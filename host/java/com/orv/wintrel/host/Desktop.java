package com.orv.wintrel.host;

import com.orv.convivio.ConvivioHelper;
import com.orv.wintrel.core.HostBridge;
import com.orv.wintrel.core.WTJCoreHelper;
import com.orv.wintrel.modules.LocalNotificationHelper;
import java.io.IOException;
import java.math.BigDecimal;
import java.nio.channels.FileChannel;
import java.nio.file.FileSystemException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardOpenOption;
import java.util.concurrent.CountDownLatch;
import java.util.concurrent.TimeUnit;

/** Launches the game library as a phone does, on the thread that made the virtual machine. */
public final class Desktop {
    private static final String HELP = """
        ./play [--farm NAME] [--data FOLDER] [--size WIDTHxHEIGHT] [--demo] [--log]
        ./play --headless --script FILE [--farm NAME] [--data FOLDER] [--size WIDTHxHEIGHT] [--clock EPOCH] [--log]
        """;

    private static FileChannel lock;

    private Desktop() {}

    /** build: where libraries and settings were built. Answers the exit code. */
    static int launch(String build, String assets, String deployment, String[] options) throws IOException {
        String script = null, data = null, application = null, farm = null;
        long clock = 0;
        boolean headless = false, sized = false, showLog = false;
        try {
            for (int i = 0; i < options.length; i++) {
                switch (options[i]) {
                    case "--headless" -> headless = true;
                    case "--log" -> showLog = true;
                    case "--demo" -> application = "demo";
                    case "--application" -> application = options[++i];
                    case "--script" -> script = options[++i];
                    case "--data" -> data = options[++i];
                    case "--farm" -> farm = options[++i];
                    case "--clock" -> clock = Long.parseLong(options[++i]);
                    case "--size" -> {
                        String[] size = options[++i].split("x");
                        Host.width = Integer.parseInt(size[0]);
                        Host.height = Integer.parseInt(size[1]);
                        sized = true;
                    }
                    default -> throw new IllegalArgumentException(options[i]);
                }
            }
            if (headless && !sized) {   // the size that the layouts are designed for: scripts name pixels of it
                Host.width = 960;
                Host.height = 640;
            }
            if (Host.width < 1 || Host.height < 1 || Host.width > 8192 || Host.height > 8192 || clock < 0) throw new IllegalArgumentException("a size or time out of range");
        } catch (IllegalArgumentException | ArrayIndexOutOfBoundsException problem) {
            System.err.print("not understood: " + problem.getMessage() + "\n" + HELP);
            return 2;
        }

        Host.readBuild(Path.of(build, "generated", "build.properties"));
        Host.assets = Path.of(assets);
        Host.deployment = Path.of(deployment);
        Host.scripted = script != null;
        if (Host.scripted && Files.isReadable(Path.of(script))) {
            if (farm == null) farm = Farms.wantedBy(Path.of(script));
            Host.takeSwitches(Path.of(script));
        }
        if (farm != null && !Farms.names().contains(farm)) {
            System.err.println("There is no farm " + farm + ", but " + String.join(", ", Farms.names()) + ".");
            return 2;
        }
        if (Host.unknownSwitch() != null) {
            System.err.println("There is no switch -D" + Host.unknownSwitch() + "; README.md names them all.");
            return 2;
        }
        boolean passing = data == null && headless;
        Host.data = data != null ? Path.of(data).toAbsolutePath() : passing ? Files.createTempDirectory("farm") : home(farm);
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
            if (farm != null) Farms.begin(farm);
            dropStrandedConfiguration();
        } catch (IOException problem) {
            String reason = problem instanceof FileSystemException file ? file.getReason() : problem.getMessage();
            System.err.println("The farm cannot be kept in this folder: " + Host.data + (reason == null ? "" : " (" + reason + ")"));
            return 1;
        }
        Events.configure();

        System.load(Path.of(build, "libfarm.so").toString());
        Host.keepLog(showLog);
        if (application != null) System.load(Path.of(build, "host", "libfarm_" + application + ".so").toString());
        HostBridge.setAssetRoot(Host.assets.toString());
        WTJCoreHelper.setNativeExternalWriteablePath(Host.data + "/");
        ConvivioHelper.logIn();
        LocalNotificationHelper.resume();

        // A game ended from the terminal leaves like one whose window was closed: it saves first.
        CountDownLatch over = new CountDownLatch(1);
        Runtime.getRuntime().addShutdownHook(new Thread(() -> {
            HostBridge.closeWindow(false);
            try {
                if (!over.await(10, TimeUnit.SECONDS)) Host.warn("the game does not end");
            } catch (InterruptedException stop) {
                Thread.currentThread().interrupt();
            }
        }));

        try {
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
            if (!headless) {
                int[] size = HostBridge.fitScreen(Host.width, Host.height);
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
     * The game keeps its copy of the server configuration until the app ships a higher version. Earlier builds
     * numbered theirs above any app's, so such a copy would stay for ever.
     */
    static void dropStrandedConfiguration() throws IOException {
        Path copy = Host.data.resolve("document").resolve("gameConfig.json");
        Object version = Json.at(Json.object(Disk.read(copy)), "Response", "GlobalConfig", "version");
        if (version instanceof BigDecimal number && number.compareTo(new BigDecimal(Host.build("appVersion", "1"))) > 0) Files.delete(copy);
    }

    /** Farms that one begins with are kept apart from the player's own. */
    private static Path home(String farm) {
        String shared = System.getenv("XDG_DATA_HOME");
        return (shared != null && !shared.isEmpty() ? Path.of(shared) : Path.of(System.getProperty("user.home"), ".local", "share")).resolve(farm == null ? "farm" : "farm-" + farm);
    }
}
