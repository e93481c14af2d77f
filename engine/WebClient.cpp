/*
 * Each request is filed under a new number before its address is checked. Java gets the address
 * with that number, and a refusal goes the same way back, through answer(), which removes the
 * entry and calls the handler.
 */
#include "engine/WebClient.h"

#include "engine/Java.h"
#include "engine/Limits.h"
#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/Object.h"

#include <map>
#include <utility>

namespace {

struct Request {
    int tag = 0;
    Handler<const WebReply&> handler;
    Ref<Object> requester;
};

std::map<int, Request>& requests() {
    // Never destroyed, so it outlasts static destruction at exit.
    static auto& open = *new std::map<int, Request>;
    return open;
}

int lastId = 0;

// Encrypted, or a server on this very device: its port and nothing else may follow the address.
bool isAllowed(std::string_view url) {
    constexpr std::string_view HERE = "http://127.0.0.1:";
    if (url.starts_with("https://")) return true;
    // With ":80/x" digits and slash search both stop at 19; with ":80@x/" at 19 and 21, so it is
    // refused. Without a slash both find npos.
    return url.starts_with(HERE) && url.find_first_not_of("0123456789", HERE.size()) == url.find('/', HERE.size());
}

}

void WebClient::get(std::string_view url, int tag, const Handler<const WebReply&>& handler) {
    const int id = ++lastId;
    requests()[id] = {tag, handler, Ref<Object>(handler.target)};
    if (isAllowed(url)) return Java::call("com/orv/wintrel/core/HostBridge", "httpGet", url, id);
    Log::warn("fetching from the web: only https addresses and this device are allowed");
    MainThread::post([id] { answer(id, 0, {}); });
}

void WebClient::answer(int id, int status, std::string body) {
    // Taken out first: a second answer finds nothing, and the node keeps the requester until the
    // handler returns.
    auto request = requests().extract(id);
    if (!request) return;
    if (body.size() > Limits::REPLY) {
        Log::warn("fetching from the web: the reply is too large");
        status = 0;
        body.clear();
    }
    const Request& open = request.mapped();
    if (open.handler) open.handler.call({open.tag, status, std::move(body)});
}
