/*
 * Makes fetch requests from a map or a raw body; the overload that is called settles the parameter
 * kind the base class records.
 */
#include "WTRequestFetcher.h"

#include "WTMap.h"

WTRequestFetcher* WTRequestFetcher::getNewInstance(const std::string& url, int tag, WTMap* parameters) {
    if (!validate(url)) return nullptr;
    return new WTRequestFetcher(url, tag, parameters);
}

WTRequestFetcher* WTRequestFetcher::getNewInstance(const std::string& url, int tag, const std::string& body) {
    if (!validate(url)) return nullptr;
    return new WTRequestFetcher(url, tag, body);
}
