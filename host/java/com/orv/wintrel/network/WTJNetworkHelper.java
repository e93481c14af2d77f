package com.orv.wintrel.network;

import com.orv.wintrel.host.Answers;
import com.orv.wintrel.host.Disk;
import com.orv.wintrel.host.Web;
import java.io.IOException;
import java.nio.file.InvalidPathException;
import java.nio.file.Path;
import java.util.List;
import java.util.Set;
import java.util.concurrent.ConcurrentHashMap;

/** Carries out the game's requests; each is answered once, unless it was invalidated before. */
public final class WTJNetworkHelper {
    private static final Set<Integer> fetches = ConcurrentHashMap.newKeySet(), downloads = ConcurrentHashMap.newKeySet();

    private WTJNetworkHelper() {}

    public static native void onNativeFetchSuccess(byte[] body, int id, String digest);
    public static native void onNativeFetchFailure(int code, int id);
    public static native void onNativeDownloadProgress(long done, long total, int percent, int id);
    public static native void onNativeDownloadFailure(int code, int id);
    public static native void onNativeDownloadSuccess(int id);

    /** Without parameters a GET; a raw body is JSON, others are a form. */
    public static void fetch(String url, String parameters, String headers, int id, int kind, int connectSeconds, int seconds, boolean raw) {
        fetches.add(id);
        Answers.beside(() -> {
            if (!fetches.contains(id)) return;
            Web.Reply reply = ask(url, parameters, headers, raw, connectSeconds, seconds);
            int failure = failureOf(reply);
            if (!fetches.remove(id)) return;
            if (failure == 0) onNativeFetchSuccess(reply.body(), id, reply.digest());
            else onNativeFetchFailure(failure, id);
        });
    }

    public static void download(String url, String folder, String file, int id, String parameters, String headers, int kind, int connectSeconds, int seconds) {
        downloads.add(id);
        Answers.beside(() -> {
            if (!downloads.contains(id)) return;
            Web.Reply reply = ask(url, parameters, headers, false, connectSeconds, seconds);
            int failure = failureOf(reply);
            if (failure == 0 && reply.status() >= 400) failure = Web.OTHER;
            if (!downloads.contains(id)) return;
            if (failure == 0) {
                try {
                    Disk.write(Path.of(folder + file), reply.body());
                } catch (IOException | InvalidPathException problem) {
                    com.orv.wintrel.host.Host.log("writing the download " + file, problem);
                    failure = Web.NOT_WRITTEN;
                }
            }
            if (!downloads.remove(id)) return;
            if (failure == 0) {
                onNativeDownloadProgress(reply.body().length, reply.body().length, 100, id);
                onNativeDownloadSuccess(id);
            } else {
                onNativeDownloadFailure(failure, id);
            }
        });
    }

    private static Web.Reply ask(String url, String parameters, String headers, boolean raw, int connectSeconds, int seconds) {
        List<String[]> headerList = Web.pairs(headers);
        List<String[]> form = raw ? List.of() : Web.pairs(parameters);
        if (headerList == null || form == null) return Web.Reply.failed(Web.FAILED_TO_START);
        String body = parameters == null ? null : raw ? parameters : Web.form(form);
        return Web.send(url, body, raw ? "application/json; charset=utf-8" : "application/x-www-form-urlencoded", headerList, connectSeconds, seconds);
    }

    /** A refusal that carries a digest is the server's own word and reaches the game; others are failures. */
    private static int failureOf(Web.Reply reply) {
        if (reply.failure() != 0) return reply.failure();
        if (reply.status() >= 400 && reply.digest() == null) return Web.OTHER;
        return reply.body().length == 0 ? Web.EMPTY : 0;
    }

    public static void invalidateFetcherWithTag(int id) { fetches.remove(id); }
    public static void invalidateDownloaderWithTag(int id) { downloads.remove(id); }
}
