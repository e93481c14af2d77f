// What the player sees until the farm stands, in both languages and on a wide screen: nothing cut, nothing over
// another text. The pictures stay in build/shots.
#include "PLText.h"
#include "Sight.h"
#include "StartWorld.h"
#include "popups/LayoutChecks.h"

#include "PLRecoverGamePopUp.h"
#include "PLUserMessageMeta.h"
#include "PLUserMessagePopUp.h"
#include "WTSpinnerDialogView.h"
#include "engine/Image.h"
#include "engine/Scheduler.h"
#include "engine/Window.h"

namespace {

// Starts the game once for each language and window size, and brings up one after another the
// screens and popups that can appear before the farm. look() saves a picture of each and has the
// layout of its texts checked. The loader is stopped early on, so that it does not move on
// underneath, and each popup is taken away before the next one comes.
class LookTest : public StartWorld, public ::testing::WithParamInterface<Sight> {
protected:
    LookTest() {
        EXPECT_TRUE(Window::open(GetParam().width, GetParam().height, true));
        Director::shared()->setFrameSize(static_cast<float>(GetParam().width), static_cast<float>(GetParam().height));
        // Set before launch(), so that the first screen already has its texts in this language.
        WTUserDefaults::sharedInstance()->setKeyValue(
            "currentLangCode", std::int64_t{VGUtil::getLanguageCodeFromString(GetParam().language)});
    }
    ~LookTest() override {
        // The game ends while its window is still open, and only then is the window closed.
        end();
        Window::close();
    }
    void look(const std::string& name, Node* root = nullptr) {
        // Half a second passes first, so that a screen just opened can settle before its pixels
        // are read.
        seconds(0.5f);
        const Image image{GetParam().width, GetParam().height, Window::shared()->readPixels()};
        const std::string shots = source() + "/build/shots/";
        std::filesystem::create_directories(shots);
        image.savePng((shots + "start_" + name + "_" + GetParam().language + std::to_string(GetParam().width) + ".png").c_str());
        // Without a root the whole scene is checked. A popup is given as the root, since the texts
        // it covers would otherwise count as lying under its own.
        EXPECT_EQ(LayoutChecks::ofTexts(root ? root : Director::shared()->getRunningScene()), std::vector<std::string>()) << name;
    }
};

TEST_P(LookTest, NothingIsCutOrHidden) {
    // Marks the disclaimer as not yet accepted, so the start stops there until the test goes on.
    EngineSettings::setBool("isDisclamerDone1", false);
    launch();
    look("disclaimer");
    AppDelegate::loadGameAfterDisclamer();
    look("loading");
    PLGameLoader* loader = PLGameLoader::sharedPLGameLoader();
    // Without this the loader would finish its work and replace the scene while popups are still
    // being looked at.
    Director::shared()->scheduler()->unscheduleAll(loader);      // the farm stays away
    loader->showReportErrorPopUp();
    look("report", loader->getScene()->getChildByTag(123));
    loader->addPopUp(PLRecoverGamePopUp::getInstance(true), false);
    look("recover", loader->getScene()->getChildByTag(2000));
    // The next popup is looked up by the same tag, 2000, so the old one must be gone by then.
    loader->removePopUp(false);
    loader->showWaitAlert(true);
    look("wait", loader->getScene()->getChildByTag(2001));
    loader->showWaitAlert(false);
    const Ref<PLUserMessageMeta> message = makeRef<PLUserMessageMeta>(text("ALERT_TEXT"), text("MESSAGE_DOWNLOAD_FAIL"), "default",
        text("NETWORK_ACTION_OK"), kUserMessageContinue, text("RATE_LATER"), true);
    loader->addPopUp(PLUserMessagePopUp::getInstance(message, false), false);
    look("message", loader->getScene()->getChildByTag(2000));
    loader->removePopUp(false);
    loader->addPopUp(PLRecoverGamePopUp::getCreditsInstance(true), false);
    look("credits", loader->getScene()->getChildByTag(2000));
    loader->removePopUp(false);
    const Ref<WTSpinnerDialogView> spinner = WTSpinnerDialogView::getInstance();
    loader->getScene()->addChild(spinner, 20000);
    spinner->updateDialog(text("ALERT_TEXT"), text("TEXT_CREDITS"), text("NETWORK_ACTION_EXIT"), text("NETWORK_ACTION_OK"), 30);
    spinner->showDialog();
    look("spinner", spinner);
    spinner->removeFromParent();
}

// The names come out as en960, fr960, fr1280 and fr2560. They have to differ, as GoogleTest
// rejects duplicate names, and the same parts keep the pictures from overwriting each other.
INSTANTIATE_TEST_SUITE_P(, LookTest,
    ::testing::Values(Sight{960, 640, "en"}, Sight{960, 640, "fr"}, Sight{1280, 800, "fr"}, Sight{2560, 1600, "fr"}),
    [](const auto& look) { return look.param.language + std::to_string(look.param.width); });
}
