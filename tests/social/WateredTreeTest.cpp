// A friend's tree that the player has watered, while nobody knows yet whether the water has arrived; and his own, which friends
// water.
#include "Unsaved.h"
#include "VisitWorld.h"

#include "Game.h"
#include "PLHelpModel.h"
#include "PLNeighborActionManager.h"
#include "PLObject.h"
#include "PLOperation.h"
#include "PLOwedHelp.h"
#include "PLTreeRevivalManager.h"
#include "PLTreeUI.h"
#include "PLTrees.h"
#include "PLUITree.h"
#include "PLVGTreeProduct.h"

namespace {

class WateredTreeTest : public VisitWorld {
protected:
    static PLUITree* helpedTree() {
        for (const Ref<Node>& child : controller()->getMainLayer()->getChildren())
            if (auto* tree = dynamic_cast<PLUITree*>(child.get()); tree && requestOf(tree)) return tree;
        return nullptr;
    }
    static PLHelpModel* requestOf(const PLUITree* tree) {
        return state()->getTreeRevivalManager()->getTreeRevivalModelByTreeObject(tree->getobjectModel());
    }
    static std::string lookOf(Node* node) {
        if (const auto* living = dynamic_cast<PLTreeUI*>(node)) return living->getState();
        for (const Ref<Node>& child : node->getChildren())
            if (const std::string look = lookOf(child); !look.empty()) return look;
        return "";
    }
    // While a farm is on its way, whose request is the last one again
    void waterArrives() {
        const auto water = std::ranges::find_if(server.requests, [](const auto& request) { return request.url.ends_with("/revive/help"); });
        ASSERT_NE(water, server.requests.end());
        const std::string done = R"({"Required":{"status":true,"statusCode":200,"time":1800000000,"statusMsg":""},"Response":{}})";
        WTNetworkHandler::postFetchSuccess(water->id, done, WTServerDigest::getDigest(done));
        MainThread::runPosted();
        const auto farm = std::ranges::find_if(server.requests.rbegin(), server.requests.rend(),
            [](const auto& one) { return one.url.find("user/2001/") != std::string::npos; });
        server.requests.push_back(Server::Request(*farm));            // a post of the game has left since
    }
};

TEST_F(WateredTreeTest, StaysGreenAndAsksForNoMoreWater) {
    const Sections before = saved();
    goTo("2001");
    PLUITree* tree = helpedTree();
    ASSERT_TRUE(tree);
    EXPECT_EQ(lookOf(tree), "");
    for (int tap = 0; tap < 3; ++tap) {               // the first one waters it, the others are not its owner's
        tree->handelClickOnObject();
        pass(3);
        EXPECT_EQ(lookOf(tree), "tree1");
        EXPECT_EQ(requestOf(tree)->getHelpStatus(), kHelpGiven);
    }
    EXPECT_EQ(PLOwedHelp::getAll().size(), 1u);
    const WTMap* helped = state()->getNeighborActionManager()->getHelpInfoMap()->getValueForKey<WTMap>("2001");
    EXPECT_EQ(WTMap::getIntValueForKey(helped, PLNeighborActionManager::TREES, 0), 1) << "for the list of friends in need";
    goHome();
    EXPECT_EQ(saved()["tree_revival"], Sections(before)["tree_revival"]) << "the player's own questions";
    // The friend's farm comes as it was before. The second time the water arrives while that farm is on its way.
    for (const bool arrives : {false, true}) {
        ASSERT_TRUE(visits()->visitNeighbor("2001"));
        if (arrives) waterArrives();
        answerFarm(neighbour("2001"));
        tree = helpedTree();
        ASSERT_TRUE(tree);
        EXPECT_FALSE(tree->doNeedHelpFromNeighbor());
        pass(3);
        EXPECT_EQ(lookOf(tree), "tree1");
        EXPECT_EQ(PLOwedHelp::getAll().size(), arrives ? 0u : 1u);
        goHome();
    }
}

// He asked again since then, which his farm tells.
TEST_F(WateredTreeTest, WhatArrivedDuringAVisitInVainHidesNoLaterQuestion) {
    goTo("2001");
    helpedTree()->handelClickOnObject();
    pass(1);
    goHome();
    ASSERT_TRUE(visits()->visitNeighbor("2001"));
    pass(0.2f);
    waterArrives();
    fail();
    answerDialog(1);
    ASSERT_TRUE(isOnFarm());
    ASSERT_TRUE(PLOwedHelp::getAll().empty());
    pass(1);
    goTo("2001");
    ASSERT_TRUE(helpedTree());
    EXPECT_TRUE(helpedTree()->doNeedHelpFromNeighbor());
    for (const std::size_t owed : {1U, 2U, 3U}) {     // who helps long without a connection owes all of it
        PLOwedHelp::add(makeRef<WTMap>());
        EXPECT_EQ(PLOwedHelp::getAll().size(), owed);
    }
}

// Trees may come to bear more often than when their owner asked for help. A friend's water is worth one more harvest then too.
TEST_F(WateredTreeTest, AnOwnTreeThatIsNotDryKeepsWhatGrowsOnIt) {
    PLTreeRevivalManager* revivals = state()->getTreeRevivalManager();
    const Ref<WTArray> trees = Ref<WTArray>::adopt(state()->getFarmManager()->getCurrentFarm()->getTreesR());
    auto* tree = trees->getValueAtIndex<PLTrees>(0);
    auto* view = dynamic_cast<PLUITree*>(revivals->getTreeByCID(tree->getClientId()));
    ASSERT_TRUE(view);
    const int often = tree->getMetaModel()->getHarvestFrequency(), time = tree->getMetaModel()->getGrowingTime();
    const auto become = [&](int harvests, int age) {
        const Ref<WTMap> map = Ref<WTMap>::adopt(tree->getMapR());
        map->setInt("harvest_count", harvests);
        map->setInt("revive_count", 0);
        map->setLong("started_at", static_cast<std::int64_t>(Clock::now()) - age);
        ASSERT_TRUE(tree->populate(map));
        PLDeltaManager::sharedDeltaManager(true)->addObject(tree, kObjectTree);
        view->displayTree(true);
    };
    const struct { const char* what; int harvests, age, before, after; bool beginsAnew; } TREES[] = {
        {"dry", often, time * 2, PLTrees::WITHERED, PLTrees::GROWING, true},
        {"ripe", often - 1, time * 2, PLTrees::READY, PLTrees::READY, false},
        {"half grown", often - 1, time / 2, PLTrees::GROWING, PLTrees::GROWING, false},
    };
    for (const auto& [what, harvests, age, before, after, beginsAnew] : TREES) {
        SCOPED_TRACE(what);
        become(often, time * 2);
        EXPECT_EQ(view->handleCollisionOnObject("revival_request"), kResultAsked);
        become(harvests, age);
        ASSERT_EQ(tree->getState(), before);
        const std::int64_t grewSince = tree->getHarvestTime();
        const Ref<WTArray> updates = makeRef<WTArray>();
        const Ref<WTMap> water = Ref<WTMap>::adopt(requestOf(view)->getMapR());
        water->setInt("help_status", kHelpGiven);
        updates->addValue(water);
        revivals->handleServerUpdates(updates);
        EXPECT_EQ(unsaved(), "") << "a friend's water comes once";
        pass(0.2f);
        view->handelClickOnObject();
        EXPECT_EQ(unsaved(), "") << "and is used once";
        EXPECT_EQ(requestOf(view)->getHelpStatus(), kHelpUsed);
        EXPECT_EQ(tree->getState(), after);
        EXPECT_EQ(tree->getHarvestTime() != grewSince, beginsAnew);
        EXPECT_EQ(tree->getReviveCount(), 1);
        view->handelClickOnObject();                  // thanks the friend
        EXPECT_FALSE(requestOf(view));
        EXPECT_EQ(unsaved(), "");
    }
}

}
