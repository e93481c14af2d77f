/*
 * Starts request handlers against a recorded network and checks what they send and what their
 * delegate hears. The server member notes each outgoing fetch; a test then answers or fails the
 * last one, and these calls run the posted main-thread work at once, so the delegate has heard the
 * outcome when they return. Logging in and starting the world change shared state that later
 * requests in the same test pick up: first the player's headers, then the time and the signature.
 */
#include "LoaderWorld.h"
#include "Server.h"

#include "BuildSettings.h"
#include "WTUtil.h"
#include "PLNetworkHandler.h"
#include "VGRequestHandler.h"
#include "VGResponse.h"
#include "VXNSocialWrapper.h"
#include "WTMap.h"

#include <tuple>

namespace {

// Keeps each answer as a line of text, so that a comparison with the list checks the kind, the
// number and the order of answers together. The hook runs inside the callback, after the line is
// noted, and lets a test act on a handler that is still answering.
struct Manager : WTObject, VGRequestHandlerDelegate {
    std::vector<std::string> heard;
    std::function<void(VGRequestHandler*)> inAnswer = [](VGRequestHandler*) {};
    void vgRequestSucess(VGRequestHandler* request) override {
        heard.push_back("success " + std::to_string(request->getResponse()->getStatusCode()));
        inAnswer(request);
    }
    void vgRequestFailed(VGRequestHandler* request, int code) override {
        heard.push_back("failed " + std::to_string(code) + " " + request->getResponse()->getResponseMessage());
        EXPECT_EQ(request->getResponse()->getLocalizedMessage(), "SERVER_IS_NOT_RESPONDING_MSG");
        inAnswer(request);
    }
};

class RequestTest : public LoaderWorld {
protected:
    void login() { VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"k1","userType":"3"})"); }
    // The delegate goes in as a bare pointer; the fixture holds the manager until the test body is
    // over.
    Ref<VGRequestHandler> request(kWTRequestMethod method = kWTRequestMethodGet, bool log = false) {
        return makeRef<VGRequestHandler>(manager.get(), "a/b", 5, method, log);
    }
    Server server;
    Ref<Manager> manager = makeRef<Manager>();
};

// Another server, another key: over the player, the body and the time that the headers name.
TEST_F(RequestTest, TheSocialServerGetsItsOwnSignature) {
    struct : PLNetworkHandlerDelegate {
        void plRequestSucess(PLNetworkHandler*) override {}
        void plRequestFailed(PLNetworkHandler*, unsigned) override {}
    } page;
    login();
    start();
    const Ref<WTMap> body = makeRef<WTMap>();
    body->setInt("count", 3);
    const Ref<PLNetworkHandler> handler = makeRef<PLNetworkHandler>(&page, "me/email", 1, kWTRequestMethodPost);
    handler->start(body);
    // Read after the start, so the comparison needs the clock to show the same value as it did
    // while the request was signed.
    const std::string time = std::to_string(Clock::now());
    EXPECT_EQ(server.header("X-ZEV-TIMESTAMP"), time);
    // The parts are joined without separators: k1, then {"count":3}, then the time, then the key.
    EXPECT_EQ(server.header("X-ZEV-CHECKSUM"), WTUtil::getSHA256("k1" R"({"count":3})" + time + BuildSettings::SOCIAL_SERVER_KEY));
    // No answer comes in this test, so the request is ended before its delegate leaves the scope.
    handler->invalidate();
}

TEST_F(RequestTest, SignsWhatItSends) {
    const Ref<WTMap> body = makeRef<WTMap>(), empty = makeRef<WTMap>();
    body->setInt("count", 3);
    struct Case { bool user, loaded; kWTRequestMethod method; WTMap* body; const char* sent; };
    // The order matters: login and start are not undone between cases, so a case without a player
    // has to stand before the first one with a player. An empty map is sent as an empty body, not
    // as {}, and a GET drops the body it is given.
    const Case cases[] = {{false, false, kWTRequestMethodGet, nullptr, ""},     {true, false, kWTRequestMethodPost, body, R"({"count":3})"},
                          {true, true, kWTRequestMethodPost, body, R"({"count":3})"}, {true, true, kWTRequestMethodPost, empty, ""},
                          {true, true, kWTRequestMethodGet, body, ""}};
    for (const Case& c : cases) {
        if (c.user) login();
        if (c.loaded) start();
        const auto handler = request(c.method);
        handler->start(c.body);
        ASSERT_FALSE(server.requests.empty());
        EXPECT_EQ(server.requests.back().url, "https://game.test/a/b");
        EXPECT_EQ(server.requests.back().body, c.sent);
        EXPECT_EQ(server.header("X-ZEV-GAME-CODE"), "SN");
        EXPECT_EQ(server.header("X-ZEV-GAME-ID"), "7");
        EXPECT_EQ(server.header("X-ZEV-LANG-CODE"), "0");
        EXPECT_EQ(server.header("X-ZEV-DEVICE-PLATFORM"), "2");
        EXPECT_EQ(server.header("X-ZEV-USER-KEY"), c.user ? "k1" : "none");
        EXPECT_EQ(server.header("X-ZEV-USER-TYPE"), c.user ? "3" : "none");
        const std::string time = std::to_string(Clock::now());
        EXPECT_EQ(server.header("X-ZEV-TIMESTAMP"), c.loaded ? time : "none");
        // The signature covers the body as sent. For the third case the text is SN, the time,
        // 1.5k132 and {"count":3}; for the last two nothing follows the 1.5k132.
        EXPECT_EQ(server.header("X-ZEV-CHECKSUM"),
            c.loaded ? WTServerDigest::getDigest("SN" + time + "1.5" + "k1" + "3" + "2" + c.sent) : "none");
        handler->invalidate();
    }
    const auto log = request(kWTRequestMethodGet, true);
    log->start(nullptr);
    EXPECT_EQ(server.requests.back().url, "https://log.test/a/b");
    log->invalidate();
}

TEST_F(RequestTest, EveryReplyGivesOneAnswer) {
    struct Case { const char* body; const char* heard; };
    // Numbers count as a status too, so 0 is a failure. Codes are cut to 16 bits: 70000 - 65536 =
    // 4464. The reply 17 is valid JSON but no object, hence 101 and not 100.
    const Case cases[] = {
        {R"({"Required":{"status":true,"statusCode":200,"time":1700000005.5},"Response":{"a":1}})", "success 200"},
        {R"({"Required":{"status":false,"statusCode":1012,"statusMsg":"No"}})", "failed 1012 No"},
        {R"({"Required":{"status":0,"statusCode":70000,"statusMsg":"No"}})", "failed 4464 No"},
        {R"({"Required":{}})", "failed 102 No Status from server"},
        {R"({"Response":{}})", "failed 101 Required Data is Missing from server"},
        {"17", "failed 101 Required Data is Missing from server"},
        {"<html>", "failed 100 Invalid Data from Server"}};
    const auto handler = request();
    for (const Case& c : cases) {
        handler->start(nullptr);
        // The same reply arrives twice for one request; the second must add nothing to the list.
        server.answer(c.body);
        server.answer(c.body);
        EXPECT_EQ(std::exchange(manager->heard, {}), std::vector<std::string>{c.heard}) << c.body;
    }
    EXPECT_EQ(handler->getTag(), 5);
}

TEST_F(RequestTest, ATimeThatCannotBeIsNone) {
    const auto handler = request();
    // The last answer time is shared by all handlers and survives a bad reply, so the order of the
    // cases counts: the three impossible times give 0 for their own reply, but leave 1700000005
    // from the first, whose fraction is cut off.
    for (const auto& [sent, time, last] : {std::tuple{"1700000005.5", 1700000005.5, 1700000005}, {"1e300", 0.0, 1700000005},
             {"-1e300", 0.0, 1700000005}, {"100000000000", 0.0, 1700000005}, {"1700000009", 1700000009.0, 1700000009}}) {
        handler->start(nullptr);
        server.answer(std::string(R"({"Required":{"status":true,"time":)") + sent + "}}");
        EXPECT_EQ(handler->getResponse()->getTime(), time) << sent;
        EXPECT_EQ(VGRequestHandler::getLastAnswerTime(), last) << sent;
    }
}

TEST_F(RequestTest, TrustsOnlyTheServersDigest) {
    const std::string body = R"({"Required":{"status":true}})", good = WTServerDigest::getDigest(body);
    std::string upper = good, longer = good + "0";
    upper[0] = 'D';
    const auto handler = request();
    // Near misses: nothing at all, a changed first character, one character too many, and a proper
    // digest of a body that has one more blank.
    for (const std::string& digest : {std::string(), std::string("x"), upper, longer, WTServerDigest::getDigest(body + " ")}) {
        handler->start(nullptr);
        server.answer(body, digest);
        EXPECT_EQ(std::exchange(manager->heard, {}),
            std::vector<std::string>{"failed 7 Request failed due to Authentication Method returned false"})
            << digest;
    }
    EXPECT_EQ(handler->getCurStatusCode(), 7u);
}

TEST_F(RequestTest, IsSilentAfterInvalidate) {
    const auto handler = request();
    handler->start(nullptr);
    handler->start(nullptr);                             // one at a time
    EXPECT_EQ(server.requests.size(), 1u);
    handler->invalidate();
    // Neither the late answer nor another start has an effect: invalidating a handler is final.
    server.answer("{}");
    handler->start(nullptr);
    EXPECT_EQ(server.requests.size(), 1u);
    EXPECT_TRUE(manager->heard.empty());
}

TEST_F(RequestTest, MayBeLetGoOrStartedAgainInItsAnswer) {
    Ref<VGRequestHandler> handler = request();
    // The first answer starts the same handler again from within its callback. The second drops
    // the test's reference while the handler is still calling, so the handler has to outlast that
    // call.
    manager->inAnswer = [&](VGRequestHandler* answered) {
        if (manager->heard.size() == 1) answered->start(nullptr);
        else handler = nullptr;
    };
    handler->start(nullptr);
    server.fail(6);
    // Reaches the request that was started inside the first answer, as that is now the last one
    // noted.
    server.fail(3);
    EXPECT_EQ(manager->heard.size(), 2u);
    EXPECT_FALSE(handler);
}

TEST_F(RequestTest, EncodesAddresses) {
    // The é is two bytes in UTF-8 and becomes two escapes, in small hex letters. The signs that
    // divide an address stay as they are, while the hyphen and the dot are escaped.
    EXPECT_EQ(VGLoadUtil::encodeURL("a-b c.é&/='!()*?_~"), "a%2db%20c%2e%c3%a9&/='!()*?_~");
}

}
