// The farm at level 10 and the way to the neighbours, with a test in the server's place.
#pragma once

#include "loading/SeamsWorld.h"

#include "PLNeighborVisitManager.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "WTArray.h"
#include "WTDialogView.h"

class VisitWorld : public SeamsWorld {
protected:
    explicit VisitWorld(const std::string& farm = "level10") : SeamsWorld(farm) { start(); }
    Books books() const override { return {{"coins", player()->getCoins()}, {"mode", state()->getGameMode()}, {"level", player()->getLevel()}}; }
    static PLNeighborVisitManager* visits() { return state()->getNeighborManager(); }
    static bool isOnFarm() { return Director::shared()->getRunningScene() == controller()->getMainScene(); }
    static std::size_t patches() { return state()->getFarmManager()->getCurrentFarm()->getPatches()->count(); }

    // The request for a farm is the last one, but a post of the game may run beside it.
    void answerFarm(const std::string& farm) {
        server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1800000000,"statusMsg":"OK"},"Response":)" + farm + "}");
        pass(2);
    }
    static std::string neighbour(const std::string& id) { return Files::read(source() + "/build/deployment/neighbours/" + id + ".json").value_or(""); }
    void goTo(const std::string& id) {
        ASSERT_TRUE(visits()->visitNeighbor(id));
        answerFarm(neighbour(id));
        ASSERT_EQ(state()->getGameMode(), kModeVisiting);
        ASSERT_EQ(state()->getNeighborUser()->getUserId(), id);
        ASSERT_TRUE(isOnFarm());
    }
    // The HUD's part of this name, when the player can see it.
    static Node* onHud(std::string_view name, Node* root = PLControlLayer::sharedControlLayer(true)) {
        if (root->getMemberName() == name) return root->isShown() ? root : nullptr;
        for (const Ref<Node>& child : root->getChildren())
            if (Node* found = onHud(name, child)) return found;
        return nullptr;
    }
    static WTDialogView* dialog() {
        for (const Ref<Node>& child : Director::shared()->getRunningScene()->getChildren())
            if (auto* found = dynamic_cast<WTDialogView*>(child.get())) return found;
        ADD_FAILURE() << "the player is not told";
        return nullptr;
    }
    void answerDialog(int button) {
        visits()->clickButtonAtIndex(button, dialog());
        pass(0.2f);
    }
    void fail(int code = 3) {
        server.fail(code);
        pass(0.2f);
    }
};
