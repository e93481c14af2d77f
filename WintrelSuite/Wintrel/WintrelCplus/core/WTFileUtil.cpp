#include "WTFileUtil.h"

#include "engine/Java.h"

#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <sys/stat.h>
#include <unistd.h>

namespace {

constexpr const char* CORE = "com/orv/wintrel/core/WTJCoreHelper";
constexpr const char* UTILITY = "com/orv/wintrel/modules/UtilHelper";

std::string& writablePath() {
    static std::string path;
    return path;
}

bool writeAll(int file, std::string_view text) {
    while (!text.empty()) {
        const ssize_t written = ::write(file, text.data(), text.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        text.remove_prefix(static_cast<std::size_t>(written));
    }
    return true;
}

// A rename is only on the disk once its folder is.
void flushFolder(const std::string& path) {
    const int folder = ::open(std::filesystem::path(path).parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0) return;
    ::fsync(folder);
    ::close(folder);
}

std::string throughJava(const char* method, const std::string& text) {
    const std::string result = Java::call<std::string>(UTILITY, method, text);
    return result.empty() ? text : result;
}

}

void WTFileUtil::setExternalWriteablePath(const std::string& path) { writablePath() = path; }
std::string WTFileUtil::getExternalWriteablePath() { return writablePath(); }
std::string WTFileUtil::getDocumentDirectoryPath() { return writablePath() + "document/"; }
std::string WTFileUtil::getCacheDirectoryPath() { return writablePath() + "cache/"; }
std::string WTFileUtil::getTempDirectoryPath() { return writablePath() + "temp/"; }

std::string WTFileUtil::getStringFromFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file || std::filesystem::is_directory(path)) return {};
    return {std::istreambuf_iterator<char>(file), {}};
}

bool WTFileUtil::writeStringToFile(const std::string& text, const std::string& path) {
    const std::string fresh = path + ".new";
    const int file = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, S_IRUSR | S_IWUSR);
    if (file < 0) return false;
    bool written = writeAll(file, text) && ::fsync(file) == 0;
    written = ::close(file) == 0 && written;
    if (written && ::rename(fresh.c_str(), path.c_str()) == 0) {
        flushFolder(path);
        return true;
    }
    ::unlink(fresh.c_str());
    return false;
}

bool WTFileUtil::doFileExist(const std::string& path) { return Java::call<bool>(CORE, "doFileExist", path); }
bool WTFileUtil::createDirectoryStructure(const std::string& path) { return Java::call<bool>(CORE, "createDirectoryStructure", path); }
bool WTFileUtil::copyFile(const std::string& from, const std::string& to) { return Java::call<bool>(CORE, "copyFile", from, to); }
bool WTFileUtil::moveFile(const std::string& from, const std::string& to) { return Java::call<bool>(CORE, "moveFile", from, to); }
bool WTFileUtil::deleteFileAtPath(const std::string& path) { return Java::call<bool>(CORE, "deleteFileAtPath", path); }

std::string WTFileUtil::getBundledPathWithFile(const std::string& name) {
    return Java::call<bool>(CORE, "moveAssetsFileToExternalAssets", name) ? writablePath() + "assets/" + name : std::string();
}

std::string WTFileUtil::getEncryptedString(const std::string& text) { return throughJava("getEncryptedString", text); }
std::string WTFileUtil::getDecryptedString(const std::string& text) { return throughJava("getDecryptedString", text); }
