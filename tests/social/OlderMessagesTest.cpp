// The older message list: a page of messages, one opened in full, and a reply to it.
#include "farm/FarmWorld.h"

#include "PLMessageCell.h"
#include "PLMessageController.h"
#include "PLMessageDetailUI.h"
#include "PLMessageScene.h"
#include "popups/LayoutChecks.h"
#include "engine/MenuItem.h"

namespace {

// Fills the game's message controller with server-shaped JSON, then drives the list and the window
// of one message through the scene tree. Widgets are found by type, with all walking the tree, or
// by member name through memberOf. The single test is one sequence in which each part needs the
// state left by the one before: empty list, filled list, opened message, reply, closed list.
class OlderMessagesTest : public FarmWorld {
protected:
    OlderMessagesTest() : FarmWorld({.window = true}) {}
    static void fill(const std::string& messages) {
        state()->getMessageController()->loadFromServer(
            Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString("{\"messages\":[" + messages + "]}")));
    }
    // Parents come before their children and siblings keep their order, which is what makes fixed
    // indices such as cells[0] or items[1] usable below.
    template <class T> static std::vector<T*> all(Node* root) {
        std::vector<T*> found;
        if (auto* one = dynamic_cast<T*>(root)) found.push_back(one);
        for (const Ref<Node>& child : root->getChildren())
            for (T* one : all<T>(child)) found.push_back(one);
        return found;
    }
    std::vector<PLMessageDetailUI*> details() const { return all<PLMessageDetailUI>(controller()->getMainScene()); }
    static std::string textOf(Node* root, const char* member) { return dynamic_cast<Label*>(memberOf(root, member))->getString(); }
};

TEST_F(OlderMessagesTest, AreListedReadAndAnswered) {
    const Ref<PLMessageScene> list = PLMessageScene::getInstance();
    controller()->getMainScene()->addChild(list, 500);
    EXPECT_TRUE(all<PLMessageCell>(list).empty()) << "without messages there is no table";
    // Four entries give three cells: the bare 7 is no message and is skipped, while the one from
    // Mia is listed although it has no text.
    fill(
        R"({"message_text":"I have apples to spare, and a lot of eggs. Come to my stall before the weekend!","from_name":"Rose"},{"message_text":"Thanks!","from_name":"Joe"},7,{"from_name":"Mia"})");
    dynamic_cast<MenuItem*>(memberOf(list, "nextButton"))->activate();
    list->showMessagePanel(true, false);
    seconds(0.5f);
    const std::vector<PLMessageCell*> cells = all<PLMessageCell>(list);
    ASSERT_EQ(cells.size(), 3u);
    EXPECT_EQ(textOf(cells[0], "fromName") + textOf(cells[1], "message_detail") + textOf(cells[2], "fromName"), "RoseThanks!Mia");
    EXPECT_EQ(LayoutChecks::ofTexts(list), std::vector<std::string>());
    shot("older_messages");

    const Point button = all<MenuItem>(cells[0])[0]->convertToWorldSpaceAR({});
    // The second tap hits the same point on purpose: it must not open the message a second time.
    tap(button.x, button.y);
    tap(button.x, button.y);
    ASSERT_EQ(details().size(), 1u);
    PLMessageDetailUI* detail = details()[0];
    EXPECT_EQ(textOf(detail, "fromName"), "Rose");
    EXPECT_EQ(LayoutChecks::ofTexts(detail), std::vector<std::string>());
    shot("older_message");
    const std::vector<MenuItem*> items = all<MenuItem>(detail);           // the field, the reply, the cross
    items[1]->activate();
    EXPECT_EQ(details().size(), 1u) << "an empty reply is not sent";
    items[0]->activate();
    // The field holds 100 characters: 99 and the b fit, the c is dropped.
    TextInput::current()->insertText(std::string(99, 'a'));
    TextInput::current()->insertText("b");
    TextInput::current()->insertText("c");
    EXPECT_EQ(all<TextField>(detail)[0]->getText(), std::string(99, 'a') + "b");
    // A line break ends the input instead of becoming part of the text.
    TextInput::current()->insertText("\n");
    EXPECT_FALSE(TextInput::current());
    items[1]->activate();
    EXPECT_TRUE(details().empty() && PLMessageDetailUI::canShowMessageDetail());

    list->showMessagePanel(false, true);
    seconds(0.5f);
    EXPECT_FALSE(list->getParent());
}

}
