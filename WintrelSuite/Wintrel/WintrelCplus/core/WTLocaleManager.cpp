#include "WTLocaleManager.h"

#include "WTFileUtil.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

WTLocaleManager* WTLocaleManager::sharedInstance() {
    static const Ref<WTLocaleManager> manager = makeRef<WTLocaleManager>();
    return manager;
}

void WTLocaleManager::configure(const std::string& path) {
    if (path.empty() || !WTFileUtil::doFileExist(path)) return;
    texts_ = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(WTFileUtil::getStringFromFile(path)));
}

std::string WTLocaleManager::getValueForKey(const std::string& key) const {
    return texts_ ? WTMap::getStringValueForKey(texts_, key, key) : key;
}

std::string WTLocaleManager::getValueForKey(const std::string& key, std::initializer_list<std::string_view> values) const {
    return fill(getValueForKey(key), values);
}

std::string WTLocaleManager::fill(std::string_view text, std::initializer_list<std::string_view> values) {
    std::string result;
    auto next = values.begin();
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '%') {
            result += text[i];
            continue;
        }
        const std::size_t after = text.find_first_not_of("0123456789.lhz", i + 1);
        if (after == std::string_view::npos || std::string_view("sdiufg@%").find(text[after]) == std::string_view::npos) {
            result += '%';
            continue;
        }
        if (text[after] == '%') result += '%';
        else if (next != values.end()) result += *next++;
        i = after;
    }
    return result;
}
