#include "GameWorld.h"
#include "catalogue/Server.h"

#include "PLNetworkHandler.h"
#include "PLResourceDownloader.h"
#include "PLResourceInfo.h"
#include "WTArray.h"

#include <fstream>

namespace {

class SocialRequestTest : public GameWorld, public PLNetworkHandlerDelegate {
protected:
    void plRequestSucess(PLNetworkHandler*) override { heard.push_back("ok"); }
    void plRequestFailed(PLNetworkHandler*, unsigned code) override { heard.push_back(std::to_string(code)); }
    // Gives the callback as text: "ok", the error code, or a count such as "heard 0" or "heard 2"
    // when there was not exactly one. What came before the answer is cleared, so that only the
    // answer is judged.
    std::string outcome(const std::string& reply, const std::string& digest) {
        const Ref<PLNetworkHandler> request = makeRef<PLNetworkHandler>(this, "me/email", 1, kWTRequestMethodPost);
        request->start(nullptr);
        frames(1);
        heard.clear();
        server.answer(reply, digest);
        frames(1);
        return heard.size() == 1 ? heard[0] : "heard " + std::to_string(heard.size());
    }
    Server server;
    std::vector<std::string> heard;
};

TEST_F(SocialRequestTest, TheReplySaysHowItWent) {
    const std::string good = R"({"required":{"status":true,"statusCode":100},"name":"A"})";
    EXPECT_EQ(outcome(good, ""), "ok");
    EXPECT_EQ(server.requests.back().url, "https://social.test/me/email");
    EXPECT_NE(server.header("X-ZEV-CHECKSUM"), "none");
    EXPECT_EQ(outcome(good, WTServerDigest::getDigest(good)), "ok");
    // The body is the good one from above, so this code comes from the digest alone.
    EXPECT_EQ(outcome(good, "forged"), "7");
    EXPECT_EQ(outcome(R"({"required":{"status":false,"statusCode":1001}})", ""), "1001");
    EXPECT_EQ(outcome("no json", ""), "102");
    EXPECT_EQ(outcome("{}", ""), "102");
}

class ResourceTest : public GameWorld, public PLResourceDownloaderDelegate {
protected:
    void resourceDownloadComplete(PLResourceDownloader*) override { ++completed; }
    void resourceDownloadFaild(PLResourceDownloader*, int) override { ++failed; }
    int completed = 0, failed = 0;
};

TEST_F(ResourceTest, FetchesWhatIsMissingAndNothingOutsideItsFolder) {
    std::vector<std::pair<std::string, int>> asked;
    Java::standIn("com/orv/wintrel/network/WTJNetworkHelper", "download", [&](const Java::Arguments& a) {
        for (const Java::Value& value : a)
            if (const auto* id = std::get_if<std::int32_t>(&value)) {
                asked.emplace_back(std::get<std::string>(a[0]), *id);
                break;
            }
        return Java::Value();
    });
    const std::string place = folder + "pictures/";
    std::filesystem::create_directories(place);
    std::ofstream(place + "here.png") << "x";
    const Ref<WTArray> list = makeRef<WTArray>();
    // One picture is already there and the other three names lead out of the folder. The list
    // still completes within start(), with one callback and no download.
    for (const char* name : {"here.png", "../there.png", "/etc/there.png", ".."})
        list->addValue(makeRef<PLResourceInfo>(place, name, "https://x/" + std::string(name), ""));
    const Ref<PLResourceDownloader> downloader = makeRef<PLResourceDownloader>(list, this);
    downloader->start();
    EXPECT_EQ(completed, 1);
    EXPECT_TRUE(asked.empty());
}

}
