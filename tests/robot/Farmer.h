// Plays as somebody does who takes what the screen offers: a few short visits a day, in which he harvests, sows, makes what
// is asked for, sells it, and buys what the shop has for his level. Where he calls the game, he calls what a tap does. He
// keeps a book of what each level was like. Farmer.cpp has his days and his farm, FarmerTrade.cpp all that he trades and buys,
// FarmerBook.cpp what he tells of it.
#pragma once

#include "Promises.h"
#include "WTMap.h"
#include "loading/SeamsWorld.h"

#include <array>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

class PLOrdersModel;

class Farmer : public SeamsWorld {
public:
    struct Habits {
        const char* name;
        int visits;                                   // a day
        bool spends;                                  // all he has, on whatever it buys
        int days;                                     // in which he comes to level 15, with a good deal to spare
        const char* farm = "played";
        bool isOffered = false;                       // all that the store and films have
        float length = 240;                           // of a visit, in seconds
        double apart = 86400.0 / visits;              // from one to the next of the same day
        friend void PrintTo(const Habits& habits, std::ostream* out) { *out << habits.name; }
    };
    explicit Farmer(const Habits& habits);
    ~Farmer() override { end(); }
    void TestBody() override {}

    bool reaches(int level);                          // from his first farm, within his days
    void playOn(int days);
    int idleVisits(int count);                        // from a new farm on, of so many those in which no truck left
    std::string report() const;

private:
    struct Good {
        std::string name, maker;                      // a maker's key
        int category = 0, level = 0, seconds = 0, coins = 0, xp = 0, yield = 1;
        std::map<std::string, int> from;
    };
    struct Chapter {                                  // of his book: one level
        int visits = 0, coins = 0, gems = 0, sent = 0, refused = 0, trains = 0, fullTrains = 0;
        int hungry = 0, animals = 0;                  // as he left, of all visits together
        int most = 0, closed = 0;                     // coins that he held, and plots that are not his
        std::map<std::string, int> earned, missing;   // coins by where they came from; what orders waited for, by visits
    };
    using Counts = std::vector<std::pair<std::string, int>>;
    static constexpr int TOOLS = 11;

    Books books() const override { return {}; }
    void begin();
    void comeIn();
    void visit();
    void work();
    Chapter& chapter() { return book_[player()->getLevel()]; }
    void earn(const char* from, const std::function<void()>& act);
    void noteTools(bool found = true);
    void noteFarm();                                  // as he leaves it
    double daysOf(int visits) const { return static_cast<double>(visits) / habits_.visits; }
    double daysHeld(const Chapter& chapter) const;    // how long he has to work for the most that he held
    int sent() const;                                 // orders, so far
    std::string sums() const;

    // What there is
    void readCatalogue();
    bool isKnown(const Good& good) const { return good.level <= player()->getLevel(); }
    static bool inSilo(const Good& good) { return good.category == 2 || good.category == 3; }
    static int stock(const std::string& key);
    static int room(bool silo);
    // Whether so many may be used up here, where seeds stay; and given away, while the train waits for them.
    bool canUse(const std::string& key, int count) const;
    bool canGive(const std::string& key, int count) const;
    static std::vector<const PLOrdersModel*> orders();
    static Counts itemsOf(const PLOrdersModel* order);
    template <class View> static std::vector<Ref<View>> views() {
        std::vector<Ref<View>> found;
        for (const Ref<Node>& child : controller()->getMainLayer()->getChildren())
            if (auto* view = dynamic_cast<View*>(child.get())) found.emplace_back(view);
        return found;
    }

    // The farm
    void harvest();
    void plan();
    bool canFillTrain() const;                        // when all that is wanted so far is for the train
    void want(const std::string& key, int count);
    void wantFeed();
    int* wanted(const std::string& key);              // how many are still to be made, null for none
    void keepSeeds();
    void sow();
    void feedAnimals();
    void fillMakers();

    // Trade
    static void press(const char* member);            // a button of what is open
    static void clearPopUps();
    void sendTruck();
    static std::map<std::string, int> waitsFor();
    void loadTrain();
    void serveVisitors();
    void askPeddler();
    static std::map<std::string, int> partsForUpgrades();
    void sellSurplus();
    void takeGifts();

    // Buying
    static std::vector<std::string> forSale(unsigned category);
    bool putAway(int price);
    bool buy(const std::string& key, int kind);
    void buyPlaces(bool ofMills);                     // to work at, in makers
    void goShopping();
    void makeRoom();

    Promises phone_;
    std::vector<std::string> promises_;               // of the phone, since he left
    Habits habits_;
    std::map<std::string, Good> goods_;
    std::map<std::string, int> free_;                 // of what is there or on its way, how many nobody waits for
    std::map<std::string, int> train_;                // what he keeps for the train at the station
    Counts wanted_;                                   // what has to be made or sown, the most urgent first
    std::map<std::string, int> seeds_;                // that he does not use up
    std::map<std::string, std::int64_t> waiting_;     // the orders on the board, since when
    std::set<std::string> noPlace_;
    std::map<int, Chapter> book_;
    std::array<int, TOOLS + 1> tools_{}, finds_{};    // by number: what lay there last, and what he found in his first two weeks
    std::vector<Ref<WTMap>> games_;                   // after each visit
    int trainNumber_ = 0, trainLevel_ = 1, visits_ = 0;           // the last train, and the level in which it came
    bool leaving_ = false;                            // what he sows now has hours to grow
};
