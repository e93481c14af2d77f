package com.orv.wintrel.host;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.List;
import java.util.stream.Stream;

/** What the neighbours sell at their roadside shops, as the game server tells it. */
final class Market {
    private static final long ADVERTISED = 2;

    private Market() {}

    /** Their advertised sales, in the order of their ids. */
    static List<Object> news() throws IOException {
        List<Path> farms;
        try (Stream<Path> files = Files.list(Host.deployment.resolve("neighbours"))) {
            farms = files.sorted().toList();
        }
        List<Object> news = new ArrayList<>();
        for (Path file : farms) {
            Object data = Json.object(Farms.read(file)).get("data");
            for (Object sale : Json.list(Json.at(data, "shop_items")))
                if (Json.number(Json.at(sale, "status")) == ADVERTISED)
                    news.add(Json.of("user_id", Json.at(data, "user", "cid"), "user_name", Json.at(data, "user", "user_name"), "facebook_id", "",
                        "meta_id", Json.at(sale, "meta_id"), "price", Json.at(sale, "price"), "quantity", Json.at(sale, "quantity")));
        }
        return news;
    }
}
