/*
 * Leads a new player from an empty save through the lessons, mixing what he is told with what he
 * is not. learn() is the loop: a few turns of stray(), time for the game to settle, a check by
 * knowsWhatToDo() that something shows the way, then one obey(). Those last two read the screen
 * through the same find(), lesson() and getPage(), so what one accepts the other can act on.
 * Pulling gestures start with pullFrom(), which leaves the finger down for carry(), and end with
 * raise().
 */
#include "NewPlayer.h"

#include "PLOrdersPopup.h"
#include "PLStoryLayer.h"
#include "PLTutorialArrow.h"
#include "PLTutorialCommonPopUp.h"
#include "PLTutorialHarvestCropPopUp.h"
#include "PLTutorialManager.h"
#include "PLTutorialMessageLayer.h"
#include "PLUIAnimal.h"
#include "engine/Array.h"

#include <cmath>

namespace {

PLTutorialManager* lessons() { return PLGameState::sharedGameState(true)->getTutorialManager(); }
bool isShopOpen() { return PLControlLayer::sharedControlLayer(true)->isShopOpen(); }
Point middleOfScreen() {
    const Size window = Director::shared()->getWindowSize();
    return {window.width / 2, window.height / 2};
}

}

NewPlayer::NewPlayer(unsigned seed, const std::string& steps, Edition edition) : Robot(seed, steps) {
    // The base class is built by now, so a save it has put there goes too and the game begins
    // without one.
    std::filesystem::remove(document("SampleGameState.json"));
    // The entry goes in right after the first brace and ends with a comma, so another entry has to
    // follow it in that text.
    if (edition.station) application.insert(application.find('{') + 1, R"("is_Dunmeadow_Reskin":true,)");
    Director::shared()->setFrameSize(static_cast<float>(edition.width), static_cast<float>(edition.height));
}

// What he sees

int NewPlayer::lesson() { return player()->getTutorialStep(); }

// Also what is only drawn no more because it lies beside the screen
template <class T> T* NewPlayer::find(Node* below) {
    // Searches depth first and gives the first match, the node itself included. The start must not
    // be null, for its children are read next.
    if (auto* found = dynamic_cast<T*>(below)) return found;
    for (const Ref<Node>& child : below->getChildren())
        if (T* found = find<T>(child)) return found;
    return nullptr;
}

// That lies before everything else until it is read
Node* NewPlayer::getPage() {
    Scene* shown = Director::shared()->getRunningScene();
    if (auto* story = find<PLStoryLayer>(shown)) return story;
    if (auto* message = find<PLTutorialMessageLayer>(shown)) return message;
    if (auto* popUp = find<PLTutorialCommonPopUp>(shown)) return popUp;
    return find<PLTutorialHarvestCropPopUp>(shown);
}

bool NewPlayer::knowsWhatToDo() {
    // Nothing has to point the way here: off the farm, under a popup or page, or after the lessons
    // obey() can do without an arrow, and while the truck arrives it just waits.
    if (!isOnFarm() || topmost() || getPage() || !lessons()->isTutorialActive() || lesson() == kStepTruckArrives) return true;
    const auto* arrow = find<PLTutorialArrow>(Director::shared()->getRunningScene());
    // find() also gives arrows beside the screen, so the tip itself has to lie within the window.
    return arrow && Rect{{0, 0}, Director::shared()->getWindowSize()}.contains(arrow->convertToWorldSpace({0, 0}));
}

// What he is told

void NewPlayer::obey() {
    // The order matters: a page covers the rest, then come popups, then waiting, and the arrow is
    // followed last.
    Node* page = getPage();
    if (auto* story = dynamic_cast<PLStoryLayer*>(page)) return story->storyPlayDone(true);
    if (page) return dynamic_cast<PLTutorialMessageLayer*>(page) ? tapAt(anywhere()) : pressButton(page);
    const bool orders = dynamic_cast<PLOrdersPopup*>(topmost());
    // The orders popup is spared because its lesson goes on inside it; others are closed, on the
    // farm with the back key.
    if (topmost() && !orders) return isOnFarm() ? controller()->getMainLayer()->keyBackClicked() : pressButton(topmost());
    if (lesson() == kStepTruckArrives || lesson() == kStepTruckReturns) return pass(30);
    if (lesson() == kStepTruckReward)                 // he was free to look elsewhere, and looks for the truck
        lookAt(state()->getFarmManager()->getFeatureItemForObjectType(kObjectOrderBoard)->getObjectLocation());
    const auto* arrow = find<PLTutorialArrow>(Director::shared()->getRunningScene());
    if (!arrow) return;
    // The tip measures which operation is near. The finger goes 15 points further along the
    // arrow's own axis, so a turned arrow still leads to the right side.
    const Point tip = arrow->convertToWorldSpace({0, 0}), meant = arrow->convertToWorldSpace({0, -15});
    if (isShopOpen() && lessons()->isTutorialActive()) return buyFromShop(meant);
    std::vector<Ref<PLOperation>> operations;
    if (Node* window = controller()->getAttributeWindow()) collect(window, operations);
    // An operation has to be pulled over its objects, so a tap on it would not do. One within 50
    // points of the tip counts as the one shown.
    for (const Ref<PLOperation>& operation : operations)
        if (operation->isEnabled() && operation->convertToWorldSpaceAR({0, 0}).distance(tip) < 50) return use(operation, meant);
    if (orders && !lessons()->isDone(kStepInformationBox)) {      // he lets the finger rest on the egg
        finger(TouchPhase::Began, tip);
        pass(1);
        finger(TouchPhase::Ended, tip);
    }
    tapAt(meant);
}

// In the 0.12 s of a tap a thumb rolls on by 5 to 10 points, and so it does before it pulls.
void NewPlayer::pullFrom(Point at) {
    constexpr int FRAMES = 6;
    // The angle is in radians, 57.3 degrees to one. With far = 6 the six moves lie 1, 2 and so on
    // up to 6 points from the start.
    const float turn = static_cast<float>(below(360)) / 57.3f, far = static_cast<float>(5 + below(6));
    raise();
    down_ = true;
    finger(TouchPhase::Began, at);
    for (int i = 1; i <= FRAMES; ++i) {
        // finger_ keeps the rolled place, and with down_ set the next carry() goes on from there
        // instead of putting down a new finger.
        finger_ = at + Point{std::cos(turn), std::sin(turn)} * (far * static_cast<float>(i) / FRAMES);
        finger(TouchPhase::Moved, finger_);
    }
}

// Overrides the tap of Robot, so buttons that pressButton() chooses are also hit with a rolling
// thumb.
void NewPlayer::tapAt(Point at) {
    pullFrom(at);
    raise();
}

// Over some of the things that wait for it
void NewPlayer::use(const Ref<PLOperation>& operation, Point from) {
    note("use " + operation->getKey());
    const PLFarmManager* farm = state()->getFarmManager();
    std::vector<Point> places;
    if (lesson() == kStepHarvest || lesson() == kStepSow) {
        const int kind = lesson() == kStepHarvest ? PLFarmManager::FIELDS_RIPE : PLFarmManager::FIELDS_EMPTY;
        // The places are gathered before the pull, while no field has changed its state yet.
        const Ref<Array> fields = Ref<Array>::adopt(farm->getPlowPatchesByStateR(kind));
        for (std::size_t i = 0; i < fields->count(); ++i) places.push_back(pointOf(fields->at<PLUIObject>(i)->getObjectLocation()));
    } else if (lesson() == kStepBakeBread) {
        places.push_back(farm->getMakerForKey("1_6_1")->convertToWorldSpace({0, 50}));
    } else {
        std::vector<Ref<PLUIAnimal>> hens;
        collect(controller()->getMainLayer(), hens);
        for (const Ref<PLUIAnimal>& hen : hens) places.push_back(hen->convertToWorldSpace({0, 15}));
    }
    pullFrom(from);
    // The first place is visited for certain, each further one with a chance of three in four.
    // What is left over is for a later obey(), as the lesson then still shows it.
    for (std::size_t i = 0; i < places.size() && (i == 0 || below(4)); ++i) carry(places[i]);
    raise();
}

void NewPlayer::buyFromShop(Point from) {
    note("buy");
    pullFrom(from);
    // First sideways out of the shop, then to the tile for this lesson.
    carry(middleOfScreen() + Point{150, 0});
    carry(pointOf(lesson() == kStepBuyChicken ? GridPoint{9, 13} : GridPoint{24, 19}));
    pass(0.5f);                                       // until the shop has slid out: over it, the thing would go back
    raise();
}

// What he is not told

void NewPlayer::stray() {
    const bool farm = isOnFarm();
    Node* top = topmost();
    raise();
    // Off the farm just the first four cases can be drawn, for the later ones need the farm's
    // layer or its controls. On it 12 falls to the default, the drag.
    switch (below(farm ? 13 : 4)) {
    case 0: note("tap"), tapAt(anywhere()); break;
    case 1: if (top) pressButton(top); break;
    case 2: note("waits"), pass(static_cast<float>(below(1500)), 1); break;
    case 3: dieNow(); break;
    case 4: {
        // Half the time less than ten minutes, otherwise a whole day.
        const int time = below(2) ? below(600) : 86'400;
        note("background for " + std::to_string(time) + " s");
        leave();
        Clock::advance(time);
        comeBack();
        break;
    }
    case 5: restart(), pass(3); break;                // a kill in its midst would leave its loader behind in this process
    case 6: note("back key"), controller()->getMainLayer()->keyBackClicked(); break;
    case 7: pressButton(top ? top : PLControlLayer::sharedControlLayer(true)); break;
    case 8: tapObject(); break;
    case 9: useOperation(); break;
    case 10: zoom(); break;
    case 11:
        note("long press");
        carry(anywhere());
        pass(0.7f);
        carry(anywhere());
        break;
    default:
        note("drag");                                 // the map; with the shop open its list, or something out of it
        // The first carry() puts the finger down, the second drags it. An open shop gets its start
        // within the left 300 points.
        carry(isShopOpen() ? Point{static_cast<float>(below(300)), anywhere().y} : anywhere());
        carry(anywhere());
    }
    // Some cases end with the finger still down; the next one must begin with none.
    raise();
}

void NewPlayer::zoom() {
    note("zoom");
    // The two ends add up to 290: from 40 the fingers spread over 145 to 250, from 250 they close
    // to 40. As the start differs from the other values, the comparison below finds the first
    // round.
    const float from = below(2) ? 40 : 250, to = 290 - from;
    for (const float apart : {from, (from + to) / 2, to, to})
        for (const int id : {0, 1}) {
            const Point at = middleOfScreen() + Point{id == 0 ? -apart : apart, 0};
            finger(apart == from ? TouchPhase::Began : TouchPhase::Moved, at, id);
        }
    for (const int id : {0, 1}) finger(TouchPhase::Ended, middleOfScreen() + Point{id == 0 ? -to : to, 0}, id);
}

void NewPlayer::learn() {
    constexpr int TRIES = 7;                          // the order alone takes four taps
    launch();
    pass(4);
    int tries = 0;
    while (!lessons()->isDone(kStepDailyLogin) && !HasFailure()) {
        // The product is 0 in six of ten cases, otherwise 1 to 4 turns. Straying clears the count
        // of tries, since it may have undone what he did before.
        for (int i = below(2) * below(5); i > 0; --i) stray(), tries = 0;
        if (std::exchange(quits, false)) dieNow();    // by the back key
        pass(3);
        lateAnswers();                                // a restart may wait for one
        // Up to five seconds more for an arrow or a page to appear.
        for (int i = 0; i < 10 && !knowsWhatToDo(); ++i) pass(0.5f);
        const int now = lesson(), count = player()->getTutorialCounter();
        note("lesson " + std::to_string(now) + ", part " + std::to_string(count));
        ASSERT_TRUE(knowsWhatToDo()) << "nothing shows what to do in lesson " << now;
        ASSERT_LT(tries, TRIES) << "he does as he is told, and nothing happens in lesson " << now;
        obey();
        pass(1);
        // Progress is another lesson or another part of it. Seven fruitless tries in a row without
        // straying fail the check above in the next round.
        tries = lesson() == now && player()->getTutorialCounter() == count ? tries + 1 : 0;
    }
}
