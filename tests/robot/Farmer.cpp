/*
 * Plays the game as a person with fixed habits would: he comes in, works through the farm for the
 * length of a visit, leaves, and the simulated clock jumps to the next visit. Each round of work
 * starts from plan(), which weighs stock and growing goods against feed, train, orders and a small
 * reserve, and leaves the result in wanted_, train_ and seeds_. Harvesting, feeding, filling
 * makers and sowing then draw on these lists and count them down, so they must follow a plan.
 * begin() has to run before the first visit, because it starts the game and reads the catalogue on
 * which planning rests. Between visits the saved game is compared with earlier ones, and the
 * phone's promises are held against what is there on return.
 */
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
#include "PLTrainOrdersManager.h"
#include "PLTrees.h"
#include "PLUIAnimal.h"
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

namespace {

constexpr int DAY = 86400;
constexpr float ROUND = 28, QUICKEST = 130;           // seconds; the truck is back after a round, wheat is ripe
constexpr int FRUITS = 3;                             // of a tree at a time
constexpr const char *AXE = "3_5_2", *DYNAMITE = "3_5_1", *ROCK = "1_8_1";

// Looks at the first entry alone and takes for granted that there is one, so it suits pens, which
// are handled here as having one feed and one product.
template <class Reference> std::string firstOf(const WTArray* references) { return references->getValueAtIndex<Reference>(0)->getKey(); }

}

Farmer::Farmer(const Habits& habits) : SeamsWorld(habits.farm), habits_(habits) {
    Window::close();                                  // nobody looks
    if (habits_.isOffered) {
        // Has to be in place before begin() starts the game. If the source cannot be read, an
        // empty configuration is written instead.
        WTFileUtil::writeStringToFile(
            Files::read(source() + "/build/deployment/gameConfigWithOffers.json").value_or(""), document("gameConfig.json"));
        Java::standIn(HELPER, "getIsVideoLoaded", [](const Java::Arguments&) { return true; });
    }
    // Answers inside the call itself, so the success or failure callback has run before fetch
    // returns. The id in a[3] ties the answer to its request, the time comes from the simulated
    // clock, and the digest is taken over the very text that is handed on; a change to the body
    // after that would no longer match it.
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

void Farmer::begin() {
    start();
    comeIn();
    readCatalogue();
}

// Levels are looked at between visits, not during them, and days * visits is the limit: 2 days of
// 3 visits give at most 6. A level reached in the last visit still counts, since it is read again
// after the loop.
bool Farmer::reaches(int level) {
    begin();
    for (int i = 0; i < habits_.days * habits_.visits && player()->getLevel() < level; ++i) visit();
    return player()->getLevel() >= level;
}

// Goes on with a farm already begun; unlike reaches() and idleVisits() it does not call begin()
// itself.
void Farmer::playOn(int days) { for (int i = 0; i < days * habits_.visits; ++i) visit(); }

// A visit is idle if sent() reads the same before and after it. The comparison adds 1 for such a
// visit and 0 for another.
int Farmer::idleVisits(int count) {
    begin();
    int idle = 0;
    for (int i = 0; i < count; ++i) {
        const int before = sent();
        visit();
        idle += sent() == before;
    }
    return idle;
}

// What the phone said while he was away is there.
void Farmer::comeIn() {
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
    // Integer division gives the day for the message: with 3 visits a day, visits_ at 7 is day 2,
    // counted from 0.
    for (const std::string& promise : promises_)
        EXPECT_TRUE(Promises::isThere(promise)) << promise << " On day " << visits_ / habits_.visits;
}

void Farmer::visit() {
    const double begin = Clock::nowExact();
    clearPopUps();
    takeGifts();
    noteTools();
    while (Clock::nowExact() - begin < habits_.length) {
        // Set before work(), because sow() reads it to choose crops for the time away. In a visit
        // of 600 seconds it turns true once more than 470 have passed, as not even the quickest
        // crop would ripen before he goes.
        leaving_ = Clock::nowExact() - begin + QUICKEST > habits_.length;
        work();
        for (int i = 0; i < ROUND; ++i) { pass(1, 0.5f); noteTools(); }
    }
    noteFarm();
    // Another phone of his may still have any earlier game: it goes on with this one.
    const Ref<WTMap> game = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
    // The new game is held against all those kept from former visits, not just the last, and joins
    // them only afterwards so that it is never compared with itself.
    for (const Ref<WTMap>& earlier : games_) EXPECT_EQ(PLDeltaManager::newer(earlier, game), game.get());
    games_.push_back(game);
    // The result is dropped on purpose: what is heard here belongs to the visit, so the call after
    // the clock has moved returns what came while he was away.
    phone_.hear();                                    // he is there
    leave();
    const bool isLast = ++visits_ % habits_.visits == 0;
    // Measured from the start of the visit, so its own length does not shift the timetable. With 3
    // visits 14400 seconds apart, the last one is followed by 86400 - 2 * 14400 = 57600 seconds,
    // and the day adds up to exactly 86400.
    Clock::advance(begin + (isLast ? DAY - (habits_.visits - 1) * habits_.apart : habits_.apart) - Clock::nowExact());
    promises_ = phone_.hear();
    if (isLast) kill();                               // overnight the phone has closed the game
    else comeBack();
    comeIn();
}

void Farmer::work() {
    // Harvesting already needs a plan: it ranks withered trees by wanted fruit and may sow to make
    // room. The harvest then changes stock and frees fields, so the plan is made anew before
    // anything is used up.
    plan();
    harvest();
    pass(2, 0.25f);                                   // what was cut lies down
    noteTools();
    plan();
    feedAnimals();
    fillMakers();
    sow();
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

// What there is

void Farmer::readCatalogue() {
    for (const int category : {1, 2, 3, 4})
        for (const auto& [number, product] : *dynamic_cast<VGCategory*>(VGObject::getCategory(3, category))->getItems()) {
            const auto* made = static_cast<PLVGStorageOperationProduct*>(product.get());
            Good& good = goods_[made->getKey()];
            good = {made->getName(), "", category, made->getVisibleFromLevel(), made->getProcessingTime(), made->getOrderRewardCoins(),
                    made->getCompletionXp(), 1, {}};
            // Null for whatever is not made in a maker; such goods keep a yield of 1, no maker and
            // no inputs from this loop.
            const auto* recipe = dynamic_cast<const PLVGBarnProduct*>(made);
            if (!recipe) continue;
            good.maker = recipe->getParentKey();
            good.yield = recipe->getOutputCount();
            for (const auto& input : *recipe->getInput())
                good.from[static_cast<PLVGInputInfo*>(input.get())->getKey()] = static_cast<PLVGInputInfo*>(input.get())->getQuantity();
        }
    // Gives each animal product its feed as an input, so that wanting the product also leads to
    // the feed and on to its crops. It must follow the loop above, which assigns whole entries and
    // would wipe out the input again.
    for (const auto& [number, product] : *dynamic_cast<VGCategory*>(VGObject::getCategory(1, 2))->getItems()) {
        const auto* pen = static_cast<const PLVGHabitantProduct*>(product.get());
        if (pen->getAnimalType() > 0)                 // no field
            goods_[firstOf<PLVGOutputInfo>(pen->getOutput())].from[firstOf<PLVGFeedInfo>(pen->getFeedInfo())] = 1;
    }
}

// A count below zero is taken as nothing in stock, so callers can add and compare without a check.
int Farmer::stock(const std::string& key) { return std::max(0, PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key)); }

int Farmer::room(bool silo) {
    return silo ? PLStorageManager::sharedStorageManager(true)->getAvailableStorageCount()
                : PLBarnManager::sharedBarnManager(true)->getAvailableStorageCount();
}

// Leaves the seeds that keepSeeds() set aside: with 5 in stock and 2 kept, 3 may be used but not
// 4. sow() asks stock() instead, since sowing is what those seeds are kept for.
bool Farmer::canUse(const std::string& key, int count) const {
    const auto kept = seeds_.find(key);
    return stock(key) >= count + (kept == seeds_.end() ? 0 : kept->second) && !PLResourceChecker::wouldTakeLastSeeds(key, count);
}

// Like canUse(), but holds back what the train waits for rather than the seeds of the plan.
bool Farmer::canGive(const std::string& key, int count) const {
    const auto waits = train_.find(key);
    return stock(key) >= count + (waits == train_.end() ? 0 : waits->second) && !PLResourceChecker::wouldTakeLastSeeds(key, count);
}

// The pointers are borrowed from the orders manager's map, so they should be used at once and not
// kept over steps that may change the orders.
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
    // Tries to make room before it answers, so asking may pass time, sow fields and sell goods.
    // Room is read anew after each attempt, and fewer than 3 free places at the end means no.
    const auto hasRoom = [this](bool silo) {
        if (silo && room(silo) < 3) {                 // seeds go back into the fields that are cut
            pass(2, 0.25f);
            sow();
        }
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
        // The state is read again after the picking above, so a tree that has withered by it is
        // noted in the same round.
        if (model->getState() == PLTrees::WITHERED) dry.emplace_back(wanted(fruit) ? -goods_[fruit].coins : 0, tree);
    }
    // Worth is negative so that the dearest wanted fruit comes first: 30 and 12 coins sort as -30
    // and -12, ahead of the 0 of fruit nobody wants. Equal ones stay in the order of the views.
    std::ranges::stable_sort(dry, {}, &std::pair<int, Ref<PLUITree>>::first);
    for (const auto& [worth, tree] : dry) if (PLToolClaim::getFree(AXE) > 0) tree->handleCollisionOnObject(AXE);
    for (const Ref<PLUIHabitant>& pen : views<PLUIHabitant>())
        for (const Ref<PLUIAnimal>& animal : pen->getAnimalsArray())
            if (animal->getCurrentstate() == PLAnimal::READY && hasRoom(false))
                animal->handleCollisionOnObject(1, nullptr, PLOperation::NO_ITEM);
    for (const Ref<PLUIMaker>& maker : views<PLUIMaker>()) {
        // Comes before collecting and filling, as fillMakers() passes over a maker whose
        // construction is not complete.
        if (maker->getState() == PLMaker::BUILT) maker->constructionComplete(true);
        // Room is checked before each piece, and the loop ends when the barn is full or the maker
        // has nothing more to give.
        while (hasRoom(false) && maker->collectOutput()) {}
    }
    for (const Ref<PLUIObstacle>& obstacle : views<PLUIObstacle>())
        if (PLToolClaim::getFree(obstacle->getobjectModel()->getStoreKey() == ROCK ? DYNAMITE : AXE) > 1)
            obstacle->handleCollisionOnObject(nullptr);
}

// Covers the need from free_ first and records only the rest, in rounds of the recipe, rounded up.
// For 5 with 1 free and a yield of 3, the 4 missing take (4 + 2) / 3 = 2 rounds, and an input of 2
// each is then wanted 4 times. The product is listed before its inputs. The recursion ends at
// goods without inputs, so recipes must not form a circle.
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

// A good may be listed several times, and the first entry with rounds left is the one returned.
// The pointer leads into wanted_ and holds only until entries are added or removed; null means
// nothing is left to make.
int* Farmer::wanted(const std::string& key) {
    const auto found = std::ranges::find_if(wanted_, [&](const auto& entry) { return entry.first == key && entry.second > 0; });
    return found == wanted_.end() ? nullptr : &found->second;
}

// Makers, animals and trees have one load for each of his visits, and a maker makes one thing after the other. Fields have room.
bool Farmer::canFillTrain() const {
    const PLTrainOrdersManager* train = state()->getTrainOrdersManager();
    if (train_.empty()) return true;
    // Seconds until the train leaves, turned into visits below: 172800 seconds at 3 visits a day
    // are 6.
    const auto left = train->getTrainObject()->getTrainArrivedAt() + train->getTrainOnStationInterval() - Clock::now();
    const auto visits = static_cast<double>(left * habits_.visits / DAY);
    std::map<std::string, int> places;
    for (const Ref<PLUIMaker>& maker : views<PLUIMaker>()) places[maker->getobjectModel()->getStoreKey()] += maker->getAvailableSlots();
    for (const Ref<PLUIHabitant>& pen : views<PLUIHabitant>())
        places[firstOf<PLVGOutputInfo>(pen->getOutputInfoArray())] += static_cast<int>(pen->getAnimalsArray().size());
    for (const Ref<PLUITree>& tree : views<PLUITree>())
        if (const auto* model = static_cast<PLTrees*>(tree->getobjectModel()); model->getState() != PLTrees::WITHERED)
            places[VGObject::get<PLVGTreeProduct>(model->getStoreKey())->getOutputString()] += FRUITS;
    std::map<std::string, double> loads, seconds;
    for (const auto& [key, rounds] : wanted_) {
        const Good& good = goods_.at(key);
        if (good.category == 2) continue;
        // Goods from a maker share that maker's places, so their loads add up under its key; fruit
        // and animal products stand under their own.
        const std::string& who = good.maker.empty() ? key : good.maker;
        // 12 rounds on 4 places are 3 loads, which need 3 visits. The lower bound of 1 only avoids
        // dividing by zero, for a good without any place is refused below.
        loads[who] += static_cast<double>(rounds) / std::max(places[who], 1);
        // Slots do not work side by side, so the times of all rounds in a maker are added and must
        // fit into the time left as well.
        if (!good.maker.empty()) seconds[who] += static_cast<double>(rounds) * good.seconds;
        if (places[who] == 0 || loads[who] > visits || seconds[who] > static_cast<double>(left)) return false;
    }
    return true;
}

// Feed first, then the train, if it can be filled, the orders that lack least, and a little of everything.
void Farmer::plan() {
    free_.clear();
    wanted_.clear();
    // free_ is what may still be promised: stock, and then whatever is already on its way, so that
    // nothing is ordered twice. Each want() takes its part out, which is why the order of the
    // calls below is the order of importance.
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
    wantFeed();
    // Copied after the feed has taken its share, so giving up the train restores the goods it
    // claimed without releasing those of the animals.
    const auto there = free_;
    // Feed is set aside for the moment, because canFillTrain() judges all of wanted_ and should
    // see the train's needs alone.
    const Counts feed = std::exchange(wanted_, {});
    for (const auto& [key, count] : train_ = waitsFor()) want(key, count);
    if (!canFillTrain()) {
        // An empty train_ also tells canGive() to hold nothing back, so goods are not saved for a
        // train that cannot be filled.
        train_.clear();
        wanted_.clear();
        free_ = there;
    }
    // Back to the front, since sowing and filling take the first entry that fits.
    wanted_.insert(wanted_.begin(), feed.begin(), feed.end());
    std::vector<std::pair<int, Counts>> byMissing;
    for (const PLOrdersModel* order : orders()) {
        auto& [missing, items] = byMissing.emplace_back(0, itemsOf(order));
        // What is lacking is weighed in coins: 2 missing at 10 and 1 missing at 25 make 45. Stock
        // is used here, not free_, so the ranking does not depend on which order is looked at
        // first.
        for (const auto& [key, count] : items) missing += std::max(0, count - stock(key)) * goods_[key].coins;
    }
    std::ranges::sort(byMissing);
    for (const auto& [missing, items] : byMissing) for (const auto& [key, count] : items) want(key, count);
    for (const auto& [key, good] : goods_) if (isKnown(good) && good.coins > 0) want(key, 3);
    keepSeeds();
}

// Of each crop for its share of the fields, or what is short would stay so: a field gives two of what was one.
void Farmer::keepSeeds() {
    const auto fields = views<PLUIPllowPatch>();
    int all = 0;
    seeds_.clear();
    for (const auto& [key, rounds] : wanted_)
        if (goods_[key].category == 2) {
            seeds_[key] += rounds;
            all += rounds;
        }
    // Shares are rounded down: with 10 fields and 30 and 10 rounds wanted, the crops get 10 * 30 /
    // 40 = 7 and 10 * 10 / 40 = 2. There is no division by zero, as want() lists at least one
    // round for each entry.
    for (auto& [key, count] : seeds_) count = std::min(count, static_cast<int>(fields.size()) * count / all);
    for (const Ref<PLUIPllowPatch>& field : fields)
        if (const auto kept = seeds_.find(field->getCropKey()); kept != seeds_.end()) --kept->second;
    // Holds for all crops, also those not wanted now, so that none is used up entirely and lost
    // for sowing.
    for (const auto& [key, good] : goods_) if (good.category == 2) seeds_[key] = std::max(seeds_[key], 2);
}

// For this meal of all animals, the one that the mill makes meanwhile, and the one whose crops grow; for the hungriest first.
void Farmer::wantFeed() {
    constexpr int MEALS = 3;
    std::map<std::string, std::pair<int, int>> eaters;            // how many are not hungry, and how many there are
    for (const Ref<PLUIHabitant>& pen : views<PLUIHabitant>())
        for (const Ref<PLUIAnimal>& animal : pen->getAnimalsArray()) {
            auto& [fed, all] = eaters[firstOf<PLVGFeedInfo>(pen->getFeedInfoArray())];
            fed += animal->getCurrentstate() != PLAnimal::HUNGRY;
            ++all;
        }
    std::vector<std::pair<int, std::string>> hungriest;
    // Fed minus all is the negative number of hungry ones: 1 fed of 5 gives -4 and sorts before 3
    // of 4 with -1.
    for (const auto& [feed, counts] : eaters) hungriest.emplace_back(counts.first - counts.second, feed);
    std::ranges::sort(hungriest);
    // Meals are the outer loop, so each kind of animal has its first meal planned before any has a
    // second. Feed in stock is used up by the first calls, and only the rest becomes rounds for
    // the mill.
    for (int meal = 0; meal < MEALS; ++meal) for (const auto& [hungry, feed] : hungriest) want(feed, eaters[feed].second);
}

// What is wanted first; before he leaves also what brings most by his next visit. Until then half of the fields are for what
// ripens while he is there, for that makes many seeds of few.
void Farmer::sow() {
    const auto isLong = [this](const std::string& key) { return !key.empty() && static_cast<float>(goods_[key].seconds) > habits_.length; };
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
        // Nothing wanted can be sown, so the fields go to the known crop with most experience that
        // is ripe within a day's share, 28800 seconds at 3 visits. More than one must be in stock,
        // so the last seed is not spent on this.
        if (seed.empty() && leaving_)
            for (const auto& [key, good] : goods_)
                if (good.category == 2 && isKnown(good) && stock(key) > 1 && good.seconds <= DAY / habits_.visits &&
                    (seed.empty() || good.xp > goods_[seed].xp))
                    seed = key;
        // The choice does not depend on the field, so if there is no seed for this one, the others
        // need not be tried.
        if (seed.empty() || field->handleCollisionOnObject(kPllowPlant, nullptr, seed) != kResultDone) return;
        // Counts the round as done, so the next field goes to what is still wanted. A seed from
        // the fallback has no entry to count down.
        if (next != wanted_.end()) --next->second;
        longOnes += isLong(seed);
    }
}

void Farmer::feedAnimals() {
    for (const Ref<PLUIHabitant>& pen : views<PLUIHabitant>()) {
        const std::string feed = firstOf<PLVGFeedInfo>(pen->getFeedInfoArray()), gives = firstOf<PLVGOutputInfo>(pen->getOutputInfoArray());
        for (const Ref<PLUIAnimal>& animal : pen->getAnimalsArray()) {
            if (animal->getCurrentstate() != PLAnimal::HUNGRY || !canUse(feed, 1)) continue;
            // Only a meal that was really taken lowers the wanted product; the product may not be
            // on the list at all, hence the check for null.
            if (animal->handleCollisionOnObject(1, nullptr, feed) == kResultDone && wanted(gives)) --*wanted(gives);
        }
    }
}

void Farmer::fillMakers() {
    for (const Ref<PLUIMaker>& maker : views<PLUIMaker>())
        while (maker->isConstructionComplete() && maker->getEmptySlots() > 0) {
            // As a product is listed before its inputs, it is made as soon as these are there;
            // until then the search goes on to an input this maker can make. canUse() keeps crops
            // needed as seeds out of the recipes.
            const auto next = std::ranges::find_if(wanted_, [&](const auto& entry) {
                const Good& good = goods_[entry.first];
                return entry.second > 0 && good.maker == maker->getobjectModel()->getStoreKey() &&
                       std::ranges::all_of(good.from, [this](const auto& input) { return canUse(input.first, input.second); });
            });
            if (next == wanted_.end()) break;
            const Ref<PLMakerOperation> recipe = PLMakerOperation::spriteWithImage("base.png");
            recipe->setKey(next->first);
            maker->handleInputOperation(recipe);
            // Lowered whatever the maker did with the recipe, so each turn uses up a wanted round
            // and the loop must end.
            --next->second;
        }
}
