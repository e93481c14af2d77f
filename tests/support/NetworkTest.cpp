/*
 * Drives the network handlers and the multi downloader while a recorder takes the calls that would
 * go to Java. A test starts a request, learns its id from the handler or from the fourth recorded
 * argument, and then plays Java's part by posting an answer for that id. Posting only queues the
 * answer: the delegate hears of it when the main thread runs its posted work, so the tests post,
 * run, and then compare the texts the delegate wrote down. Time is moved by hand with seconds(),
 * and the last tests put several downloads under one WTMultiDownloader and watch which of them it
 * starts.
 */
#include "TestWorld.h"

#include "WTArray.h"
#include "WTDouble.h"
#include "WTInt.h"
#include "WTMap.h"
#include "WTMultiDownloader.h"
#include "WTNetworkHandler.h"
#include "WTRequestDownloader.h"
#include "WTRequestFetcher.h"
#include "WTString.h"
#include "WebAddress.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace {

constexpr const char* NETWORK_HELPER = "com/orv/wintrel/network/WTJNetworkHelper";
// Used in two ways: as the result of the recorded methods, and in expected arguments as the mark
// of an absent text, which is not equal to an empty one.
const Java::Value NOTHING;

// Writes down what it is told as short texts, so a test can compare number, order and content of
// the answers in one go.
struct Client : WTObject, WTNetworkHandlerDelegate {
    bool accepts = true;
    std::vector<std::string> heard;
    // Runs as the last step of an answer, so a test can act from within it. It starts as an empty
    // lambda because calling an empty std::function would throw.
    std::function<void()> inAnswer = [] {};

    void webResponseSucess(WTResponse* response) override {
        heard.push_back(std::string("success ") + response->getResponseData());
        inAnswer();
    }
    void webResponseFailure(WTResponse* response, int code) override {
        heard.push_back("failure " + std::to_string(code));
        EXPECT_EQ(response->getResponseMessage(), WTResponse::getMessageForCode(code));
        inAnswer();
    }
    bool webAuthResponse(WTResponse*) override { return accepts; }
    // Consent hangs on the digest the test posts: "good" passes, while "bad" or an empty one is
    // refused.
    bool webAuthResponse(WTResponse*, const std::string& digest) override { return accepts && digest == "good"; }
};

class NetworkTest : public TestWorld {
protected:
    NetworkTest() {
        // The lambda copies the pointer, as the loop variable ends with each pass; the literal it
        // points to stays valid for the whole run.
        for (const char* method : {"fetch", "download", "invalidateFetcherWithTag", "invalidateDownloaderWithTag"})
            Java::standIn(NETWORK_HELPER, method, [this, method](const Java::Arguments& arguments) {
                calls.emplace_back(method, arguments);
                return NOTHING;
            });
    }

    // Takes over the caller's reference to the request, so the raw pointer must not be released
    // again. The returned handler is already started.
    static Ref<WTNetworkHandler> fetch(Client* receiver, WTRequestFetcher* ownedRequest) {
        const auto request = Ref<WTRequestFetcher>::adopt(ownedRequest);
        auto handler = Ref<WTNetworkHandler>::adopt(WTNetworkHandler::getNewInstance(receiver, request));
        handler->start();
        return handler;
    }
    static Ref<WTNetworkHandler> fetch(Client* receiver) { return fetch(receiver, WTRequestFetcher::getNewInstance("https://a/", 1, "")); }

    std::vector<std::pair<std::string, Java::Arguments>> calls;
    Ref<Client> client = makeRef<Client>();
};

TEST_F(NetworkTest, HandsTheRequestToJavaAsItTakesIt) {
    const auto map = makeRef<WTMap>();
    map->setKeyValue("c", makeRef<WTDouble>(0.5));
    map->setKeyValue("a", makeRef<WTInt>(1));
    // The keys go in as c, a, b, but the text handed to Java below is expected sorted:
    // a=1&b=x&c=0.5.
    map->setKeyValue("b", makeRef<WTString>("x"));
    const auto empty = makeRef<WTMap>();

    const auto withMap = Ref<WTRequestFetcher>::adopt(WTRequestFetcher::getNewInstance("https://a/", 1, map));
    // A header map that is set but empty reaches Java as an empty text; headers that were not set
    // arrive as NOTHING. An empty parameter map, as in the third request, arrives as NOTHING too.
    withMap->setCustomHeaders(empty);
    withMap->setTimeoutConnection(7);
    const auto first = Ref<WTNetworkHandler>::adopt(WTNetworkHandler::getNewInstance(client, withMap));
    first->start();
    const auto second = fetch(client, WTRequestFetcher::getNewInstance("https://a/", 1, "{}"));
    const auto third = fetch(client, WTRequestFetcher::getNewInstance("https://a/", 1, empty));

    ASSERT_EQ(calls.size(), 3u);
    const Java::Value url = std::string("https://a/"), text = std::string("a=1&b=x&c=0.5"), none = std::string();
    // The fourth value is the id, counting 1, 2, 3 over the three requests. The sixth is the
    // connection timeout, 7 where it was set above and 30 otherwise. The fifth and the last follow
    // the kind of parameters: 1 and false for a map, 2 and true for a ready text.
    EXPECT_EQ(calls[0].second, (Java::Arguments{url, text, none, 1, 1, 7, 30, false}));
    EXPECT_EQ(calls[1].second, (Java::Arguments{url, std::string("{}"), NOTHING, 2, 2, 30, 30, true}));
    EXPECT_EQ(calls[2].second, (Java::Arguments{url, NOTHING, NOTHING, 3, 1, 30, 30, false}));
    // Nobody answers these requests, so they are ended here instead of being left waiting.
    for (const auto& handler : {first, second, third}) handler->invalidate();
}

TEST_F(NetworkTest, AnswersOnceAndLater) {
    struct Case { std::function<void(int)> answer; const char* heard; };
    // A refused or empty digest gives 7 and an empty body 9. The long body has 16 * 1,048,576 + 1
    // = 16,777,217 bytes, one more than 16 MiB, and gives 2. A failure code from Java is passed on
    // unchanged.
    const Case cases[] = {
        {[](int id) { WTNetworkHandler::postFetchSuccess(id, "body", "good"); }, "success body"},
        {[](int id) { WTNetworkHandler::postFetchSuccess(id, "body", "bad"); }, "failure 7"},
        {[](int id) { WTNetworkHandler::postFetchSuccess(id, "body", ""); }, "failure 7"},
        {[](int id) { WTNetworkHandler::postFetchSuccess(id, "", "good"); }, "failure 9"},
        {[](int id) { WTNetworkHandler::postFetchSuccess(id, std::string((16u << 20) + 1, 'x'), "good"); }, "failure 2"},
        {[](int id) { WTNetworkHandler::postFailure(id, 6); }, "failure 6"},
    };
    for (const Case& c : cases) {
        client->heard.clear();
        const auto handler = fetch(client);
        c.answer(handler->getId());
        // The same answer a second time, before the first was delivered: it must be dropped, or
        // heard would hold two entries.
        c.answer(handler->getId());
        // Posting must not call the client from within the caller, which in the game is a Java
        // thread.
        EXPECT_TRUE(client->heard.empty());
        MainThread::runPosted();
        EXPECT_EQ(client->heard, std::vector<std::string>{c.heard});
        EXPECT_EQ(handler->retainCount(), 1);            // the table has let go of it
    }
}

TEST_F(NetworkTest, NothingComesAfterInvalidate) {
    const auto handler = fetch(client);
    WTNetworkHandler::postFetchSuccess(handler->getId(), "body", "good");
    // The answer is already queued at this point, and cancelling still has to win over it. The
    // second call must change nothing: Java is told once, which makes two calls together with the
    // fetch.
    handler->invalidate();
    handler->invalidate();
    MainThread::runPosted();
    EXPECT_TRUE(client->heard.empty());
    // Both counts are back to the test's own reference, so neither the queue nor the table of
    // waiting requests holds on to them.
    EXPECT_EQ(client->retainCount(), 1);
    EXPECT_EQ(handler->retainCount(), 1);
    ASSERT_EQ(calls.size(), 2u);
    EXPECT_EQ(calls[1].first, "invalidateFetcherWithTag");
}

// Connection and request may take 30 seconds each, and Java 5 more to say so; while the game is away nothing runs.
TEST_F(NetworkTest, WhatJavaNeverAnswersFailsByItself) {
    const auto handler = fetch(client);
    // The limit is 30 + 30 + 5 = 65 seconds. After 64 there is no failure yet, the 3600 seconds of
    // pause do not count, and 2 more make 66, which is past it.
    seconds(64);
    Director::shared()->pause();
    seconds(3600);
    Director::shared()->resume();
    EXPECT_TRUE(client->heard.empty());
    seconds(2);
    EXPECT_EQ(client->heard, std::vector<std::string>{"failure 6"});
    // Giving up also tells Java to stop the request, and the answer posted next comes too late to
    // be heard.
    EXPECT_EQ(calls.back().first, "invalidateFetcherWithTag");
    WTNetworkHandler::postFetchSuccess(handler->getId(), "body", "good");
    seconds(100);
    EXPECT_EQ(client->heard.size(), 1u);
    EXPECT_EQ(handler->retainCount(), 1);

    client->heard.clear();
    const auto request = Ref<WTRequestDownloader>::adopt(WTRequestDownloader::getNewInstance("https://a/b", 0, nullptr, "/d/", "b"));
    const auto download = Ref<WTNetworkHandler>::adopt(WTNetworkHandler::getNewInstance(client, request));
    download->start();
    // Progress starts the wait anew: four steps of 60 seconds make 240 without a failure, though
    // 65 would end a silent request. Only the 66 silent seconds afterwards do.
    for (int part = 0; part < 4; ++part) {
        seconds(60);
        WTNetworkHandler::postProgress(download->getId(), 1, 2, part);
    }
    EXPECT_TRUE(client->heard.empty()) << "it gets on";
    seconds(66);
    EXPECT_EQ(client->heard, std::vector<std::string>{"failure 6"});
    EXPECT_EQ(calls.back().first, "invalidateDownloaderWithTag");
}

// Java's thread answers while the main thread gives up.
TEST_F(NetworkTest, AnAnswerInTheMomentOfTheDeadlineCountsOnce) {
    // One client for each request, so that a lost answer shows as 0 and a doubled one as 2, which
    // a shared list could hide.
    std::vector<Ref<Client>> clients;
    std::vector<int> ids;
    // The handler returned by fetch is released at the end of the statement; the request goes on
    // because the table of waiting requests holds its own reference.
    for (int i = 0; i < 500; ++i) ids.push_back(fetch(clients.emplace_back(makeRef<Client>()))->getId());
    // Stops just short of the 65 seconds. The next step of 0.2 crosses the limit while the other
    // thread is posting, so deadline and answer compete for the same ids.
    seconds(64.95f);
    std::thread network([&ids] { for (const int id : ids) WTNetworkHandler::postFetchSuccess(id, "body", "good"); });
    seconds(0.2f);
    network.join();
    // Delivers what the thread posted after the previous step had run its queue.
    seconds(0.1f);
    for (const Ref<Client>& one : clients) EXPECT_EQ(one->heard.size(), 1u);
}

TEST_F(NetworkTest, RefusesHeadersThatAddOthers) {
    // The first value carries the & and = that join pairs in a text, the others a line break,
    // which ends a header in HTTP. Passed on as they are, they would add a header of their own.
    for (const char* value : {"a&X-ZEV-USER-KEY=other", "a\r\nX-ZEV-USER-KEY: other", "a\nb"}) {
        const auto headers = makeRef<WTMap>();
        headers->setKeyValue("X", makeRef<WTString>(value));
        const auto request = Ref<WTRequestFetcher>::adopt(WTRequestFetcher::getNewInstance("https://a/", 1, ""));
        request->setCustomHeaders(headers);
        const auto handler = Ref<WTNetworkHandler>::adopt(WTNetworkHandler::getNewInstance(client, request));
        handler->start();
        MainThread::runPosted();
        EXPECT_EQ(client->heard, std::vector<std::string>{"failure 5"});
        client->heard.clear();
    }
    // The refusal comes before Java is asked at all.
    EXPECT_TRUE(calls.empty());
}

TEST_F(NetworkTest, TellsWebAddressesFromOthers) {
    // The two answers differ for store addresses, which may be opened but are not web addresses.
    struct Case { const char* url; bool web, openable; };
    const Case cases[] = {
        {"https://cdn.example/a.zip", true, true}, {"HTTPS://cdn.example/", true, true}, {"http://cdn.example/a.zip", true, true},
        {"market://details?id=a", false, true}, {"file:///etc/passwd", false, false}, {"javascript:alert(1)", false, false},
        {"intent://a#Intent;end", false, false}, {"https://", false, false}, {"https://a/\r\nHost: b", false, false}, {"", false, false},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(WebAddress::isWeb(c.url), c.web) << c.url;
        EXPECT_EQ(WebAddress::isOpenable(c.url), c.openable) << c.url;
    }
    const std::pair<const char*, bool> addresses[] = {{"https://a/", true}, {"http://127.0.0.1:80/s/", true}, {"http://localhost/", true},
        {"http://a/", false}, {"http://127.0.0.1.a/", false}, {"http://localhost:1@a/", false}, {"http://a/?127.0.0.1", false},
        {"", false}};
    for (const auto& [url, isPrivate] : addresses) EXPECT_EQ(WebAddress::isPrivate(url), isPrivate) << url;
}

// Answers come from four threads while the main thread cancels some clients and lets go of others, as screens do.
TEST_F(NetworkTest, TenThousandFetchesWhileTheirOwnersGo) {
    constexpr int COUNT = 10'000;
    // Guards asked and over, which the main thread and the four answering threads share.
    std::mutex mutex;
    std::condition_variable changed;
    std::deque<int> asked;
    bool over = false;
    // Replaces the fixture's recorders for these two methods; the comparison with "fetch" is made
    // once here and kept in starts.
    for (const char* method : {"fetch", "invalidateFetcherWithTag"})
        Java::standIn(NETWORK_HELPER, method, [&, starts = std::string(method) == "fetch"](const Java::Arguments& arguments) {
            if (!starts) return NOTHING;
            const std::lock_guard lock(mutex);
            asked.push_back(std::get<std::int32_t>(arguments[3]));
            changed.notify_one();
            return NOTHING;
        });
    std::vector<std::thread> network;
    for (int i = 0; i < 4; ++i)
        network.emplace_back([&] {
            std::unique_lock lock(mutex);
            // The part after the comma decides: a thread leaves only when over is set and the
            // queue is empty, so ids asked for before the end are still answered.
            while (changed.wait(lock, [&] { return over || !asked.empty(); }), !asked.empty()) {
                const int id = asked.front();
                asked.pop_front();
                // Answers are posted without the lock, so the main thread can queue further ids
                // meanwhile and no lock inside the handler is ever taken under this one.
                lock.unlock();
                // Every seventh id fails. The bodies are 1 to 500 characters long, never empty,
                // because an empty one would be turned into a failure.
                if (id % 7 == 0) WTNetworkHandler::postFailure(id, 6);
                else WTNetworkHandler::postFetchSuccess(id, std::string(static_cast<std::size_t>(id % 500 + 1), 'x'), "good");
                lock.lock();
            }
        });

    struct Owner : Client {
        Ref<WTNetworkHandler> handler;
        bool cancelled = false;
        // Lets an owner be cancelled just by dropping its last reference, the way a closed screen
        // goes.
        ~Owner() override { if (handler) handler->invalidate(); }
    };
    int answered = 0, cancelled = 0;
    std::deque<Ref<Owner>> owners;
    // Goes on after the last start until no owner is left. From then on i stays at 10,000, so each
    // pass cancels the oldest owner and delivers answers, which brings the loop to its end.
    for (int i = 0; i < COUNT || !owners.empty();) {
        if (i < COUNT) {
            Ref<Owner> owner = makeRef<Owner>();
            // The lambda gets a plain pointer: a Ref stored inside the owner's own function would
            // keep the owner alive forever.
            Owner* self = owner;
            self->inAnswer = [self, &answered, &owners] {
                EXPECT_FALSE(self->cancelled);
                ++answered;
                // Has to stay the last step, since it may release the owner and this very function
                // with it. The inner lambda has its own copy of self to go on comparing.
                std::erase_if(owners, [self](const Ref<Owner>& other) { return other == self; });   // gone within its own answer
            };
            self->handler = fetch(self);
            owners.push_back(std::move(owner));
            ++i;
        }
        while (answered == 0 && i == 5) MainThread::runPosted();      // the first owners stay until one of them was answered
        if (i % 5 == 0 && !owners.empty()) {
            Ref<Owner> owner = std::move(owners.front());
            owners.pop_front();
            owner->cancelled = true;
            ++cancelled;
            // Half of the cancelled owners are invalidated explicitly; for the others the
            // destructor does it when owner leaves this block.
            if (i % 10 == 0) owner->handler->invalidate();
        }
        // Delivers in batches of 50 starts, so that answers are already queued when some of their
        // owners are cancelled.
        if (i % 50 == 0 || i == COUNT) MainThread::runPosted();
    }
    {
        // Set under the lock, otherwise a thread could miss it between checking its condition and
        // going to sleep.
        const std::lock_guard lock(mutex);
        over = true;
    }
    changed.notify_all();
    for (std::thread& thread : network) thread.join();
    MainThread::runPosted();
    // Each owner ends in one way only, answered or cancelled; an answer after a cancellation would
    // push the sum above COUNT.
    EXPECT_EQ(answered + cancelled, COUNT);
    EXPECT_GT(answered, 0);
    EXPECT_GT(cancelled, 0);
}

struct Downloads : WTObject, WTMultiDownloaderDelegate {
    std::vector<std::string> heard;
    bool acceptsRun = true;
    std::string refuses;

    void responseSucess(WTMultiDownloader*) override { heard.push_back("success"); }
    void responseFailure(WTMultiDownloader*, int count) override { heard.push_back("failure " + std::to_string(count)); }
    // The total comes first in the arguments but last in the text: 5 and 1 are written as "1/5".
    void responseProgress(WTMultiDownloader*, int total, int succeeded) override {
        heard.push_back(std::to_string(succeeded) + "/" + std::to_string(total));
    }
    // For a download the response data is the path, folder plus name, as in "/d/b".
    bool authSubDownload(WTMultiDownloader*, WTResponse* response) override { return response->getResponseData() != refuses; }
    bool authResponse(WTMultiDownloader*) override { return acceptsRun; }
};

class MultiDownloaderTest : public NetworkTest {
protected:
    Ref<WTMultiDownloader> downloader(const std::vector<std::string>& files) {
        const auto requests = makeRef<WTArray>();
        for (const std::string& file : files)
            requests->addValue(
                Ref<WTRequestDownloader>::adopt(WTRequestDownloader::getNewInstance("https://a/" + file, 0, nullptr, "/d/", file)));
        return Ref<WTMultiDownloader>::adopt(WTMultiDownloader::getNewInstance(delegate, requests));
    }
    // The ids of the downloads started since the last call.
    std::vector<int> started() {
        std::vector<int> ids;
        // Takes the list and leaves an empty one, so the next call sees only newer downloads.
        for (const auto& [method, arguments] : std::exchange(calls, {}))
            if (method == "download") ids.push_back(std::get<std::int32_t>(arguments[3]));
        return ids;
    }
    void succeed(int id) {
        WTNetworkHandler::postDownloadSuccess(id);
        MainThread::runPosted();
    }

    Ref<Downloads> delegate = makeRef<Downloads>();
};

TEST_F(MultiDownloaderTest, RunsThreeAtATimeAndReportsOnce) {
    // "a" is listed twice but fetched once, hence a total of 5 and not 6. The second start() must
    // not begin another run.
    const auto run = downloader({"a", "b", "c", "d", "a", "e"});
    run->start();
    run->start();
    std::vector<int> ids = started();
    ASSERT_EQ(ids.size(), 3u);
    // Goes by index because ids grows inside the loop: three at first, then one more for each
    // success until all five have been started.
    for (std::size_t i = 0; i < ids.size(); ++i) {
        succeed(ids[i]);
        for (const int id : started()) ids.push_back(id);
    }
    EXPECT_EQ(delegate->heard, (std::vector<std::string>{"1/5", "2/5", "3/5", "4/5", "5/5", "success"}));
}

TEST_F(MultiDownloaderTest, FetchesOnlyWhatIsMissingWhenStartedAgain) {
    delegate->refuses = "/d/b";
    const auto run = downloader({"a", "b", "c"});
    run->start();
    const std::vector<int> ids = started();
    // "a" fails in the network with 6, "b" arrives but is refused with 7, "c" succeeds. That is
    // one step of three and two failures, and the last code is 7.
    WTNetworkHandler::postFailure(ids[0], 6);
    succeed(ids[1]);
    succeed(ids[2]);
    EXPECT_EQ(delegate->heard, (std::vector<std::string>{"1/3", "failure 2"}));
    EXPECT_EQ(run->getLastFailedStatusCode(), 7);

    delegate->heard.clear();
    delegate->refuses.clear();
    // Only "a" and "b" are fetched again, so the total is now 2.
    run->start();
    for (const int id : started()) succeed(id);
    EXPECT_EQ(delegate->heard, (std::vector<std::string>{"1/2", "2/2", "success"}));
}

TEST_F(MultiDownloaderTest, EndsWithoutWorkAndWithoutConsent) {
    const auto run = downloader({});
    run->start();
    // Even a run without work does not report from within start(); the success comes with the
    // posted work. The second run is refused as a whole and ends with 7.
    EXPECT_TRUE(delegate->heard.empty());
    MainThread::runPosted();
    delegate->acceptsRun = false;
    run->start();
    MainThread::runPosted();
    EXPECT_EQ(delegate->heard, (std::vector<std::string>{"success", "failure 7"}));
}

TEST_F(MultiDownloaderTest, GoesAwayInTheMiddle) {
    auto run = downloader({"a", "b", "c", "d"});
    run->start();
    const std::vector<int> ids = started();
    for (const int id : ids) WTNetworkHandler::postDownloadSuccess(id);
    // The three answers are queued when the downloader goes. None may reach the delegate, and "d",
    // which was waiting for a free place, must not start.
    run = nullptr;
    MainThread::runPosted();
    EXPECT_TRUE(delegate->heard.empty());
    EXPECT_TRUE(started().empty());
}

TEST_F(MultiDownloaderTest, DownloadsFromTheWebOnly) {
    const auto start = [&](const char* url) {
        const auto requests = makeRef<WTArray>();
        requests->addValue(Ref<WTRequestDownloader>::adopt(WTRequestDownloader::getNewInstance(url, 0, nullptr, "/d/", "a")));
        auto run = Ref<WTMultiDownloader>::adopt(WTMultiDownloader::getNewInstance(delegate, requests));
        run->start();
        MainThread::runPosted();
        return run;
    };
    // The result is kept in a variable because letting go of a downloader ends its run.
    const auto plain = start("http://cdn.example/a");
    EXPECT_EQ(started().size(), 1u);
    const auto file = start("file:///etc/passwd");
    // A file address fails with 5 before Java is asked, and the run counts it as one failed
    // download.
    EXPECT_TRUE(started().empty());
    EXPECT_EQ(delegate->heard, (std::vector<std::string>{"failure 1"}));
    EXPECT_EQ(file->getLastFailedStatusCode(), 5);
}

}
