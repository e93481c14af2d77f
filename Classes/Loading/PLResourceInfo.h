// Where a picture that is not part of the catalogue comes from and where it is kept.
#pragma once

#include "WTObject.h"

#include <string>
#include <utility>

class WTArray;

class PLResourceInfo : public WTObject {
public:
    PLResourceInfo() = default;
    // The folder ends in "/".
    PLResourceInfo(std::string directoryToSave, std::string resourceName, std::string downloadPath, std::string subDirectoryPath)
        : directoryToSave_(std::move(directoryToSave)), resourceName_(std::move(resourceName)),
          downloadPath_(std::move(downloadPath)), subDirectoryPath_(std::move(subDirectoryPath)) {}
    // A picture that the server names by its path in its storage. Null, with a warning, for a name that is no such path.
    static Ref<PLResourceInfo> inStorage(const std::string& path);
    // The one with that path, of a list of them; null when there is none.
    static PLResourceInfo* find(const WTArray* pictures, const std::string& path);
    const std::string& getDirectoryToSave() const { return directoryToSave_; }
    const std::string& getResourceName() const { return resourceName_; }
    const std::string& getDownloadPath() const { return downloadPath_; }
    const std::string& getSubDirectoryPath() const { return subDirectoryPath_; }
    std::string getSavedPath() const { return directoryToSave_ + resourceName_; }

private:
    std::string directoryToSave_, resourceName_, downloadPath_, subDirectoryPath_;
};
