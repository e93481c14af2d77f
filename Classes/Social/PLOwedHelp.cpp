/*
 * Keeps the help still owed to friends among the delta manager's waiting entries and lays it over
 * a friend's farm before that farm is loaded. Adding, marking as sent and settling all go through
 * replace(), which hands over a whole new list, while readers get references of their own. Help
 * that is settled as given during a fetch moves to a list in memory, and showOn() uses that up
 * together with what is still owed.
 */
#include "PLOwedHelp.h"

#include "Game.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLHelpModel.h"
#include "PLNeighborVisitManager.h"
#include "PLTrainOrderModel.h"
#include "WTArray.h"
#include "WTMap.h"
#include "WTOwedRewards.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace {

std::vector<Ref<WTMap>> givenOnTheWay;                // while a farm was being fetched, which may not know of it

PLDeltaManager* recorder() { return PLDeltaManager::sharedDeltaManager(true); }
std::string nameOf(const WTMap* help) { return WTMap::getStringValueForKey(help, PLOwedHelp::NAME, ""); }

// Null for the new one: the old one goes.
void replace(const std::string& name, WTMap* help) {
    // Built anew without the entry of this name; a new one goes to the end. Replacing A in A, B, C
    // gives B, C, A.
    const Ref<WTArray> left = makeRef<WTArray>();
    for (const Ref<WTMap>& one : PLOwedHelp::getAll())
        if (nameOf(one) != name) left->addValue(one);
    if (help) left->addValue(help);
    recorder()->replaceWaiting(PLDeltaManager::HELP_OWED, left);
}

// The friend's own entry becomes the one that the player made of it, if its question is still open.
void answer(WTArray* questions, WTMap* given, const char* state, int asked) {
    const auto number = [](const WTMap* entry, const char* key) { return WTMap::getIntValueForKey(entry, key, 0); };
    // "cid" and session number must agree and the question must still be in the asked state. Help
    // given in session 3 leaves a question of session 4 as it is.
    for (std::size_t i = 0; questions && given && i < questions->count(); ++i) {
        const auto* question = questions->getValueAtIndex<WTMap>(i);
        if (question && WTMap::getStringValueForKey(question, "cid", "") == WTMap::getStringValueForKey(given, "cid", "") &&
            number(question, state) == asked && number(question, "session_num") == number(given, "session_num"))
            questions->replaceValueAtIndex(i, given);
    }
}

}

std::string PLOwedHelp::add(WTMap* help) {
    const std::string name = WTOwedRewards::newName();
    help->setString(NAME, name);
    replace(name, help);
    return name;
}

std::vector<Ref<WTMap>> PLOwedHelp::getAll() {
    std::vector<Ref<WTMap>> all;
    const WTArray* owed = recorder()->getWaiting(PLDeltaManager::HELP_OWED);
    // Entries without a name are left out, as find() could not tell them apart.
    for (std::size_t i = 0; owed && i < owed->count(); ++i)
        if (auto* help = owed->getValueAtIndex<WTMap>(i); !nameOf(help).empty()) all.emplace_back(help);
    return all;
}

Ref<WTMap> PLOwedHelp::find(const std::string& name) {
    const std::vector<Ref<WTMap>> all = getAll();
    const auto found = std::ranges::find(all, name, [](const Ref<WTMap>& help) { return nameOf(help); });
    return found == all.end() ? nullptr : *found;
}

void PLOwedHelp::setSent(const std::string& name, bool sent) {
    const Ref<WTMap> help = find(name);
    if (!help || WTMap::getBoolValueForKey(help, SENT, false) == sent) return;
    // The change is made in a copy, so whoever holds the old entry from getAll() or find() sees it
    // unaltered.
    const Ref<WTMap> changed = makeRef<WTMap>();
    for (const auto& [key, value] : *help) changed->setKeyValue(key, value);
    changed->setBool(SENT, sent);
    replace(name, changed);
}

void PLOwedHelp::settle(const std::string& name, bool given) {
    const Ref<WTMap> help = find(name);
    if (!help) return;
    // Must come before the removal is forgotten: once the entry has left the saved list, only this
    // one can still correct the farm on its way.
    if (given && game()->getNeighborManager()->isFetching()) givenOnTheWay.push_back(help);
    replace(name, nullptr);
}

void PLOwedHelp::expectFarm() { givenOnTheWay.clear(); }

void PLOwedHelp::showOn(const WTMap* farm) {
    const std::string owner = WTMap::getStringValueForKey(mapIn(farm, "user"), "cid", "");
    // Taking the list empties it, so settled help is laid over one farm at most, even if the owner
    // turns out to be another.
    std::vector<Ref<WTMap>> all = std::exchange(givenOnTheWay, {});
    std::ranges::copy(getAll(), std::back_inserter(all));
    for (const Ref<WTMap>& help : all) {
        const WTMap* body = mapIn(help, BODY);
        if (owner.empty() || WTMap::getStringValueForKey(body, "helped_uid", "") != owner) continue;
        answer(listIn(farm, "tree_revival"), mapIn(body, "tree_revival"), "help_status", kHelpAsked);
        answer(listIn(farm, "train_orders"), mapIn(help, ORDER), "state", kTrainOrderHelpAsked);
    }
}
