/*
 * Turns a path named by the server into the places a picture needs, where to fetch it and where to
 * keep it below the resources folder, and finds a picture in a list by the same path. inStorage
 * splits the path into folder and file; find joins the two again to compare.
 */
#include "PLResourceInfo.h"

#include "VGConfigObject.h"
#include "VGLoadUtil.h"
#include "VGUtil.h"
#include "WTArray.h"
#include "WTLog.h"

// It becomes a path on this device and must not lead out of its folder.
static bool isPlainPath(const std::string& path) {
    // A slash at the end would leave no file name after the split.
    return !path.empty() && path.front() != '/' && path.find("..") == std::string::npos && path.find('\\') == std::string::npos &&
           path.back() != '/';
}

Ref<PLResourceInfo> PLResourceInfo::inStorage(const std::string& path) {
    if (!isPlainPath(path)) {
        WTLog::warn("the server names no usable picture: %s", path.c_str());
        return nullptr;
    }
    const std::size_t slash = path.rfind('/');
    // "events/a/b.png" gives the folder "events/a/" and the file "b.png"; a bare "b.png" gives an
    // empty folder.
    const std::string folder = slash == std::string::npos ? "" : path.substr(0, slash + 1), file = path.substr(folder.size());
    const VGConfigObject* config = VGLoadUtil::getConfigObj();
    return makeRef<PLResourceInfo>(VGUtil::getResourcesPath() + folder, file, (config ? config->getStoragePath() : "") + path, folder);
}

PLResourceInfo* PLResourceInfo::find(const WTArray* pictures, const std::string& path) {
    for (std::size_t i = 0; pictures && i < pictures->count(); ++i)
        if (auto* picture = pictures->getValueAtIndex<PLResourceInfo>(i);
            picture && picture->getSubDirectoryPath() + picture->getResourceName() == path)
            return picture;
    return nullptr;
}
