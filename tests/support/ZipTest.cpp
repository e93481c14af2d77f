/*
 * Packs small archives with minizip, has WTZipUtil unpack them into a folder that already holds a
 * file, and compares what is on disk afterwards. A test goes from pack() to unzip() to files(),
 * and files() also sees what landed outside the target folder. Good archives must merge into the
 * folder or replace it as a whole. Bad, damaged or oversized ones must return false and leave the
 * folder as the constructor made it, which is what untouched describes.
 */
#include "FullDisk.h"
#include "TestWorld.h"

#include "WTZipUtil.h"
#include "engine/Limits.h"

#include <minizip/zip.h>

#include <fstream>
#include <map>
#include <sys/stat.h>

namespace fs = std::filesystem;

namespace {

class ZipTest : public TestWorld {
protected:
    // The base class and the two path members are ready before this body runs, so target can be
    // used here.
    ZipTest() {
        constexpr const char* HELPER = "com/orv/wintrel/core/WTJCoreHelper";
        Java::standIn(HELPER, "doFileExist", [](const Java::Arguments& a) { return fs::exists(std::get<std::string>(a[0])); });
        Java::standIn(HELPER, "createDirectoryStructure", [](const Java::Arguments& a) {
            fs::create_directories(std::get<std::string>(a[0]));
            // create_directories returns false when the folder was there already, so its result is
            // not passed on.
            return true;
        });
        fs::create_directory(target);
        write("kept.txt", "old");
    }

    // A mode of 0 leaves the Unix file type and permissions out of the entry.
    struct Entry { std::string name, text; unsigned mode = 0; };

    void pack(const std::vector<Entry>& entries) {
        // APPEND_STATUS_CREATE starts a new archive, so a test may call pack() again and again on
        // the same path.
        const zipFile archive = zipOpen64(zip.c_str(), APPEND_STATUS_CREATE);
        for (const Entry& entry : entries) {
            zip_fileinfo info{};
            // The upper 16 bits of the external attributes hold the Unix mode: S_IFLNK | 0777 is
            // 0xA1FF and becomes 0xA1FF0000.
            info.external_fa = static_cast<uLong>(entry.mode) << 16;
            zipOpenNewFileInZip64(archive, entry.name.c_str(), &info, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, 1, 0);
            zipWriteInFileInZip(archive, entry.text.data(), static_cast<unsigned>(entry.text.size()));
            zipCloseFileInZip(archive);
        }
        zipClose(archive, nullptr);
    }
    void write(const std::string& name, const std::string& text) const { std::ofstream(target + name, std::ios::binary) << text; }
    bool unzip() const { return WTZipUtil::unzipFileAtPath(zip, target); }

    // Every file below the writable folder but the archive, with its text.
    std::map<std::string, std::string> files() const {
        std::map<std::string, std::string> all;
        for (const auto& entry : fs::recursive_directory_iterator(folder)) {
            if (entry.path() == zip || !entry.is_regular_file()) continue;
            std::ifstream file(entry.path(), std::ios::binary);
            // Names are relative to target, so a file that escaped into the folder above is listed
            // as "../a.txt" and breaks the comparison.
            all[fs::relative(entry.path(), target)] = std::string(std::istreambuf_iterator<char>(file), {});
        }
        return all;
    }

    // The slash at the end of target matters, because write() simply appends the name to it.
    const std::string zip = folder + "pack.zip", target = folder + "target/";
    const std::map<std::string, std::string> untouched{{"kept.txt", "old"}};
};

TEST_F(ZipTest, PutsFilesAmongThoseThatAreThere) {
    const std::string large(10'000, 'x');
    // The old text is longer than the new one, so a file that is overwritten without being cut
    // would keep a tail.
    write("replaced.txt", "a longer text than the new one");
    fs::create_directory(target + "x");
    write("x/other.txt", "other");
    pack({{"x/", ""}, {"x/a.txt", large}, {"without/an/entry.txt", "deep"}, {"windows\\b.txt", "b"}, {"replaced.txt", "new"},
        {"empty.txt", ""}});
    EXPECT_TRUE(unzip());
    EXPECT_EQ(files(), (std::map<std::string, std::string>{{"kept.txt", "old"}, {"replaced.txt", "new"}, {"x/a.txt", large},
                           {"x/other.txt", "other"}, {"without/an/entry.txt", "deep"}, {"windows/b.txt", "b"}, {"empty.txt", ""}}));
    EXPECT_EQ(fs::status(target + "x/a.txt").permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

TEST_F(ZipTest, TakesAFoldersPlaceWhenItIsWhole) {
    const std::string inside = target + "pack.zip";      // where downloads leave it
    pack({{"a.txt", "a"}, {"../out.txt", "x"}});
    EXPECT_FALSE(WTZipUtil::unzipInPlaceOf(zip, target));
    EXPECT_EQ(files(), untouched);
    // kept.txt is a file in the old folder and a folder in the new one. That works only because
    // the old content is replaced and not merged; unzipFileAtPath refuses the same entry.
    pack({{"kept.txt/a.txt", "a"}, {"b.txt", "b"}});
    fs::rename(zip, inside);
    EXPECT_TRUE(WTZipUtil::unzipInPlaceOf(inside, target));
    EXPECT_EQ(files(), (std::map<std::string, std::string>{{"kept.txt/a.txt", "a"}, {"b.txt", "b"}}));
    // Only target itself is left: neither the archive nor a folder used on the way may remain.
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 1);
}

TEST_F(ZipTest, WritesNothingOfAnArchiveWithABadEntry) {
    // These entries climb out of the folder, name an absolute path, are a link, have names too
    // long for a file system, or need a file as their folder: first one from the disk, then one
    // from the same archive.
    const Entry bad[] = {{"../a.txt", "x"}, {"x/../../a.txt", "x"}, {"/tmp/a.txt", "x"}, {"..\\a.txt", "x"},
        {"link", "/etc/passwd", S_IFLNK | 0777}, {std::string(300, 'n'), "x"}, {std::string(2000, 'n'), "x"}, {"kept.txt/a.txt", "x"},
        {"good.txt/a.txt", "x"}};
    for (const Entry& entry : bad) {
        // The bad entry stands between two good ones, so good.txt would be found if unpacking
        // wrote before it had checked the rest.
        pack({{"good.txt", "good"}, entry, {"last.txt", "last"}});
        EXPECT_FALSE(unzip()) << entry.name;
        EXPECT_EQ(files(), untouched) << entry.name;
    }
}

TEST_F(ZipTest, WritesNothingOfADamagedArchive) {
    std::string text;
    // The digits vary enough to keep the packed text long, so the middle byte of the archive lies
    // in the data of damaged.txt.
    for (int i = 0; i < 2000; ++i) text += std::to_string(i * 7919);
    pack({{"first.txt", "first"}, {"damaged.txt", text}});
    std::ifstream file(zip, std::ios::binary);
    const std::string whole(std::istreambuf_iterator<char>(file), {});
    const std::size_t size = whole.size();
    std::string flipped = whole;
    flipped[size / 2] = static_cast<char>(flipped[size / 2] ^ 0x55);
    // Cutting 30 bytes removes the 22-byte record that ends a zip archive and a piece of the
    // directory before it.
    for (const std::string& damaged :
        {flipped, whole.substr(0, size / 2), whole.substr(0, size - 30), std::string("no archive"), std::string()}) {
        std::ofstream(zip, std::ios::binary) << damaged;
        EXPECT_FALSE(unzip());
        EXPECT_EQ(files(), untouched);
    }
    fs::remove(zip);
    EXPECT_FALSE(unzip());
    EXPECT_FALSE(WTZipUtil::unzipFileAtPath("", target));
}

TEST_F(ZipTest, StopsAtTheLimit) {
    pack({{"bomb", std::string(Limits::ARCHIVE, '\0')}});
    // The zeros shrink to less than 4 MiB, so the size of the archive file gives no warning; what
    // counts is the unpacked size.
    EXPECT_LT(fs::file_size(zip), 4u << 20);
    EXPECT_FALSE(unzip());
    EXPECT_EQ(files(), untouched);
    pack({{"a.txt", "a"}});
    // The FullDisk object lives until the end of the whole expression, so the disk is still full
    // while unzip() runs.
    EXPECT_FALSE((FullDisk(), unzip())) << "it is full before";
    EXPECT_EQ(files(), untouched);
}

}
