package com.orv.wintrel.network;

import com.orv.wintrel.host.Answers;
import com.orv.wintrel.host.Application;
import com.orv.wintrel.host.Host;
import com.orv.wintrel.host.Web;
import java.nio.charset.StandardCharsets;

/** Fetches the updates feed and recovery files from the addresses of the deployment. */
public final class JsonDownloader {
    private JsonDownloader() {}

    /** The text, or "" when it could not be had. */
    public static native void jsonFileDownloadComplete(String text);

    /** "" asks for the updates feed, anything else is the code of a recovery file. */
    public static void downloadJsonFromServer(String code) {
        Answers.beside(() -> {
            String address = code.isEmpty() ? Application.setting("json_link") : Application.setting("recovery_json_url");
            boolean usable = Web.isSecure(address) && code.matches("[A-Za-z0-9_-]*");
            Web.Reply reply = usable ? Web.get(address + code, 30) : Web.Reply.failed(Web.BAD_URL);
            boolean good = reply.failure() == 0 && reply.status() == 200;
            if (!good) Host.log(code.isEmpty() ? "no updates feed" : "no recovery file for this code");
            jsonFileDownloadComplete(good ? new String(reply.body(), StandardCharsets.UTF_8) : "");
        });
    }
}
