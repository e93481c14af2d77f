package com.orv.wintrel.host;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.List;
import java.util.regex.Matcher;
import java.util.regex.Pattern;
import java.util.stream.Stream;

/** Saved games that the content brings along: farms to begin with, and those of neighbours. */
public final class Farms {
    /** When they were left, as the content builder has it. Scripts start then, and find each crop at its stage. */
    static final long LEFT = 1_800_000_000L;
    private static final long OLDEST = LEFT - 30 * 86_400;
    private static final Pattern TIME = Pattern.compile("(?<=:)1[78]\\d{8}(?=[,}])");

    private Farms() {}

    /** The saved game as if it had been left at this moment; "" when there is none. */
    static String read(Path file) {
        return TIME.matcher(Disk.read(file)).replaceAll(found -> {
            long time = Long.parseLong(found.group());
            return String.valueOf(time < OLDEST || time > LEFT ? time : time - LEFT + Host.seconds());
        });
    }

    /** The farms to begin with. */
    static List<String> names() throws IOException {
        try (Stream<Path> files = Files.list(Host.deployment.resolve("farms"))) {
            return files.map(file -> file.getFileName().toString().replace(".json", "")).sorted().toList();
        }
    }

    /**
     * Puts one of them, or with null nothing, into a data folder in which nobody has played yet; a game that is there goes on.
     * False: it did not begin as the one that was named. Where nobody noted how it began it may have.
     */
    static boolean begin(String name) throws IOException {
        Path game = Host.data.resolve("document").resolve("SampleGameState.json"), note = Host.device("farm");
        String begun = Disk.read(note);
        // A damaged game was set aside, and the one before it goes on under its own name until it is saved.
        boolean played = Files.exists(game) || Files.exists(game.resolveSibling(game.getFileName() + ".before"));
        if (played) return name == null || begun.isEmpty() || begun.equals(name);
        Disk.writeAtOnce(note, name == null ? "new" : name);
        if (name != null) Disk.write(game, read(Host.deployment.resolve("farms").resolve(name + ".json")));
        return true;
    }

    /** The farm that a script asks for in its first line, or null. */
    static String wantedBy(Path script) throws IOException {
        try (Stream<String> lines = Files.lines(script)) {
            Matcher wanted = Pattern.compile("# farm (\\w+)").matcher(lines.findFirst().orElse(""));
            return wanted.matches() ? wanted.group(1) : null;
        }
    }
}
