// The prepared orders of the first levels, given one after another and then again from the first.
#pragma once

#include "WTMap.h"

#include <string>

class PLOrdersModel;

class PLPresetOrdersManager : public WTObject {
public:
    bool shouldGeneratePresetOrders() const;
    // The number of the next one, which then counts as given; "" when there is none.
    std::string getPresetOrderNumberKey();
    // Null when the player's level has no such order, or none that can be read.
    Ref<PLOrdersModel> getPresetOrderForOrderNumber(const std::string& number);

private:
    const WTMap* getPresetOrdersInfoForLevel(int level);
    static Ref<PLOrdersModel> generateOrderModelFromPresetOrderMap(const WTMap* preset);
    Ref<WTMap> presets_;                              // level to number to order; read when it is first asked for
};
