// In place of the Java side's network: notes what goes out, and lets a test answer it.
#pragma once

#include "WTNetworkHandler.h"
#include "WTServerDigest.h"
#include "engine/Java.h"
#include "engine/MainThread.h"

#include <string>
#include <vector>

class Server {
public:
    struct Request { std::string url, body, headers; int id; bool sendsBody; };

    Server() {
        Java::standIn(HELPER, "fetch", [this](const Java::Arguments& a) {
            requests.push_back({text(a[0]), text(a[1]), "&" + text(a[2]) + "&", std::get<std::int32_t>(a[3]), std::get<bool>(a[7])});
            return Java::Value();
        });
        Java::standIn(HELPER, "invalidateFetcherWithTag", [](const Java::Arguments&) { return Java::Value(); });
    }

    // Answers the last request, signed unless a digest is given.
    void answer(const std::string& body) { answer(body, WTServerDigest::getDigest(body)); }
    void answer(const std::string& body, const std::string& digest) {
        WTNetworkHandler::postFetchSuccess(requests.back().id, body, digest);
        MainThread::runPosted();
    }
    void fail(int code) {
        WTNetworkHandler::postFailure(requests.back().id, code);
        MainThread::runPosted();
    }
    // The header of the last request; "none" when it was not sent.
    std::string header(const std::string& name) const {
        const std::string& all = requests.back().headers;
        const std::size_t at = all.find("&" + name + "=");
        if (at == std::string::npos) return "none";
        const std::size_t from = at + name.size() + 2;
        return all.substr(from, all.find('&', from) - from);
    }

    std::vector<Request> requests;

private:
    static constexpr const char* HELPER = "com/orv/wintrel/network/WTJNetworkHelper";
    static std::string text(const Java::Value& value) {
        return std::holds_alternative<std::string>(value) ? std::get<std::string>(value) : "";
    }
};
