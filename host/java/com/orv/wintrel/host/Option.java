package com.orv.wintrel.host;

import java.util.EnumMap;
import java.util.Map;
import java.util.regex.Pattern;

/** The options of the command line: what has no row here is not taken, and what has one is listed by --help. */
enum Option {
    FARM("--farm", "NAME", ".+", "begins with a farm that has come further, in a folder of its own"),
    DATA("--data", "FOLDER", ".+", "keeps the farm in this folder"),
    SIZE("--size", "WIDTHxHEIGHT", "([1-9]\\d{0,2}|[1-7]\\d{3})x([1-9]\\d{0,2}|[1-7]\\d{3})", "of the window, or of a script's pictures"),
    LOG("--log", "shows the whole log"),
    DEMO("--demo", "shows a screen for trying out sounds, tables and animations"),
    SCRIPT("--script", "FILE", ".+", "plays a script"),
    HEADLESS("--headless", "plays it without a screen"),
    CLOCK("--clock", "EPOCH", "\\d{1,11}", "the time at which it begins, in seconds"),
    APPLICATION("--application", "NAME", "\\w+", "loads another library beside the game's, as --demo does"),
    HELP("--help", "lists the options");

    private final String text, value, does;
    private final Pattern values;

    Option(String text, String does) { this(text, "", "", does); }

    Option(String text, String value, String values, String does) {
        this.text = text;
        this.value = value;
        this.values = Pattern.compile(values);
        this.does = does;
    }

    private static Option of(String word) {
        for (Option option : values()) if (option.text.equals(word)) return option;
        throw new IllegalArgumentException("There is no option " + word + ".");
    }

    /** Each with its value, "" for those without. What is not understood is an IllegalArgumentException with a line for the player. */
    static Map<Option, String> read(String... words) {
        Map<Option, String> given = new EnumMap<>(Option.class);
        for (int i = 0; i < words.length; i++) {
            Option option = of(words[i]);
            String value = "";
            if (!option.value.isEmpty()) {
                if (i + 1 < words.length && !words[i + 1].startsWith("--")) value = words[++i];
                if (!option.values.matcher(value).matches())
                    throw new IllegalArgumentException(option.text + " needs " + option.value + (value.isEmpty() ? "." : ", not " + value + "."));
            }
            given.put(option, value);
        }
        for (Option option : new Option[] {HEADLESS, CLOCK})
            if (given.containsKey(option) && !given.containsKey(SCRIPT) && !given.containsKey(HELP))
                throw new IllegalArgumentException(option.text + " is for scripts: it needs --script FILE.");
        return given;
    }

    static String help() {
        StringBuilder help = new StringBuilder("./play [OPTION ...]\n");
        for (Option option : values()) help.append(String.format("  %-21s %s%n", (option.text + " " + option.value).strip(), option.does));
        help.append("\nWhat a desktop lacks can be played:\n");
        for (String each : Host.switches()) help.append("  ").append(each).append('\n');
        return help.append("\ntests/scripts/README.md tells more of scripts and of these. The exit code is 2 when an option is not understood, and 1 when the game or a script fails.\n").toString();
    }
}
