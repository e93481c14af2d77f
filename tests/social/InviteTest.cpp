// Invitations: what new friends bring is paid once, and the two pages that no button opens yet.
#include "catalogue/Server.h"
#include "farm/FarmWorld.h"

#include "PLInvitationAcceptPopUp.h"
#include "PLInviteFriendsPopUp.h"
#include "PLInviteLayer.h"
#include "PLPopUpManager.h"
#include "PLSocialManagerTwo.h"
#include "PLTutorialManager.h"
#include "engine/Label.h"

#include <algorithm>

namespace {

// A page is opened as a pop-up, accept() types a code and presses its button, and answer() plays
// the server. The list of requests shows how often the code really went out.
class InviteTest : public FarmWorld {
protected:
    ~InviteTest() override { PLSocialManagerTwo::releaseShared(); }
    static PLPopUpManager* popUps() { return state()->getPopUpManager(); }
    template <class T> Ref<T> open(T* popUp) {
        popUps()->open(popUp, kPopUpNoTag);
        seconds(0.5f);
        return popUp;
    }
    void touch(const Node* node) {
        const Point middle = node->convertToWorldSpace({node->getContentSize().width / 2, node->getContentSize().height / 2});
        tap(middle.x, middle.y);
        seconds(0.3f);
    }
    // Searches depth first and returns the first field it meets, or null if there is none below
    // the node.
    static EditBox* fieldOf(Node* node) {
        if (auto* field = dynamic_cast<EditBox*>(node)) return field;
        for (const Ref<Node>& child : node->getChildren())
            if (EditBox* found = fieldOf(child)) return found;
        return nullptr;
    }
    // Types the code in small letters, while codesSent() looks for capitals, so the page has to
    // convert it. Eight taps of 0.3 seconds make 2.4 seconds, and they must send one request
    // together.
    void accept(PLInviteCodePopUp* popUp, const char* button) {
        touch(fieldOf(popUp));
        ASSERT_TRUE(TextInput::current());
        TextInput::current()->insertText("mia401");
        TextInput::close();
        for (int i = 0; i < 8; ++i) touch(memberOf(popUp, button));            // longer than the other buttons rest
    }
    void answer(const std::string& response) {
        ASSERT_TRUE(server.requests.back().url.ends_with("/social/invite")) << server.requests.back().url;
        server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":)" + response + "}");
        seconds(0.5f);
    }
    // Counts over the whole test, so a second acceptance raises it to two.
    std::ptrdiff_t codesSent() const {
        return std::ranges::count_if(
            server.requests, [](const auto& request) { return request.body.find(R"("invite_code":"MIA401")") != std::string::npos; });
    }
    Server server;
};

TEST_F(InviteTest, NewFriendsArePaidForOnce) {
    // One reward counts as paid already. Seven friends at a threshold of three make two rewards (7
    // / 3 = 2), so one is still due and brings 5 gems. The same answer again finds two paid and
    // brings nothing.
    player()->setFriendInviteIncentivesRewarded(1);
    const int gems = player()->getBucks();
    const Ref<PLInviteFriendsPopUp> popUp = open(PLInviteFriendsPopUp::getInstance(false));
    for (const int answers : {1, 2}) {
        accept(popUp, "acceptButton");
        EXPECT_EQ(codesSent(), answers) << "a further tap throws the answer away";
        EXPECT_FALSE(popUps()->canRemoveCurrentPopUp()) << "the back key throws it away";
        answer(R"({"user_name":"Mia","user_current_invite_count":7,"config_invite_threshold":3,"config_invite_reward":5})");
        EXPECT_EQ(player()->getBucks(), gems + 5);
        popUps()->removeCurrentPopUp();               // the message
    }
    // Ten friends make three rewards, of which two are paid, so 5 more are due. They have to reach
    // the player and the display even though saving fails now.
    breakDisk();
    accept(popUp, "acceptButton");
    answer(R"({"user_name":"Mia","user_current_invite_count":10,"config_invite_threshold":3,"config_invite_reward":5})");
    EXPECT_EQ(player()->getBucks(), gems + 10);
    EXPECT_EQ(dynamic_cast<Label&>(*memberOf(PLControlLayer::sharedControlLayer(true), "gemsCountLabel")).getString(),
        std::to_string(gems + 10)) << "he has them, saved or not";
    mendDisk();
}

// Half a minute without a word looks like a dead game, and the answer brings gems: the player sees that it waits.
TEST_F(InviteTest, WhoWaitsForASilentServerSeesIt) {
    const auto busy = [] { return PLControlLayer::sharedControlLayer(true)->getChildByTag<Node>(10001) != nullptr; };
    // Sets every step as done, so that no explanation takes the first tap.
    player()->updateTutorialFlag2(~std::int64_t{0});
    // Both are opened once to be made and then cleared away together. The references keep them
    // alive, so that the loop can open each one by itself.
    const std::pair<Ref<PLInviteCodePopUp>, const char*> pages[] = {
        {open(PLInviteFriendsPopUp::getInstance(false)), "acceptButton"}, {open(PLInvitationAcceptPopUp::getInstance()), "acceptButton_"}};
    popUps()->removeAllPopUps();
    for (const auto& [page, button] : pages) {
        open(page.get());
        EXPECT_FALSE(busy());
        accept(page, button);                         // taps for two seconds
        EXPECT_TRUE(busy());
        EXPECT_FALSE(popUps()->canRemoveCurrentPopUp());
        PLOutsideWait::playerIsBack();
        seconds(30);
        EXPECT_TRUE(busy()) << "the request still runs";
        // The failed request must take the waiting sign away and release the page. The first
        // removal then closes the message and leaves the page open, the second closes the page.
        server.fail(3);
        seconds(2);
        EXPECT_FALSE(busy());
        popUps()->removeCurrentPopUp();               // the message
        EXPECT_TRUE(page->getParent());
        popUps()->removeCurrentPopUp();
        EXPECT_FALSE(page->getParent());
        seconds(1);
    }
}

TEST_F(InviteTest, ALearnerReadsFirstWhatFriendsAreFor) {
    // With no step done, the first tap belongs to the explanation: it hides the bubble and marks
    // the step, but does not open the field. The taps in accept() then work as usual.
    player()->updateTutorialFlag2(0);
    const Ref<PLInvitationAcceptPopUp> popUp = open(PLInvitationAcceptPopUp::getInstance());
    touch(fieldOf(popUp));
    EXPECT_FALSE(TextInput::current());
    EXPECT_TRUE(state()->getTutorialManager()->isDone(kStepInvitation));
    EXPECT_FALSE(memberOf(popUp, "calOutSp_")->isVisible());
    accept(popUp, "acceptButton_");
    EXPECT_EQ(codesSent(), 1);
    // The answer has no counts and no reward, which must not keep the page from finishing. It
    // closes by itself once the message is gone.
    answer(R"({"user_name":"Mia"})");
    popUps()->removeCurrentPopUp();                   // the message
    seconds(0.1f);
    EXPECT_FALSE(popUp->getParent()) << "there is nothing more to do";
}

TEST_F(InviteTest, TheOldPageInvitesByMessage) {
    std::string sent;
    // Stands in for the phone's message dialog and keeps the second argument, the text that would
    // be sent.
    Java::standIn("com/orv/wintrel/modules/WTEmailController", "openInviteSmsDialog",
        [&](const Java::Arguments& a) { return sent = std::get<std::string>(a.at(1)), Java::Value(); });
    const Ref<PLInviteLayer> page = open(PLInviteLayer::getInstance());
    // The button is tapped at its place before the ways to invite are unfolded, and must do
    // nothing there. The same tap after inviteNewButton_ sends the player's own id as the code.
    touch(memberOf(page, "sendViaSmsBtn_"));
    EXPECT_EQ(sent, "") << "the ways to invite are not shown yet";
    touch(memberOf(page, "inviteNewButton_"));
    touch(memberOf(page, "sendViaSmsBtn_"));
    EXPECT_NE(sent.find("code: " + player()->getUserId() + ","), std::string::npos) << sent;
    EXPECT_FALSE(memberOf(page, "controlLayer_")->isVisible());
}

}
