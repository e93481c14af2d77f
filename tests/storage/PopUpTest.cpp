// Every popup of goods and prices, drawn in both languages: build/shots/storage_*.png.
#include "StorageWorld.h"

#include "PLDeleteObjectConfirm.h"
#include "PLGameConstants.h"
#include "PLLevelUpPopUp.h"
#include "PLNotEnoughCurrencyPopUp.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLStorageFullPopUpLayer.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/TextureCache.h"

namespace {

class PopUpTest : public StorageWorld, public ::testing::WithParamInterface<const char*> {
protected:
    PopUpTest() : StorageWorld({.window = true}) {
        if (std::string(GetParam()) == "fr") {
            VGGameLoader::sharedInstance()->changeLanguage(kLanguageFrench);
            for (int store = 1; store <= 3; ++store) PLVGStores::populate(store);
        }
        WTLocaleManager::sharedInstance()->configure(Files::fullPath(std::string("server_resources/2/4/9/2/wt_local_") + GetParam()));
    }

    // The server names a pack that the popup sells.
    static void offerPack(const std::string& key) {
        const std::string configuration = R"({"CustomConfig":{"not_enough_gems_offer":{"tier_type":1,"data_map":{"bundle_key":")" + key + R"("}}}})";
        PLGameConstants::sharedGameConstants(true)->populateCustomObj(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(configuration)));
    }

    static void expectWholeTexts(const Node* node) {
        if (!node->isVisible()) return;
        const auto* label = dynamic_cast<const Label*>(node);
        EXPECT_FALSE(label && label->isCut()) << label->getString();
        for (const auto& child : node->getChildren()) expectWholeTexts(child);
    }

    void look(const std::string& name, PLBasePopUp* popup) {
        ASSERT_TRUE(popup) << name;
        if (!popup->getParent()) popUps()->addAndShowPopUp(popup);
        seconds(0.75f);
        expectWholeTexts(popup);
        shot("storage_" + name + "_" + GetParam());
        popUps()->closePopUp(popup);
        popUps()->removeAllPopUps();
    }
};

TEST_P(PopUpTest, LooksWhole) {
    const Ref<Buyer> buyer = makeRef<Buyer>();
    PLResourceChecker checker(buyer);
    purse(100, 3);
    checker.checkResourcesAvailablity(need({{"3_2_5", 3}}), WTLocaleManager::sharedInstance()->getValueForKey("MESSAGE_NOT_ENOUGH_CROPS"), true);
    look("needed_one", popUp<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded));
    checker.checkResourcesAvailablity(need({{"3_1_1", 3}, {"3_1_5", 12}, {"3_2_3", 40}, {"3_2_7", 9}, {"3_4_1", 100}}), "default_msg", true);
    look("needed_five", popUp<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded));
    checker.canPurchaseItemWithPrice(1250, kPremiumCoins, true, true);
    look("needed_coins", popUp<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded));
    checker.canPurchaseItemWithPrice(50, kPremiumGems, true, false);
    look("not_enough", popUp<PLNotEnoughCurrencyPopUp>(kPopUpNotEnoughCurrency));
    offerPack("2_1_1");
    checker.canPurchaseItemWithPrice(50, kPremiumGems, true, false);
    look("not_enough_offer", popUp<PLNotEnoughCurrencyPopUp>(kPopUpNotEnoughCurrency));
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

INSTANTIATE_TEST_SUITE_P(Languages, PopUpTest, ::testing::Values("en", "fr"), [](const auto& language) { return std::string(language.param); });

class LayoutTest : public TestWorld {};

TEST_F(LayoutTest, FilesFitTheirClasses) {
    for (const char* file : {"PLResourceNeedPopUpLayer.ccbi", "PLResourceNeededCell.ccbi", "PLStorageFullPopUpLayer.ccbi", "PLDeleteObjectConfirm.ccbi",
                             "PLNotEnoughCurrency.ccbi", "PLLevelUpPopUp.ccbi", "PLLevelUpCell.ccbi"})
        for (const std::string& problem : LayoutReader().compare(file)) ADD_FAILURE() << file << ": " << problem;
}

}
