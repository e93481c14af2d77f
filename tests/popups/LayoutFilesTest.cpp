// Opens every layout file of the game as it stands: a new one is covered as soon as the content holds it. A layout must
// look right by itself: what shows only at times is hidden in the file, and its sample texts are real ones of the game.
#include "Sight.h"
#include "FilledTexts.h"
#include "LayoutChecks.h"
#include "TestWorld.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "engine/LayoutReader.h"
#include "engine/Window.h"

#include <map>
#include <memory>

namespace {

namespace fs = std::filesystem;

// Finds the layout files under build/assets by itself and tries each as a player would see it, in
// several sizes and languages. The constructor opens the window and loads the English texts beside
// those of the chosen language. For every file the test compares the layout with its class, reads
// the tree, puts real texts into its labels and only then looks for texts that are cut, faint,
// small or in each other's way. What a class lacks is gathered over all its files and judged at
// the end. A separate test, without a window, asks whether the class names are registered.
class LayoutFilesTest : public TestWorld, public ::testing::WithParamInterface<Sight> {
protected:
    LayoutFilesTest() {
        const Sight sight = GetParam();
        EXPECT_TRUE(Window::open(sight.width, sight.height, true));
        Director::shared()->setFrameSize(static_cast<float>(sight.width), static_cast<float>(sight.height));
        assets = sourceFolder() + "/build/assets/";
        const auto texts = [](const std::string& language) {
            // The reference takes over the new map. A file that cannot be read counts as an empty
            // text.
            return Ref<WTMap>::adopt(
                WTJsonUtil::createWTMapFromString(Files::read("server_resources/2/4/9/2/wt_local_" + language).value_or("")));
        };
        const Ref<WTMap> english = texts("en"), other = texts(sight.language);
        EXPECT_TRUE(english && other);
        // Without both maps the tables stay empty; the failure has been reported above.
        if (english && other)
            for (const auto& [key, text] : *english) {
                const std::string shown = WTMap::getStringValueForKey(other, key, "");
                // Where two keys have the same English text, the later one stands for both here,
                // while byKey keeps them apart.
                translated[WTMap::getStringValueForKey(english, key, "")] = shown;
                byKey[key] = shown;
            }
        // Comes last, since it draws on the finished byKey.
        filled = std::make_unique<FilledTexts>(byKey, sight.language);
    }
    ~LayoutFilesTest() override {
        // The nodes go first, while the window they were made for is still open.
        scene->removeAllChildren();
        Window::close();
    }

    // A fixed text in the language, or the longest of what play writes into the label.
    void fill(Node* node, const std::string& layout) const {
        if (auto* label = dynamic_cast<Label*>(node)) {
            const std::string member(label->getMemberName());
            // What play writes into a label goes before the translation of its sample text.
            // Failing both, a label with a member name is reported, and one without keeps its text
            // as it is.
            const auto longest = filled->of(layout, member);
            const auto found = translated.find(label->getString());
            if (longest) label->setString(*longest);
            else if (found != translated.end()) label->setString(found->second);
            else if (!member.empty())
                ADD_FAILURE() << layout << ": tests/popups/FilledTexts.h lacks " << member << " \"" << label->getString() << "\"";
            // Checked after the new text is in, since that is the one that has to fit. Hidden
            // labels are reached too, because the walk does not ask whether a node is visible.
            for (const std::string& problem : problemsOf(label))
                ADD_FAILURE() << layout << ": " << member << " \"" << label->getString() << "\" " << problem;
        }
        for (const Ref<Node>& child : node->getChildren()) fill(child, layout);
    }

    // Also of those that are hidden at first.
    static std::vector<std::string> problemsOf(const Label* label) {
        std::vector<std::string> problems;
        if (label->isCut()) problems.push_back("is cut");
        if (LayoutChecks::isFaint(label)) problems.push_back("needs an outline or a darker colour");
        std::string text = label->getString();
        // A word like farm-yard is thus measured as farm and yard, each of which may have a line
        // to itself.
        for (char& c : text) if (c == '-' || c == '@') c = ' ';            // lines may end there
        std::istringstream words(text);
        // Each word is set alone in the size that is really drawn. If it is wider than the label,
        // no line can hold it and it would be split. One unit is allowed for rounding: in a label
        // 120 wide, 121 passes and 122 does not.
        for (std::string word; words >> word;)
            if (Label::create(word, label->getFontName(), label->getDrawnFontSize())->getContentSize().width >
                label->getContentSize().width + 1)
                problems.push_back("is broken in " + word);
        // Letters of 20 points in a node scaled to 0.5 are drawn with 10, which is below SMALLEST,
        // though the label itself says 20.
        const float size = label->getDrawnFontSize() * scaleOf(label);
        if (size < SMALLEST && !text.empty()) problems.push_back("is drawn with " + std::to_string(size) + " points");
        return problems;
    }
    // Multiplies the vertical scales from the node up to the last parent, so shrinking any of
    // these counts.
    static float scaleOf(const Node* node) {
        float scale = 1;
        for (; node; node = node->getParent()) scale *= node->getScaleY();
        return scale;
    }

    // Searches the raw text instead of reading the layout, and takes the first class named in it
    // as that of the root. Without one the result is empty, and all such files share one entry.
    static std::string rootClassOf(const fs::path& file) {
        const std::string text = Files::read(file.string()).value_or(""), mark = "\"class\":\"";
        const std::size_t from = text.find(mark);
        // The mark is 9 characters long, so the name starts at from + 9 and ends before the next
        // quotation mark.
        return from == std::string::npos ? "" : text.substr(from + mark.size(), text.find('"', from + mark.size()) - from - mark.size());
    }

    static constexpr float SMALLEST = 14;                  // that is read without effort
    std::string assets;
    std::map<std::string, std::string> translated, byKey;   // by the English text; by the key
    std::unique_ptr<FilledTexts> filled;
};

TEST_P(LayoutFilesTest, FitTheirClassesAndTheScreen) {
    // A class may have several looks: each thing it expects must be in one of them.
    struct Looks {
        int files = 0;
        // How many files of the class have each complaint.
        std::map<std::string, int> lacking;
    };
    std::map<std::string, Looks> classes;
    int files = 0;
    for (const auto& entry : fs::recursive_directory_iterator(assets)) {
        if (entry.path().extension() != ".ccbi") continue;
        ++files;
        const std::string file = fs::relative(entry.path(), assets).string();
        // The folder of the file below the assets, with a slash at the end: ui/a.ccbi gives ui/. A
        // file at the top gives ./, which is turned into an empty root.
        std::string root = fs::relative(entry.path().parent_path(), assets).string() + "/";
        if (root == "./") root.clear();
        LayoutReader reader;
        Looks& looks = classes[rootClassOf(entry.path())];
        ++looks.files;
        // Most complaints fail at once. One about something the class expects is only counted, as
        // another look of the same class may have it.
        for (const std::string& problem : reader.compare(file, root)) {
            const std::size_t expects = problem.find("the class expects");
            // The text is cut to begin at the phrase, so whatever stands before it does not keep
            // the same lack in two files from adding up to 2.
            if (expects == std::string::npos) ADD_FAILURE() << problem;
            else ++looks.lacking[problem.substr(expects)];
        }
        const Ref<Node> tree = reader.read(file, root);
        if (!tree) {
            ADD_FAILURE() << file << " cannot be read";
            // The other files are still tried.
            continue;
        }
        // The file name without folder and ending is the layout's name in FilledTexts. This must
        // come before the checks below, which measure the texts as filled in.
        fill(tree, entry.path().stem().string());
        // A part of a popup, a cell or a figure stands somewhere on the screen, not in its corner.
        if (tree->getContentSize() != Director::shared()->getWindowSize()) tree->setPosition({10'000, 10'000});
        // So far out, the texts of a part do not touch the screen and are not reported for leaving
        // it. Whether they are cut, faint or lie over each other is still seen.
        for (const std::string& problem : LayoutChecks::ofTexts(tree)) ADD_FAILURE() << file << ": " << problem;
    }
    // An empty or half-built assets folder would otherwise pass, with nothing to complain about.
    EXPECT_GT(files, 20);
    // With two looks, a thing missing from one gives 1 < 2 and passes; missing from both, 2 < 2
    // fails. A class with a single file must have everything there.
    for (const auto& [name, looks] : classes)
        for (const auto& [what, times] : looks.lacking) EXPECT_LT(times, looks.files) << name << ": " << what;
}

// The name of each case is made of height and language, as in 640_en, and must be unique; a second
// size of the same height would clash.
INSTANTIATE_TEST_SUITE_P(Screens, LayoutFilesTest,
    ::testing::Values(Sight{960, 640, "en"}, Sight{960, 640, "fr"}, Sight{1280, 800, "en"}, Sight{1280, 800, "fr"}, Sight{1920, 1080, "en"},
        Sight{1920, 1080, "fr"}, Sight{2560, 1600, "en"}, Sight{2560, 1600, "fr"}),
    [](const auto& sight) { return std::to_string(sight.param.height) + "_" + sight.param.language; });

// Layouts are also made by others, who may name any of these.
TEST(LayoutClassesTest, AllAreRegistered) {
    // The list is kept by hand, so a class that is registered later is only covered here once its
    // name is added.
    for (const char* name :
        {"BubbleAnimatedMenu", "KVDiscountPopUp", "MessageScene", "PLAboutusLayer", "PLAchievementCompletePopUp", "PLAdGamePopUp",
            "PLAlertLayer", "PLAnimalAnimationUI", "PLAttributeWindow", "PLAwardsPopup", "PLBubbleAnimationLayer",
            "PLBubbleAnimationSprite", "PLCannedMessageReplyPopUp", "PLCannedSocialMessageCell", "PLChangeFarmNameUI", "PLCommunityCell",
            "PLControlLayer", "PLCropUI", "PLCustomItemPopUp", "PLCustomOfferCell", "PLCustomOfferLayer", "PLCustomOfferPopUp",
            "PLCustomerAnimationUI", "PLDailyLoginSpin", "PLDecorationUI", "PLDeleteObjectConfirm", "PLEarnCurrencyBoard",
            "PLEarnCurrencyPopUp", "PLEnvironmentNode", "PLEnvironmentSubNode", "PLEventBoard", "PLEventDetailPopUp", "PLEventIntroPopUp",
            "PLEventLayer", "PLEventLeaderBoardCell", "PLEventLeaderBoardPopUp", "PLEventLeaderboard", "PLEventRewardsPopUp",
            "PLFarmStatsPopup", "PLGiftBox", "PLGiftBoxAnimation", "PLGiftConfirmationPopUp", "PLGiftPaperLayer",
            "PLGiftPurchasedThanksPopUp", "PLGiftReceivedPopUp", "PLGuestLoginUI", "PLHelpLayer", "PLInAppCell", "PLInAppCustomCell",
            "PLInAppPopUp", "PLInformationBox", "PLInvitationAcceptPopUp", "PLInviteFriendsPopUp", "PLInviteLayer",
            "PLItemSaleConfirmPopUp", "PLItemSaleLayer", "PLLabelStyle", "PLLanguageCell", "PLLeaderBoardCell", "PLLeaderBoardPopUp",
            "PLLevelOfferPopUp", "PLLevelUpCell", "PLLevelUpPopUp", "PLMakerCCB", "PLMessageCell", "PLMessageDetailUI", "PLMoleMine",
            "PLMoleMineIntroPopUp", "PLMoleMinePopUp", "PLMutliplierOfferPopUp", "PLMysteryBox", "PLMysteryBoxOpenConfirmationPopUp",
            "PLMysteryBoxUnlockAnimation", "PLMysteryBoxUnlockPopUP", "PLNativeAdCell", "PLNewsCell", "PLNewsPanelCell", "PLNewsPaperLayer",
            "PLNotEnoughCurrencyPopUp", "PLObstacleUI", "PLOfferPopUp", "PLOrderItem", "PLOrderItemMenuCell", "PLOrderTruck",
            "PLOrdersBoard", "PLOrdersPopup", "PLOutputSprite", "PLPeddlerPopUp", "PLPeddlerSpecialOrderCell", "PLPeddlerSpecialOrderPopUp",
            "PLPetHouseAnimUI", "PLPostMan", "PLPreConstruction", "PLQuestsCell", "PLQuestsPopUp", "PLRacoon", "PLRateUsPopUp",
            "PLReadSocialMessagePopUp", "PLRecoverGamePopUp", "PLResourceNeedPopUpLayer", "PLResourceNeededCell", "PLRewardCodePopUp",
            "PLRoadSideItemSelectionCell", "PLRoadSideItemSelectionPanel", "PLRoadSideShopLayer", "PLRoadSideShopTVCell",
            "PLRssItemDeleteLayer", "PLSelectLanguagePopUp", "PLSettingLayer", "PLShopCell", "PLSocialItemCell", "PLSocialScene",
            "PLSpecialOfferPopUp", "PLStarterPackPopUp", "PLStorageCell", "PLStorageFullPopUpLayer", "PLStoragePopUp",
            "PLStorageUpgradePopUp", "PLStoryLayer", "PLTicketsPopUp", "PLTimerWindow", "PLTrainCar", "PLTrainCastConfirmPopUp",
            "PLTrainEngine", "PLTrainNextOrdersCell", "PLTrainNextOrdersPopUp", "PLTrainOrderItemMenuCell", "PLTrainOrdersPopUp",
            "PLTrainRepairPopUp", "PLTrainStation", "PLTrainStationLeaderboard", "PLTreeRevivalNotifier", "PLTreeUI", "PLTutorialArrow",
            "PLTutorialBreadMaker", "PLTutorialBuyChicken", "PLTutorialCommonPopUp", "PLTutorialHarvestCropPopUp", "PLTutorialHarvestPatch",
            "PLTutorialMessageLayer", "PLTutorialRacoon", "PLUnfriendConfirm", "PLUpgradeStorageConfirm", "PLUseLastCrop",
            "PLUserMessagePopUp", "PLVideoOfferingCharacterLayer", "PLVisitorLayer", "PLWalkAnimationUI", "PLWriteCannedSocialMessagePopUp",
            "PLWriteCustomMessagePopUp", "ShopScene", "WTDialogView", "WTIndicatorView", "WTLoadingView"})
        EXPECT_TRUE(LayoutClasses::shared()->contains(name)) << name;
}

}
