// Every popup of goods and prices, and the build shop, drawn in both languages on a phone and on a tablet:
// build/shots/storage_*.png.
#include "StorageWorld.h"

#include "PLDeleteObjectConfirm.h"
#include "PLGameConstants.h"
#include "PLLevelManager.h"
#include "PLLevelUpPopUp.h"
#include "PLNotEnoughCurrencyPopUp.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLStorageFullPopUpLayer.h"
#include "PLStorageController.h"
#include "PLStoragePopUp.h"
#include "PLStoragePopUpInfo.h"
#include "PLStorageUpgradePopUp.h"
#include "PLUpgradeStorageConfirm.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/TextureCache.h"

namespace {

// One run of the popup tests: the language code, also used in file names, and the size of the
// window.
struct Screen {
    const char* language;
    int width, height;
};

class PopUpTest : public StorageWorld, public ::testing::WithParamInterface<Screen> {
protected:
    // The parameter is already set when the fixture is built, so the window can get its size in
    // the base class. The language is switched afterwards, once the world exists, and the stores
    // are filled again after the switch.
    PopUpTest() : StorageWorld({.window = true, .width = GetParam().width, .height = GetParam().height}) {
        if (language() == "fr") {
            VGGameLoader::sharedInstance()->changeLanguage(kLanguageFrench);
            for (int store = 1; store <= 3; ++store) PLVGStores::populate(store);
        }
        WTLocaleManager::sharedInstance()->configure(Files::fullPath("server_resources/2/4/9/2/wt_local_" + language()));
    }
    static std::string language() { return GetParam().language; }
    // A width of 960 counts as the plain case and gets no suffix: "fr" at 960, "fr_1280" at 1280.
    // This keeps the shots of the two sizes apart.
    static std::string nameOf(const Screen& screen) {
        return std::string(screen.language) + (screen.width == 960 ? "" : "_" + std::to_string(screen.width));
    }

    // The server names a pack that the popup sells.
    static void offerPack(const std::string& key) {
        // The key is set between two raw strings, so it must not contain quotes or backslashes.
        const std::string configuration =
            R"({"CustomConfig":{"not_enough_gems_offer":{"tier_type":1,"data_map":{"bundle_key":")" + key + R"("}}}})";
        PLGameConstants::sharedGameConstants(true)->populateCustomObj(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(configuration)));
    }

    // Walks the tree and fails for any visible label whose text was cut. A hidden node ends the
    // walk for everything below it, since its children are not drawn either.
    static void expectWholeTexts(const Node* node) {
        if (!node->isVisible()) return;
        const auto* label = dynamic_cast<const Label*>(node);
        // The message is built only on failure, and then the label is not null.
        EXPECT_FALSE(label && label->isCut()) << label->getString();
        for (const auto& child : node->getChildren()) expectWholeTexts(child);
    }

    // Shows, checks, photographs and closes one popup. A null popup ends this function but not the
    // test, so the later ones are still looked at.
    void look(const std::string& name, PLBasePopUp* popup) {
        ASSERT_TRUE(popup) << name;
        // Popups opened by the checker already hang in the scene; those fresh from getInstance are
        // added here.
        if (!popup->getParent()) popUps()->addAndShowPopUp(popup);
        // Time for the opening movement to end before texts are measured and the picture is taken.
        seconds(0.75f);
        expectWholeTexts(popup);
        shot("storage_" + name + "_" + nameOf(GetParam()));
        popUps()->closePopUp(popup);
        // Whatever else is still open goes too, so that the next shot starts from an empty screen.
        popUps()->removeAllPopUps();
    }
};

TEST_P(PopUpTest, LooksWhole) {
    const Ref<Buyer> buyer = makeRef<Buyer>();
    PLResourceChecker checker(buyer);
    purse(100, 3);
    checker.checkResourcesAvailablity(
        need({{"3_2_5", 3}}), WTLocaleManager::sharedInstance()->getValueForKey("MESSAGE_NOT_ENOUGH_CROPS"), true);
    look("needed_one", popUp<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded));
    checker.checkResourcesAvailablity(
        need({{"3_1_1", 3}, {"3_1_5", 12}, {"3_2_3", 40}, {"3_2_7", 9}, {"3_4_1", 100}}), "default_msg", true);
    look("needed_five", popUp<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded));
    checker.canPurchaseItemWithPrice(1250, kPremiumCoins, true, true);
    // 1250 asked with 100 held leaves 1150, grouped by a comma in English and by a no-break space
    // in French. The escape takes exactly four digits, so the 150 after it is text.
    EXPECT_EQ(dynamic_cast<const Label&>(*memberOf(popUp<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded), "item2_countLabel")).getString(),
        language() == "fr" ? "x 1\u00a0150" : "x 1,150");
    look("needed_coins", popUp<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded));
    checker.canPurchaseItemWithPrice(50, kPremiumGems, true, false);
    look("not_enough", popUp<PLNotEnoughCurrencyPopUp>(kPopUpNotEnoughCurrency));
    // Named only after the plain shot was taken, because the offer stays in the shared constants
    // and shows in later popups of this kind.
    offerPack("2_1_1");
    checker.canPurchaseItemWithPrice(50, kPremiumGems, true, false);
    look("not_enough_offer", popUp<PLNotEnoughCurrencyPopUp>(kPopUpNotEnoughCurrency));
    // The same lack of gems is shown again while visiting. The mode is set back afterwards, before
    // the other popups are drawn.
    state()->setGameMode(kModeVisiting);
    checker.canPurchaseItemWithPrice(50, kPremiumGems, true, false);
    look("not_enough_visiting", popUp<PLNotEnoughCurrencyPopUp>(kPopUpNotEnoughCurrency));
    state()->setGameMode(kModeOwnFarm);
    look("full_barn", PLStorageFullPopUpLayer::getInstance(kStorageBarn));
    look("full_silo", PLStorageFullPopUpLayer::getInstance(kStorageSilo));
    look("delete", PLDeleteObjectConfirm::getInstance(TextureCache::add(PLUtil::getThumnailImagePath("1_5_1"))));
    player()->setLevel(2);
    look("level_2", PLLevelUpPopUp::getInstance(2, 1));
    player()->setLevel(6);
    look("level_6", PLLevelUpPopUp::getInstance(6, 4));
}

// The storage with a good pressed: what is told about it and the bubble that sells it do not cover each other.
TEST_P(PopUpTest, StorageLooksWhole) {
    purse(100, 3);
    goods()->addItem(BREAD, 12);
    look("barn", PLStoragePopUp::getInstance(kStorageBarn, false));
    // Nine more kinds beside the bread, so that the third place is filled as well.
    for (const char* key : {"3_1_2", "3_1_3", "3_1_4", "3_1_5", "3_1_6", "3_1_7", "3_1_8", "3_1_9", "3_1_10"}) goods()->addItem(key, 3);
    for (const bool last : {false, true}) {
        PLStoragePopUp* barn = PLStoragePopUp::getInstance(kStorageBarn, false);
        popUps()->addAndShowPopUp(barn);
        seconds(0.75f);
        Node* picture = memberOf(barn, last ? "item3_image" : "item1_image");
        // Worked out before look closes the popup, since the lift needs the same point when the
        // picture may be gone.
        const Point at = picture->nodeToWorld().apply(Point{picture->getContentSize().width, picture->getContentSize().height} * 0.5f);
        press(at.x, at.y);
        seconds(0.3f);
        // Taken with the finger still down, because the text about the good shows while it is
        // held. The lift comes after, so the next round starts with no finger on the screen.
        look(last ? "sale_right" : "sale_left", barn);
        lift(at.x, at.y);
    }
    look("silo", PLStoragePopUp::getInstance(kStorageSilo, false));
    for (const kGStorageType kind : {kStorageBarn, kStorageSilo}) {
        PLUIObject* building = PLStorageController::sharedPLStorageController(true)->getStorageUIObject(kind);
        const Ref<PLStoragePopUpInfo> info = makeRef<PLStoragePopUpInfo>();
        // The info must be filled from the building first: the upgrade popup takes its list of
        // needed goods from it.
        PLStorageController::sharedPLStorageController(true)->populateStorageInfo(info, building);
        PLStorageUpgradePopUp* upgrade = PLStorageUpgradePopUp::getInstance();
        upgrade->updateUiForStorageType(building, info->getUpgradeItemsMap());
        look(kind == kStorageBarn ? "upgrade_barn" : "upgrade_silo", upgrade);
        look(kind == kStorageBarn ? "upgraded_barn" : "upgraded_silo", PLUpgradeStorageConfirm::getInstance(kind));
    }
}

TEST_P(PopUpTest, ShopLooksWhole) {
    purse(1000, 3);
    player()->setLevel(6);
    PLLevelManager::sharedPLLevelManager(true)->updateJsonFromServerFromLevel(6);          // how many of each the level allows
    PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
    for (const int tab : {kShopTrees, kShopMakers, kShopAnimals, kShopContainers, kShopDecorations}) {
        hud->openShop(tab, "");
        seconds(0.6f);
        // Checks the whole control layer, so labels outside the shop are measured too.
        expectWholeTexts(hud);
        shot("storage_shop_" + std::to_string(tab) + "_" + nameOf(GetParam()));
    }
}

// Two languages by two sizes. The last argument names the runs, such as "fr1280"; names must be
// unique and free of signs like a hyphen.
INSTANTIATE_TEST_SUITE_P(Screens, PopUpTest,
    ::testing::Values(Screen{"en", 960, 640}, Screen{"fr", 960, 640}, Screen{"en", 1280, 800}, Screen{"fr", 1280, 800}),
    [](const auto& screen) { return std::string(screen.param.language) + std::to_string(screen.param.width); });

// Compares files with classes only, so it does without the storage world.
class LayoutTest : public TestWorld {};

TEST_F(LayoutTest, FilesFitTheirClasses) {
    // Each problem is added as a failure of its own without stopping, so one run lists them for
    // all the files.
    for (const char* file : {"PLResourceNeedPopUpLayer.ccbi", "PLResourceNeededCell.ccbi", "PLStorageFullPopUpLayer.ccbi",
             "PLDeleteObjectConfirm.ccbi", "PLNotEnoughCurrency.ccbi", "PLLevelUpPopUp.ccbi", "PLLevelUpCell.ccbi"})
        for (const std::string& problem : LayoutReader().compare(file)) ADD_FAILURE() << file << ": " << problem;
}

}
