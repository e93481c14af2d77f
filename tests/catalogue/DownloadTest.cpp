#include "LoaderWorld.h"

#include "VGConfigObject.h"
#include "VGResourceDownloader.h"
#include "VGResourceInfo.h"
#include "VGStoresHandler.h"
#include "WTArray.h"
#include "WTFileUtil.h"
#include "WTMultiDownloader.h"
#include "WTNetworkHandler.h"
#include "WTRequestDownloader.h"
#include "WTSqliteDbManager.h"

#include <minizip/zip.h>

namespace {

// Answers downloads with files that the test has laid out by their addresses.
class DownloadTest : public LoaderWorld {
protected:
    DownloadTest() {
        constexpr const char* NETWORK = "com/orv/wintrel/network/WTJNetworkHelper";
        // The arguments are told apart by their form: the first is the address, strings that start
        // with "/" make up the target, and a string that follows a part ending in "/" is added to
        // it. "/tmp/x/" and "download.zip" thus give "/tmp/x/download.zip".
        Java::standIn(NETWORK, "download", [this](const Java::Arguments& a) {
            const auto text = [&](std::size_t i) { return std::holds_alternative<std::string>(a[i]) ? std::get<std::string>(a[i]) : ""; };
            urls.push_back(text(0));
            int id = 0;
            std::string target;
            for (std::size_t i = 1; i < a.size(); ++i) {
                if (text(i).starts_with("/")) target += text(i);
                else if (!target.empty() && !text(i).empty() && target.back() == '/') target += text(i);
                // The first integer that is not zero becomes the request id; later ones are
                // ignored.
                if (!id && std::holds_alternative<std::int32_t>(a[i])) id = std::get<std::int32_t>(a[i]);
            }
            const auto file = files.find(text(0));
            // An address without an entry fails with code 6, and nothing is written.
            if (file == files.end()) WTNetworkHandler::postFailure(id, 6);
            else {
                // The temporary stream closes at the end of this statement, so the bytes are on
                // disk before success is posted.
                std::ofstream(target, std::ios::binary) << file->second;
                WTNetworkHandler::postDownloadSuccess(id);
            }
            return Java::Value();
        });
        Java::standIn(NETWORK, "invalidateDownloaderWithTag", [](const Java::Arguments&) { return Java::Value(); });
    }

    // Returns the bytes of an archive with a single entry. Each call overwrites pack.zip, which
    // does no harm because callers keep the bytes and not the path.
    std::string zipped(const std::string& name, const std::string& text) const {
        const std::string path = folder + "pack.zip";
        const zipFile archive = zipOpen64(path.c_str(), APPEND_STATUS_CREATE);
        zip_fileinfo info{};
        zipOpenNewFileInZip64(archive, name.c_str(), &info, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, 1, 0);
        zipWriteInFileInZip(archive, text.data(), static_cast<unsigned>(text.size()));
        zipCloseFileInZip(archive);
        // Closing writes the archive's directory, so the file can be read back only after this.
        zipClose(archive, nullptr);
        return Files::read(path).value_or("");
    }
    // Several rounds, because a posted task may post another one.
    void settle() {
        for (int i = 0; i < 10; ++i) MainThread::runPosted();
    }

    std::map<std::string, std::string> files;
    std::vector<std::string> urls;
};

struct StoresDelegate : VGStoresHandlerDelegate {
    std::vector<std::string> heard;
    void storeHandlerSuccess(VGStoresHandler*) override { heard.push_back("success"); }
    void storeHandlerFailed(VGStoresHandler* handler) override { heard.push_back("failed " + std::to_string(handler->getErrorCode())); }
};

// Each archive is offered as store 1. A refused one must leave the old copy byte for byte; the
// accepted one must replace it.
TEST_F(DownloadTest, OnlyAWholeNewStoreReplacesTheOldOne) {
    start();
    const std::string copy = VGLoadUtil::getStorePathForId(1), good = Files::read(copy).value_or("");
    WTSqliteStatus status;
    Ref<WTSqliteDbManager>::adopt(WTSqliteDbManager::getNewInstance(copy, WTSqliteDbManager::READ_WRITE, status))
        ->executeUpdateQuery("update store1cat4prods set _name = 'Hen'", status);
    const std::string newer = Files::read(copy).value_or("");
    // The changed database now lives on in newer alone; the old bytes go back so that the two
    // outcomes can be told apart.
    ASSERT_TRUE(Files::write(copy, good));

    // In order: no archive, an entry that is no database, half a database, store 2 under the name
    // of store 1, the right database under the wrong name, and the right one. The accepted case
    // has to come last, since it overwrites the copy that the others are compared with.
    const std::pair<std::string, bool> archives[] = {
        {"no archive", false}, {zipped("1.sqlite", "no database"), false}, {zipped("1.sqlite", newer.substr(0, newer.size() / 2)), false},
        {zipped("1.sqlite", Files::read("2.sqlite").value_or("")), false}, {zipped("2.sqlite", newer), false},
        {zipped("1.sqlite", newer), true}};
    for (const auto& [bytes, accepted] : archives) {
        files["https://cdn.test/stores/1.zip"] = bytes;
        StoresDelegate delegate;
        const auto handler = makeRef<VGStoresHandler>(&delegate);
        const auto requests = makeRef<WTArray>();
        requests->addValue(Ref<WTRequestDownloader>::adopt(
            WTRequestDownloader::getNewInstance("https://cdn.test/stores/1.zip", 1, nullptr, folder, "download.zip")));
        const auto downloader = Ref<WTMultiDownloader>::adopt(WTMultiDownloader::getNewInstance(handler, requests));
        downloader->start();
        settle();
        EXPECT_EQ(delegate.heard, std::vector<std::string>{accepted ? "success" : "failed 0"});
        // Compared as a bool, so a mismatch does not print whole databases.
        EXPECT_EQ(Files::read(copy) == (accepted ? newer : good), true);
        // The downloaded archive is removed after a failure as well as after a success.
        EXPECT_FALSE(Files::exists(folder + "download.zip"));
        downloader->invalidate();
    }
}

struct ResourceDelegate : VGResourceDownloaderDelegate {
    std::vector<std::string> heard;
    void resourceDownloadComplete(VGResourceDownloader*) override { heard.push_back("complete"); }
    void resourceDownloadFaild(VGResourceDownloader*, int code) override { heard.push_back("failed " + std::to_string(code)); }
    void resourceDownloadSuccessForResource(VGResourceDownloader*, VGObject* object, VGResourceInfo* info) override {
        heard.push_back(object->getKey() + ":" + std::to_string(info->getID()));
    }
    void resourceDownloadProgress(int percent) override { heard.push_back(std::to_string(percent) + "%"); }
};

TEST_F(DownloadTest, FetchesWhatTheAppDoesNotCarry) {
    WTSqliteStatus status;
    // The shipped store is changed before start(), which copies it. The first two numbers of each
    // entry return in the file names below, 1_3.png and 2_4.zip.
    Ref<WTSqliteDbManager>::adopt(WTSqliteDbManager::getNewInstance(shipped() + "1.sqlite", WTSqliteDbManager::READ_WRITE, status))
        ->executeUpdateQuery("update store1cat4prods set _resource_info = '1,3,0,1|2,4,0,2' where _id = 1", status);
    start();
    VGObject* chicken = VGObject::getProduct(1, 4, 1);
    const std::string base = "https://cdn.test/assets/virtual_goods/1/4/1/", installed = folder + "cache/server_resources/1/4/1/";
    files[base + "1_3.png"] = "picture";
    files[base + "2_4.zip"] = "damaged";
    WTFileUtil::createDirectoryStructure(installed + "2/");
    // An older installed resource, to show when it is given up.
    ASSERT_TRUE(Files::write(installed + "2/old.ccbi", "of the version before"));
    ResourceDelegate delegate;
    const auto downloader = makeRef<VGResourceDownloader>(chicken, &delegate);
    downloader->start();
    settle();
    // One resource of two makes 50%. The damaged archive was downloaded, but then ends the run
    // with 7 and without "complete".
    EXPECT_EQ(std::exchange(delegate.heard, {}), (std::vector<std::string>{"1_4_1:1", "50%", "failed 7"}));
    EXPECT_TRUE(Files::exists(installed + "2/old.ccbi"));
    files[base + "2_4.zip"] = zipped("1.ccbi", "layout");
    urls.clear();
    downloader->start();                                 // only what is missing
    settle();
    EXPECT_EQ(urls, std::vector<std::string>{base + "2_4.zip"});
    // Progress counts the resource that was already there, so this single download goes straight
    // to 100%.
    EXPECT_EQ(std::exchange(delegate.heard, {}), (std::vector<std::string>{"1_4_1:2", "100%", "complete"}));
    EXPECT_EQ(Files::read(installed + "1_3.png"), "picture");
    EXPECT_EQ(Files::read(installed + "2/1.ccbi"), "layout");
    // The new content replaces the directory instead of being added to it.
    EXPECT_FALSE(Files::exists(installed + "2/old.ccbi"));

    const auto again = makeRef<VGResourceDownloader>(chicken, &delegate);
    urls.clear();
    // With everything installed, the reports come from within start(): no settle(), no progress
    // and no request.
    again->start();
    EXPECT_EQ(delegate.heard, (std::vector<std::string>{"1_4_1:1", "1_4_1:2", "complete"}));
    EXPECT_TRUE(urls.empty());
    // The key joins the product's key 1_4_1 and resource 1. The picture is still on disk; the
    // changed number alone makes it due again.
    WTUserDefaults::sharedInstance()->setKeyValue("1_4_1_1", 2);
    EXPECT_TRUE(VGLoadUtil::shouldUpdateResource(chicken, 1, "1_3.png"));
    EXPECT_FLOAT_EQ(WTUserDefaults::sharedInstance()->getFloatForKey("AssestsCopiedForVersion", 0), 1.5f);
    downloader->invalidate();
}

TEST_F(DownloadTest, AFullDiskCostsTheAppNoArchive) {
    WTSqliteStatus status;
    Ref<WTSqliteDbManager>::adopt(WTSqliteDbManager::getNewInstance(shipped() + "1.sqlite", WTSqliteDbManager::READ_WRITE, status))
        ->executeUpdateQuery("update store1cat4prods set _resource_info = '2,4,1,2' where _id = 1", status);
    start();
    // Replaced after start(), so the move fails just for the calls below.
    Java::standIn(CORE, "moveAssetsFileToExternalAssets", [](const Java::Arguments&) { return false; });
    std::filesystem::create_directories(shipped() + "1/4/1");
    for (const std::string& bytes : {zipped("1.ccbi", "layout"), std::string("damaged")}) {
        ship("1/4/1/2_4.zip", bytes);
        // The result does not matter here; what counts is that the shipped archive survives the
        // failed move, whole or damaged.
        VGLoadUtil::shouldUpdateResource(VGObject::getProduct(1, 4, 1), 2, "2_4.zip");
        EXPECT_EQ(Files::read(shipped() + "1/4/1/2_4.zip"), bytes);
    }
}

}
