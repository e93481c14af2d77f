/*
 * Turns asset names into paths, reads whole files and replaces files by way of a temporary one.
 * Looking up, testing and reading all go through fullPath, so they agree on which file a name
 * means. The folders are one shared record without a lock, so the asset root and the search paths
 * should be set before other threads look names up. Only the flag for the writable folder is
 * atomic, and only writing takes a mutex.
 */
#include "engine/Files.h"

#include "engine/Log.h"

#include <atomic>
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <fstream>
#include <mutex>
#include <sys/stat.h>
#include <unistd.h>

namespace {

struct Places {
    std::string assetRoot, writable;
    // Apart from the string, for a thread can't test a string while another assigns it. It is set
    // after the string.
    std::atomic<bool> hasWritable = false;
    std::vector<std::string> searchPaths;
};

// Lives to the end of the process, for Java's threads and the writers may ask while statics are torn down.
Places& places() {
    static Places& instance = *new Places;
    return instance;
}

std::string asFolder(std::string_view folder) {
    std::string result(folder);
    if (!result.empty() && result.back() != '/') result += '/';
    return result;
}

// A rename is on the disk only once its folder is.
void flushFolder(const std::string& path) {
    // "/a/b.txt" opens "/a/". A path without a slash gives an empty name, which can't be opened,
    // and nothing is flushed.
    const int folder = open(path.substr(0, path.rfind('/') + 1).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0) return;
    fsync(folder);
    close(folder);
}

bool isFile(const std::string& path) {
    struct stat status {};
    // A folder of that name doesn't count as a file.
    return stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode);
}

}

void Files::setAssetRoot(std::string_view folder) { places().assetRoot = asFolder(folder); }

const std::string& Files::assetRoot() { return places().assetRoot; }

void Files::setSearchPaths(const std::vector<std::string>& folders) {
    places().searchPaths.clear();
    for (const std::string& folder : folders) addSearchPath(folder);
}

void Files::addSearchPath(std::string_view folder) { places().searchPaths.push_back(asFolder(folder)); }

std::string Files::fullPath(std::string_view name) {
    if (name.empty()) return {};
    std::string path(name);
    if (path.front() == '/') return isFile(path) ? path : "";
    for (const std::string& folder : places().searchPaths) {
        // With the root "/r/", the folder "ui/" and the name "a.png" this tries "/r/ui/a.png"; a
        // folder that begins with a slash stands without the root. The first hit wins, so the
        // order of the search paths matters.
        path.assign(folder.starts_with('/') ? "" : places().assetRoot).append(folder).append(name);
        if (isFile(path)) return path;
    }
    path.assign(places().assetRoot).append(name);
    return isFile(path) ? path : "";
}

bool Files::exists(std::string_view name) { return !fullPath(name).empty(); }

std::string Files::beside(std::string_view file, std::string_view name) {
    // "ui/a.json" and "b.png" give "ui/b.png". Without a slash rfind gives npos, and npos + 1 is
    // 0, so the name stands alone.
    std::string path(file.substr(0, file.rfind('/') + 1));
    path += name;
    return exists(path) ? path : std::string(name);
}

std::string Files::assetOf(std::string_view file) {
    const std::string copies = places().writable + "assets/";
    // With "/w/" as the writable folder, "/w/assets/a.png" becomes "a.png", but only if that asset
    // is found. Otherwise the file keeps its own name.
    const bool copy = file.starts_with(copies) && exists(file.substr(copies.size()));
    return std::string(copy ? file.substr(copies.size()) : file);
}

std::optional<std::string> Files::read(std::string_view name) {
    const std::string path = fullPath(name);
    if (path.empty()) return std::nullopt;
    // Opened at its end, so that tellg gives the size.
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return std::nullopt;
    std::string bytes(static_cast<std::size_t>(file.tellg()), '\0');
    file.seekg(0);
    if (!file.read(bytes.data(), static_cast<std::streamsize>(bytes.size()))) return std::nullopt;
    return bytes;
}

bool Files::write(const std::string& path, std::string_view bytes, const std::string& before) {
    static std::mutex& oneAtATime = *new std::mutex;      // two threads may save the same file, and settings as the process ends
    const std::lock_guard guard(oneAtATime);
    // In the same folder, because a rename can't cross file systems.
    const std::string temporary = path + ".new";
    const int file = open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    bool written = file >= 0;
    while (written && !bytes.empty()) {
        // It may take only a part of the bytes; the rest goes with the next round. An interrupted
        // call is simply repeated.
        const ssize_t count = ::write(file, bytes.data(), bytes.size());
        if (count >= 0) bytes.remove_prefix(static_cast<std::size_t>(count));
        else written = errno == EINTR;
    }
    // The bytes have to be on the disk before the rename, or a power cut could leave the new name
    // with an incomplete file.
    written = written && fsync(file) == 0;
    // Kept now, since close and unlink may change errno before it is logged.
    int reason = errno;
    if (file >= 0 && close(file) != 0 && written) { written = false; reason = errno; }
    // The result doesn't matter: at the first save there is no former file to keep.
    if (written && !before.empty()) rename(path.c_str(), before.c_str());
    if (written && rename(temporary.c_str(), path.c_str()) == 0) {
        flushFolder(path);
        return true;
    }
    if (written) reason = errno;
    if (file >= 0) unlink(temporary.c_str());
    Log::warn("writing " + path + ": " + std::strerror(reason));
    return false;
}

// Java tells it again whenever the surface is made anew, while writers read it: the same path is not written twice.
void Files::setWritablePath(std::string_view folder) {
    std::string path = asFolder(folder);
    if (places().writable == path) return;
    places().writable = std::move(path);
    places().hasWritable = !places().writable.empty();
}

bool Files::hasWritablePath() { return places().hasWritable; }

const std::string& Files::writablePath() { return places().writable; }
