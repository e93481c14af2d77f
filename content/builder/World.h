// The sample world as the source tables describe it: every catalogue row under its key, and what the
// levels, orders and farms need to know of goods. All files of the game are derived from here, so that
// they cannot disagree.
#pragma once

#include "Item.h"
#include "Table.h"

#include <deque>
#include <map>
#include <string>
#include <utility>
#include <vector>

struct Amount {
    std::string key;
    int count = 0;
};

struct Good {
    std::string key, name, group, maker;   // group of the train orders; maker only for made goods
    int level = 0, time = 0, xp = 0, coins = 0, yield = 1, car = 0;
    std::vector<Amount> from;
    const Row* row = nullptr;
    int category() const { return key[2] - '0'; }
    int gems() const { return (coins + 5) / 6; }            // what one costs who lacks it
    bool ordered() const { return !group.empty(); }
};

struct Level {
    int number = 0, xps = 0, orders = 0, coins = 0, gems = 0, speedup = 0, deleteTime = 0;
};

// "Grows in _. Crunchy." says "Grows in 1 h 30 min.", and the rest on a line of its own.
std::string withTime(std::string text, int seconds);

constexpr int highestPrice(int coins) { return 2 * coins; }                          // at the stall, and what visitors pay

// Rules of buildings that the catalogue and the saved farms share.
constexpr int buildingTime(int level) { return 60 * level; }                         // of a maker, in seconds
constexpr bool looksNewFrom(int upgrade) { return upgrade == 3 || upgrade == 6 || upgrade == 10; }   // barn and silo
inline int capacityAt(const Row& storage, int upgrade)
{
    return storage.number("capacity", 1) + (upgrade - 1) * storage.number("more", 1);
}

class World {
public:
    explicit World(const std::filesystem::path& source);

    // The rows of a catalogue category, e.g. "1_4", with their keys.
    struct Entry {
        std::string key;
        int number = 0;
        const Row* row = nullptr;
    };
    const std::vector<Entry>& category(const std::string& id) const { return categories_.at(id); }
    const std::map<std::string, std::vector<Entry>>& categories() const { return categories_; }
    bool has(const std::string& key) const { return rows_.contains(key); }
    const Row& row(const std::string& key) const { return *rows_.at(key); }

    // Names in cells: "Wheat", "3 Wheat + 1 Egg". An unknown name fails with the row that uses it.
    std::string keyOf(const Row& user, const std::string& name) const;
    const Good& good(const Row& user, const std::string& name) const;
    Amount amount(const Row& user, const std::string& text) const;
    std::vector<Amount> amounts(const Row& user, std::string_view column) const;

    const std::map<std::string, Good>& goods() const { return goods_; }
    std::vector<const Good*> madeBy(const std::string& maker) const;
    const std::vector<Level>& levels() const { return levels_; }
    int limit(const std::string& key, int level) const;      // 0 when it cannot be had yet
    const std::map<std::string, std::vector<std::pair<int, int>>>& limits() const { return limits_; }
    int levelOf(const std::string& key) const;                // from which a row is offered
    std::pair<int, int> footprint(const std::string& key) const;
    int kindOf(const std::string& key) const;                 // the object kind

    // What has pictures. Names are English.
    const std::vector<Item>& items() const { return items_; }
    const Item& item(const std::string& key) const;
    const Table& table(const std::string& file) const;        // tables that are no category

private:
    void readGoods();
    void readLevels();
    void makeItems();
    std::deque<Table> tables_;
    std::map<std::string, const Table*> byFile_;
    std::map<std::string, std::vector<Entry>> categories_;
    std::map<std::string, const Row*> rows_;
    std::map<std::string, std::string> names_;
    std::map<std::string, Good> goods_;
    std::vector<Level> levels_;
    std::map<std::string, std::vector<std::pair<int, int>>> limits_;
    std::vector<Item> items_;
};
