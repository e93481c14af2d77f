package com.orv.wintrel.host;

import com.orv.wintrel.core.WTJCoreHelper;
import com.orv.wintrel.modules.LocalNotificationHelper;
import com.orv.wintrel.modules.UtilHelper;
import com.orv.wintrel.modules.WTEmailController;
import java.io.ByteArrayOutputStream;
import java.io.IOException;
import java.io.PrintStream;
import java.lang.reflect.Method;
import java.lang.reflect.Modifier;
import java.net.InetAddress;
import java.net.ServerSocket;
import java.net.Socket;
import java.net.URI;
import java.net.http.HttpClient;
import java.net.http.HttpRequest;
import java.net.http.HttpResponse;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.attribute.PosixFilePermissions;
import java.util.ArrayList;
import java.util.Collections;
import java.util.List;
import java.util.Locale;
import java.util.Map;
import java.util.Objects;
import java.util.Random;
import java.util.Set;
import java.util.TimeZone;
import java.util.TreeMap;
import java.util.TreeSet;
import java.util.concurrent.Semaphore;
import java.util.regex.Matcher;
import java.util.regex.Pattern;
import java.util.stream.Stream;

/** Tests of the Java side outside the game. Arguments: the file build.properties, the class folder, the game library, the source folder. */
public final class HostTest {
    /** As the page writes one: without a result it answers nothing, and a parameter without a type is a text. */
    private static final Pattern METHOD = Pattern.compile("`(\\S+ )?(\\w+)\\(([^)]*)\\)`");
    private static final HttpClient CLIENT = HttpClient.newHttpClient();
    private static int failures;

    private static void same(Object expected, Object actual, String what) {
        if (Objects.equals(expected, actual)) return;
        failures++;
        System.err.println("FAILED " + what + ": expected " + expected + ", got " + actual);
    }

    public static void main(String[] arguments) throws Exception {
        Host.readBuild(Path.of(arguments[0]));
        Path root = Files.createTempDirectory("hosttest");
        Host.data = root.resolve("data");
        Host.assets = root.resolve("assets");
        Host.deployment = root.resolve("deployment");
        Host.pinClock(1_800_000_000_000L);
        json();
        encodings();
        parameters();
        silence();
        assets();
        farms();
        folders();
        reminders();
        terminal();
        configuration();
        events();
        server();
        page(Path.of(arguments[1]), arguments[2], Path.of(arguments[3]));
        Path build = Path.of(arguments[0]).getParent().getParent();
        commandLine(build.toString());
        fullDisk(build);
        folderInUse(build.toString());
        Disk.remove(root);
        if (failures > 0) System.exit(1);
        System.out.println("all well");
    }

    private static void reminders() throws Exception {
        Host.scripted = true;
        LocalNotificationHelper.setNotification(Long.toString(Host.seconds()), "7", "Wheat is ripe");
        LocalNotificationHelper.ringPassed();
        same("{}", Files.readString(Host.device("reminders.json")), "a reminder is gone when it rang");
        Host.scripted = false;
    }

    /** The library, the Java side and the page for whoever writes another one must have the same methods, in both directions. */
    private static void page(Path classes, String library, Path source) throws Exception {
        Process symbols = new ProcessBuilder("nm", "-D", "--defined-only", library).start();
        Set<String> exported = new TreeSet<>();
        for (String line : new String(symbols.getInputStream().readAllBytes()).split("\n"))
            if (line.contains(" T Java_")) exported.add(line.substring(line.indexOf("Java_") + 5));
        Set<String> declared = new TreeSet<>(), told = new TreeSet<>(), asked = new TreeSet<>();
        List<String> callers = callers(source);
        try (Stream<Path> files = Files.walk(classes)) {
            for (Path file : files.filter(path -> path.toString().endsWith(".class")).toList()) {
                String name = classes.relativize(file).toString().replace(".class", "");
                if (name.startsWith("com/orv/wintrel/host/")) continue;
                for (Method method : Class.forName(name.replace('/', '.'), false, HostTest.class.getClassLoader()).getDeclaredMethods()) {
                    String types = String.join(", ", Stream.of(method.getParameterTypes()).map(Class::getSimpleName).toList());
                    String signature = method.getReturnType().getSimpleName() + " " + name + "." + method.getName() + "(" + types + ")";
                    if (Modifier.isNative(method.getModifiers())) {
                        declared.add(name.replace('/', '_') + "_" + method.getName());
                        told.add(signature);
                    } else if (callers.stream().anyMatch(text -> text.contains('"' + name + '"') && text.contains('"' + method.getName() + '"'))) {
                        asked.add(signature);
                    }
                }
            }
        }
        same(true, exported.size() > 50 && asked.size() > 50, "methods were found");
        sameNames(exported, declared, "the natives of the library and those that Java declares");
        String[] parts = Files.readString(source.resolve("host/README.md")).split("\n## ");
        sameNames(told, tableOf(parts, "What Java tells the game"), "the natives that Java declares and those of the page");
        sameNames(asked, tableOf(parts, "What the game asks of Java"), "the methods that the library calls and those of the page");
    }

    private static void sameNames(Set<String> expected, Set<String> actual, String what) {
        Set<String> missing = new TreeSet<>(expected), unknown = new TreeSet<>(actual);
        missing.removeAll(actual);
        unknown.removeAll(expected);
        same("[] missing, [] unknown", missing + " missing, " + unknown + " unknown", what);
    }

    /** The files of the library that call Java. */
    private static List<String> callers(Path source) throws IOException {
        List<String> found = new ArrayList<>();
        for (String folder : new String[] {"engine", "WintrelSuite", "Catalogue", "Classes"}) {
            try (Stream<Path> files = Files.walk(source.resolve(folder))) {
                for (Path file : files.filter(path -> path.toString().matches(".*\\.(cpp|h)")).toList()) {
                    String text = Files.readString(file);
                    if (text.contains("Java::call")) found.add(text);
                }
            }
        }
        return found;
    }

    /** Rows "| `class` | `method(text, int number)` `boolean other()` | what for |"; without a class it is that of the row above. */
    private static Set<String> tableOf(String[] parts, String heading) {
        Set<String> found = new TreeSet<>();
        String owner = "";
        for (String part : parts) {
            if (!part.startsWith(heading + "\n")) continue;
            for (String row : part.split("\n")) {
                String[] cells = row.split("\\|");
                if (cells.length < 4 || !cells[2].contains("`")) continue;
                if (!cells[1].isBlank()) owner = cells[1].replace("`", "").strip();
                for (Matcher method = METHOD.matcher(cells[2]); method.find();) {
                    String result = method.group(1) == null ? "void" : method.group(1).strip();
                    List<String> types = Stream.of(method.group(3).split(", ")).filter(text -> !text.isEmpty())
                        .map(text -> text.contains(" ") ? text.substring(0, text.indexOf(' ')) : "String").toList();
                    found.add(result + " " + owner + "." + method.group(2) + "(" + String.join(", ", types) + ")");
                }
            }
        }
        return found;
    }

    private static void json() {
        String text = "{\"a\":[1,1.0,1.500000,-3,true,null,\"\\u00e9\\n\\\"\"],\"b\":{},\"c\":[]}";
        same("{\"a\":[1,1.0,1.500000,-3,true,null,\"\u00e9\\n\\\"\"],\"b\":{},\"c\":[]}", Json.write(Json.parse(text)), "numbers keep their digits");
        for (String bad : new String[] {"", "{", "[1,]", "{\"a\"}", "\"a", "1 2", "nul", "\\", "[1e999999999]", "[".repeat(65) + "]".repeat(65)}) {
            try {
                Json.parse(bad);
                same("refused", "taken", "bad JSON " + bad);
            } catch (IllegalArgumentException refused) {
                // as it should be
            }
        }
        Json.parse("[".repeat(64) + "]".repeat(64));
    }

    private static void encodings() {
        same("ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad", UtilHelper.calculateSHA256("abc"), "digest");
        String words = "J\u00fcrgen \ud83d\udc14";
        same(words, UtilHelper.getBase64Decoding(UtilHelper.getBase64Encoding(words)), "Base64 there and back");
        for (String other : new String[] {"", "{\"data\":1}", "abc", "/////w==", "YWJj\n"}) same("", UtilHelper.getBase64Decoding(other), "not Base64: " + other);
        for (String bad : new String[] {"90s", "", Long.toString(Long.MAX_VALUE)}) same(bad, UtilHelper.getFormatedDate(bad), "no date");
        Locale language = Locale.getDefault();
        TimeZone home = TimeZone.getDefault();
        Locale.setDefault(Locale.forLanguageTag("ar-EG-u-nu-arab"));
        TimeZone.setDefault(TimeZone.getTimeZone("Pacific/Auckland"));
        same("5 Feb 2027 06:00:00", UtilHelper.getFormatedDate("1801760400"), "the player's own morning, in digits that the game reads");
        Locale.setDefault(language);
        TimeZone.setDefault(home);
    }

    private static void parameters() {
        same("b=c", Web.pairs("x=1&a=b=c").get(1)[1], "split at the first '='");
        same(null, Web.pairs("a=1\r\nHost: elsewhere"), "a line break cannot add a header");
        same("a+b=%26", Web.form(java.util.List.<String[]>of(new String[] {"a b", "&"})), "form");
        for (Map.Entry<String, Boolean> url : Map.of("https://farm.example/x", true, "http://127.0.0.1:80/", true, "http://farm.example/", false,
                "http://127.0.0.1.farm.example/", false, "file:///etc/passwd", false, "nothing", false).entrySet())
            same(url.getValue(), Web.isSecure(url.getKey()), url.getKey());
        same(Web.OFFLINE, Web.get("http://127.0.0.1:1/", 5).failure(), "nobody listens");
        same(Web.BAD_URL, Web.get("ftp://a/", 5).failure(), "not the web");
    }

    /** A server that stops in the middle of its reply ends the request in time, and half a reply is none. */
    private static void silence() throws Exception {
        try (ServerSocket server = new ServerSocket(0, 1, InetAddress.getByName("127.0.0.1"))) {
            Thread half = new Thread(() -> {
                try (Socket caller = server.accept()) {
                    caller.getOutputStream().write("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf".getBytes());
                    while (caller.getInputStream().read() >= 0) { }   // until the caller leaves
                } catch (IOException gone) {
                    // as expected
                }
            });
            half.setDaemon(true);
            half.start();
            same(Web.TIMED_OUT, Web.get("http://127.0.0.1:" + server.getLocalPort() + "/", 1).failure(), "half a reply");
        }
    }

    private static void assets() throws Exception {
        Disk.write(Host.assets.resolve("a.txt"), "root");
        Disk.write(Host.assets.resolve("TrainOrder/a.txt"), "train");
        Disk.write(root("secret"), "secret");
        same(true, WTJCoreHelper.moveAssetsFileToExternalAssets("a.txt"), "an asset is copied");
        same("train", Disk.read(Host.data.resolve("assets/a.txt")), "folders come before the root");
        Disk.write(Host.assets.resolve("TrainOrder/a.txt"), "rails");
        WTJCoreHelper.moveAssetsFileToExternalAssets("a.txt");
        same("rails", Disk.read(Host.data.resolve("assets/a.txt")), "a changed asset is copied again");
        for (String bad : new String[] {"../secret", "x/../../secret", "", "none", root("secret").toString()})
            same(false, WTJCoreHelper.moveAssetsFileToExternalAssets(bad), "refused: " + bad);
        same(true, WTJCoreHelper.moveFile(root("secret").toString(), Host.data + "/new/secret"), "a move makes folders");
        same(false, WTJCoreHelper.copyFile(root("secret").toString(), Host.data + "/copy"), "the source is gone");
    }

    private static void farms() throws Exception {
        Path game = Host.data.resolve("document/SampleGameState.json");
        Disk.write(Host.deployment.resolve("farms/level5.json"), "{\"coins\":1800,\"started_at\":1799999700,\"fed_at\":1,\"made_at\":1800000000}");
        Host.pinClock(1_850_000_000_000L);
        Farms.begin("level5");
        same("{\"coins\":1800,\"started_at\":1849999700,\"fed_at\":1,\"made_at\":1850000000}", Disk.read(game), "a farm is as old as it was when it was left");
        Disk.write(game, "played");
        Farms.begin("level5");
        same(true, Farms.begin("level5") && Farms.begin(null), "a game that is there goes on");
        same(false, Farms.begin("level10"), "it is no other farm");
        same("played", Disk.read(game), "nor becomes one");
        Files.move(game, game.resolveSibling("SampleGameState.json.before"));
        same(false, Farms.begin("level10") || Files.exists(game), "one that goes on from the game before it is played too");
        Files.move(game.resolveSibling("SampleGameState.json.before"), game);
        Files.delete(Host.device("farm"));
        same(true, Farms.begin("level10"), "a folder that nobody noted may be the one");
        Host.pinClock(1_800_000_000_000L);
        Disk.write(root("script"), "# farm level5\nwait 1\n");
        same("level5", Farms.wantedBy(root("script")), "a script's farm");
        Disk.write(root("script"), "wait 1\n# farm level5\n");
        same(null, Farms.wantedBy(root("script")), "only the first line names it");
    }

    private static String rights(Path path) throws IOException { return PosixFilePermissions.toString(Files.getPosixFilePermissions(path)); }

    /** What the game makes is the player's alone; what was there before stays open to whom it was open. */
    private static void folders() throws IOException {
        Path shared = root("shared");
        Files.createDirectory(shared);
        Files.setPosixFilePermissions(shared, PosixFilePermissions.fromString("rwxrwxr-x"));
        Files.createSymbolicLink(root("link"), shared);
        Host.makeFolder(shared);
        Host.makeFolder(root("link"));
        Host.makeFolder(shared.resolve("above/farm"));
        Disk.write(shared.resolve("server/points/1.json"), "");
        same("rwxrwxr-x", rights(shared), "a folder that was there");
        for (String made : new String[] {"above", "above/farm", "server", "server/points"}) same("rwx------", rights(shared.resolve(made)), made);
    }

    private interface Work { void run() throws Exception; }

    /** What the terminal shows meanwhile. */
    private static String shown(Work work) throws Exception {
        PrintStream terminal = System.err;
        ByteArrayOutputStream shown = new ByteArrayOutputStream();
        System.setErr(new PrintStream(shown, true));
        try {
            work.run();
        } finally {
            System.setErr(terminal);
        }
        return shown.toString();
    }

    private static void terminal() throws Exception {
        String missing = shown(() -> {
            Outside.open("opening a page", "such-program", "https://farm.example");
            Answers.await(10_000);
        });
        same(true, missing.contains("opening a page: there is no such-program here\n"), "a missing program");
        same(true, shown(() -> WTEmailController.openEmailDialog("Hello", "")).contains(Host.data.resolve("outbox").resolve("1.txt") + "\n"), "where a message is");

        // As Ctrl+S stops one.
        Semaphore goesOn = new Semaphore(0);
        ByteArrayOutputStream heard = new ByteArrayOutputStream();
        PrintStream before = System.err;
        System.setErr(new PrintStream(heard) {
            @Override public void print(String text) {
                goesOn.acquireUninterruptibly();
                super.print(text);
            }
        });
        long begun = System.nanoTime();
        for (int i = 0; i < 100; ++i) Host.warn("unheard");
        same(true, System.nanoTime() - begun < 10_000_000_000L, "a terminal that takes nothing holds nobody up");
        goesOn.release(1000);
        for (int i = 0; i < 100 && !heard.toString().contains("heard again"); ++i) {
            Thread.sleep(20);
            Host.warn("heard again");
        }
        System.setErr(before);
        same(true, heard.toString().contains("heard again"), "it is told again when it listens");
    }

    /** What would be passed over or fail later is told in a line, and nothing begins. */
    private static void commandLine(String build) throws Exception {
        Path script = root("script"), farm = root("none");
        Disk.write(root("deployment/farms/level5.json"), "{}");
        String[][] cases = {{"--data", "--data needs FOLDER"}, {"--data --log", "--data needs FOLDER"}, {"--size 960", "WIDTHxHEIGHT, not 960"}, {"--size 0x5", "WIDTHxHEIGHT"},
            {"--clock 5", "--clock is for scripts"}, {"--headless", "--headless is for scripts"}, {"--clock soon --script x", "EPOCH, not soon"}, {"--dta x", "no option --dta"},
            {"--script " + farm, "no script to read"}, {"--farm level6", "no farm level6, but level5"}, {"--application none", "no application none"},
            {"-Dfarm.event=foo", "farm.event=foo, but -Dfarm.event=orders, crops"}, {"-Dfarm.store=yes", "-Dfarm.store=buys"}, {"-Dfarm.store", "-Dfarm.store=buys"}, {"-Dfarm.stor=buys", "ads, announcements"},
            {"-Dfarm.wall=many", "=GEMS"}, {"-Dfarm.inches=0", "=INCHES"}, {"-Dfarm.ads=none", "=FILE"},
            {"# with store=yes", "# with store=buys"}, {"# with stor=buys", "no # with stor"}, {"# with store", "# with store=buys"}};
        for (String[] each : cases) {
            String words = each[0];
            String[] given = words.startsWith("-D") ? words.substring(2).split("=") : new String[0];
            if (given.length > 0) System.setProperty(given[0], given.length > 1 ? given[1] : "");
            Disk.write(script, "# with the sun in the back\n" + (words.startsWith("#") ? words + "\n" : ""));
            List<String> options = new ArrayList<>(List.of("--data", farm.toString(), "--script", script.toString()));
            if (words.startsWith("--")) options = List.of(words.split(" "));
            String[] all = options.toArray(String[]::new);
            String shown = shown(() -> same(2, Desktop.launch(build, Host.assets.toString(), Host.deployment.toString(), all), "the exit code for " + words));
            same(true, shown.contains(each[1]) && shown.indexOf('\n') == shown.length() - 1, words + " is told in a line: " + shown);
            if (given.length > 0) System.clearProperty(given[0]);
        }
        same(false, Files.exists(farm), "nothing began");
        same(Path.of("/shared/farm-level5"), Desktop.home("level5", "/shared"), "a farm beside the player's own");
        for (String shared : new String[] {null, "", "shared"})
            same(Path.of(System.getProperty("user.home"), ".local/share/farm"), Desktop.home(null, shared), "the player's own farm with XDG_DATA_HOME=" + shared);
    }

    private static void configuration() throws Exception {
        Path copy = Host.data.resolve("document/gameConfig.json");
        for (Map.Entry<String, Boolean> version : Map.of("512581.0", false, Host.build("appVersion", ""), true, "0.5", true).entrySet()) {
            Disk.write(copy, "{\"Response\":{\"GlobalConfig\":{\"version\":" + version.getKey() + "}}}");
            Desktop.dropStrandedConfiguration();
            same(version.getValue(), Files.exists(copy), "a configuration of version " + version.getKey() + " stays");
        }
        Files.deleteIfExists(copy);
        Desktop.dropStrandedConfiguration();   // a new player has none
    }

    /** What cannot be written ends no game that runs, and a folder that cannot be used is named. */
    private static void fullDisk(Path build) throws IOException {
        for (String file : new String[] {"document/gameConfig.json", "device/event"}) {
            Files.deleteIfExists(Host.data.resolve(file));
            Files.createDirectories(Host.data.resolve(file).resolve("in the way"));
        }
        Host.scripted = true;
        event("crops");
        System.clearProperty("farm.event");
        Disk.write(root("file"), "");
        Disk.write(root("script"), "");
        String[] options = {"--headless", "--script", root("script").toString(), "--data", root("file") + "/farm"};
        same(1, Desktop.launch(build.toString(), Host.assets.toString(), Host.deployment.toString(), options), "no folder for the farm");
        GameServer.stop();
    }

    /** A folder with a farm that began as a new one, and where no log can begin: a script that names another farm would play on. */
    private static void folderInUse(String build) throws Exception {
        Path script = root("script");
        Disk.write(script, "# farm level5\n");
        for (String[] each : new String[][] {{"--log", "cannot be kept in this folder"}, {"--farm level5", "has another farm than level5"}}) {
            Path data = root("used" + each[0]), game = data.resolve("document/SampleGameState.json");
            Disk.write(game, "played");
            Disk.write(data.resolve("device/farm"), "new");
            Disk.write(data.resolve("log.txt"), "");
            Files.createDirectories(data.resolve("log.before.txt/in the way"));
            List<String> options = new ArrayList<>(List.of("--headless", "--script", script.toString(), "--data", data.toString()));
            options.addAll(List.of(each[0].split(" ")));
            String shown = shown(() -> Desktop.launch(build, Host.assets.toString(), Host.deployment.toString(), options.toArray(String[]::new)));
            same(true, shown.contains(each[1]) && shown.indexOf('\n') == shown.length() - 1, each[0] + " is told in a line: " + shown);
            same("played", Disk.read(game), "a game in a folder that is refused");
        }
    }

    private static Path root(String name) { return Host.assets.resolveSibling(name); }

    private static Object ask(String path, String user, String body, boolean signed) throws Exception { return askServer("g/" + path, user, body, signed); }

    private static Object askServer(String path, String user, String body, boolean signed) throws Exception {
        String digest = Digest.of(Host.build("gameServerKey", "") + "SN" + "1800000000" + "1.5" + user + "0" + "2" + (body == null ? "" : body));
        HttpRequest.Builder request = HttpRequest.newBuilder(URI.create(GameServer.address() + path))
            .headers("X-ZEV-GAME-CODE", "SN", "X-ZEV-TIMESTAMP", "1800000000", "X-ZEV-GAME-VERSION", "1.5", "X-ZEV-USER-KEY", user,
                     "X-ZEV-USER-TYPE", "0", "X-ZEV-DEVICE-PLATFORM", "2", Digest.HEADER, signed ? digest : digest.replace('a', 'b'));
        if (body != null) request.POST(HttpRequest.BodyPublishers.ofString(body));
        HttpResponse<String> response = CLIENT.send(request.build(), HttpResponse.BodyHandlers.ofString());
        same(Digest.of(Host.build("gameServerKey", "") + response.body()), response.headers().firstValue(Digest.HEADER).orElse(null), "the reply's digest");
        return Json.parse(response.body());
    }

    private static long code(Object reply) { return Json.number(Json.at(reply, "Required", "statusCode")); }

    /** The player's points hang on the event's number: it stays when a new week begins between two starts. */
    private static void events() throws IOException {
        Disk.write(Host.deployment.resolve("events.json"), "{\"orders\":{},\"crops\":{}}");
        Disk.write(Host.assets.resolve("gameConfig.json"), "{\"Response\":{}}");
        Host.scripted = true;
        Object begun = event("orders");
        Host.pinClock(1_800_400_000_000L);
        same(begun, event("orders"), "the event goes on");
        same(false, Json.at(begun, "event_id").equals(Json.at(event("crops"), "event_id")), "another kind is another event");
        Host.pinClock(1_800_000_000_000L);
        Host.scripted = false;
        System.clearProperty("farm.event");
    }

    private static Object event(String kind) throws IOException {
        System.setProperty("farm.event", kind);
        Events.configure();
        return Json.at(Json.object(Disk.read(Host.data.resolve("document/gameConfig.json"))), "Response", "EventConfig");
    }

    /** Rose waters every tree of a posted farm that asks for it, and is listed once however often she did. */
    private static void helpers() throws Exception {
        Disk.write(Host.deployment.resolve("neighbours/2001.json"), "{\"data\":{\"user\":{\"cid\":\"2001\",\"user_name\":\"Rose\",\"level\":9}}}");
        String farm = "{\"data\":{\"user\":{\"cid\":\"1001\"},\"tree_revival\":[{\"cid\":\"5\",\"help_status\":%d},{\"cid\":\"6\",\"help_status\":%d}]}}";
        int[][] posts = {{2, 3, 0}, {1, 1, 1}, {2, 1, 1}, {2, 2, 1}};      // the trees' states, and who has helped by then
        for (int[] post : posts) {
            ask("user/1001/gamestate", "1001", farm.formatted(post[0], post[1]), true);
            List<Object> helpers = Json.list(Json.at(ask("user/1001/helpers", "1001", null, true), "Response", "helpers"));
            same(post[2], helpers.size(), "helpers after trees " + post[0] + " and " + post[1]);
            if (post[2] > 0) same("2001 Rose 9", Json.at(helpers.get(0), "cid") + " " + Json.at(helpers.get(0), "user_name") + " " + Json.at(helpers.get(0), "level"), "who");
        }
        same(403L, code(ask("user/1001/helpers", "2002", null, true)), "another player's helpers");
    }

    /** A game's list of friends as it grows from the server's changes: relations by social id. */
    private static final Map<String, String> friends = new TreeMap<>();
    private static long newest;

    private static String friendsAfter(String request, String body) throws Exception {
        if (!request.isEmpty()) same(200L, code(ask("user/1001/" + request, "1001", body, true)), request);
        for (Object user : Json.list(Json.at(ask("user/1001/social/updates?cursor=&timestamp=" + newest, "1001", null, true), "Response", "social_users"))) {
            friends.put(Json.text(Json.at(user, "social_id")), Json.text(Json.at(user, "cid")) + ":" + Json.text(Json.at(user, "relation")));
            newest = Math.max(newest, Json.number(Json.at(user, "timestamp")));
        }
        return String.join(" ", friends.values());
    }

    private static void friends() throws Exception {
        Disk.write(Host.deployment.resolve("friends.json"),
            "{\"events\":[{\"after\":60,\"follows\":\"4001\"},{\"after\":0,\"likes\":\"4001\"}],\"ranks\":[{\"cid\":\"7001\",\"user_name\":\"Hugo\",\"farm\":\"2001\"}]}");
        Disk.write(Host.deployment.resolve("neighbours/2001.json"), "{\"data\":{\"user\":{\"cid\":\"2001\",\"user_name\":\"Rose\",\"level\":9},\"shop_items\":[]}}");
        Disk.write(Host.deployment.resolve("prices.json"), "{\"3_4_9\":{\"coins\":8,\"level\":2},\"3_4_8\":{\"coins\":9,\"level\":2},\"3_4_7\":{\"coins\":9,\"level\":2},"
            + "\"3_4_6\":{\"coins\":9,\"level\":2}}");
        String rose = "{\"cid\":\"2001\"}", joe = "{\"cid\":\"3001\"}", hugo = "{\"cid\":\"7001\"}";
        same("2001:7 3001:3 50:0", friendsAfter("", null), "friends at first");
        same("2001:7 3001:3 50:0 2001:3", friendsAfter("v2/follow", rose), "a friend who is followed too");
        same("2001:7 3001:3 50:0 2001:502", friendsAfter("v2/unfollow", rose), "stays a friend");
        friendsAfter("v2/unfollow", joe);
        same("2001:7 3001:3 50:0 2001:502", friendsAfter("v2/follow", joe), "followed again within a second");
        same("2001:7 3001:3 50:0 2001:502 7001:3", friendsAfter("v2/follow", hugo), "somebody met on the leaderboards");
        friendsAfter("v2/follow", rose);
        same("2001:502 3001:3 50:0 2001:3 7001:3", friendsAfter("invite_unfriend", "{\"friend_id\":\"2001\"}"), "no friend any more, but followed");
        same("2001:502 3001:3 50:0 2001:502 7001:3", friendsAfter("v2/unfollow", rose), "a stranger");
        same(1L, Json.number(Json.at(ask("user/1001/gamestate", "1001", "{\"data\":{\"user\":{\"cid\":\"1001\"}}}", true), "Response", "server_updates", "new_liked_count")), "a like");

        ask("user/1001/messages/send", "1001", "{\"receiver_id\":\"2001\",\"message_type\":7,\"info\":{\"item_key\":\"3_4_9\"}}", true);
        Object promised = Json.list(Json.at(ask("user/2001/shop/items", "1001", null, true), "Response")).get(0);
        same("3_4_9 24", Json.text(Json.at(promised, "meta_id")) + " " + Json.text(Json.at(promised, "price")), "what Rose promised");
        same(200L, buy("2001", promised), "it can be bought");
        same(1005L, buy("2001", promised), "once");
        String[][] wishes = {{"2001", "3_4_9", ""}, {"2001", "3_4_6", "3_4_6@4"}, {"2001", "3_4_6", "3_4_6@4"}, {"3001", "3_4_6", "3_4_6@4"},
            {"2001", "3_5_1", "3_4_6@4"}, {"2001", "3_4_8", "3_4_6@4 3_4_8@5"}, {"2001", "3_4_7", "3_4_7@4 3_4_8@5"}};
        for (String[] wish : wishes) same(wish[2], stallAfterWish(wish[0], wish[1]), "Rose's stall after " + wish[0] + " was asked for " + wish[1]);
        Host.pinClock((Host.seconds() + 60) * 1000);
        List<String> answers = new ArrayList<>();
        for (Object one : Friends.messages("1001", 0)) if (Json.number(Json.at(one, "message_type")) >= 8) answers.add(Json.text(Json.at(one, "message_type")));
        same("8 9 8 8 9 9 8 8", String.join(" ", answers), "who says that he has it");
        long today = Host.seconds();
        Host.pinClock((today + DAY) * 1000);
        same("3_4_9@4 3_4_8@5", stallAfterWish("2001", "3_4_9"), "Rose has again what she sold yesterday");
        same(200L, buy("2001", stall("2001").get(0)), "it can be bought again");
        Host.pinClock(today * 1000);
        same("3_4_8@5", stallAfterWish("2001", "3_4_9"), "a clock that is set back brings nothing");
    }

    private static String stallAfterWish(String friend, String good) throws Exception {
        ask("user/1001/messages/send", "1001", "{\"receiver_id\":\"%s\",\"message_type\":7,\"info\":{\"item_key\":\"%s\"}}".formatted(friend, good), true);
        List<String> sales = new ArrayList<>();
        for (Object sale : Json.list(Json.at(ask("user/2001/shop/items", "1001", null, true), "Response"))) sales.add(Json.text(Json.at(sale, "meta_id")) + "@" + Json.text(Json.at(sale, "position")));
        return String.join(" ", sales);
    }

    private static final long DAY = 86_400;
    private static final List<String> SELLERS = List.of("2001", "3001", "7001");

    private static void postLevel(int level) throws Exception {
        ask("user/1001/gamestate", "1001", "{\"data\":{\"user\":{\"cid\":\"1001\",\"level\":" + level + "}}}", true);
    }

    private static List<Object> stall(String seller) throws Exception {
        return Json.list(Json.at(ask("user/" + seller + "/gamestate", "1001", null, true), "Response", "data", "shop_items"));
    }

    private static Set<String> goodsOf(String seller) throws Exception {
        Set<String> goods = new TreeSet<>();
        for (Object sale : stall(seller)) goods.add(Json.text(Json.at(sale, "meta_id")));
        return goods;
    }

    /** The answer to a purchase; one that got lost is asked for again. */
    private static long buy(String seller, Object sale) throws Exception {
        String purchase = "{\"social_data\":{\"seller_id\":\"%s\",\"cid\":\"%s\"}}".formatted(seller, Json.text(Json.at(sale, "cid")));
        System.setProperty("farm.answers", "lost");
        try {
            return code(ask("user/1001/shop/purchase", "1001", purchase, true));
        } catch (IOException lost) {
            same(1005L, code(ask("user/1001/shop/purchase", "1001", purchase, true)), "a purchase that was answered in vain is done");
            return 200;
        } finally {
            System.clearProperty("farm.answers");
        }
    }

    /** Each day brings other goods at the same places, for the player's level and at the price of his own stall. */
    private static void stalls() throws Exception {
        StringBuilder prices = new StringBuilder("{\"feed\":{\"coins\":2,\"level\":1,\"ordered\":0}");
        for (int i = 0; i < 60; ++i)
            prices.append(",\"3_%d_%d\":{\"coins\":%d,\"level\":%d,\"ordered\":1}".formatted(1 + i % 4, i, 2 + i, 1 + i / 2));
        Disk.write(Host.deployment.resolve("prices.json"), prices + "}");
        String farm = "{\"data\":{\"user\":{\"cid\":\"%s\",\"facebook_id\":\"%s\"},\"shop_items\":[%s]}}";
        String sale = "{\"meta_id\":\"%s\",\"cid\":\"1\",\"price\":9,\"quantity\":%d,\"status\":%d}";
        String roses = String.join(",", sale.formatted("3_1_20", 5, 2), sale.formatted("3_1_24", 4, 2), sale.formatted("3_1_28", 3, 4));
        Disk.write(Host.deployment.resolve("neighbours/2001.json"), farm.formatted("2001", "902", roses));
        Disk.write(Host.deployment.resolve("neighbours/3001.json"), farm.formatted("3001", "901", sale.formatted("3_1_20", 2, 2)));
        Disk.write(Host.deployment.resolve("friends.json"),
            "{\"events\":[],\"ranks\":[{\"cid\":\"7001\",\"user_name\":\"Hugo\",\"level\":15,\"farm\":\"3001\"}]}");
        Disk.remove(Host.data.resolve("server"));
        Files.delete(Host.deployment.resolve("neighbours/2002.json"));
        long first = Host.seconds();
        postLevel(2);
        same(Set.of("3_1_20", "3_1_24", "3_1_28"), goodsOf("2001"), "the first day brings what stands in the farms");
        List<String> faces = new ArrayList<>();
        for (Object one : Json.list(Json.at(ask("user/1001/news", "1001", null, true), "Response", "newspaper")))
            faces.add(Json.text(Json.at(one, "facebook_id")));
        same(List.of("902", "902", "901"), faces, "who advertises");
        Object hugo = Json.at(ask("user/7001/gamestate", "1001", null, true), "Response", "data", "user");
        same(null, Json.at(hugo, "facebook_id"), "who shows Joe's farm has not his face");

        for (int level : new int[] {1, 2, 8, 29}) {
            postLevel(level);
            for (int day = 0; day < 20; ++day) {
                Host.pinClock((first + day * DAY) * 1000);
                Set<String> today = goodsOf("2001");
                same(day == 0 ? 3 : Math.min(3, level * 2), today.size(), "places that are taken at level " + level);
                Host.pinClock((first + (day + 1) * DAY) * 1000);
                today.retainAll(goodsOf("2001"));
                same(true, level < 8 || today.isEmpty(), "goods of level " + level + " that stay for another day: " + today);
            }
        }

        // Whatever the player does to day, clock, level and game, no sale can be bought twice, and none of another day; also after months.
        Disk.write(Host.data.resolve("server/bought.json"), Json.write(Json.of("sales", Collections.nCopies(980, ""))));
        Random random = new Random(7);
        Map<String, Object> table = Json.object(prices + "}");
        Set<String> bought = new TreeSet<>();
        List<Object[]> seen = new ArrayList<>();
        long now = first;
        for (int step = 0, level = 1; step < 400; ++step) {
            switch (random.nextInt(12)) {
                case 0 -> now += DAY;
                case 1 -> now += random.nextLong(-3 * DAY, 3 * DAY);
                case 2 -> GameServer.stop();
                case 3 -> postLevel(level = Math.min(29, level + 1));
                default -> {}
            }
            Host.pinClock(now * 1000);
            String seller = SELLERS.get(random.nextInt(SELLERS.size())), today = Host.day(now) + "_";
            List<Object> sales = stall(seller);
            for (Object one : sales) {
                Object known = table.get(Json.text(Json.at(one, "meta_id")));
                same(false, bought.contains(seller + Json.text(Json.at(one, "cid"))), "a sale that was bought lies there again");
                if (Host.day(now) == Host.day(first)) continue;
                long count = Json.number(Json.at(one, "quantity"));
                same(Json.number(Json.at(known, "coins")) * count, Json.number(Json.at(one, "price")), "its price");
                same(true, Json.number(Json.at(known, "ordered")) == 1 && Json.number(Json.at(known, "level")) <= level, "ordered at level " + level);
            }
            if (!sales.isEmpty()) seen.add(new Object[] {seller, sales.get(random.nextInt(sales.size()))});
            if (seen.isEmpty()) continue;
            Object[] wanted = seen.get(random.nextInt(4) > 0 ? seen.size() - 1 : random.nextInt(seen.size()));
            String number = Json.text(Json.at(wanted[1], "cid"));
            boolean there = number.startsWith(today) && bought.add(wanted[0] + number);
            same(there ? 200L : 1005L, buy((String) wanted[0], wanted[1]), "step " + step + ", " + number + " of " + wanted[0] + " on day " + today);
        }
        same(true, bought.size() > 60, "enough was bought");
        Host.pinClock(first * 1000);
    }

    /** What a game finds that asks as often as given, and after each time with a new server: who wrote what on which day. */
    private static String letters(long first, int... days) throws Exception {
        List<String> found = new ArrayList<>();
        long since = 0;
        for (int day : days) {
            GameServer.stop();
            Host.pinClock((first + day * DAY) * 1000);
            for (Object one : Json.list(Json.at(ask("user/1001/messages?timestamp=" + since, "1001", null, true), "Response", "messages"))) {
                long sent = Json.number(Json.at(one, "sent_at"));
                same(true, sent > since && Json.number(Json.at(one, "cid")) == sent, "the oldest comes first, by its own number");
                since = sent;
                found.add((since - first) / DAY + ":" + Json.text(Json.at(one, "sender_id")) + Json.text(Json.at(one, "message")) + Json.text(Json.at(one, "info", "item_key")));
            }
        }
        return String.join(" ", found);
    }

    private static String buyers(long created) throws Exception {
        String sale = "{\"cid\":\"%d\",\"meta_id\":\"%s\",\"position\":%d,\"price\":7,\"status\":4,\"created_at\":" + created + "}";
        String farm = "{\"data\":{\"user\":{\"cid\":\"1001\",\"level\":9,\"language\":\"fr\"},\"shop_items\":["
            + sale.formatted(1, "3_1_1", 1) + "," + sale.formatted(2, "3_1_1", 2) + "," + sale.formatted(3, "3_1_2", 0) + "," + sale.formatted(4, "3_1_9", 1) + "]}}";
        StringBuilder buyers = new StringBuilder();
        for (Object one : Json.list(Json.at(ask("user/1001/gamestate", "1001", farm, true), "Response", "server_updates", "shop_items")))
            buyers.append(Json.text(Json.at(one, "buyer_name"))).append(Json.text(Json.at(one, "price"))).append(' ');
        return buyers.toString().strip();
    }

    /** Friends go on writing and liking, nobody finds a letter twice or misses one, and whoever asked for a good buys it. */
    private static void letters() throws Exception {
        long first = Host.seconds();
        Disk.remove(Host.data.resolve("server"));
        for (String[] each : new String[][] {{"2001", "Rose"}, {"3001", "Joe"}})
            Disk.write(Host.deployment.resolve("neighbours/" + each[0] + ".json"), "{\"data\":{\"user\":{\"cid\":\"%s\",\"user_name\":\"%s\"}}}".formatted((Object[]) each));
        Disk.write(Host.deployment.resolve("prices.json"), "{\"3_1_1\":{\"coins\":2,\"level\":1,\"ordered\":1},\"3_1_2\":{\"coins\":2,\"level\":2,\"ordered\":1},\"3_1_9\":{\"coins\":2,\"level\":3,\"ordered\":1}}");
        Disk.write(Host.deployment.resolve("friends.json"), "{\"events\":[{\"day\":2,\"writes\":\"3001\",\"says\":{\"en\":\"Hi\",\"fr\":\"Salut\"}},{\"after\":0,\"writes\":\"2001\",\"wants\":\"3_1_2\"},"
            + "{\"day\":1,\"likes\":\"2001\"},{\"day\":5,\"writes\":\"3001\",\"wants\":\"3_1_2\"}]}");
        same("", letters(first, 0), "nobody writes before he knows the farm");
        postLevel(1);
        same("0:20013_1_1", letters(first, 0), "a beginner is asked for what he can have");
        same("Rose7 Rose7 Rose7 Joe7", buyers(first - 3600), "who buys when Rose has asked for the first good");
        same("0:20013_1_1 2:3001Salut 5:30013_1_2 30:3001Salut 33:30013_1_2", letters(first, 0, 1, 2, 4, 5, 6, 29, 30, 31, 39), "letters from time to time");
        same("0:20013_1_1 30:3001Salut 33:30013_1_2", letters(first, 40), "letters after an absence");
        same("Rose7 Rose7 Joe7 Joe7", buyers(first + 6 * DAY), "who buys when Joe has asked for the second one");
        same(2, Friends.likes().size(), "likes");
        Host.pinClock(first * 1000);
    }

    /** The others' points grow with the days of an event, and the winner is known when it is over. */
    private static void ranks() throws Exception {
        long first = Host.seconds(), event = first - first % DAY, last = event - 7 * DAY;
        Disk.write(Host.deployment.resolve("friends.json"), "{\"ranks\":[{\"cid\":\"7001\",\"event_points\":[100,200,300,320,340,350]},{\"cid\":\"7002\",\"event_points\":[40,100,200,330,400,500]}]}");
        ask("1001/post/score_points", "1001", "{\"event_points\":{\"" + event + "\":90}}", true);
        Map<Double, String> boards = new TreeMap<>(Map.of(-0.1, "1001:90", 0.004, "1001:90", 0.55, "1001:90 7001:50 7002:20", 2.5, "7001:250 7002:150 1001:90", 6.0, "7002:500 7001:350 1001:90", 20.0, "7002:500 7001:350 1001:90"));
        for (Map.Entry<Double, String> board : boards.entrySet()) {
            Host.pinClock((event + (long) (board.getKey() * DAY)) * 1000);
            for (String path : new String[] {event + "/1001/event/rank/global/1", event + "/" + last + "/event/rank/topper"}) {
                Object answer = Json.at(ask(path, "1001", null, true), "Response");
                List<String> rows = Json.list(Json.at(answer, "ranks")).stream().map(row -> Json.text(Json.at(row, "cid")) + ":" + Json.text(Json.at(row, "points"))).toList();
                same(board.getValue(), String.join(" ", rows), path + " on day " + board.getKey());
                same(path.endsWith("topper") ? "7002" : "", Json.text(Json.at(answer, "topper", "cid")), "the last winner");
            }
        }
        Host.pinClock(first * 1000);
    }

    private static void server() throws Exception {
        String first = "{\"data\":{\"user\":{\"cid\":\"1001\",\"coins\":60}}}", played = "{\"data\":{\"user\":{\"cid\":\"1001\",\"coins\":75.000000}},\"user_id\":\"1001\"}";
        Disk.write(Host.assets.resolve("SampleGameState.json"), first);
        Disk.write(Host.deployment.resolve("neighbours/2002.json"), "{\"data\":{\"user\":{\"cid\":\"2002\"},\"shop_items\":[{\"price\":3,\"status\":4},{\"price\":5,\"status\":2}]}}");
        same(401L, code(ask("user/1001/gamestate", "1001", null, false)), "a wrong signature");
        same("60", Json.text(Json.at(ask("user/1001/gamestate", "1001", null, true), "Response", "data", "user", "coins")), "a new player's farm");
        same(400L, code(ask("user/1001/gamestate", "1001", "{}", true)), "no game state");
        same(403L, code(ask("user/1001/gamestate", "2002", played, true)), "another player's farm stays as it is");
        Object posted = ask("user/1001/gamestate", "1001", played, true);
        same(true, Json.at(posted, "Required", "status"), "post");
        same(1_800_000_000L, Json.number(Json.at(posted, "Required", "time")), "the server's time");
        same("75.000000", Json.text(Json.at(ask("user/1001/gamestate", "2002", null, true), "Response", "data", "user", "coins")), "the posted farm");
        same("2002", Json.text(Json.at(ask("user/2002/gamestate", "1001", null, true), "Response", "data", "user", "cid")), "a neighbour");
        same(1003L, code(ask("user/3003/gamestate", "1001", null, true)), "nobody");
        List<Object> news = Json.list(Json.at(ask("user/1001/news", "1001", null, true), "Response", "newspaper"));
        same(1, news.size(), "what neighbours advertise");
        same("2002", Json.text(Json.at(news.get(0), "user_id")), "who does");
        same(403L, code(ask("user/1001/news", "2002", null, true)), "another player's newspaper");
        helpers();
        friends();
        stalls();
        letters();
        ranks();
        same(404L, code(ask("user/..%2F..%2Fx/gamestate", "1001", null, true)), "a path is no name");
        String change = "{\"game\":\"g\",\"log_batch\":{\"amount\":-2,\"action_performed\":\"A\"},\"log_count\":1,\"subject\":\"GEMS_UPDATE\",\"udid\":\"1001\"}";
        same(200L, code(askServer("l/logBatchJson", "1001", change, true)), "a change of a currency");
        same(401L, code(askServer("l/logBatchJson", "1001", change, false)), "a wrong signature on it");
        same(1111L, code(askServer("l/logBatchJson", "1001", change.replace("udid", "id"), true)), "no such change");
        GameServer.stop();
    }
}
