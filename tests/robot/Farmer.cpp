#include "Farmer.h"

#include "PLAnimal.h"
#include "PLBarnManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLDeltaManager.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLMaker.h"
#include "PLMakerOperation.h"
#include "PLMakerOperationModel.h"
#include "PLObstacle.h"
#include "PLOperation.h"
#include "PLOrderItemModel.h"
#include "PLOrdersManager.h"
#include "PLOrdersModel.h"
#include "PLPllowPatch.h"
#include "PLPllowPatchOperation.h"
#include "PLResourceChecker.h"
#include "PLStorageManager.h"
#include "PLToolClaim.h"
#include "PLTrees.h"
#include "PLUIAnimal.h"
#include "PLUIExpansion.h"
#include "PLUIHabitant.h"
#include "PLUIMaker.h"
#include "PLUIObstacle.h"
#include "PLUIPllowPatch.h"
#include "PLUITree.h"
#include "PLVGBarnProduct.h"
#include "PLVGFeedInfo.h"
#include "PLVGHabitantProduct.h"
#include "PLVGInputInfo.h"
#include "PLVGOutputInfo.h"
#include "PLVGTreeProduct.h"
#include "VXNSocialWrapper.h"
#include "VGCategory.h"
#include "WTMapI.h"

#include <algorithm>
#include <iomanip>
#include <sstream>

namespace {

constexpr int DAY = 86400;
constexpr float VISIT = 240, ROUND = 28;              // seconds; the truck is back after a round
constexpr const char *AXE = "3_5_2", *DYNAMITE = "3_5_1", *ROCK = "1_8_1";

template <class Reference> std::string firstOf(const WTArray* references) { return references->getValueAtIndex<Reference>(0)->getKey(); }

std::string mostOf(const std::map<std::string, int>& counts) {
    std::vector<std::pair<int, std::string>> sorted;
    for (const auto& [name, count] : counts) sorted.emplace_back(count, name);
    std::ranges::sort(sorted, std::greater<>());
    std::string line;
    for (std::size_t i = 0; i < sorted.size() && i < 5; ++i) line += " " + sorted[i].second + " " + std::to_string(sorted[i].first);
    return line;
}

}

Farmer::Farmer(const Habits& habits) : SeamsWorld("played"), habits_(habits) {
    Window::close();                                  // nobody looks
    Java::standIn("com/orv/wintrel/network/WTJNetworkHelper", "fetch", [](const Java::Arguments& a) {
        const auto id = std::get<std::int32_t>(a[3]);
        const std::string body = R"({"Required":{"status":true,"statusCode":200,"time":)" + std::to_string(Clock::now()) +
                                 R"(,"statusMsg":"OK"},"Response":{}})";
        // Posts arrive, or no maker's reminder would reach the phone.
        if (std::get<std::string>(a[0]).ends_with("/gamestate") && std::get<bool>(a[7]))
            WTNetworkHandler::postFetchSuccess(id, body, WTServerDigest::getDigest(body));
        else WTNetworkHandler::postFailure(id, 3);
        return Java::Value();
    });
}

// Days

bool Farmer::reaches(int level) {
    start();
    comeIn();
    readCatalogue();
    for (int i = 0; i < habits_.days * habits_.visits && player()->getLevel() < level; ++i) visit();
    return player()->getLevel() >= level;
}

void Farmer::playOn(int days) { for (int i = 0; i < days * habits_.visits; ++i) visit(); }

// What the phone said while he was away is there.
void Farmer::comeIn() {
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
    for (const std::string& promise : promises_)
        EXPECT_TRUE(Promises::isThere(promise)) << promise << " On day " << visits_ / habits_.visits;
}

void Farmer::visit() {
    const double begin = Clock::nowExact();
    clearPopUps();
    takeGifts();
    noteTools();
    while (Clock::nowExact() - begin < VISIT) {
        leaving_ = Clock::nowExact() - begin + ROUND * 2 > VISIT;
        work();
        for (int i = 0; i < ROUND; ++i) { pass(1, 0.5f); noteTools(); }
    }
    ++chapter().visits;
    chapter().closed = static_cast<int>(views<PLUIExpansion>().size());
    chapter().coins = player()->getCoins();
    chapter().gems = player()->getBucks();
    for (const PLOrdersModel* order : orders())
        for (const auto& [key, count] : itemsOf(order)) if (stock(key) < count) ++chapter().missing[goods_[key].name];
    // Another phone of his may still have any earlier game: it goes on with this one.
    const Ref<WTMap> game = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
    for (const Ref<WTMap>& earlier : games_) EXPECT_EQ(PLDeltaManager::newer(earlier, game), game.get());
    games_.push_back(game);
    phone_.hear();                                    // he is there
    leave();
    Clock::advance(begin + static_cast<double>(DAY) / habits_.visits - Clock::nowExact());
    promises_ = phone_.hear();
    if (++visits_ % habits_.visits == 0) kill();      // overnight the phone has closed the game
    else comeBack();
    comeIn();
}

void Farmer::work() {
    plan();
    harvest();
    pass(2, 0.25f);                                   // what was cut lies down
    noteTools();
    plan();
    sow();
    feedAnimals();
    fillMakers();
    loadTrain();
    sendTruck();
    serveVisitors();
    askPeddler();
    noteTools();
    sellSurplus();
    goShopping();
    noteTools();                                      // what he builds may bring a level and its gifts
    makeRoom();
    clearPopUps();
    noteTools(false);
}

void Farmer::earn(const char* from, const std::function<void()>& act) {
    const int before = player()->getCoins();
    Chapter& now = chapter();
    act();
    now.earned[from] += player()->getCoins() - before;
    now.most = std::max(now.most, player()->getCoins());
}

// What is more than before was found, or else bought.
void Farmer::noteTools(bool found) {
    for (std::size_t i = 1; i <= TOOLS; ++i) {
        const int now = stock("3_5_" + std::to_string(i));
        if (found && visits_ < 14 * habits_.visits) finds_[i] += std::max(0, now - tools_[i]);
        tools_[i] = now;
    }
}

std::string Farmer::report() const {
    std::ostringstream out;
    out << std::fixed << std::setprecision(1) << habits_.name << "\n";
    for (const auto& [level, c] : book_) {
        const double days = static_cast<double>(c.visits) / habits_.visits;
        int earned = 0;
        for (const auto& [from, coins] : c.earned) earned += coins;
        out << "level " << level << ": " << days << " days; leaves with " << c.coins << " coins, " << c.gems << " gems, held what "
            << c.most * days / std::max(1, earned) << " days bring; " << c.sent << " orders sent, " << c.refused << " refused; "
            << c.fullTrains << " of " << c.trains << " trains full; " << c.closed << " plots closed; earned:" << mostOf(c.earned)
            << "; missing:" << mostOf(c.missing) << "\n";
    }
    out << "found in two weeks: " << finds_[1] << " dynamite, " << finds_[2] << " axes, " << finds_[9] + finds_[10] + finds_[11]
        << " parts for land\n";
    return out.str();
}

// What there is

void Farmer::readCatalogue() {
    for (const int category : {1, 2, 3, 4})
        for (const auto& [number, product] : *dynamic_cast<VGCategory*>(VGObject::getCategory(3, category))->getItems()) {
            const auto* made = static_cast<PLVGStorageOperationProduct*>(product.get());
            Good& good = goods_[made->getKey()];
            good = {made->getName(), "", category, made->getVisibleFromLevel(), made->getProcessingTime(), made->getOrderRewardCoins(),
                    made->getCompletionXp(), 1, {}};
            const auto* recipe = dynamic_cast<const PLVGBarnProduct*>(made);
            if (!recipe) continue;
            good.maker = recipe->getParentKey();
            good.yield = recipe->getOutputCount();
            for (const auto& input : *recipe->getInput())
                good.from[static_cast<PLVGInputInfo*>(input.get())->getKey()] = static_cast<PLVGInputInfo*>(input.get())->getQuantity();
        }
    for (const auto& [number, product] : *dynamic_cast<VGCategory*>(VGObject::getCategory(1, 2))->getItems()) {
        const auto* pen = static_cast<const PLVGHabitantProduct*>(product.get());
        if (pen->getAnimalType() > 0)                 // no field
            goods_[firstOf<PLVGOutputInfo>(pen->getOutput())].from[firstOf<PLVGFeedInfo>(pen->getFeedInfo())] = 1;
    }
}

int Farmer::stock(const std::string& key) { return std::max(0, PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key)); }

int Farmer::room(bool silo) {
    return silo ? PLStorageManager::sharedStorageManager(true)->getAvailableStorageCount()
                : PLBarnManager::sharedBarnManager(true)->getAvailableStorageCount();
}

bool Farmer::canUse(const std::string& key, int count) const {
    return stock(key) >= count + (goods_.at(key).category == 2 ? 2 : 0) && !PLResourceChecker::wouldTakeLastSeeds(key, count);
}

bool Farmer::canGive(const std::string& key, int count) const {
    const auto waits = train_.find(key);
    return stock(key) >= count + (waits == train_.end() ? 0 : waits->second) && !PLResourceChecker::wouldTakeLastSeeds(key, count);
}

std::vector<const PLOrdersModel*> Farmer::orders() {
    std::vector<const PLOrdersModel*> open;
    for (const auto& [key, entry] : *state()->getOrdersManager()->getOrdersMap())
        if (const auto* order = static_cast<PLOrdersModel*>(entry.get()); !order->getIsOrderDeleted()) open.push_back(order);
    return open;
}

Farmer::Counts Farmer::itemsOf(const PLOrdersModel* order) {
    Counts items;
    for (const auto& line : *order->getOrderItems()) {
        const auto* item = static_cast<PLOrderItemModel*>(line.get());
        items.emplace_back(item->getMetaId(), item->getCount());
    }
    return items;
}

// The farm

void Farmer::harvest() {
    const auto hasRoom = [this](bool silo) {
        if (room(silo) < 3) sellSurplus();
        return room(silo) >= 3;
    };
    for (const Ref<PLUIPllowPatch>& field : views<PLUIPllowPatch>())
        if (static_cast<PLPllowPatch*>(field->getobjectModel())->isFullyGrown() && hasRoom(true)) field->harvestCrop();
    std::vector<std::pair<int, Ref<PLUITree>>> dry;   // axes are few: the fruit that is missed most makes place for new trees first
    for (const Ref<PLUITree>& tree : views<PLUITree>()) {
        const auto* model = static_cast<PLTrees*>(tree->getobjectModel());
        const std::string fruit = VGObject::get<PLVGTreeProduct>(model->getStoreKey())->getOutputString();
        if (model->getState() == PLTrees::READY && hasRoom(true)) tree->handleCollisionOnObject(PLOperation::NO_ITEM);
        if (model->getState() == PLTrees::WITHERED) dry.emplace_back(wanted(fruit) ? -goods_[fruit].coins : 0, tree);
    }
    std::ranges::stable_sort(dry, {}, &std::pair<int, Ref<PLUITree>>::first);
    for (const auto& [worth, tree] : dry) if (PLToolClaim::getFree(AXE) > 0) tree->handleCollisionOnObject(AXE);
    for (const Ref<PLUIHabitant>& pen : views<PLUIHabitant>())
        for (const Ref<PLUIAnimal>& animal : pen->getAnimalsArray())
            if (animal->getCurrentstate() == PLAnimal::READY && hasRoom(false))
                animal->handleCollisionOnObject(1, nullptr, PLOperation::NO_ITEM);
    for (const Ref<PLUIMaker>& maker : views<PLUIMaker>()) {
        if (maker->getState() == PLMaker::BUILT) maker->constructionComplete(true);
        while (hasRoom(false) && maker->collectOutput()) {}
    }
    for (const Ref<PLUIObstacle>& obstacle : views<PLUIObstacle>())
        if (PLToolClaim::getFree(obstacle->getobjectModel()->getStoreKey() == ROCK ? DYNAMITE : AXE) > 1)
            obstacle->handleCollisionOnObject(nullptr);
}

void Farmer::want(const std::string& key, int count) {
    int& there = free_[key];
    const int taken = std::clamp(there, 0, count);
    there -= taken;
    if (count == taken) return;
    const Good& good = goods_[key];
    const int rounds = (count - taken + good.yield - 1) / good.yield;
    wanted_.emplace_back(key, rounds);
    for (const auto& [input, each] : good.from) want(input, each * rounds);
}

int* Farmer::wanted(const std::string& key) {
    const auto found = std::ranges::find_if(wanted_, [&](const auto& entry) { return entry.first == key && entry.second > 0; });
    return found == wanted_.end() ? nullptr : &found->second;
}

// The train first, then the orders that lack least, then a little of everything.
void Farmer::plan() {
    free_.clear();
    wanted_.clear();
    for (const auto& [key, good] : goods_) free_[key] = stock(key);
    for (const Ref<PLUIPllowPatch>& field : views<PLUIPllowPatch>())
        if (field->getCurrentstate() == kPatchPlanted) free_[field->getCropKey()] += 2;
    for (const Ref<PLUIHabitant>& pen : views<PLUIHabitant>())
        for (const Ref<PLUIAnimal>& animal : pen->getAnimalsArray())
            free_[firstOf<PLVGOutputInfo>(pen->getOutputInfoArray())] += animal->getCurrentstate() != PLAnimal::HUNGRY;
    for (const Ref<PLUIMaker>& maker : views<PLUIMaker>())
        for (const WTArray* list : {maker->getMakerOperations(), maker->getMakerOutPuts()})
            for (std::size_t i = 0; list && i < list->count(); ++i) {
                const std::string key = list->getValueAtIndex<PLMakerOperationModel>(i)->getMetaId();
                free_[key] += goods_[key].yield;
            }
    for (const auto& [key, count] : train_) want(key, count);
    std::vector<std::pair<int, Counts>> byMissing;
    for (const PLOrdersModel* order : orders()) {
        auto& [missing, items] = byMissing.emplace_back(0, itemsOf(order));
        for (const auto& [key, count] : items) missing += std::max(0, count - stock(key)) * goods_[key].coins;
    }
    std::ranges::sort(byMissing);
    for (const auto& [missing, items] : byMissing) for (const auto& [key, count] : items) want(key, count);
    for (const auto& [key, good] : goods_) if (isKnown(good)) want(key, good.coins == 0 ? 6 : 3);
}

// What is wanted first; before he leaves also what brings most by his next visit. Until then half of the fields are for what
// ripens while he is there, for that makes many seeds of few.
void Farmer::sow() {
    const auto isLong = [this](const std::string& key) { return !key.empty() && goods_[key].seconds > VISIT; };
    int longOnes = 0;
    const auto fields = views<PLUIPllowPatch>();
    for (const Ref<PLUIPllowPatch>& field : fields) longOnes += isLong(field->getCropKey());
    for (const Ref<PLUIPllowPatch>& field : fields) {
        if (!field->getCropKey().empty()) continue;
        const auto next = std::ranges::find_if(wanted_, [&](const auto& entry) {
            return goods_[entry.first].category == 2 && entry.second > 0 && stock(entry.first) > 0 &&
                   (leaving_ || !isLong(entry.first) || longOnes < static_cast<int>(fields.size()) / 2);
        });
        std::string seed = next == wanted_.end() ? "" : next->first;
        if (seed.empty() && leaving_)
            for (const auto& [key, good] : goods_)
                if (good.category == 2 && isKnown(good) && stock(key) > 1 && good.seconds <= DAY / habits_.visits &&
                    (seed.empty() || good.xp > goods_[seed].xp))
                    seed = key;
        if (seed.empty() || field->handleCollisionOnObject(kPllowPlant, nullptr, seed) != kResultDone) return;
        if (next != wanted_.end()) --next->second;
        longOnes += isLong(seed);
    }
}

void Farmer::feedAnimals() {
    for (const Ref<PLUIHabitant>& pen : views<PLUIHabitant>()) {
        const std::string feed = firstOf<PLVGFeedInfo>(pen->getFeedInfoArray()), gives = firstOf<PLVGOutputInfo>(pen->getOutputInfoArray());
        for (const Ref<PLUIAnimal>& animal : pen->getAnimalsArray()) {
            if (animal->getCurrentstate() != PLAnimal::HUNGRY || !canUse(feed, 1)) continue;
            int* count = wanted(gives) ? wanted(gives) : &free_[feed];
            if (*count > 0 && animal->handleCollisionOnObject(1, nullptr, feed) == kResultDone) --*count;
        }
    }
}

void Farmer::fillMakers() {
    for (const Ref<PLUIMaker>& maker : views<PLUIMaker>())
        while (maker->isConstructionComplete() && maker->getEmptySlots() > 0) {
            const auto next = std::ranges::find_if(wanted_, [&](const auto& entry) {
                const Good& good = goods_[entry.first];
                return entry.second > 0 && good.maker == maker->getobjectModel()->getStoreKey() &&
                       std::ranges::all_of(good.from, [this](const auto& input) { return canUse(input.first, input.second); });
            });
            if (next == wanted_.end()) break;
            const Ref<PLMakerOperation> recipe = PLMakerOperation::spriteWithImage("base.png");
            recipe->setKey(next->first);
            maker->handleInputOperation(recipe);
            --next->second;
        }
}
