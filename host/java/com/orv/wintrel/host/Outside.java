package com.orv.wintrel.host;

import java.io.IOException;

/** Opens things in the desktop's own programs. Scripts only log it. */
public final class Outside {
    private Outside() {}

    public static void browse(String url) {
        if (!url.startsWith("https://") && !url.startsWith("http://")) Host.log("not opened, for it is no web address");
        else run("opening " + Web.site(url), "xdg-open", url);
    }

    public static void mail(String subject, String body) { run("opening the mail program", "xdg-email", "--subject", subject, "--body", body); }
    public static void notice(String text) { run("notice: " + text, "notify-send", "--", Host.build("gameName", "Farm"), text); }

    private static void run(String doing, String... command) {
        Host.log(doing);
        if (Host.scripted) return;
        try {
            new ProcessBuilder(command).redirectOutput(ProcessBuilder.Redirect.DISCARD).redirectError(ProcessBuilder.Redirect.DISCARD).start();
        } catch (IOException problem) {
            Host.log(command[0] + " is not there", problem);
        }
    }
}
