/*
 * Makes download requests through a factory that checks its input, as the private constructor does
 * not.
 */
#include "WTRequestDownloader.h"

#include "WTMap.h"

WTRequestDownloader::WTRequestDownloader(
    const std::string& url, int tag, WTMap* parameters, const std::string& folder, const std::string& fileName)
    : WTRequest(kWTRequestType_Download, url, tag, parameters), folder_(folder), fileName_(fileName) {}

WTRequestDownloader* WTRequestDownloader::getNewInstance(const std::string& url, int tag, WTMap* parameters,
                                                         const std::string& folder, const std::string& fileName) {
    // The closing "/" of the folder is not checked here; getFullPath just joins the two, so "a/"
    // and "b" give "a/b".
    if (!validate(url) || folder.empty() || fileName.empty()) return nullptr;
    return new WTRequestDownloader(url, tag, parameters, folder, fileName);
}
