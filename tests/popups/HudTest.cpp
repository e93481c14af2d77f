// How the HUD and its panels look on the first farm: pictures in build/shots, and no text that is cut or covered.
#include "PLText.h"
#include "Sight.h"
#include "farm/FarmWorld.h"

#include "PLCentralStorageWrapper.h"

#include "LayoutChecks.h"
#include "PLAlertLayer.h"
#include "PLBezierEffectControlLayer.h"
#include "PLBlockLayer.h"
#include "PLPopUpManager.h"
#include "PLUIStar.h"

#include <algorithm>

namespace {

// Plays the first farm in a real window, once for each size and language, and takes pictures of
// the HUD, its boxes, alerts and flying rewards. The world opens the window, then the constructor
// sets the language and moves the view, so both are settled before a test asks for texts. Each
// test puts the shared player, store or popup manager into a known state, waits for the movement
// and then looks.
class LooksTest : public FarmWorld, public ::testing::WithParamInterface<Sight> {
protected:
    LooksTest() : FarmWorld({.window = true, .width = GetParam().width, .height = GetParam().height}) {
        WTLocaleManager::sharedInstance()->configure(
            Files::fullPath(std::string("server_resources/2/4/9/2/wt_local_") + GetParam().language));
        lookAt({9, 19});
    }
    static PLControlLayer* hud() { return PLControlLayer::sharedControlLayer(true); }

    // The picture shows the whole screen, but only the texts below the given node are checked. It
    // is named like hud_farm_640_en, so two sights with the same height and language would write
    // over each other.
    void look(const std::string& name, Node* node) {
        shot("hud_" + name + "_" + std::to_string(GetParam().height) + "_" + GetParam().language);
        for (const std::string& problem : LayoutChecks::ofTexts(node)) ADD_FAILURE() << name << ": " << problem;
    }
    void lookAtAlert(const std::string& name, PLAlertLayer* alert) {
        ASSERT_TRUE(alert);
        state()->getPopUpManager()->addAndShowPopUp(alert);
        seconds(0.5f);
        look(name, alert);
        // Each alert goes before the next comes, so that the current popup is the one being looked
        // at.
        state()->getPopUpManager()->removeCurrentPopUp();
    }
};

TEST_P(LooksTest, HudAndInformationBox) {
    hud()->showCountBubbleOnShop(3, false);
    player()->setCoins(1'234'567);
    player()->setBucks(18);
    player()->setLevel(12);
    player()->setExperience(1100);
    // The numbers are set on the player first; this call brings them to the HUD before the
    // picture.
    hud()->updatePlayerHud(0);
    look("farm", hud());
    PLCentralStorageWrapper* store = PLCentralStorageWrapper::sharedStorageWrapper(true);
    // Takes out whatever the farm began with, so the count is exactly 2 after the next line.
    store->consumeItemForKey("3_4_2", store->getCountForKey("3_4_2"), {});
    store->addItem("3_4_2", 2);                       // as many eggs as the cake needs
    for (const auto& [name, key, view] :
        {std::tuple{"recipe", "3_1_3", kInformationIngredients}, {"description", "3_2_1", kInformationDescription}}) {
        hud()->showInformationBox(key, view, 1);
        seconds(0.2f);
        // The box just opened is the last child of the HUD, and is looked up as such here and
        // below.
        look(name, hud()->getChildren().back());
        // Having 2 where 2 are needed is enough, so the number must keep this colour. The label is
        // asked for in both views.
        EXPECT_EQ(memberOf(hud()->getChildren().back(), "ingrediantItemInventoryCount2")->getColor(), (Color3{102, 53, 0}));
    }
}

TEST_P(LooksTest, FlightOfRewards) {
    // The point 480, 320 is the middle of a 960 by 640 window; the flight wants it in the map's
    // own space.
    const Point field = map()->convertToNodeSpace({480, 320});
    const std::pair<int, const char*> rewards[] = {
        {kBezierXp, "xpStar.png"}, {kBezierCoins, "coin_icon.png"}, {kBezierGems, "gem_icon.png"}, {kBezierTrainPoints, "train_icon.png"}};
    for (const auto& [type, picture] : rewards) makeRef<PLBezierEffectControlLayer>()->createBezierStars(field, 5, type, picture, 1.2f);
    makeRef<PLBezierEffectControlLayer>()->createBezierStars(field, 2, kBezierSilo, PLUtil::getThumnailImagePath("3_2_1"), 1.2f);
    makeRef<PLBezierEffectControlLayer>()->createBezierStars(field, 1, kBezierBarn, PLUtil::getThumnailImagePath("3_1_1"), 1.2f);
    seconds(1.2f);
    // A reward that is still starting does not count: at least one must be on its way by now, or
    // the picture would show nothing of the flight.
    EXPECT_TRUE(std::ranges::any_of(hud()->getContainerNode()->getChildren(), [](const Ref<Node>& child) {
        const auto* reward = dynamic_cast<const PLUIStar*>(child.get());
        return reward && !reward->isStarting();
    })) << "nothing flies";
    shot("hud_flight_" + std::to_string(GetParam().height) + "_" + GetParam().language);
    // This makes 2 seconds since the start, for a picture of the arrival.
    seconds(0.8f);
    shot("hud_landing_" + std::to_string(GetParam().height) + "_" + GetParam().language);
}

TEST_P(LooksTest, AlertAndBlockLayer) {
    const std::string welcome = text("ACCOUNT_CREATED"), ready = text("ACCOUNT_CREATED_SUCCESS_MSG"), thanks = text("THANK_YOU_TITLE"),
                      bought = text("INAPP_CREDIT_POPUP_MSG");
    lookAtAlert("alert", PLAlertLayer::getInstance(welcome, ready, nullptr));
    lookAtAlert("credit", PLAlertLayer::getInstance(thanks, bought, "50", "2000", "3_2_1", nullptr));
    lookAtAlert("credit_gems", PLAlertLayer::getInstance(thanks, bought, "50", "", "", nullptr));
    PLAlertLayer* form = PLAlertLayer::getInstance(welcome, ready, nullptr);
    form->showForm("Anna", "anna.miller@farm.example");
    lookAtAlert("form", form);
    state()->getPopUpManager()->removeAllPopUps();    // the settings followed

    // The reference keeps the layer alive after it has left the HUD, so its parent can still be
    // asked for at the end.
    const Ref<PLBlockLayer> block = PLBlockLayer::create();
    hud()->hideTopHud(true);
    hud()->addChild(block, 4);
    look("block", block);
    seconds(0.4f);                                    // by themselves
    const Size window = Director::shared()->getWindowSize();
    // A tap in the middle must leave the layer where it is.
    tap(window.width / 2, window.height / 2);
    EXPECT_TRUE(block->getParent());
    // Near the upper right corner a tap closes it: with a scale of 1 and 960 by 640 that is 890,
    // 580.
    tap(window.width - 70 * PLUtil::getScaleFactor(), window.height - 60 * PLUtil::getScaleFactor());
    EXPECT_FALSE(block->getParent());
}

INSTANTIATE_TEST_SUITE_P(Screens, LooksTest,
    ::testing::Values(Sight{960, 640, "en"}, Sight{960, 640, "fr"}, Sight{1280, 800, "en"}, Sight{1920, 1080, "fr"}),
    [](const auto& sight) { return std::to_string(sight.param.height) + "_" + sight.param.language; });
}
