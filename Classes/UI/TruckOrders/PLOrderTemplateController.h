// Makes new truck orders: prepared ones at the first levels, else drawn by the chances of the player's level. Made for
// one batch; placing and saving them is the work of PLOrdersManager.
#pragma once

#include "PLOrderTemplateManager.h"
#include "PLOrdersModel.h"
#include "PLPresetOrdersManager.h"

#include <vector>

class PLOrdersManager;
class PLVGOrderClient;

class PLOrderTemplateController : public WTObject {
public:
    explicit PLOrderTemplateController(const PLOrdersManager* board) : board_(board) {}
    std::vector<Ref<PLOrdersModel>> generateNewOrders(int count);
    Ref<PLOrdersModel> generateRandomOrder();
    static Ref<PLOrdersModel> getDefaultOrderForTutorial();
    // Takes the types it used out of the weights.
    Ref<PLOrdersModel> generateNewOrder(const std::vector<PLVGOrderClient*>& clients, int kinds, WTMap* typeWeights, int level);

    static std::vector<PLVGOrderClient*> getClients();
    // Somebody who has no order on the board; for an empty one the first.
    static PLVGOrderClient* getRamdomClientFromArray(const PLOrdersManager* board, const std::vector<PLVGOrderClient*>& clients);

private:
    const PLOrdersManager* board_;                    // the caller
    PLOrderTemplateManager chances_;
    PLPresetOrdersManager presets_;
};
