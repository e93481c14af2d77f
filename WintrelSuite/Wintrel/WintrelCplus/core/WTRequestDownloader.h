// A request whose reply the Java side writes into a file.
#pragma once

#include "WTRequest.h"

class WTRequestDownloader : public WTRequest {
public:
    // The folder ends in "/". The caller owns the request; null when the address, the folder or the name is empty.
    [[nodiscard]] static WTRequestDownloader* getNewInstance(const std::string& url, int tag, WTMap* parameters,
                                                             const std::string& folder, const std::string& fileName);

    const std::string& getDirectoryPath() const { return folder_; }
    void setDirectoryPath(const std::string& folder) { folder_ = folder; }
    const std::string& getFileName() const { return fileName_; }
    void setFileName(const std::string& name) { fileName_ = name; }
    std::string getFullPath() const { return folder_ + fileName_; }

private:
    WTRequestDownloader(const std::string& url, int tag, WTMap* parameters, const std::string& folder, const std::string& fileName);

    std::string folder_, fileName_;
};
