/*
 * Checks that what a reminder said can be found in the game. hear() takes the messages that are
 * due out of told, and isThere() compares one of them with the game's own texts in the current
 * language, then looks for the thing it speaks of. The caller has to be on the own farm with the
 * game loaded, because isThere() reads the current farm and its main layer.
 */
#include "Promises.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLDailyLoginManager.h"
#include "PLDailyLoginSpin.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLMaker.h"
#include "PLMakerOperationModel.h"
#include "PLMakerOutputManager.h"
#include "PLNotificationManager.h"
#include "PLPllowPatch.h"
#include "PLText.h"
#include "PLTrainOrdersManager.h"
#include "PLTrees.h"
#include "PLUITrain.h"
#include "PLVGOperationProduct.h"
#include "PLVGTreeProduct.h"
#include "WTArray.h"
#include "engine/Clock.h"

namespace {

// A missing list counts as an empty one, and entries that are not there are passed over.
template <class Model, class Is> bool anyOf(const WTArray* models, Is is) {
    for (std::size_t i = 0; models && i < models->count(); ++i)
        if (const auto* model = models->getValueAtIndex<Model>(i); model && is(model)) return true;
    return false;
}

}

std::vector<std::string> Promises::hear() {
    std::vector<std::string> said;
    std::erase_if(told, [&](const auto& reminder) {
        const auto& [time, message] = reminder.second;
        // A reminder due this very second counts as heard. Later ones stay in told for another
        // call.
        if (time > Clock::now()) return false;
        said.push_back(message);
        return true;
    });
    return said;
}

bool Promises::isThere(const std::string& promise) {
    const auto says = [&](const char* key) { return promise == text(key); };
    const auto names = [&](const std::string& name, const char* key) { return promise == PLNotificationManager::getSentence(name, key); };
    const PLFarm* own = game()->getFarmManager()->getCurrentFarm();
    // These two name nothing that could be looked for.
    if (says("NOTIFICATION_COME_BACK_AND_PLAY") || says("NOTIFICATION_ANIMALS_MISSING")) return true;
    if (says("TEXT_NOTIFICATION_TRAIN_ARRIVED"))      // also while it drives in
        return static_cast<float>(trainOrders()->getTrainArrivalTime()) <= PLUITrain::getTrainTowardsStationMoveTime();
    if (says("NOTIFICATION_DAILY_SPIN_TEXT"))
        return (farm()->getMainLayer()->getChildByTag(kTagMapDailyBonus) || PLDailyLoginSpin::isOpen()) &&
               !game()->getDailyLoginManager()->GetIsFreeBonusAvailed();
    // The sentence names no particular crop, so one grown field is enough.
    if (names(text("Crop"), "NOTIFICATION_READY_FOR_HARVEST"))
        return anyOf<PLPllowPatch>(own->getPatches(), [](const PLPllowPatch* field) { return field->isFullyGrown(); });
    const auto isRipe = [&](const PLTrees* tree) {
        // The sentence is built anew with the name of this tree, so a ripe tree of another name
        // does not keep the promise.
        return tree->getState() == PLTrees::READY && names(tree->getMetaModel()->getName(), "NOTIFICATION_READY_FOR_HARVEST");
    };
    const auto hasMade = [&](const PLMaker* maker) {
        return anyOf<PLMakerOperationModel>(game()->getMakerOutputManager()->getMakerOutputs(maker->getClientId()),
            [&](const PLMakerOperationModel* made) { return names(made->getRecipe()->getName(), "NOTIFICATION_IS_READY_TEXT"); });
    };
    // A text that fits none of the cases ends here as false, and so a new kind of reminder needs
    // its own case.
    return anyOf<PLTrees>(Ref<WTArray>::adopt(own->getTreesR()), isRipe) || anyOf<PLMaker>(Ref<WTArray>::adopt(own->getMakersR()), hasMade);
}
