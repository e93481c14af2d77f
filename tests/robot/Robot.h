// Plays at random, and keeps the player's books beside the game. What it does goes to a file, a line a step.
#pragma once

#include "Promises.h"
#include "loading/SeamsWorld.h"

#include "PLBarnManager.h"
#include "PLBasePopUp.h"
#include "PLCentralStorageWrapper.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLInAppOverlay.h"
#include "PLItemSaleLayer.h"
#include "PLMysteryBoxUnlockAnimation.h"
#include "PLNeighborVisitManager.h"
#include "PLObject.h"
#include "PLOperation.h"
#include "PLStorageItemModel.h"
#include "PLStorageManager.h"
#include "PLUIObject.h"
#include "PLWalkCharacterUI.h"
#include "WTArray.h"
#include "WTInAppCTransaction.h"
#include "WTInAppCWrapper.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

#include <fstream>
#include <random>

class Robot : public SeamsWorld {
public:
    Robot(unsigned seed, const std::string& steps);
    ~Robot() override { end(); }
    void play(int steps);
    std::vector<std::size_t> repeat(int rounds, int steps);
    void TestBody() override {}

protected:
    int below(int count) { return static_cast<int>(random_() % static_cast<unsigned>(count)); }
    template <class T> T& any(std::vector<T>& things) { return things[static_cast<std::size_t>(below(static_cast<int>(things.size())))]; }
    void note(const std::string& step);

    // Fingers
    template <class T> static void collect(Node* node, std::vector<Ref<T>>& found);
    Point anywhere();
    Point anyObject();
    virtual void tapAt(Point at);
    void carry(Point to);
    void raise();
    static Node* topmost();
    static bool isOnFarm();
    void pressButton(Node* top);
    void tapObject();
    void useOperation();
    void step();

    // Outside the game
    static void login();                              // or nothing is posted, and no maker's reminder reaches the phone
    void answer(const Java::Arguments& request);
    void buy();
    void notePromise();
    void storeAnswers();
    void lateAnswers();
    void happen();
    void visit();
    void dieNow();
    void leaveAndDie();
    void stayAway();
    void returnTo(const Ref<PLGameState>& left);
    void restart();

    // The books
    Books books() const override;
    static Books booksOf(const WTMap* game);
    static std::string map();
    void check();
    void checkPurchases();
    bool calm();

    Promises phone_;
    std::mt19937 random_;
    std::ofstream steps_;
    Point finger_;
    bool down_ = false, reachable_ = true, sold_ = false;
    int logged_[2] = {};                              // coins and gems, since the last check
    int promised_[2] = {}, bought_[2] = {};           // coins and gems of the store: being paid for; since ever
    Books last_;
    std::string asked_;
    std::vector<std::string> paid_;
    std::vector<std::function<void()>> late_;         // answers of the server
    int orders_ = 0;
};

template <class T> void Robot::collect(Node* node, std::vector<Ref<T>>& found) {
    if (!node->isVisible()) return;
    if (auto* thing = dynamic_cast<T*>(node)) found.emplace_back(thing);
    for (const Ref<Node>& child : node->getChildren()) collect(child.get(), found);
}
