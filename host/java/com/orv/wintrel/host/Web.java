package com.orv.wintrel.host;

import java.io.IOException;
import java.io.InputStream;
import java.net.ConnectException;
import java.net.InetAddress;
import java.net.URI;
import java.net.URLEncoder;
import java.net.http.HttpClient;
import java.net.http.HttpRequest;
import java.net.http.HttpResponse;
import java.net.http.HttpTimeoutException;
import java.nio.channels.UnresolvedAddressException;
import java.nio.charset.StandardCharsets;
import java.time.Duration;
import java.util.ArrayList;
import java.util.List;
import java.util.Map;
import java.util.concurrent.CompletableFuture;
import java.util.concurrent.ConcurrentHashMap;
import java.util.concurrent.TimeUnit;
import java.util.concurrent.atomic.AtomicBoolean;

/** HTTP as the game's helpers need it: limits on time and size, and the game's failure codes. */
public final class Web {
    public static final int OTHER = 2, OFFLINE = 3, BAD_URL = 5, TIMED_OUT = 6, FAILED_TO_START = 8, EMPTY = 9, NOT_WRITTEN = 10;
    private static final int REPLY_LIMIT = 16 << 20;
    private static final Map<Integer, HttpClient> CLIENTS = new ConcurrentHashMap<>();

    /** failure 0: the status, the body and the server's digest (or null) count. */
    public record Reply(int failure, int status, byte[] body, String digest) {
        public static Reply failed(int code) { return new Reply(code, 0, new byte[0], null); }
    }

    /** The client's own time-out ends with the headers: a server that falls silent in the body is cut off here. */
    private static final class Deadline implements AutoCloseable {
        private final AtomicBoolean over = new AtomicBoolean();
        private final CompletableFuture<Void> alarm;

        Deadline(InputStream stream, int seconds) {
            alarm = CompletableFuture.runAsync(() -> {
                over.set(true);
                try {
                    stream.close();
                } catch (IOException closed) {
                    Host.log("cutting off a reply", closed);
                }
            }, CompletableFuture.delayedExecutor(seconds, TimeUnit.SECONDS));
        }

        boolean isOver() { return over.get(); }
        @Override public void close() { alarm.cancel(false); }
    }

    private Web() {}

    /** Pairs "name=value" joined by "&"; null when one could smuggle in another line of the request. */
    public static List<String[]> pairs(String text) {
        List<String[]> pairs = new ArrayList<>();
        if (text == null || text.isEmpty()) return pairs;
        if (text.indexOf('\r') >= 0 || text.indexOf('\n') >= 0) return null;
        for (String part : text.split("&")) {
            int equals = part.indexOf('=');
            if (equals > 0) pairs.add(new String[] {part.substring(0, equals), part.substring(equals + 1)});
        }
        return pairs;
    }

    public static String form(List<String[]> pairs) {
        StringBuilder form = new StringBuilder();
        for (String[] pair : pairs) {
            if (form.length() > 0) form.append('&');
            form.append(URLEncoder.encode(pair[0], StandardCharsets.UTF_8)).append('=').append(URLEncoder.encode(pair[1], StandardCharsets.UTF_8));
        }
        return form.toString();
    }

    /** https, or http to this machine. */
    public static boolean isSecure(String url) {
        try {
            URI uri = URI.create(url);
            if ("https".equalsIgnoreCase(uri.getScheme())) return uri.getHost() != null;
            return "http".equalsIgnoreCase(uri.getScheme()) && uri.getHost() != null
                && (uri.getHost().equals("localhost") || uri.getHost().matches("127(\\.\\d+){3}") && InetAddress.getByName(uri.getHost()).isLoopbackAddress());
        } catch (IllegalArgumentException | IOException problem) {
            return false;
        }
    }

    /** Scheme and host: addresses may carry keys that no log should show. */
    public static String site(String url) {
        try {
            URI uri = URI.create(url);
            return uri.getScheme() + "://" + uri.getHost();
        } catch (IllegalArgumentException problem) {
            return "an unreadable address";
        }
    }

    /** Clients are costly to make and hold threads: one for each connection time-out in use. */
    private static HttpClient client(int connectSeconds) {
        return CLIENTS.computeIfAbsent(connectSeconds, seconds -> HttpClient.newBuilder().version(HttpClient.Version.HTTP_1_1)
            .followRedirects(HttpClient.Redirect.NORMAL).connectTimeout(Duration.ofSeconds(seconds)).build());
    }

    public static Reply get(String url, int seconds) { return send(url, null, null, List.of(), seconds, seconds); }

    /** Body null: GET. */
    public static Reply send(String url, String body, String kind, List<String[]> headers, int connectSeconds, int seconds) {
        HttpRequest.Builder request;
        try {
            URI uri = URI.create(url);
            if (uri.getHost() == null || !("http".equalsIgnoreCase(uri.getScheme()) || "https".equalsIgnoreCase(uri.getScheme()))) return Reply.failed(BAD_URL);
            request = HttpRequest.newBuilder(uri).timeout(Duration.ofSeconds(Math.max(1, seconds)));
        } catch (IllegalArgumentException problem) {
            return Reply.failed(BAD_URL);
        }
        try {
            if (body != null) request.POST(HttpRequest.BodyPublishers.ofString(body)).header("Content-Type", kind);
            for (String[] header : headers) request.header(header[0], header[1]);
        } catch (IllegalArgumentException problem) {
            Host.warn("a request header was refused");
            return Reply.failed(FAILED_TO_START);
        }
        try {
            HttpResponse<InputStream> response = client(Math.max(1, connectSeconds)).send(request.build(), HttpResponse.BodyHandlers.ofInputStream());
            try (InputStream stream = response.body(); Deadline deadline = new Deadline(stream, Math.max(1, seconds))) {
                byte[] bytes;
                try {
                    bytes = Disk.readLimited(stream, REPLY_LIMIT);
                } catch (IOException problem) {
                    if (deadline.isOver()) return Reply.failed(TIMED_OUT);
                    throw problem;
                }
                if (deadline.isOver()) return Reply.failed(TIMED_OUT);
                if (bytes == null) {
                    Host.warn("a reply of " + site(url) + " is above " + REPLY_LIMIT + " bytes");
                    return Reply.failed(OTHER);
                }
                return new Reply(0, response.statusCode(), bytes, response.headers().firstValue(Digest.HEADER).orElse(null));
            }
        } catch (HttpTimeoutException late) {
            return Reply.failed(TIMED_OUT);
        } catch (ConnectException | UnresolvedAddressException offline) {
            return Reply.failed(OFFLINE);
        } catch (IOException problem) {
            Host.log("asking " + site(url), problem);
            return Reply.failed(OTHER);
        } catch (InterruptedException stop) {
            return Reply.failed(OTHER);
        }
    }
}
