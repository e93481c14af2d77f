// Where a picture that is not part of the catalogue comes from and where it is kept.
#pragma once

#include "WTObject.h"

#include <string>
#include <utility>

class PLResourceInfo : public WTObject {
public:
    PLResourceInfo() = default;
    // The folder ends in "/".
    PLResourceInfo(std::string directoryToSave, std::string resourceName, std::string downloadPath, std::string subDirectoryPath)
        : directoryToSave_(std::move(directoryToSave)), resourceName_(std::move(resourceName)),
          downloadPath_(std::move(downloadPath)), subDirectoryPath_(std::move(subDirectoryPath)) {}
    const std::string& getDirectoryToSave() const { return directoryToSave_; }
    const std::string& getResourceName() const { return resourceName_; }
    const std::string& getDownloadPath() const { return downloadPath_; }
    const std::string& getSubDirectoryPath() const { return subDirectoryPath_; }

private:
    std::string directoryToSave_, resourceName_, downloadPath_, subDirectoryPath_;
};
