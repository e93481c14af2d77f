/*
 * Names the game's folders below one writable path and reads and writes whole files there. Text
 * goes through Files, while copying, moving and deleting are left to Java helpers. Shipped assets
 * are unpacked through Java on first use in a run, and a locked set remembers which ones are done.
 * The writable path has to be set first, since each folder name is put together from it on every
 * call.
 */
#include "WTFileUtil.h"

#include "engine/Files.h"
#include "engine/Java.h"

#include <filesystem>
#include <mutex>
#include <set>

namespace {

constexpr const char* FILE_HELPER = "com/orv/wintrel/core/WTJCoreHelper";
constexpr const char* UTILITY = "com/orv/wintrel/modules/UtilHelper";

// What this run of the game has unpacked already.
struct Unpacked {
    // Guards paths; take it for each look at the set and each change to it.
    std::mutex lock;
    std::set<std::string> paths;
};

Unpacked& unpacked() {
    // Built at the first call, which C++ makes sure happens once even when several threads arrive
    // together.
    static Unpacked assets;
    return assets;
}

std::string throughJava(const char* method, const std::string& text) {
    const std::string result = Java::call<std::string>(UTILITY, method, text);
    return result.empty() ? text : result;
}

}

void WTFileUtil::setExternalWriteablePath(const std::string& path) { Files::setWritablePath(path); }
// Just puts the name together; the folder is not created here.
std::string WTFileUtil::getDocumentDirectoryPath() { return Files::writablePath() + "document/"; }
std::string WTFileUtil::getCacheDirectoryPath() { return Files::writablePath() + "cache/"; }
std::string WTFileUtil::getTempDirectoryPath() { return Files::writablePath() + "temp/"; }

// A missing file and an empty one both give "", so ask doFileExist where the difference matters.
std::string WTFileUtil::getStringFromFile(const std::string& path) { return Files::read(path).value_or(""); }
bool WTFileUtil::writeStringToFile(const std::string& text, const std::string& path) { return Files::write(path, text); }

bool WTFileUtil::doFileExist(const std::string& path) { return Java::call<bool>(FILE_HELPER, "doFileExist", path); }
bool WTFileUtil::createDirectoryStructure(const std::string& path) {
    return Java::call<bool>(FILE_HELPER, "createDirectoryStructure", path);
}
bool WTFileUtil::copyFile(const std::string& from, const std::string& to) { return Java::call<bool>(FILE_HELPER, "copyFile", from, to); }
bool WTFileUtil::moveFile(const std::string& from, const std::string& to) { return Java::call<bool>(FILE_HELPER, "moveFile", from, to); }
bool WTFileUtil::deleteFileAtPath(const std::string& path) { return Java::call<bool>(FILE_HELPER, "deleteFileAtPath", path); }

// A full disk takes no copy: then the asset is read where it lies. No name leads out of the assets.
static std::string shippedPath(const std::string& name) {
    // Works on the text alone, without touching the disk: "a/../b" becomes "b" and is accepted,
    // while "a/../../b" becomes "../b" and gives "".
    const std::filesystem::path inside = std::filesystem::path(name).lexically_normal();
    return inside.empty() || inside.is_absolute() || *inside.begin() == ".." ? "" : Files::fullPath(inside.string());
}

std::string WTFileUtil::getBundledPathWithFile(const std::string& name) {
    // Java is told the name alone, so its helper has to unpack to this same place.
    std::string path = Files::writablePath() + "assets/" + name;
    {
        // Held for the lookup and released before the Java call, so that unpacking one asset does
        // not block threads that ask for others.
        const std::lock_guard guard(unpacked().lock);
        // Both tests are needed. The set starts empty, so a copy left by an earlier run is
        // unpacked anew; and a copy deleted during this run is still in the set but no longer on
        // disk.
        if (unpacked().paths.contains(path) && Files::exists(path)) return path;
    }
    if (!Java::call<bool>(FILE_HELPER, "moveAssetsFileToExternalAssets", name)) return shippedPath(name);
    const std::lock_guard guard(unpacked().lock);
    // Entered after Java has reported success: a failed copy stays out and is tried again at the
    // next request.
    unpacked().paths.insert(path);
    return path;
}

std::string WTFileUtil::getEncryptedString(const std::string& text) { return throughJava("getEncryptedString", text); }
std::string WTFileUtil::getDecryptedString(const std::string& text) { return throughJava("getDecryptedString", text); }
