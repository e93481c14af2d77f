// Two rewards in a popup: a place for an item, and one beside it for a second item or for coins and gems. The greeting of
// an event and the popup of an award both show them so.
#pragma once

#include "engine/Object.h"

class Label;
class Sprite;
class WTArray;

struct PLRewardPlaces {
    Ref<Sprite> icon1, icon2, currencyIcon;
    Ref<Label> count1, name1, count2, name2, currencyCount;

    // PLRewardItems, of which the first two count. With a trophy in the first place items take the second.
    void show(const WTArray* items, bool trophy);
};
