// What the server may do to a question: never answer, refuse, or answer with nothing in it. From each of them the player finds
// back to a farm on which he can go on, and the next question of the kind goes out.
#include "VisitWorld.h"

#include "PLDeltaManager.h"
#include "PLInviteFriendsPopUp.h"
#include "PLObject.h"
#include "PLReadSocialMessagePopUp.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLRssItemDeleteLayer.h"
#include "PLShopSlotModel.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialModelTwo.h"
#include "PLTreeRevivalManager.h"
#include "PLWriteCannedSocialMessagePopUp.h"
#include "WTJsonUtil.h"
#include "VXNSocialWrapper.h"
#include "WTMap.h"

#include <algorithm>

namespace {

class AnswersTest : public VisitWorld {
protected:
    enum Kind { Whole, Never, Refused, Nothing };

    AnswersTest() {
        Java::standIn("com/orv/wintrel/network/WTJNetworkHelper", "fetch", [this](const Java::Arguments& a) {
            const std::string url = std::get<std::string>(a.at(0));
            asked_.push_back(url);
            const int id = std::get<std::int32_t>(a.at(3));
            // After the failure is posted the next line returns, as it does for Never, which posts
            // nothing at all. The id from the request ties the answer to its question.
            if (kind_ == Refused) WTNetworkHandler::postFailure(id, 3);
            if (kind_ != Whole && kind_ != Nothing) return Java::Value();
            // Whole and Nothing differ for this one address only; other questions get an empty
            // Response in both cases, with a status that still says OK.
            const bool farm = kind_ == Whole && url.find("user/2001/gamestate") != std::string::npos;
            const std::string body = R"({"Required":{"status":true,"statusCode":200,"time":1800000000,"statusMsg":"OK"},"Response":)" +
                                     (farm ? neighbour("2001") : "{}") + "}";
            WTNetworkHandler::postFetchSuccess(id, body, WTServerDigest::getDigest(body));
            return Java::Value();
        });
        friend_->populate(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"({"cid":"3001","user_name":"Joe","level":5})")));
    }
    std::ptrdiff_t count(const char* what) const {
        return std::ranges::count_if(asked_, [what](const std::string& url) { return url.find(what) != std::string::npos; });
    }

    // Visits the neighbour unless the player is there already, as he may be on a second attempt.
    // It leaves kind_ at Whole, so a caller has to set the kind it wants to test after this call.
    void goAway() {
        kind_ = Whole;
        if (state()->getGameMode() == kModeOwnFarm) visits()->visitNeighbor("2001");
        pass(3);
        ASSERT_EQ(state()->getGameMode(), kModeVisiting);
    }
    // The place is the number of the attempt, so the second purchase goes to place 1 and not to
    // the one that the first has touched.
    void buyAtStall(int place) {
        popUps()->open(PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0), kPopUpRoadsideShop);
        pass(0.5f);
        PLControlLayer::sharedControlLayer(true)->getChildByTag<PLRoadSideShopLayer>(kPopUpRoadsideShop)->cellPressed(place, {300, 300});
    }
    // One that the server knows: it is asked to end it at once.
    void throwSaleAway() {
        // The sale has to reach the server before it can be cancelled there, so login and saving
        // run with Whole. The wanted kind returns before the trash button is pressed, and the
        // cancelling is what meets it.
        const Kind kind = std::exchange(kind_, Whole);
        VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
        player()->setBucks(9);
        PLShopSlotModel* place = state()->getRoadsideShopMananger()->getSlotAtIndex(0);
        place->populate(makeRef<PLShopSlotModel>("1", "3_1_1", 0, 2, 30, kShopSlotOnSale, 5, ""));
        PLDeltaManager::sharedDeltaManager(true)->addObject(place, kObjectShopSlot);
        state()->getGameStateHandler()->postGameStateToServer();
        pass(0.5f);
        kind_ = kind;
        auto* board = PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0);
        popUps()->open(board, kPopUpRoadsideShop);
        auto* editor = PLRssItemDeleteLayer::getInstance(place, board);
        popUps()->open(editor, kPopUpNoTag);
        editor->trashButtonPressed();
    }
    template <class T> static T* found(Node* node) {
        // Looks at the node before its children and so finds the outermost match. A hidden node is
        // not returned, but its children are still searched.
        if (auto* one = dynamic_cast<T*>(node); one && one->isShown()) return one;
        for (const Ref<Node>& child : node->getChildren()) if (T* one = found<T>(child)) return one;
        return nullptr;
    }
    template <class T> static T* lastFound(Node* node) {
        // Goes through the children from the last to the first and looks at the node itself at the
        // end. In a dialog with several buttons this gives the one that was added last.
        const auto& children = node->getChildren();
        for (auto child = children.rbegin(); child != children.rend(); ++child) if (T* one = lastFound<T>(*child)) return one;
        auto* one = dynamic_cast<T*>(node);
        return one && one->isShown() ? one : nullptr;
    }
    // The player does not try again where he need not, and closes what lies over the farm.
    void findBack() {
        constexpr int LONGEST = 10;                   // a restart tries six times
        // The controller is asked for first, since there may be none while the game restarts. A
        // popup may still be open here as long as it can be closed.
        const auto isFree = [] {
            return controller() && isOnFarm() && !found<WTDialogView>(Director::shared()->getRunningScene()) &&
                   (!popUps()->shouldRemovePopUp() || popUps()->canRemoveCurrentPopUp());
        };
        for (int wait = 0; wait < LONGEST; ++wait) {
            // With Never no answer ends the wait, so the game has to give up by itself, and a
            // round lasts 260 instead of 3. Ten rounds allow 2600 or 30 in all.
            pass(kind_ == Never ? 260 : 3, 0.5f);     // some ask twice
            if (isFree() && !state()->getSocialPostInProgress()) break;
            const Ref<WTDialogView> dialog = found<WTDialogView>(Director::shared()->getRunningScene());
            // Dialog and button are held by references, because activating the button may take the
            // dialog out of the scene while its code still runs.
            if (const Ref<MenuItem> button = dialog ? lastFound<MenuItem>(dialog) : nullptr) button->activate();
        }
        EXPECT_TRUE(isFree());
        // The limit of 9 keeps a popup that does not go away from holding up the test; the next
        // check then reports it.
        for (int i = 0; i < 9 && popUps()->canRemoveCurrentPopUp(); ++i) popUps()->removeCurrentPopUp();
        EXPECT_FALSE(popUps()->shouldRemovePopUp());
        EXPECT_FALSE(state()->getSocialPostInProgress());
    }

    Kind kind_ = Whole;
    std::vector<std::string> asked_;
    Ref<PLSocialModelTwo> friend_ = makeRef<PLSocialModelTwo>();
};

TEST_F(AnswersTest, ThePlayerAlwaysFindsBack) {
    struct Question { const char* name; const char* url; bool away; std::function<void(int attempt)> ask; };
    // url is the part of the address that must be asked for, and away says that the question is
    // put from the neighbour's farm. Ten questions with three kinds and two attempts make 60
    // rounds.
    const Question questions[] = {
        {"a visit", "user/2001/gamestate", false, [](int) { visits()->visitNeighbor("2001"); }},
        {"the way home", "user/1001/gamestate", true, [](int) { visits()->loadHome(); }},
        {"a restart", "user/1001/gamestate", false, [](int) { PLGameRestartManager::getSharedInstance(true)->restartGame(0); }},
        {"a purchase at a stall", "/shop/purchase", true, [this](int attempt) { buyAtStall(attempt); }},
        {"help for a tree", "/revive/request", false, [](int) {
            const Ref<WTArray> trees = Ref<WTArray>::adopt(state()->getFarmManager()->getCurrentFarm()->getTreesR());
            state()->getTreeRevivalManager()->askForHelpForTree(trees->getValueAtIndex<PLObject>(0));
        }},
        {"an invite code", "/social/invite", false, [](int) {
            auto* popUp = PLInviteFriendsPopUp::getInstance(false);
            popUps()->open(popUp, kPopUpNoTag);
            found<EditBox>(popUp)->setText("MIA401");
            popUp->resolveMenu(popUp, "acceptButtonPressed:").call(nullptr, 0);
        }},
        {"unfriending", "/invite_unfriend", false, [this](int) {
            auto* popUp = PLReadSocialMessagePopUp::getInstance(nullptr, friend_, kSocialTabFriends);
            popUps()->open(popUp, kPopUpNoTag);
            popUp->requestServerForUnFriendUser();
        }},
        {"a like", "/like", true, [](int) { visits()->likeNeighborFarm(); }},
        {"a sale that is thrown away", "/shop/cancel", false, [this](int) { throwSaleAway(); }},
        {"a visit right after that", "/shop/cancel", false, [this](int) {
            throwSaleAway();
            pass(0.3f);                               // it is on its way
            visits()->visitNeighbor("2001");
        }}};
    const std::string first = Files::read(document("SampleGameState.json")).value_or("");
    for (const Question& question : questions)
        for (const auto& [kind, name] :
            {std::pair{Never, "no answer"}, {Refused, "an error"}, {Nothing, "an answer without its members"}}) {
            SCOPED_TRACE(std::string(question.name) + ", " + name);
            Clock::pin(LEFT);
            // Earlier rounds have saved their own changes, so the first game is put back before
            // start() loads it. kind_ must be Whole by then too, or the loading itself would meet
            // the kind of the last round.
            WTFileUtil::writeStringToFile(first, document("SampleGameState.json"));
            kind_ = Whole;
            start();
            const int coins = player()->getCoins();
            const std::size_t own = patches();
            for (int attempt = 0; attempt < 2; ++attempt) {
                if (question.away) goAway();
                // The visit in goAway() has sent requests of its own. They are dropped here so
                // that count() sees what the question sends.
                asked_.clear();
                kind_ = kind;
                question.ask(attempt);
                pass(1);
                EXPECT_GE(count(question.url), 1) << "attempt " << attempt;
                findBack();
            }
            // While the player is still away patches() would count the neighbour's farm, so the
            // comparison is made at home only. Coins may change through a purchase alone.
            EXPECT_TRUE(state()->getGameMode() == kModeVisiting || patches() == own);
            EXPECT_TRUE(player()->getCoins() == coins || question.url == std::string("/shop/purchase"));
            EXPECT_EQ(player()->getUserId(), "1001");
            end();
        }
}

TEST_F(AnswersTest, WhatCouldNotBeFetchedIsNotCalledEmpty) {
    kind_ = Refused;
    PLSocialManagerTwo::getSharedInstance(true)->setSelectedTab(kSocialTabHelpers);
    PLControlLayer::sharedControlLayer(true)->socialClicked();
    pass(1);
    EXPECT_TRUE(find("Disconnected"));
    PLControlLayer::sharedControlLayer(true)->closeSocialUiIfOpen();
    pass(1);
    // The list is closed and opened again so that it asks once more. An empty but valid answer
    // must not show the notice of a lost connection.
    kind_ = Nothing;                                  // the connection is back
    PLControlLayer::sharedControlLayer(true)->socialClicked();
    pass(1);
    EXPECT_FALSE(find("Disconnected"));
    PLControlLayer::sharedControlLayer(true)->closeSocialUiIfOpen();
    pass(1);
    goAway();
    // Set after goAway(), which needs a whole answer for the visit and leaves kind_ at Whole.
    kind_ = Refused;
    visits()->likeNeighborFarm();
    // The thanks appear at once, before any time has passed for an answer. The refusal that
    // follows has to take them away again and not just add its own notice.
    EXPECT_TRUE(find("You like Rose Hill"));
    pass(0.2f);
    EXPECT_TRUE(find("Disconnected"));
    EXPECT_FALSE(find("You like Rose Hill"));
}

}
