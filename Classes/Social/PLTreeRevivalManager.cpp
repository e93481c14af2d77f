/*
 * Runs the help for withered trees from both sides. At home askForHelpForTree records a question,
 * and removeHelpRequiredTree closes it with thanks or a cancellation; on a visit
 * reviveNeighborTree marks the question as answered. Each changes the model's status first and
 * then queues a request through send. Server updates turn open questions into given help. Requests
 * and trees on the map are matched by the tree's client id.
 */
#include "PLTreeRevivalManager.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLDeltaManager.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLGridController.h"
#include "PLMainController.h"
#include "PLNeighborActionManager.h"
#include "PLObject.h"
#include "PLOwedHelp.h"
#include "PLText.h"
#include "PLTreeRevival.h"
#include "PLTreeRevivalHandler.h"
#include "PLUITree.h"
#include "PLUser.h"
#include "Settings.h"
#include "WTArray.h"
#include "WTMap.h"

namespace {

constexpr int LIVES_AGAIN = 3;                        // state of a tree's view
void log(const char* event) { PLAnalyticsManager::sharedPLAnalyticsManager()->logForTreeRevive(event); }

Point placeOf(const PLObject* tree) { return Settings::getPositionAt(tree->getLocation()); }

}

// The trees

PLHelpModel* PLTreeRevivalManager::getTreeRevivalModelByTreeObject(const PLObject* tree) const {
    return tree ? getHelpFor(tree->getClientId()) : nullptr;
}

// Goes from the model to the view: the farm's trees are searched for the id, then the grid is
// asked what stands at that tree's location.
PLUIObject* PLTreeRevivalManager::getTreeByCID(const std::string& cid) const {
    const PLMainController* controller = PLMainController::getMainController();
    const PLFarm* farm = game()->getFarmManager() ? game()->getFarmManager()->getCurrentFarm() : nullptr;
    // The array is ours to release, hence the adoption. It stays null while the farm or the grid
    // is missing, and the loop is then skipped.
    const Ref<WTArray> trees = farm && controller && controller->getGridController() ? Ref<WTArray>::adopt(farm->getTreesR()) : nullptr;
    for (std::size_t i = 0; trees && i < trees->count(); ++i)
        if (const auto* tree = trees->getValueAtIndex<PLObject>(i); tree->getClientId() == cid)
            return controller->getGridController()->getUIObjectAtModelPoint(tree->getLocation());
    return nullptr;
}

void PLTreeRevivalManager::displayHelpNotificationICons() {
    for (const auto& item : *getHelpItems()) {
        const auto* help = static_cast<const PLHelpModel*>(item.get());
        // The cast gives null for a missing view as well, so requests whose tree isn't on the map
        // are passed over.
        if (auto* tree = dynamic_cast<PLUITree*>(getTreeByCID(help->getClientID())))
            tree->updateHelpNotificationIConByScheduler(help->getHelpStatus(), false);
    }
}

bool PLTreeRevivalManager::loadFromServer(WTArray* requests) {
    for (std::size_t i = 0; requests && i < requests->count(); ++i) {
        const Ref<PLTreeRevival> help = makeRef<PLTreeRevival>();
        // An entry that can't be read is dropped without failing the load.
        if (help->populate(requests->getValueAtIndex<WTMap>(i))) addObject(help);
    }
    return true;
}

void PLTreeRevivalManager::handleServerUpdates(const WTArray* updates) {
    for (std::size_t i = 0; updates && i < updates->count(); ++i) {
        const auto* update = updates->getValueAtIndex<WTMap>(i);
        const std::string cid = WTMap::getStringValueForKey(update, "cid", "");
        PLHelpModel* help = getHelpFor(cid);
        auto* tree = help ? dynamic_cast<PLUITree*>(getTreeByCID(cid)) : nullptr;
        // The order matters: a tree was looked up only if there is a request, so help is valid
        // once tree is. populate comes last because it writes into the model; an update for a tree
        // that lives again, or for a question no longer open, must leave it untouched.
        if (!tree || tree->getCurrentState() == LIVES_AGAIN || help->getHelpStatus() != kHelpAsked || !help->populate(update)) continue;
        PLDeltaManager::sharedDeltaManager(true)->addObject(help, kObjectTreeRevival);
        tree->updateHelpNotificationIConByScheduler(kHelpGiven, true);
    }
}

// Asking, helping, thanking

// Water costs nothing, so it goes without the game.
void PLTreeRevivalManager::send(helpRequestTag kind, const PLObject* tree, const WTMap* data) {
    const Ref<PLTreeRevivalHandler> request = makeRef<PLTreeRevivalHandler>(kind);
    request->setPosition(placeOf(tree));
    request->prepareDeltaToPostWR(data, kind != kHelpRequestNeighbour);
    updateHandlerQueue(request);
}

void PLTreeRevivalManager::sendOwed(const WTMap* help) {
    const Ref<PLTreeRevivalHandler> request = makeRef<PLTreeRevivalHandler>(help);
    const std::string tree = WTMap::getStringValueForKey(mapIn(mapIn(help, PLOwedHelp::BODY), "tree_revival"), "cid", "");
    // The position is needed only for a tree in view. A request from another farm, or one whose
    // tree is gone, is still queued, just without a place.
    if (const PLUIObject* view = request->isOfThisFarm() ? getTreeByCID(tree) : nullptr)
        request->setPosition(placeOf(view->getobjectModel()));
    updateHandlerQueue(request);
}

bool PLTreeRevivalManager::askForHelpForTree(PLObject* tree) {
    if (!tree) return false;
    // A tree that already has a request keeps it, so asking twice renews the status and adds no
    // second entry.
    Ref<PLHelpModel> help = getTreeRevivalModelByTreeObject(tree);
    if (!help) {
        help = makeRef<PLTreeRevival>();
        help->setClientID(tree->getClientId());
        addObject(help);
    }
    help->setHelpStatus(kHelpAsked);
    log("TREEASKHELP");
    PLDeltaManager::sharedDeltaManager(true)->addObject(help, kObjectTreeRevival);
    send(kHelpRequestAsk, tree, Ref<WTMap>::adopt(help->getHelpRequestDataR()));
    return true;
}

void PLTreeRevivalManager::reviveNeighborTree(PLObject* tree) {
    // At home this gives null, so a player can't revive his own tree this way.
    PLHelpModel* help = isVisiting() ? getTreeRevivalModelByTreeObject(tree) : nullptr;
    if (!help) return;
    help->setHelpStatus(kHelpGiven);
    log("TREEHELP");
    send(kHelpRequestNeighbour, tree, Ref<WTMap>::adopt(help->getHelpNeighbourDataR()));
    if (isVisiting() && game()->getNeighborUser())
        game()->getNeighborActionManager()->updateHelpActionMap(game()->getNeighborUser()->getUserId(), 1, PLNeighborActionManager::TREES);
}

bool PLTreeRevivalManager::removeHelpRequiredTree(PLObject* tree, bool thankHelper) {
    // The reference keeps the request alive after removeObject, since the body sent below is still
    // built from it.
    const Ref<PLHelpModel> help = isVisiting() ? nullptr : getTreeRevivalModelByTreeObject(tree);
    if (!help) return false;
    help->setHelpStatus(kHelpClosed);
    PLDeltaManager::sharedDeltaManager(true)->removeObject(help, kObjectTreeRevival);
    removeObject(help);
    // Thanks carry the gift data for the helper, a cancellation only the tree's id.
    send(thankHelper ? kHelpRequestThank : kHelpRequestCancel, tree,
        Ref<WTMap>::adopt(thankHelper ? help->getSendGiftDataR() : help->getCancelRequestDataR()));
    return true;
}

void PLTreeRevivalManager::askHelpSuccessCallback(PLAskHelpHandler* handler, WTMap* reply, pl_kHelpRequestErrorCode code, int kind) {
    // The message appears at the tree's place, which means something only on the farm that the
    // request came from. The base class gets the reply in either case.
    if ((code == kHelpNotFound || code == kHelpAlreadyGiven) && handler->isOfThisFarm()) {
        setErrorMessage(text(code == kHelpNotFound ? "TREE_NOT_FOUND" : "TREE_ALREADY_PROCESSED"), handler->getPosition());
        showErrorMessage();
    }
    PLAskHelpManager::askHelpSuccessCallback(handler, reply, code, kind);
}
