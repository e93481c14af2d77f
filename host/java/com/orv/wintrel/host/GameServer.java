package com.orv.wintrel.host;

import com.sun.net.httpserver.HttpExchange;
import com.sun.net.httpserver.HttpServer;
import java.io.IOException;
import java.io.OutputStream;
import java.net.InetAddress;
import java.net.InetSocketAddress;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.HashSet;
import java.util.LinkedHashMap;
import java.util.List;
import java.util.Map;
import java.util.Set;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;

/**
 * The game's own small server for playing without one: farms of the player and a few neighbours. It
 * listens on this machine alone, on any free port, and keeps its data in the data folder. One thread serves
 * all requests, so a request never sees another's half-done work.
 */
public final class GameServer {
    private static final int OK = 200, UNKNOWN_USER = 1003, NOT_SIGNED = 401, NOT_YOURS = 403, NO_SUCH_REQUEST = 404, BAD_REQUEST = 400;
    private static final int UNKNOWN_CODE = 1019, FRIEND_ALREADY = 1020, WANTS_NO_FRIENDS = 1026, NO_LOG_ENTRY = 1111;
    private static final int BODY_LIMIT = 16 << 20, EVENT_PRIZE = 1;
    private static final String PICTURES = "/u/pictures/";
    private static final String NAME = "[A-Za-z0-9_-]{1,64}";
    private static final String CHANGED = "changed_at";            // in a neighbour's farm: when somebody bought or helped there
    private static final Set<String> lost = new HashSet<>();       // requests of which an answer got lost already
    private static HttpServer server;
    private static ExecutorService thread;

    /** What a request asks for, and who signed it. */
    private record Request(String method, String path, String body, String userKey) {}

    private static final class Refusal extends Exception {
        final int code;

        Refusal(int code, String message) {
            super(message);
            this.code = code;
        }
    }

    /** Null: it is done, and its answer gets lost. */
    private interface Service { String answer(HttpExchange exchange, String path, String body) throws IOException, Refusal; }

    private GameServer() {}

    /** The base address, with "/" at its end. The first call starts the server. */
    public static synchronized String address() {
        try {
            if (server == null) start();
        } catch (IOException problem) {
            Host.log("starting the local game server", problem);
            return "";
        }
        return "http://127.0.0.1:" + server.getAddress().getPort() + "/";
    }

    public static synchronized void stop() {
        if (server == null) return;
        server.stop(0);
        thread.shutdown();
        server = null;
    }

    private static void start() throws IOException {
        System.setProperty("sun.net.httpserver.nodelay", "true");
        server = HttpServer.create(new InetSocketAddress(InetAddress.getByName("127.0.0.1"), 0), 0);
        thread = Executors.newSingleThreadExecutor(task -> {
            Thread serving = new Thread(task, "game server");
            serving.setDaemon(true);
            return serving;
        });
        server.setExecutor(thread);
        serve("/g/", (exchange, path, body) -> {
            String answer = game(exchange, path, body);
            return getsLost(exchange.getRequestMethod(), path) ? null : answer;
        });
        serve("/s/", GameServer::social);
        serve("/l/", GameServer::log);
        serve("/p/", (exchange, path, body) -> envelope(true, OK, "OK", Json.of()));
        serve("/u/", (exchange, path, body) -> feed(path));
        serve("/e/", (exchange, path, body) -> Events.page(path));
        server.createContext(PICTURES, GameServer::picture);
        server.start();
    }

    private static void serve(String root, Service service) {
        server.createContext(root, exchange -> {
            try (exchange) {
                byte[] body = Disk.readLimited(exchange.getRequestBody(), BODY_LIMIT);
                String path = exchange.getRequestURI().getPath().substring(root.length());
                String answer;
                try {
                    if (body == null) throw new Refusal(BAD_REQUEST, "the request is too long");
                    answer = service.answer(exchange, path, new String(body, StandardCharsets.UTF_8));
                } catch (Refusal refusal) {
                    Host.warn("server: " + exchange.getRequestMethod() + " " + path + ": " + refusal.getMessage());
                    answer = envelope(false, refusal.code, refusal.getMessage(), null);
                } catch (RuntimeException problem) {
                    Host.log("server: " + exchange.getRequestMethod() + " " + path, problem);
                    answer = envelope(false, 500, "the server failed", null);
                }
                if (answer == null) return;
                byte[] bytes = answer.getBytes(StandardCharsets.UTF_8);
                exchange.getResponseHeaders().set(Digest.HEADER, Digest.of(key("gameServerKey"), bytes));
                send(exchange, (path.endsWith(".html") ? "text/html" : "application/json") + "; charset=utf-8", bytes);
            }
        });
    }

    /** Pictures of the game, for what the web would bring. */
    private static void picture(HttpExchange exchange) throws IOException {
        try (exchange) {
            String name = exchange.getRequestURI().getPath().substring(PICTURES.length());
            Path file = name.matches(NAME + "\\.png") ? Host.assets.resolve(name) : null;
            send(exchange, "image/png", file != null && Files.isRegularFile(file) ? Files.readAllBytes(file) : new byte[0]);
        }
    }

    private static void send(HttpExchange exchange, String type, byte[] bytes) throws IOException {
        exchange.getResponseHeaders().set("Content-Type", type);
        exchange.sendResponseHeaders(bytes.length == 0 ? 404 : 200, bytes.length == 0 ? -1 : bytes.length);
        try (OutputStream out = exchange.getResponseBody()) { out.write(bytes); }
    }

    private static byte[] key(String name) { return Host.build(name, "").getBytes(StandardCharsets.UTF_8); }

    private static String envelope(boolean status, int code, String message, Object response) {
        Map<String, Object> envelope = Json.of("Required", Json.of("status", status, "statusCode", code, "time", Host.seconds(), "statusMsg", message));
        if (response != null) envelope.put("Response", response);
        return Json.write(envelope);
    }

    private static String header(HttpExchange exchange, String name) {
        String value = exchange.getRequestHeaders().getFirst(name);
        return value == null ? "" : value;
    }

    /** The user who signed the request; the digest covers the key both sides hold, the sender and the body. */
    private static String signer(HttpExchange exchange, String body) throws Refusal {
        String user = header(exchange, "X-ZEV-USER-KEY"), time = header(exchange, "X-ZEV-TIMESTAMP");
        String signed = Host.build("gameServerKey", "") + header(exchange, "X-ZEV-GAME-CODE") + time + header(exchange, "X-ZEV-GAME-VERSION")
            + user + header(exchange, "X-ZEV-USER-TYPE") + header(exchange, "X-ZEV-DEVICE-PLATFORM") + body;
        if (user.isEmpty() || time.isEmpty() || key("gameServerKey").length == 0 || !Digest.same(Digest.of(signed), header(exchange, Digest.HEADER)))
            throw new Refusal(NOT_SIGNED, "the signature does not match");
        return user;
    }

    /** Whoever plays lost answers has done what changes something, and says nothing the first time, whoever it is about. */
    private static boolean getsLost(String method, String path) {
        return method.equals("POST") && Host.testSwitch("answers").equals("lost") && lost.add(path.replaceFirst("^user/[^/]*/", ""));
    }

    private static String game(HttpExchange exchange, String path, String body) throws IOException, Refusal {
        if (path.equals("server/config")) {
            Object config = Json.object(Disk.read(Host.assets.resolve("gameConfig.json"))).get("Response");
            return envelope(true, OK, "OK", Json.map(config));
        }
        String[] parts = path.split("/");
        if (path.endsWith("/post/score_points") || path.contains("/rank/")) return ranks(parts, path, body, signer(exchange, body));
        if (parts.length < 3 || !parts[0].equals("user") || !parts[1].matches(NAME)) throw new Refusal(NO_SUCH_REQUEST, "no such request");
        String user = parts[1], what = path.substring(parts[0].length() + parts[1].length() + 2);
        if (what.equals("port_am_user")) return envelope(true, OK, "OK", Json.of());   // sent before the game may sign
        Request request = new Request(exchange.getRequestMethod(), what, body, signer(exchange, body));
        return switch (what) {
            case "gamestate" -> request.method().equals("POST") ? storeFarm(user, request) : farm(user, request);
            case "fb/update" -> own(user, request);
            case "news" -> news(user, request);
            case "shop/purchase", "shop/cancel", "train/request", "train/cancel", "train/help", "train/send", "revive/request", "revive/cancel", "revive/help", "voucher/send" ->
                trade(user, request);
            case "social/updates" -> {
                own(user, request);
                yield envelope(true, OK, "OK", Json.of("social_users", Friends.changedSince(timestamp(exchange)), "cursor", "", "has_more", false));
            }
            case "messages" -> {
                own(user, request);
                yield envelope(true, OK, "OK", Json.of("messages", Friends.messages(user, timestamp(exchange)), "has_more", false));
            }
            case "messages/send" -> {
                own(user, request);
                Friends.receive(user, Json.object(body));
                yield envelope(true, OK, "OK", Json.of());
            }
            case "invite_unfriend" -> {
                own(user, request);
                Friends.unfriend(Json.text(Json.object(body).get("friend_id")));
                yield envelope(true, OK, "OK", Json.of());
            }
            case "register_fb" -> own(user, request);
            case "social/fbdelta" -> {
                own(user, request);
                yield envelope(true, OK, "OK", Json.of("has_social_updates", Friends.syncNetwork(Json.object(body))));
            }
            case "social/invite" -> {
                own(user, request);
                yield invite(Json.text(Json.object(body).get("invite_code")));
            }
            case "stats" -> envelope(true, OK, "OK", Json.of("farm_stats", Friends.records(user, user.equals(request.userKey()) ? posted(user) : neighbour(user), user.equals(request.userKey()))));
            case "social/needy" -> own(user, request, Json.of("needy", Friends.needy()));
            case "helpers" -> own(user, request, Json.of("helpers", Friends.helpers()));
            case "v2/follow", "v2/unfollow" -> {
                own(user, request);
                Friends.follow(Json.text(Json.object(body).get("cid")), what.endsWith("/follow"));
                yield envelope(true, OK, "OK", Json.of());
            }
            case "like" -> like(user, request);
            case "shop/items" -> section(user, request, "shop_items");
            case "train/orders" -> section(user, request, "train_orders");
            case "rewards" -> awards(user, request, exchange.getRequestURI().getQuery());
            default -> throw new Refusal(NO_SUCH_REQUEST, "no such request");
        };
    }

    /** ID/post/score_points, ID/rank/friends/1, ID/rank/global/1, EVENT/ID/event/rank/global/1, EVENT/LAST/event/rank/topper. */
    private static String ranks(String[] parts, String path, String body, String player) throws IOException, Refusal {
        boolean topper = path.matches(NAME + "/" + NAME + "/event/rank/topper"), event = path.matches(NAME + "/" + NAME + "/event/rank/global/1");
        if (!player.matches(NAME) || (!topper && !parts[event ? 1 : 0].equals(player))) throw new Refusal(NOT_YOURS, "another player's data");
        if (event) return envelope(true, OK, "OK", Ranks.event(player, parts[0]));
        if (topper) return envelope(true, OK, "OK", Ranks.eventAndWinner(player, parts[0], parts[1]));
        return switch (path.substring(player.length())) {
            case "/post/score_points" -> {
                Ranks.receive(player, Json.object(body));
                yield envelope(true, OK, "OK", Json.of());
            }
            case "/rank/friends/1" -> envelope(true, OK, "OK", Ranks.friends(player));
            case "/rank/global/1" -> envelope(true, OK, "OK", Ranks.world(player));
            default -> throw new Refusal(NO_SUCH_REQUEST, "no such request");
        };
    }

    /** The time at the end of a query, 0 without one. */
    private static long timestamp(HttpExchange exchange) {
        String query = String.valueOf(exchange.getRequestURI().getQuery());
        return query.matches(".*timestamp=\\d{1,18}") ? Long.parseLong(query.substring(query.lastIndexOf('=') + 1)) : 0;
    }

    private static String own(String user, Request request) throws Refusal {
        if (!user.equals(request.userKey())) throw new Refusal(NOT_YOURS, "another player's data");
        return envelope(true, OK, "OK", Json.of());
    }

    private static String own(String user, Request request, Map<String, Object> answer) throws Refusal {
        own(user, request);
        return envelope(true, OK, "OK", answer);
    }

    private static String news(String user, Request request) throws IOException, Refusal {
        own(user, request);
        return envelope(true, OK, "OK", Json.of("newspaper", Stalls.news(level(user))));
    }

    /** Every trade brings the player's game with it; a refused one leaves the last as it was. */
    private static String trade(String user, Request request) throws IOException, Refusal {
        // A visitor found that train gone with its questions open. Its owner's game closes them itself.
        if (request.path().equals("train/cancel") && !user.equals(request.userKey())) return envelope(true, OK, "OK", Json.of());
        own(user, request);
        Map<String, Object> game = Json.object(request.body());
        Object wanted = game.remove("social_data");
        Map<String, Object> answer = Json.of();
        switch (request.path()) {
            case "shop/purchase" -> {
                if (!Stalls.purchase(wanted, level(user))) throw new Refusal(Market.GONE, "the sale is gone");
            }
            case "shop/cancel" -> {
                if (!Market.canCancel(posted(user), wanted)) throw new Refusal(Market.GONE, "the sale is gone");
            }
            case "train/help" -> {
                Object before = Market.fill(game);
                answer.put("action_data", game.get("action_data"));
                if (before != null) return envelope(false, Market.FILLED_BEFORE, "the order is filled", Json.of("action_data", game.get("action_data"), "helped_info", before));
            }
            case "revive/help" -> {
                if (!Market.revive(game)) throw new Refusal(Market.REVIVED_BEFORE, "the tree lives already");
            }
            default -> {}
        }
        if (Json.at(game, "data", "user") instanceof Map) store(user, game);
        return envelope(true, OK, "OK", answer);
    }

    private static String like(String user, Request request) throws IOException, Refusal {
        if (user.equals(request.userKey()) || neighbour(user).isEmpty()) throw new Refusal(UNKNOWN_USER, "no such player to like");
        Friends.like(user);
        return envelope(true, OK, "OK", Json.of());
    }

    /** Mia has not been a friend yet; Joe wants no more than he has. */
    private static String invite(String code) throws IOException {
        String id = Friends.withCode(code);
        int refusal = id == null ? UNKNOWN_CODE : id.equals("3001") ? WANTS_NO_FRIENDS : Friends.isFriend(id) ? FRIEND_ALREADY : OK;
        Object name = id == null ? "" : Json.at(neighbour(id), "data", "user", "user_name");
        if (refusal != OK) return envelope(false, refusal, "refused", Json.of("action_data", Json.of("user_name", name)));
        Friends.befriend(id);
        return envelope(true, OK, "OK", Json.of("user_name", name, "user_current_invite_count", 1, "config_invite_threshold", 1, "config_invite_reward", 5));
    }

    private static String section(String user, Request request, String name) throws Refusal {
        Map<String, Object> farm = user.equals(request.userKey()) ? posted(user) : visited(user, request.userKey());
        return envelope(true, OK, "OK", Json.list(Json.at(farm, "data", name)));
    }

    /** The player's awards that are newer than the last one he took. Scripts have only event prizes, unless -Dfarm.awards=some asks for all. */
    private static String awards(String user, Request request, String query) throws Refusal {
        own(user, request);
        String last = query != null && query.startsWith("timestamp=") ? query.substring("timestamp=".length()) : "";
        List<Object> awards = Json.list(Json.parse(Disk.read(Host.deployment.resolve("awards.json"))));
        Map<String, Object> farm = posted(user);
        if (Host.testSwitch("awards").isEmpty())
            awards.removeIf(award -> Json.number(Json.at(award, "award_type")) == EVENT_PRIZE ? !Events.isWon(Json.map(award), user, farm) : Host.scripted);
        awards.removeIf(award -> Json.text(Json.at(award, "timestamp")).compareTo(last) <= 0);
        return envelope(true, OK, "OK", Json.of("awards", awards));
    }

    private static Path farmFile(String user) { return Host.data.resolve("server").resolve("farms").resolve(user + ".json"); }

    private static String storeFarm(String user, Request request) throws IOException, Refusal {
        own(user, request);
        Map<String, Object> farm = Json.object(request.body());
        if (!(Json.at(farm, "data", "user") instanceof Map)) throw new Refusal(BAD_REQUEST, "the game state holds no player");
        store(user, farm);
        Map<String, Object> updates = Json.of("has_social_updates", true);
        long seen = Json.number(Json.at(farm, "data", "user_info", "last_liked_time"));
        List<Long> likes = Friends.likes().stream().filter(time -> time > seen).toList();
        if (!likes.isEmpty()) updates.putAll(Json.of("new_liked_count", likes.size(), "last_liked_time", likes.get(likes.size() - 1)));
        List<Object> revived = Market.revivedOf(farm);
        for (Object tree : revived) Friends.helped(Json.text(Json.at(tree, "helper_id")));
        Map.of("shop_items", Market.soldOf(farm), "tree_revival", revived, "vouchers", Friends.cards(farm)).forEach((name, entries) -> {
            if (!entries.isEmpty()) updates.put(name, entries);
        });
        return envelope(true, OK, "OK", Json.of("server_updates", updates));
    }

    private static void store(String user, Map<String, Object> farm) throws IOException {
        farm.remove("user_id");
        Disk.write(farmFile(user), Json.write(farm));
    }

    static Map<String, Object> posted(String user) { return Files.isRegularFile(farmFile(user)) ? Json.object(Disk.read(farmFile(user))) : Json.of(); }

    static long level(String player) { return Math.max(1, Json.number(Json.at(posted(player), "data", "user", "level"))); }

    /** The farm that the game brings along for a neighbour, or lends to one; empty for anybody else. */
    static Map<String, Object> brought(String id) {
        Path file = Host.deployment.resolve("neighbours").resolve(id + ".json");
        return !id.matches(NAME) ? Json.of() : Files.isRegularFile(file) ? Json.object(Farms.read(file)) : Ranks.farm(id);
    }

    /** A neighbour's farm: for an hour as somebody left it, else the one that the game brings along; empty when there is none. */
    static Map<String, Object> neighbour(String id) {
        if (!id.matches(NAME)) return Json.of();
        Map<String, Object> farm = posted(id);
        if (farm.containsKey(CHANGED) && Host.seconds() - Json.number(farm.remove(CHANGED)) < 3600) return farm;
        Map<String, Object> brought = brought(id);
        return brought.isEmpty() ? farm : brought;
    }

    /** The same with what lies at its stall today. */
    private static Map<String, Object> visited(String id, String player) {
        Map<String, Object> farm = neighbour(id);
        if (farm.get("data") instanceof Map) Json.map(farm.get("data")).put("shop_items", Stalls.sales(id, level(player)));
        return farm;
    }

    static void changeNeighbour(String id, Map<String, Object> farm) throws IOException {
        Map<String, Object> noted = new LinkedHashMap<>(farm);
        noted.put(CHANGED, Host.seconds());
        Disk.write(farmFile(id), Json.write(noted));
    }

    /** What was posted last, a neighbour's farm, or the first farm of a player who never posted. */
    private static String farm(String user, Request request) throws IOException, Refusal {
        Map<String, Object> farm = user.equals(request.userKey()) ? posted(user) : visited(user, request.userKey());
        if (farm.isEmpty() && user.equals(request.userKey())) farm = Json.object(Farms.read(Host.assets.resolve("SampleGameState.json")));
        if (farm.isEmpty()) throw new Refusal(UNKNOWN_USER, "no such player");
        if (!user.equals(request.userKey()))
            Json.map(farm.get("data")).putAll(Json.of("is_liked", Friends.isLiked(user) ? 1 : 0, "follow_count", 0, "following", Friends.following(user)));
        else
            Json.map(farm.get("data")).put("awards", Friends.awards(Json.text(Json.at(farm, "data", "user", "language"))));
        return envelope(true, OK, "OK", farm);
    }

    /** Changes of a currency, one in each request. What is no entry must not come again. */
    private static String log(HttpExchange exchange, String path, String body) throws Refusal {
        signer(exchange, body);
        if (!path.equals("logBatchJson")) throw new Refusal(NO_SUCH_REQUEST, "no such request");
        Map<String, Object> entry = Json.object(body), change = Json.map(entry.get("log_batch"));
        if (!entry.keySet().containsAll(List.of("game", "log_batch", "log_count", "subject", "udid")) || change.isEmpty())
            throw new Refusal(NO_LOG_ENTRY, "no entry of the currency log");
        Host.log(Json.text(entry.get("subject")) + " " + Json.text(change.get("amount")) + " " + Json.text(change.get("action_performed")));
        return envelope(true, OK, "OK", Json.of());
    }

    /** The social server has an envelope and a signature of its own. */
    private static String social(HttpExchange exchange, String path, String body) throws Refusal {
        String signed = header(exchange, "X-ZEV-USER-KEY") + body + header(exchange, "X-ZEV-TIMESTAMP") + Host.build("socialServerKey", "");
        boolean known = path.equals("me/email"), good = key("socialServerKey").length > 0 && Digest.same(Digest.of(signed), header(exchange, Digest.HEADER));
        int code = !good ? NOT_SIGNED : !known ? NO_SUCH_REQUEST : Json.text(Json.object(body).get("email")).isEmpty() ? BAD_REQUEST : OK;
        return Json.write(Json.of("required", Json.of("status", code == OK, "statusCode", code)));
    }

    /** Plain files of the deployment: the updates feed, and saved games by their recovery code. */
    private static String feed(String path) {
        if (path.equals("updates")) return Disk.read(Host.deployment.resolve("gameUpdates.json"));
        String code = path.startsWith("recovery/") ? path.substring("recovery/".length()) : "";
        return code.matches(NAME) ? Disk.read(Host.deployment.resolve("recovery").resolve(code + ".json")) : "";
    }
}
