/*
 * Takes a row's texts from the feed in the current language: suffix "_en" reads "des_en" and
 * "title_en", and a missing key gives an empty text.
 */
#include "PLNewsPanelModel.h"

#include "PLNewsPanelManager.h"
#include "WTMap.h"

bool PLNewsPanelModel::populate(const WTMap* news) {
    if (const auto* texts = news->getValueForKey<WTMap>("des")) {
        help_ = WTMap::getStringValueForKey(texts, "des" + PLNewsPanelManager::getLanguageSuffix(), "");
        title_ = WTMap::getStringValueForKey(texts, "title" + PLNewsPanelManager::getLanguageSuffix(), "");
    }
    picture_ = "anniversaryCell.png";
    return true;
}
