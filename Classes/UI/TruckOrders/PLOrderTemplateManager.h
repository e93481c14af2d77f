// The chances of the player's level by which orders are drawn: how many kinds of goods, from which groups, which goods
// and how many. Lives as long as one batch of orders.
#pragma once

#include "WTMap.h"

#include <string>

class PLOrderTemplateManager : public WTObject {
public:
    PLOrderTemplateManager();
    int getRandomProdTypeCountForLevel(int level) const;       // 0 when nothing can be drawn
    // Type key ("CROPS_1", "1_6_1_1") to weight; null for an unknown level. The filter leaves out goods of makers that
    // the farm does not have.
    Ref<WTMap> getProdTypeConstructedProbMapForLevel(int level, bool filterUnavailable) const;
    // The goods of a group to their weights; null for an unknown group.
    Ref<WTMap> getProdConstructedProbMapForLevel(int level, const std::string& group) const;
    struct Line { std::string key; int count = 0; };
    // One of these goods, and how many of it an order with so many kinds asks for; no key when nothing can be drawn.
    Line getRandomProdForLevelAndType(int level, const std::string& group, int kinds, const WTMap* weights) const;
    static std::string getRandomKeyFromMap(const WTMap* weights);
    static std::string getChoppedCorrectKey(const std::string& key);          // a type's group

private:
    static bool isMakerKey(const std::string& key);
    Ref<WTMap> kinds_, types_, products_;
};
