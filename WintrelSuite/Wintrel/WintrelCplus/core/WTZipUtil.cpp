/*
 * Unpacks a zip archive into a staging folder first and touches the target only when every entry
 * has come out whole. The last step is passed to unpack() as a function: one merges the staged
 * files into the existing folder, the other swaps the whole folder. Problems travel upwards as
 * text, empty for success, and each level adds what it knows, such as the entry's name; file
 * system exceptions are turned into such a text in unpack(). One byte budget is handed through all
 * entries of an archive.
 */
#include "WTZipUtil.h"

#include "WTFileUtil.h"
#include "WTLog.h"
#include "engine/Limits.h"

#include <minizip/unzip.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <memory>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

constexpr std::size_t LONGEST_NAME = 1024;
constexpr std::size_t ENTRY_COST = 4096;                 // what even an empty entry takes on the disk

// An unzFile is a void pointer, so the overload picks the right way to close. unique_ptr does not
// call it for null. The results are dropped, so whatever must be known is asked for before
// closing.
struct Closer {
    void operator()(void* archive) const { unzClose(archive); }
    void operator()(std::FILE* file) const { std::fclose(file); }
};
using Archive = std::unique_ptr<void, Closer>;
using File = std::unique_ptr<std::FILE, Closer>;

// Looks at the parts without resolving them: "a/../b" is refused too, though it would end up
// inside.
bool staysInside(const fs::path& name) {
    return name.is_relative() &&
           std::none_of(name.begin(), name.end(), [](const fs::path& part) { return part == ".." || part.native().size() > 255; });
}

// Reads the current entry to its end; `budget` shrinks by its size. Answers what went wrong, "" when nothing did.
std::string unpackFile(unzFile archive, const fs::path& path, std::size_t wanted, std::size_t& budget) {
    // O_TRUNC lets a later entry of the same name replace the earlier one instead of leaving its
    // tail behind.
    const int descriptor = ::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, S_IRUSR | S_IWUSR);
    File file(descriptor < 0 ? nullptr : ::fdopen(descriptor, "wb"));
    if (!file) return "cannot be written";
    std::array<char, 4096> chunk;
    std::size_t size = 0;
    while (const int count = unzReadCurrentFile(archive, chunk.data(), chunk.size())) {
        const auto bytes = static_cast<std::size_t>(count);
        // A negative count is an error code and keeps the loop going, so it must be caught before
        // `bytes`, then a huge number, is used.
        if (count < 0) return "is damaged";
        // Counts what really comes out, not the size that the archive states.
        if (bytes > budget) return "makes the archive too large";
        budget -= bytes;
        size += bytes;
        if (std::fwrite(chunk.data(), 1, bytes, file.get()) != bytes) return "cannot be written";
    }
    if (size != wanted) return "is cut short";
    // In this order: fflush() hands the buffer to the system, and fsync() brings it to the disk.
    // The other way round, the last bytes would be left out.
    return std::fflush(file.get()) == 0 && ::fsync(descriptor) == 0 ? "" : "cannot be written";
}

std::string unpackEntry(unzFile archive, const fs::path& folder, std::size_t& budget) {
    unz_file_info64 info;
    std::string name(LONGEST_NAME, '\0');
    if (unzGetCurrentFileInfo64(archive, &info, name.data(), name.size(), nullptr, 0, nullptr, 0) != UNZ_OK)
        return "an entry cannot be read";
    // The length given is the real one even when the name did not fit the buffer. Resizing to it
    // keeps a zero inside the name visible to the check below.
    if (info.size_filename >= name.size()) return "an entry has too long a name";
    name.resize(info.size_filename);
    // Done before staysInside(), so that "..\x" is seen as "../x" and refused.
    std::replace(name.begin(), name.end(), '\\', '/');
    // Unix keeps the file mode in the upper 16 bits: 0x81A40000 gives 0100644, a regular file. A
    // symbolic link has another kind and is refused.
    const auto kind = (info.external_fa >> 16) & S_IFMT; // 0 unless the archive was made on Unix
    const bool plain = kind == 0 || kind == S_IFREG || kind == S_IFDIR;
    if (name.empty() || name.find('\0') != std::string::npos || !staysInside(name) || !plain)
        return "entry " + name + " is no plain file of the folder";
    if (budget < ENTRY_COST) return "the archive is too large";
    budget -= ENTRY_COST;

    const fs::path path = folder / name;
    std::error_code error;
    // Parents are made as well, for an archive need not list its folders or list them first.
    fs::create_directories(name.back() == '/' ? path : path.parent_path(), error);
    if (error) return "the folder of entry " + name + " cannot be made";
    if (name.back() == '/') return {};
    if (unzOpenCurrentFile(archive) != UNZ_OK) return "entry " + name + " cannot be opened";
    std::string problem = unpackFile(archive, path, info.uncompressed_size, budget);
    // Closing is what reports a wrong checksum, once all has been read. It runs after a failure
    // too, and the earlier problem is kept.
    if (unzCloseCurrentFile(archive) != UNZ_OK && problem.empty()) problem = "is damaged";
    return problem.empty() ? "" : "entry " + name + " " + problem;
}

std::string unpackAll(const std::string& zipPath, const fs::path& folder) {
    const Archive archive(unzOpen64(zipPath.c_str()));
    int step = archive ? unzGoToFirstFile(archive.get()) : UNZ_BADZIPFILE;
    if (step != UNZ_OK) return "it is no archive";
    std::size_t budget = Limits::ARCHIVE;
    for (; step == UNZ_OK; step = unzGoToNextFile(archive.get()))
        if (std::string problem = unpackEntry(archive.get(), folder, budget); !problem.empty()) return problem;
    // The loop also ends on an error, so only the end-of-list code counts as success.
    return step == UNZ_END_OF_LIST_OF_FILE ? "" : "its list of entries is damaged";
}

// Whether every file can take its place: no file stands where a folder must be, nor the other way round.
bool fits(const fs::path& from, const fs::path& to) {
    // Goes through everything before the first move, so a refusal leaves the folder as it was.
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(from)) {
        const fs::file_status there = fs::status(to / entry.path().lexically_relative(from));
        if (fs::exists(there) && fs::is_directory(there) != entry.is_directory()) return false;
    }
    return true;
}

void moveInto(const fs::path& from, const fs::path& to) {
    for (const fs::directory_entry& entry : fs::directory_iterator(from)) {
        const fs::path target = to / entry.path().filename();
        // rename() cannot replace a folder that has content, so existing folders are entered. A
        // new folder moves as a whole, and a file replaces the old one.
        if (entry.is_directory() && fs::exists(target)) moveInto(entry.path(), target);
        else fs::rename(entry.path(), target);
    }
}

// Both answer what went wrong, "" when nothing did.
std::string mergeInto(const fs::path& staging, const fs::path& folder) {
    if (!fits(staging, folder)) return "a file stands where the archive has a folder";
    moveInto(staging, folder);
    return {};
}

std::string takePlaceOf(const fs::path& staging, const fs::path& folder) {
    const fs::path old = folder.native() + ".old";
    fs::remove_all(old);
    // A failure here throws while the folder is still in place. isReady() has created the folder,
    // so there is something to move even the first time.
    fs::rename(folder, old);
    std::error_code problem;
    fs::rename(staging, folder, problem);
    if (problem) {
        // Puts the previous content back when the new one could not take its place.
        fs::rename(old, folder);
        return problem.message();
    }
    fs::remove_all(old, problem);                        // what is left of it goes the next time
    return {};
}

bool unpack(
    const std::string& zipPath, const fs::path& folder, const fs::path& staging, std::string (*install)(const fs::path&, const fs::path&)) {
    std::string problem;
    try {
        fs::remove_all(staging);                         // what a run that was cut off left behind
        fs::create_directories(staging);
        problem = unpackAll(zipPath, staging);
        if (problem.empty()) problem = install(staging, folder);
    } catch (const fs::filesystem_error& error) {
        problem = error.code().message();
    }
    std::error_code ignored;
    // Also needed after success: merging leaves behind the folders that it entered. An error here
    // does not change the result.
    fs::remove_all(staging, ignored);
    if (!problem.empty())
        WTLog::log("\n DEBUG: WTZipUtil:: %s is not unpacked into %s: %s", zipPath.c_str(), folder.c_str(), problem.c_str());
    return problem.empty();
}

bool isReady(const std::string& zipPath, const std::string& folder) {
    // The archive is looked for first, so a missing one does not leave a new empty folder.
    return !zipPath.empty() && !folder.empty() && WTFileUtil::doFileExist(zipPath) && WTFileUtil::createDirectoryStructure(folder);
}

}

bool WTZipUtil::unzipFileAtPath(const std::string& zipPath, const std::string& folder, bool) {
    // Staging lies inside the target, so the moves are normally renames within one file system.
    return isReady(zipPath, folder) && unpack(zipPath, folder, fs::path(folder) / ".unpacking", mergeInto);
}

bool WTZipUtil::unzipInPlaceOf(const std::string& zipPath, const std::string& folder) {
    // "a/b" and "a/b/" both become "a/b", so staging is "a/b.unpacking". With the slash it would
    // be "a/b/.unpacking", inside the folder that is moved away.
    const fs::path plain = (fs::path(folder) / "").parent_path();      // without the last "/": the new one is made beside it
    return isReady(zipPath, folder) && unpack(zipPath, plain, plain.native() + ".unpacking", takePlaceOf);
}
