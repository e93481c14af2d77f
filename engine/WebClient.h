// A small GET for pictures and the like, through the Java side; https only, except from this device; answers on the main thread.
#pragma once

#include "engine/Handler.h"

#include <string>
#include <string_view>

struct WebReply {
    int tag = 0, status = 0;                             // status 0: no answer
    std::string body;
};

namespace WebClient {
// Retains the handler's target until the answer.
void get(std::string_view url, int tag, const Handler<const WebReply&>& handler);
void answer(int id, int status, std::string body);       // by the bridge, on the main thread
}
