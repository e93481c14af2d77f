/*
 * Builds node trees from small JSON layouts and checks what the reader makes of them. Each test
 * writes its layout into the test folder and has it read by name; the reader builds the classes
 * registered in the fixture and hands them their members and button handlers by name. Faults
 * inside a layout are collected as problems while the rest is still built, but a file that can't
 * be used as a whole gives null. Some tests go on to tap the built buttons or compare a file with
 * what its class expects.
 */
#include "TestWorld.h"

#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"
#include "engine/LayoutReader.h"
#include "engine/Menu.h"
#include "engine/Timeline.h"

namespace {

class Popup : public Layer, public MemberAssigner, public SelectorResolver {
public:
    static Popup* create() { return createObject<Popup>(); }
    // Hides itself before the file's properties are applied, so a test can tell a value that the
    // file sets from one it leaves alone.
    bool init() override {
        setVisible(false);
        return Layer::init();
    }
    bool assignMember(Object* target, const char* name, Node* node) override {
        return bindMembers(this, target, name, node, {{"label_", label}, {"part_", part}});
    }
    // The colon is part of the name. With it the handler gets the sender and a number, without it
    // nothing.
    MenuHandler resolveMenu(Object* target, const char* name) override {
        return bindHandlers(this, target, name, {{"closePressed:", BIND(this, close)}, {"helpPressed", BIND(this, help)}});
    }
    void close(Object* sender, unsigned) { closedBy = sender; }
    void help() { ++helped; }

    Ref<Label> label;
    Ref<Node> part;
    Object* closedBy = nullptr;
    int helped = 0;
};

// A popup with members of its own besides those of its base.
class ShopPopup : public Popup {
public:
    static ShopPopup* create() { return createObject<ShopPopup>(); }
    // Its own names are tried first, and the base is asked only if none of them took the node.
    // Without that second call label_ and part_ would stay unbound in this class.
    bool assignMember(Object* target, const char* name, Node* node) override {
        return bindMembers(this, target, name, node, {{"price_", price}}) || Popup::assignMember(target, name, node);
    }
    Ref<Label> price;
};

class LayoutReaderTest : public TestWorld {
protected:
    // With the folder as asset root, layouts and the files they name are found by their bare
    // names.
    LayoutReaderTest() {
        Files::setAssetRoot(folder);
        classes.add<Popup>("Popup");
        classes.add<ShopPopup>("ShopPopup");
    }
    void write(const std::string& name, std::string_view text) {
        std::filesystem::create_directories(std::filesystem::path(folder + name).parent_path());
        ASSERT_TRUE(Files::write(folder + name, text));
    }
    // Every call overwrites the same file, so a second call in a test also shows whether the
    // reader looks at the file again.
    Node* readText(std::string_view text) {
        write("text.ccbi", text);
        return reader.read("text.ccbi");
    }

    // Must stand before the reader, which is given its address: members are built in this order
    // and destroyed in reverse.
    LayoutClasses classes;
    LayoutReader reader{&classes};
};

}

TEST_F(LayoutReaderTest, OnlyPropertiesOfTheFileAreSet) {
    Node* hidden = readText(R"({"class":"Popup"})");
    ASSERT_TRUE(hidden);
    EXPECT_FALSE(hidden->isVisible());
    EXPECT_EQ(hidden->getTag(), -1);
    EXPECT_TRUE(hidden->isIgnoreAnchor());
    // Opacity ends at 255, so 300 is clamped and doesn't wrap round to 44.
    Node* shown = readText(R"({"class":"Popup","visible":true,"ignoreAnchor":false,"tag":7,"scale":0.5,"opacity":300})");
    ASSERT_TRUE(shown);
    EXPECT_TRUE(shown->isVisible());
    EXPECT_FALSE(shown->isIgnoreAnchor());
    EXPECT_EQ(shown->getTag(), 7);
    EXPECT_EQ(shown->getScaleY(), 0.5f);
    EXPECT_EQ(shown->getOpacity(), 255);
}

// Both files use the name label_, and each must reach the popup of its own file. The nested root
// itself belongs to the outer file, which binds it as part_ and places it: 25% of 400 and 10% of
// 300 give (100, 30), and half of 400 gives the width of 200.
TEST_F(LayoutReaderTest, ANestedFileKeepsItsMembersAndPlayer) {
    write("inner.ccbi", R"({"class":"Popup","size":["50%",40],"children":[{"type":"label","member":"label_","text":"inner"}]})");
    auto* outer = dynamic_cast<Popup*>(readText(R"({"class":"Popup","size":[400,300],"children":[
        {"type":"label","member":"label_","text":"outer"},
        {"type":"file","member":"part_","file":"inner.ccbi","pos":["25%","10%"]}]})"));
    ASSERT_TRUE(outer);
    auto* inner = dynamic_cast<Popup*>(outer->part.get());
    ASSERT_TRUE(inner && inner->label && outer->label);
    EXPECT_EQ(inner->label->getString(), "inner");
    EXPECT_EQ(outer->label->getString(), "outer");
    EXPECT_EQ(inner->getPosition(), (Point{100, 30}));
    EXPECT_EQ(inner->getContentSize(), (Size{200, 40}));
    EXPECT_NE(inner->getUserObject(), outer->getUserObject());
    EXPECT_TRUE(dynamic_cast<TimelinePlayer*>(inner->getUserObject()));
    EXPECT_STREQ(inner->getMemberName(), "part_");
    EXPECT_TRUE(reader.getProblems().empty());
}

// Percentages refer to the parent's size, which must therefore be known before its children are
// placed. The window is 960 by 640, so the root is 960 by 320. From that come -10% of 320 = -32,
// 100%-20 = 940 and 50%+8 = 168. One bad length drops the whole pair, even the valid 3.
TEST_F(LayoutReaderTest, PlacesInPartsOfTheParent) {
    Node* root = readText(R"({"type":"node","pos":["50%",10],"size":["100%","50%"],"children":[
        {"type":"node","tag":1,"pos":["50%","-10%"],"size":[10,"25%"]},
        {"type":"node","tag":2,"pos":["100%-20","50%+8"],"size":["100%-x",3]}]})");
    ASSERT_TRUE(root);
    EXPECT_EQ(root->getPosition(), (Point{480, 10}));   // the root's parent is the window
    EXPECT_EQ(root->getContentSize(), (Size{960, 320}));
    EXPECT_EQ(root->getChildByTag(1)->getPosition(), (Point{480, -32}));
    EXPECT_EQ(root->getChildByTag(1)->getContentSize(), (Size{10, 80}));
    EXPECT_EQ(root->getChildByTag(2)->getPosition(), (Point{940, 168}));
    EXPECT_EQ(root->getChildByTag(2)->getContentSize(), Size()) << "a length of the wrong form is left out";
}

TEST_F(LayoutReaderTest, ButtonsReachTheirHandlersByTheExactName) {
    // The popup hides itself when created, so the file has to show it before its buttons can be
    // tapped.
    auto* popup = dynamic_cast<Popup*>(readText(R"({"class":"Popup","visible":true,"children":[{"type":"menu","children":[
        {"type":"item","on":"closePressed:","pos":[100,100],"size":[40,40]},
        {"type":"item","on":"helpPressed","pos":[200,100],"size":[40,40]},
        {"type":"item","on":"closePressed","pos":[300,100],"size":[40,40]}]}]})"));
    ASSERT_TRUE(popup);
    // The third button lacks the colon and so matches no handler. It is still built, but reported
    // by name, and a tap on it calls nothing.
    ASSERT_EQ(reader.getProblems().size(), 1u);
    EXPECT_NE(reader.getProblems()[0].find("closePressed"), std::string::npos);
    scene->addChild(popup);
    tap(100, 100);
    EXPECT_TRUE(dynamic_cast<MenuItem*>(popup->closedBy));
    tap(200, 100);
    EXPECT_EQ(popup->helped, 1);
    tap(300, 100);
    EXPECT_EQ(popup->helped, 1);
}

// A sprite can't go into a Ref to a label, and nobody knows the second name. Each gives one
// problem, and the popup is built all the same.
TEST_F(LayoutReaderTest, AMemberOfTheWrongKindStaysUnbound) {
    auto* popup = dynamic_cast<Popup*>(readText(R"({"class":"Popup","children":[
        {"type":"sprite","member":"label_"},{"type":"node","member":"unheardOf"}]})"));
    ASSERT_TRUE(popup);
    EXPECT_FALSE(popup->label);
    EXPECT_EQ(reader.getProblems().size(), 2u);
}

// The names come in the order in which the class tries them: its own price_ first, then those of
// its base.
TEST_F(LayoutReaderTest, AClassTellsWhatItExpects) {
    const LayoutContract contract = LayoutContract::of(ShopPopup::create());
    EXPECT_EQ(contract.members, (std::vector<std::string>{"price_", "label_", "part_"}));
    EXPECT_EQ(contract.handlers, (std::vector<std::string>{"closePressed:", "helpPressed"}));
}

// The comparison goes both ways: names in the file that the class doesn't take, and names the
// class takes that the file lacks. The handler helpPressed has its button, so only the other one
// is reported.
TEST_F(LayoutReaderTest, AFileIsHeldAgainstItsClass) {
    write("shop.ccbi",
        R"({"class":"ShopPopup","children":[{"type":"label","member":"price_"},{"type":"label","member":"label_"},{"type":"node","member":"extra_"},
        {"type":"menu","children":[{"type":"item","on":"helpPressed","size":[9,9]}]}]})");
    EXPECT_EQ(reader.compare("shop.ccbi"), (std::vector<std::string>{"shop.ccbi: nobody takes the member extra_",
        "shop.ccbi: the class expects a member part_", "shop.ccbi: the class expects a button for closePressed:"}));
}

TEST_F(LayoutReaderTest, DamagedFilesGiveNothing) {
    // Forty nodes within each other are well-formed JSON, so only their depth can be the reason
    // for the refusal.
    std::string deep;
    for (int i = 0; i < 40; ++i) deep += R"({"type":"node","children":[)";
    for (int i = 0; i < 40; ++i) deep += "]}";
    for (const std::string& text : {std::string(), std::string("{"), std::string("[]"), std::string("null"),
             std::string(R"({"type":"node"} x)"), std::string(R"({"class":"Unknown"})"), deep})
        EXPECT_FALSE(readText(text)) << text.substr(0, 30);
    EXPECT_FALSE(reader.read("missing.ccbi"));
    EXPECT_FALSE(reader.read(""));
}

// The children 5 and null are no objects and are skipped. The other seven each leave a node, even
// those of an unknown type or class, so that their tags can still be found. One child names the
// very file it stands in, and reading must end nevertheless.
TEST_F(LayoutReaderTest, OddValuesAreReportedAndTheRestIsBuilt) {
    Node* root =
        readText(R"({"type":"node","pos":[1],"size":["x%",2],"anchor":"a","scale":[1,2,3],"color":[1,2],"tag":1e300,"wings":2,"opacity":-5,
        "children":[5,null,{"type":"dragon","tag":3},{"type":"sprite","image":"none.png","tag":4},{"type":"file","file":"text.ccbi"},
                    {"type":"particles"},{"type":"label","align":[7,7],"text":5},{"type":"item","text":5,"normal":""},{"class":"Nobody","tag":5}],
        "sequences":{"a":5,"b":{"len":-1,"next":"z","keys":{"x.pos":[],"nodot":[[0,1]]},"calls":[[1]]},"c":{"keys":7}}})");
    ASSERT_TRUE(root);
    // A position with one number is left out as a whole, and an opacity below zero becomes zero.
    EXPECT_EQ(root->getPosition(), (Point{}));
    EXPECT_EQ(root->getOpacity(), 0);
    EXPECT_EQ(root->getChildrenCount(), 7u);
    EXPECT_TRUE(root->getChildByTag(5));
    EXPECT_GE(reader.getProblems().size(), 20u);
}

TEST_F(LayoutReaderTest, AChangedFileIsReadAnew) {
    EXPECT_EQ(readText(R"({"type":"node","tag":1})")->getTag(), 1);
    EXPECT_EQ(readText(R"({"type":"node","tag":2})")->getTag(), 2);
}

TEST_F(LayoutReaderTest, TheFirstRegistrationOfANameWins) {
    // The fixture has already registered this name, so the second class must be ignored. As
    // ShopPopup is also a Popup, only a cast to the derived class can tell them apart.
    classes.add<ShopPopup>("Popup");
    EXPECT_FALSE(dynamic_cast<ShopPopup*>(classes.build("Popup")));
    EXPECT_FALSE(classes.build("Unknown"));
}
