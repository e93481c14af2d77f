/*
 * Keeps his book by level and turns it into text. During play, earn and noteFarm write into the
 * chapter of the level he is in, while noteTools keeps counts for the whole game. Chapters hold
 * plain sums; report and sums work out averages and days from them only when they print, with the
 * number of visits as the measure of time.
 */
#include "Farmer.h"

#include "PLAnimal.h"
#include "PLOrdersModel.h"
#include "PLUIAnimal.h"
#include "PLUIExpansion.h"
#include "PLUIHabitant.h"

#include <algorithm>
#include <cmath>
#include <iomanip>
#include <sstream>

namespace {

// Sorts by count and then by name, both downwards, and stops after five. Each entry begins with a
// space, so the result can follow a colon directly.
std::string mostOf(const std::map<std::string, int>& counts) {
    std::vector<std::pair<int, std::string>> sorted;
    for (const auto& [name, count] : counts) sorted.emplace_back(count, name);
    std::ranges::sort(sorted, std::greater<>());
    std::string line;
    for (std::size_t i = 0; i < sorted.size() && i < 5; ++i) line += " " + sorted[i].second + " " + std::to_string(sorted[i].first);
    return line;
}

}

// The chapter is taken before the act, so coins from an act that lifts him a level still count for
// the level in which it began. The reference stays valid if the act adds chapters, since a
// std::map does not move its elements. An act that costs coins adds a negative sum.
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
        // Only a rise counts: from 3 to 5 adds 2, from 5 to 3 nothing. With six visits a day the
        // two weeks are 84 visits. The last count is renewed in either case, so a call without
        // found keeps bought tools out of the next comparison.
        if (found && visits_ < 14 * habits_.visits) finds_[i] += std::max(0, now - tools_[i]);
        tools_[i] = now;
    }
}

void Farmer::noteFarm() {
    Chapter& now = chapter();
    ++now.visits;
    now.closed = static_cast<int>(views<PLUIExpansion>().size());
    // Coins, gems and closed plots are overwritten, so the last visit in a level stands; animals
    // and missing goods add up over the visits.
    now.coins = player()->getCoins();
    now.gems = player()->getBucks();
    for (const Ref<PLUIHabitant>& pen : views<PLUIHabitant>())
        for (const Ref<PLUIAnimal>& animal : pen->getAnimalsArray()) {
            ++now.animals;
            now.hungry += animal->getCurrentstate() == PLAnimal::HUNGRY;
        }
    for (const PLOrdersModel* order : orders())
        for (const auto& [key, count] : itemsOf(order)) if (stock(key) < count) ++now.missing[goods_[key].name];
}

int Farmer::sent() const {
    int all = 0;
    for (const auto& [level, c] : book_) all += c.sent;
    return all;
}

// With 600 coins at most, 1200 earned and 3 visits at six a day, this is 600 * 0.5 / 1200, a
// quarter of a day. The lower bound of 1 covers a level in which he earned nothing or lost coins.
double Farmer::daysHeld(const Chapter& chapter) const {
    int earned = 0;
    for (const auto& [from, coins] : chapter.earned) earned += coins;
    return chapter.most * daysOf(chapter.visits) / std::max(1, earned);
}

// The levels below each other, and what they come to
std::string Farmer::report() const {
    std::ostringstream out;
    out << std::fixed << std::setprecision(1) << habits_.name << "\n";
    for (const auto& [level, c] : book_) {
        // A level that he enters and passes within one visit has a chapter but no visit noted,
        // hence at least 1.
        const auto perVisit = [visits = std::max(1, c.visits)](int sum) { return std::lround(static_cast<double>(sum) / visits); };
        out << "level " << std::setw(2) << level << ": " << std::setw(4) << daysOf(c.visits) << " days; orders: " << std::setw(3) << c.sent
            << " sent, " << std::setw(3) << c.refused << " refused; " << std::setw(2) << perVisit(c.hungry) << " of " << std::setw(2)
            << perVisit(c.animals) << " animals hungry as he leaves; " << std::setw(2) << c.fullTrains << " of " << std::setw(2) << c.trains
            << " trains full; held what " << std::setw(4) << daysHeld(c) << " days bring; leaves with " << c.coins << " coins, " << c.gems
            << " gems; " << c.closed << " plots closed; earned:" << mostOf(c.earned) << "; missing:" << mostOf(c.missing) << "\n";
    }
    return out.str() + sums();
}

std::string Farmer::sums() const {
    std::ostringstream out;
    out << std::fixed << std::setprecision(1);
    int trains = 0, full = 0, refused = 0;
    std::string tooMany;                              // refused orders
    for (const auto& [level, c] : book_) {
        trains += c.trains;
        full += c.fullTrains;
        refused += c.refused;
        // 5 sent and 3 refused puts the level on the list, 6 and 3 does not, nor does a level with
        // neither.
        if (level >= 10 && c.sent < 2 * c.refused) tooMany += " " + std::to_string(level);
    }
    for (const auto& [first, last] : {std::pair{1, 14}, {15, 29}}) {
        int visits = 0;
        std::pair<double, int> longest, held;         // with its level
        for (auto at = book_.lower_bound(first); at != book_.end() && at->first <= last; ++at) {
            visits += at->second.visits;
            // Pairs compare by days first, so the level comes along with its figure, and of equal
            // figures the higher level wins.
            longest = std::max(longest, {daysOf(at->second.visits), at->first});
            held = std::max(held, {daysHeld(at->second), at->first});
        }
        if (visits > 0)
            out << "levels " << first << " to " << std::min(last, book_.rbegin()->first) << ": " << daysOf(visits) << " days, "
                << longest.first << " of them in level " << longest.second << "; held what " << held.first << " days bring in level "
                << held.second << "\n";
    }
    out << "trains: " << full << " full, " << trains - full << " not\norders: " << sent() << " sent, " << refused
        << " refused; from level 10 on not twice as many sent in:" << (tooMany.empty() ? " none" : tooMany)
        << "\nfound in two weeks: " << finds_[1] << " dynamite, " << finds_[2] << " axes, " << finds_[9] + finds_[10] + finds_[11]
        << " parts for land\n";
    return out.str();
}
