package com.orv.wintrel.host;

import java.io.IOException;

/** Opens things in the desktop's own programs, on a thread: one may begin late, or never. Scripts only log it. */
public final class Outside {
    private Outside() {}

    public static void browse(String url) {
        if (!url.startsWith("https://") && !url.startsWith("http://")) Host.log("not opened, for it is no web address");
        else open("opening " + Web.site(url), "xdg-open", url);
    }

    public static void mail(String subject, String body) { open("opening the mail program", "xdg-email", "--subject", subject, "--body", body); }
    public static void notice(String text) { run("notice: " + text, () -> {}, "notify-send", "--", Application.setting("game_name"), text); }

    /** What the player asked for: he hears why nothing happens. */
    static void open(String doing, String... command) {
        run(doing, () -> Host.warn(doing + ": there is no " + command[0] + " here"), command);
    }

    private static void run(String doing, Runnable missing, String... command) {
        Host.log(doing);
        if (Host.scripted) return;
        Answers.beside(() -> {
            try {
                new ProcessBuilder(command).redirectOutput(ProcessBuilder.Redirect.DISCARD).redirectError(ProcessBuilder.Redirect.DISCARD).start();
            } catch (IOException problem) {
                Host.log(problem.getMessage());
                missing.run();
            }
        });
    }
}
