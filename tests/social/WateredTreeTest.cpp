// A friend's tree that the player has watered, while nobody knows yet whether the water has arrived.
#include "VisitWorld.h"

#include "Game.h"
#include "PLHelpModel.h"
#include "PLObject.h"
#include "PLOwedHelp.h"
#include "PLTreeRevivalManager.h"
#include "PLTreeUI.h"
#include "PLUITree.h"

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
}

}
