// The HUD on the first farm, and what flies to it.
#include "farm/FarmWorld.h"

#include "PLAlertLayer.h"
#include "PLBezierEffectControlLayer.h"
#include "PLPopUpManager.h"
#include "engine/Label.h"

namespace {

struct Sight { int width, height; const char* language; };

class LooksTest : public FarmWorld, public ::testing::WithParamInterface<Sight> {
protected:
    LooksTest() : FarmWorld({.window = true, .width = GetParam().width, .height = GetParam().height}) {
        WTLocaleManager::sharedInstance()->configure(Files::fullPath(std::string("server_resources/2/4/9/2/wt_local_") + GetParam().language));
    }
    static PLControlLayer* hud() { return PLControlLayer::sharedControlLayer(true); }
    void look(const std::string& name) { shot(std::to_string(GetParam().height) + "_" + GetParam().language + "_" + name); }
};

TEST_P(LooksTest, OfHudAlertBoxAndFlight) {
    lookAt({9, 19});
    hud()->showCountBubbleOnShop(3, false);
    look("hud");
    hud()->showInformationBox("3_1_3", kInformationIngredients, 1);
    seconds(0.2f);
    look("recipe");
    hud()->showInformationBox("3_2_1", kInformationDescription, 1);
    seconds(0.2f);
    look("description");
    hud()->hideInformationBox(false);
    for (int type = 0; type <= 8; ++type)
        makeRef<PLBezierEffectControlLayer>()->createBezierStars(map()->convertToNodeSpace({480, 320}), 12, type, type == 2 ? "xpStar.png" : type == 0 ? "coin_icon.png" : "gem_icon.png", 1.2f);
    seconds(1.1f);
    look("flight");
    seconds(1.1f);
    look("landing");
    PLPopUpManager* popUps = state()->getPopUpManager();
    popUps->addAndShowPopUp(PLAlertLayer::getInstance("Welcome!", "Your account is ready. Your farm is safe now.", nullptr));
    seconds(0.5f);
    look("alert");
    popUps->removeCurrentPopUp();
    popUps->addAndShowPopUp(PLAlertLayer::getInstance("Thank you!", "Here is what you bought. Have fun!", "50", "2000", "3_2_1", nullptr));
    seconds(0.5f);
    look("credit");
    popUps->removeCurrentPopUp();
    PLAlertLayer* form = PLAlertLayer::getInstance("Welcome!", "Your account is ready. Your farm is safe now.", nullptr);
    form->showForm("Anna", "anna@example.com");
    popUps->addAndShowPopUp(form);
    seconds(0.5f);
    look("form");
}

INSTANTIATE_TEST_SUITE_P(Screens, LooksTest, ::testing::Values(Sight{960, 640, "en"}, Sight{960, 640, "fr"}, Sight{1280, 800, "en"}, Sight{1920, 1080, "fr"}));

}
