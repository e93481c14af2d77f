package com.orv.wintrel.modules;

import com.orv.wintrel.host.Answers;
import com.orv.wintrel.host.Disk;
import com.orv.wintrel.host.Host;
import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;

/** Messages to send: each becomes a file in the data folder's "outbox". */
public final class WTEmailController {
    private WTEmailController() {}

    public static void openEmailDialog(String subject, String body) { write(subject, body, null); }
    public static void openInviteEmailDialog(String subject, String body) { write(subject, body, null); }
    public static void openInviteSmsDialog(String subject, String body) { write(subject, body, null); }

    /** The attachment is handed over as text; the game hears whether the message went out. */
    public static void openEmailDialogWithAttachment(String subject, String body, String attachment) {
        Answers.later(() -> {
            boolean sent = write(subject, body, attachment);
            UtilHelper.emailSendOperationCallBack(sent ? 1 : 0, sent ? 0 : 1);
        });
    }

    private static synchronized boolean write(String subject, String body, String attachment) {
        StringBuilder mail = new StringBuilder("Subject: ").append(subject.replaceAll("[\\r\\n]+", " ")).append("\n\n").append(body).append('\n');
        if (attachment != null) mail.append("\n--- attachment ---\n").append(attachment).append('\n');
        try {
            Path outbox = Host.data.resolve("outbox");
            int number = 1;
            while (Files.exists(outbox.resolve(number + ".txt"))) number++;
            Path file = outbox.resolve(number + ".txt");
            Disk.writeAtOnce(file, mail.toString());
            Host.tell("a message to send is in " + file);
            return true;
        } catch (IOException problem) {
            Host.log("writing a message", problem);
            return false;
        }
    }
}
