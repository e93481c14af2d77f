// What friends are owed: help that the player gave them, and his thanks for theirs. Each deed stands in the saved game, in
// "help_owed", from the moment at which it was done until the server has answered, so that no lost connection, no restart and no
// kill loses it. An entry holds what the request needs, and for an order of a train what a refusal must make good.
#pragma once

#include "engine/Object.h"

#include <string>
#include <vector>

class WTMap;

class PLOwedHelp {
public:
    // Of an entry; "order" and "bought" only for trains
    static constexpr const char *NAME = "cid", *KIND = "kind", *BODY = "body", *WITH_GAME = "with_game", *SENT = "sent", *ORDER = "order",
                                *BOUGHT = "bought";

    static std::string add(WTMap* help);              // under a name that no other has
    static std::vector<Ref<WTMap>> getAll();
    static Ref<WTMap> find(const std::string& name);              // null: it was answered
    static void setSent(const std::string& name, bool sent);      // a try may have reached the server
    static void settle(const std::string& name, bool given);      // false: the server refused it

    // A farm is asked for: the server's answer knows what was given before.
    static void expectFarm();
    // Before a farm is loaded: a friend's is shown as if what he is owed had arrived, or the player would help him a second time.
    // That goes only for questions that are still open, and for the same train: the next one has the same orders.
    static void showOn(const WTMap* farm);
};
