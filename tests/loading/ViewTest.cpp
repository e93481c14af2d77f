// The ready-made views: their layouts fit their classes, and captions and counts follow what they are given.
#include "GameWorld.h"

#include "PLRecoverGamePopUp.h"
#include "PLUserMessagePopUp.h"
#include "WTDialogDelegate.h"
#include "WTDialogView.h"
#include "WTIndicatorView.h"
#include "WTLoadingView.h"
#include "WTSpinnerDialogView.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/MenuItem.h"

namespace {

// Searches a tree of nodes depth first, the starting node included, and gives null if no member
// name fits; the tests below reach the parts of a view this way. Each view test but the first puts
// its view into the scene with show(), which also draws one frame, then works it by taps,
// activate() or setters and reads back captions, visibility and counts. The first one only creates
// the views and compares their layout files with the classes.
Node* named(Node* node, const std::string& name) {
    if (node->getMemberName() == name) return node;
    for (const Ref<Node>& child : node->getChildren()) if (Node* found = named(child, name)) return found;
    return nullptr;
}

class ViewTest : public GameWorld {
protected:
    template <class T> T* show(T* view) {
        scene->addChild(view);
        frames(1);
        return view;
    }
    static Label* label(Node* view, const std::string& name) { return dynamic_cast<Label*>(named(view, name)); }
    static MenuItem* item(Node* view, const std::string& name) { return dynamic_cast<MenuItem*>(named(view, name)); }
};

TEST_F(ViewTest, LayoutsFitTheirClasses) {
    ASSERT_TRUE(WTDialogView::create() && WTIndicatorView::create() && WTLoadingView::create() && WTSpinnerDialogView::create() &&
                PLRecoverGamePopUp::create() && PLUserMessagePopUp::create());
    for (const char* file : {"WTDialogView.ccbi", "WTIndicatorView.ccbi", "WTLoadingView.ccbi", "WTSpinnerDialogView.ccbi",
             "PLRecoverGamePopUp.ccbi", "PLUserMessagePopUp.ccbi"})
        EXPECT_EQ(LayoutReader().compare(file), std::vector<std::string>()) << file;
}

struct Presses : WTDialogDelegate {
    std::vector<int> indices;
    void clickButtonAtIndex(int index, WTDialogView*) override { indices.push_back(index); }
};

TEST_F(ViewTest, DialogsShowOneOrTwoButtons) {
    Presses presses;
    // The Ref keeps the dialog alive after it has left the scene, because its parent is still
    // asked for at the end.
    const Ref<WTDialogView> dialog = show(WTDialogView::getInstance(false));
    dialog->setDelegate(&presses);
    // An empty third text leaves one button, in the centre, with the fourth as its caption; two
    // texts give a left and a right button instead.
    dialog->setTitle("t", "m", "", "Exit");
    dialog->showDialog();
    seconds(0.4f);                                    // nobody can have meant it before
    EXPECT_EQ(label(dialog, "centerButtonLabel_")->getString(), "Exit");
    EXPECT_FALSE(item(dialog, "leftButtonImage_")->isVisible());
    dialog->setTitle("t", "m", "A", "B");
    seconds(0.4f);
    EXPECT_FALSE(item(dialog, "centerButtonImage_")->isVisible());
    tap(350, 208);                                    // left of the middle
    tap(610, 208);
    // The tap at x 350 reports index 0 for the left button, the one at 610 index 1 for the right.
    EXPECT_EQ(presses.indices, (std::vector{0, 1}));
    EXPECT_FALSE(dialog->getParent());
}

TEST_F(ViewTest, SpinnersClimbToTheirLimit) {
    WTSpinnerDialogView* spinner = show(WTSpinnerDialogView::getInstance());
    spinner->updateDialog("", "", "", "", 30);
    MenuItem *plus = item(spinner, "plusButton_"), *minus = item(spinner, "minusButton_");
    EXPECT_FALSE(minus->isEnabled());
    std::vector<int> counts;
    for (int press = 0; press < 4; ++press) plus->activate(), counts.push_back(spinner->getCount());
    // The steps are uneven: 10 is followed by 25, and the limit of 30 ends the climb and switches
    // plus off.
    EXPECT_EQ(counts, (std::vector{5, 10, 25, 30}));
    EXPECT_FALSE(plus->isEnabled());
    minus->activate();
    EXPECT_EQ(spinner->getCount(), 25);
    // With a limit of 1 there is nothing to choose, so neither button may be enabled.
    spinner->updateDialog("", "", "", "", 1);
    EXPECT_FALSE(plus->isEnabled() || minus->isEnabled());
}

TEST_F(ViewTest, TheLoadingBarReachesItsValue) {
    WTLoadingView* view = show(WTLoadingView::getInstance());
    view->show();
    EXPECT_EQ(label(view, "percentageLabel_")->getString(), "0%") << "before the first frame is drawn";
    view->setProgressValue(25);
    // The value is set at once, but the bar gets time to climb before its caption is read.
    seconds(2);
    EXPECT_EQ(view->getProgressValue(), 25);
    EXPECT_EQ(label(view, "percentageLabel_")->getString(), "25%");
}

}
